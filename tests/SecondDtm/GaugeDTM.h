#pragma once

#include "Framework/Core/DTMCore.h"

// The DTM of a pressure gauge: the shortest example of another device. It is a description and a few overrides of the
// base; `Gauge` beside it plays the device.
class CGaugeDTM final : public CDTMCore
{
public:
    CGaugeDTM();

private:
    Com::Guid Callback_GetClassID() const override;
    void Callback_SetLanguage(const std::string& lcid) override;
    void Callback_InitNew(CDeviceType& deviceType) override;
};
