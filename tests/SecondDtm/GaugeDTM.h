#pragma once

#include "Framework/Core/DTMCore.h"
#include "tests/SecondDtm/DisplayPort.h"

// The DTM of a pressure gauge: the shortest example of another device. It is a description and a few overrides of the
// base; the program `Gauge` beside it plays the device.
class CGaugeDTM final : public CDTMCore
{
public:
    CGaugeDTM();

    bool IsInService() const { return m_isInService; }
    bool HasNote() const { return !m_note.GetValue().empty(); }

private:
    // What it is
    Com::Guid Callback_GetClassID() const override;
    std::string GetDeviceDescription() const override;
    void Callback_SetLanguage(const std::string& lcid) override;
    void Callback_InitNew(CDeviceType& deviceType) override;

    // What it offers to the frame
    std::span<const DtmFunction> GetDtmFunctions() const override;
    bool Callback_ExecuteFunction(std::int32_t functionId, const std::string& invokeId, bool& signalsLater) override;
    // The newer frames have a schema for the states of a DTM.
    void LoadFrameSchemas() override;
    CDTMParameterDocument CreateParameterDocument() const override;
    Com::Ptr<CChannelDictionary> OnCreateChannelCollection() override { return Com::Make<CGaugeChannels>(); }
    void PublishIfConfigured() override;

    // A note about the gauge, which the data set keeps
    Com::Variant Callback_GetItem(const std::string& name) override;
    bool Callback_SetItem(const std::string& name, const Com::Variant& value) override;

    void SetInService(bool isInService);

    CDisplayPort m_displayPort{*this};
    CStringObject m_note;
    std::atomic<bool> m_isInService = false;
};
