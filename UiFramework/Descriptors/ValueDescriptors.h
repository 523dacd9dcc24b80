#pragma once

#include "UiFramework/Descriptors/ParameterDescriptor.h"

// A number, with its limits as the core writes them.
class CNumericParameterDescriptor final : public CParameterDescriptor
{
public:
    const std::string& GetMinimum() const { return m_minimum; }
    const std::string& GetMaximum() const { return m_maximum; }

protected:
    void Read(const Xml::Node& controlData) override;

private:
    std::string m_minimum;
    std::string m_maximum;
};

class CStringParameterDescriptor final : public CParameterDescriptor
{
public:
    bool IsPackedAscii() const { return GetValueType() == EValueType::PackedAscii; }
    // -1 when the core names none.
    std::int32_t GetStringLength() const { return m_stringLength; }

protected:
    void Read(const Xml::Node& controlData) override;

private:
    std::int32_t m_stringLength = -1;
};
