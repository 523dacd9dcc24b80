/*
 * Declares the core for the transmitter family: the constructor hands the shared description to
 * CDTMCore, which reaches the family's own behaviour through the private overrides.
 */
#pragma once

#include "DtmSpecific/Transmitter.h"
#include "Framework/Core/DTMCore.h"

// The DTM of the temperature transmitters.
class CTransmitterDTM final : public CDTMCore
{
public:
    CTransmitterDTM() : CDTMCore(transmitter) {}

private:
    std::span<const DtmFunction> GetDtmFunctions() const override;
    Com::Guid Callback_GetClassID() const override { return Fdt::dtmCoreClass; }
    void Callback_InitNew(CDeviceType& deviceType) override;
    Com::Variant Callback_GetItem(const std::string& name) override;

    std::string GetAboutViewPath() const;
};
