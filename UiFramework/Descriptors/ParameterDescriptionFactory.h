#pragma once

#include "UiFramework/Descriptors/ParameterDescriptor.h"

#include <map>
#include <memory>

// Hands out parameters as the core describes them, by their ids. Each request asks the core anew; the object of a
// parameter stays the same.
class CParameterDescriptionFactory
{
public:
    explicit CParameterDescriptionFactory(Com::Ptr<Fdt::IParameterAccess> core) : m_core(std::move(core)) {}

    // Null for a parameter of which the core has no description. A failing core throws a ComError.
    CParameterDescriptor* GetParameterDescription(std::int32_t uiKind, std::uint32_t parameterId);

private:
    Com::Ptr<Fdt::IParameterAccess> m_core;
    std::map<std::uint32_t, std::unique_ptr<CParameterDescriptor>> m_descriptors;
};
