/*
 * Describes a parameter whose value is a list of elements, filled through the Read hook of the
 * base class.
 */
#pragma once

#include "UiFramework/Descriptors/ParameterDescriptor.h"

#include <vector>

// A value of several elements, which stay texts and in the core's order.
class CFFValueArrayParameterDescriptor final : public CParameterDescriptor
{
public:
    struct ValueArrayElement
    {
        std::string index;
        std::string value;
        std::string description;

        // Compares all three texts as they are written, so the indexes "1" and "01" differ.
        bool operator==(const ValueArrayElement&) const = default;
    };

    const std::string& GetElementType() const { return m_elementType; }
    const std::string& GetElementValueType() const { return m_elementValueType; }
    // The next load refills this list, so no iterator or reference to an element may be kept
    // across one.
    const std::vector<ValueArrayElement>& GetElements() const { return m_elements; }

protected:
    void Read(const Xml::Node& controlData) override;

private:
    std::string m_elementType;
    std::string m_elementValueType;
    std::vector<ValueArrayElement> m_elements;
};
