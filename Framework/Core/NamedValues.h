#pragma once

#include "Platform/Com/Variant.h"

#include <cstdint>
#include <string>

class CBrandingManager;
class CDTMCoreImpl;
struct DTMSettings;

// What the controls ask the DTM for by name, and set by name.
class CNamedValues
{
public:
    CNamedValues(CDTMCoreImpl& dtm, const CBrandingManager& branding, const DTMSettings& settings)
        : m_dtm(dtm), m_branding(branding), m_settings(settings)
    {
    }

    // Empty for an unknown name, and for what belongs to the device while its type is not known.
    Com::Variant Get(const std::string& name) const;
    // Raises ErrorCode::ItemNotFound for an unknown name.
    bool Set(const std::string& name, const Com::Variant& value);

private:
    bool ShowHelp(std::int32_t topic) const;

    CDTMCoreImpl& m_dtm;
    const CBrandingManager& m_branding;
    const DTMSettings& m_settings;
};
