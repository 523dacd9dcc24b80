#pragma once

#include <cstdint>

// One step of the way from an array or a collection to a value inside it: an index or a member id, or the parameter
// whose current value is that index.
struct CReferenceStep
{
    std::int32_t value = 0;
    bool fromParameter = false;

    constexpr CReferenceStep() = default;
    constexpr CReferenceStep(std::int32_t stepValue, bool isFromParameter = false)
        : value(stepValue), fromParameter(isFromParameter)
    {
    }
    bool operator==(const CReferenceStep&) const = default;
};

// The step that takes its index from a parameter's current value.
constexpr CReferenceStep ValueOf(std::int32_t parameterId)
{
    return {parameterId, true};
}
