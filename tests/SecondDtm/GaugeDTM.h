#pragma once

#include "Framework/Core/DTMCore.h"
#include "tests/SecondDtm/DisplayPort.h"

namespace Gauge
{
// Opens the gauge's own control at its view for the service, and prints what the service needs.
constexpr std::int32_t serviceFunction = 22;
}

// The DTM of a pressure gauge, as an example of another device: a description and a few overrides of the base. The
// program `Gauge` beside it plays the device.
class CGaugeDTM final : public CDTMCore, private IParameterObserver
{
public:
    CGaugeDTM();

    bool IsInService() const { return m_isInService; }
    bool HasNote() const { return !m_note.GetValue().empty(); }

private:
    // What every device's DTM says of itself
    Com::Guid Callback_GetClassID() const override;
    void Callback_SetLanguage(const std::string& lcid) override;
    void Callback_InitNew(CDeviceType& deviceType) override;

    // What a DTM can have of its own: a description, functions, documents, channels
    std::string GetDeviceDescription() const override;
    std::span<const DtmFunction> GetDtmFunctions() const override;
    bool Callback_ExecuteFunction(std::int32_t functionId, const std::string& invokeId, bool& signalsLater) override;
    // The newer frames have a schema for the states of a DTM.
    void LoadFrameSchemas() override;
    CDTMParameterDocument CreateParameterDocument() const override;
    Com::Ptr<CChannelDictionary> OnCreateChannelCollection() override { return Com::Make<CGaugeChannels>(); }
    void PublishIfConfigured() override;

    // And data: a note about the gauge
    Com::Variant Callback_GetItem(const std::string& name) override;
    bool Callback_SetItem(const std::string& name, const Com::Variant& value) override;

    // The settings, with the alarm limits only while there is an alarm. Who writes a report of his own sets it as an
    // item.
    CDMDocumentation MakeServiceSheet() const;
    void OnParameterEvaluated(std::uint32_t parameterId, std::int32_t context) override;
    void OnParameterValueSet(std::uint32_t parameterId, std::int32_t context) override;
    bool SetServiceReport(const std::string& report) const;

    void SetInService(bool isInService);

    CDisplayPort m_displayPort{*this};
    CStringObject m_note;
    std::atomic<bool> m_isInService = false;
};
