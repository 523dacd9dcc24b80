#pragma once

#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <optional>
#include <string>

class CParameterBase;
class CPrimitiveParameter;
class CVirtualMemory;

// What a user interface makes of a parameter. The numbers are part of its protocol.
enum class ParameterType : std::int32_t
{
    Numeric = 0,
    Text = 1,
    Choice = 2,
    Bits = 3,
    Other = 4, // also a parameter that does not exist
    Collection = 5,
    Date = 6,
};

// Describes the parameters of a store as the user interfaces show them: one `ControlData` element each, with texts in
// the user's language. Made for one request, on the stack.
class CParameterDescriptionBuilder
{
public:
    enum class Access
    {
        Editable,
        ReadOnly
    };

    static constexpr std::uint32_t defaultValueAgeLimit = 10;

    // A value of the device that is older than the limit, in seconds, shows as not available.
    explicit CParameterDescriptionBuilder(const CVirtualMemory& store,
                                          std::uint32_t valueAgeLimit = defaultValueAgeLimit)
        : m_store(store), m_valueAgeLimit(valueAgeLimit)
    {
    }

    // The `ControlData` element as a text. It has no attributes when the parameter is unknown or cannot be described.
    std::string GetParameterDescription(std::uint32_t id, Access access = Access::Editable) const;
    // Appends it to an element instead.
    void AppendParameterDescription(const Xml::Node& parent, std::uint32_t id, Access access = Access::Editable) const;
    ParameterType GetParameterType(std::uint32_t id) const;

    // Writes what the parameter and its present value say into a `ControlData` element; nothing of the value's state.
    void AddParameterAttributes(const CParameterBase& parameter, const Xml::Node& controlData) const;

    struct State
    {
        bool isAvailable = true;
        bool isModified = false;
        // Why the value is not acceptable.
        std::optional<std::string> semanticError;
    };
    State GetParameterState(const CParameterBase& parameter) const;

private:
    void Describe(const CParameterBase& parameter, Access access, const Xml::Node& controlData) const;
    void AddPrimitiveAttributes(const CPrimitiveParameter& parameter, const Xml::Node& controlData) const;
    void AddTypeAttributes(const CPrimitiveParameter& parameter, const Xml::Node& controlData) const;
    void AddIndexChoices(const CPrimitiveParameter& index, const Xml::Node& controlData) const;
    bool IsValueOutdated(const CParameterBase& parameter) const;

    const CVirtualMemory& m_store;
    std::uint32_t m_valueAgeLimit;
};
