#pragma once

#include "Framework/Base/ChannelDictionary.h"
#include "Framework/Base/DTMBase.h"
#include "Framework/Channel/Channel.h"
#include "Framework/Documents/SlaveAddressInfo.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Fdt/Communication.h"
#include "Platform/System/AtEnd.h"

// Where remote displays are connected to the gauge: a channel, below which the frame places their DTMs.
class CDisplayPort final : public IChannelCommunicationHandler, public IChannelTopologyHandler
{
public:
    explicit CDisplayPort(CDTMBase& gauge) : m_gauge(gauge) {}

    void AddToGauge()
    {
        m_gauge.AddChannel(id, ChannelForCommunication, this, this)
            .As<Fdt::IChannelConfiguration>()
            ->AddSupportedProtocol(Com::Bstr(Fdt::hartProtocolId).Get(), Com::Bstr("HART").Get());
    }

private:
    // Displays don't answer a search: none is found.
    bool SubTopologyScanRequest(const std::string& invokeId) override
    {
        const Xml::Document found = Xml::Document::Create();
        found.AppendElement("TopologyScan", "x-schema:DTMTopologyScanSchema.xml");
        m_gauge.GetNotification().SignalScanResponse(invokeId, found.ToXmlWithDeclaration());
        return true;
    }

    // The displays have addresses from 1 on.
    void OnChildChanged(const std::string&, CDTMProxy&, bool) override
    {
        // They are slow: the windows show that somebody is at work, and the frame can't let go of the gauge meanwhile.
        using Communicating = IDTMStatus::Communicating;
        m_gauge.GetStatus().SetBusy(true);
        m_gauge.GetStatus().SetIsCommunicating(Communicating::Started);
        const System::AtEnd stop([this] {
            m_gauge.GetStatus().SetIsCommunicating(Communicating::Stopped);
            m_gauge.GetStatus().SetBusy(false);
        });

        const std::string gaugeTag = m_gauge.GetStatus().GetSystemTag();
        CLinkedDTMList& displays = m_gauge.GetLinkedDTMs();
        displays.Refresh(gaugeTag, gaugeTag + "/" + id, Fdt::hartProtocolId);
        for (std::size_t i = 0; i < displays.GetCount(); ++i)
        {
            m_gauge.GetStatus().SetIsCommunicating(Communicating::StillRunning);
            CSlaveAddressInfo address;
            address.SetSlaveAddress(static_cast<std::int32_t>(i + 1));
            displays.GetAt(i).SetBusInformation(address.WriteToXML());
        }
    }

    static constexpr const char* id = "displays";

    CDTMBase& m_gauge;
};

// The frame's user knows a channel by its tag, which each one gets here.
class CGaugeChannels final : public CChannelDictionary
{
    Com::HRESULT Add(Com::BSTR id, Com::IUnknown* channel) override
    {
        const std::string tag = GetLanguageText("channel_" + Com::ToText(id));
        Com::Ptr<Com::IUnknown>(channel).As<Fdt::IChannelConfiguration>()->SetChannelTag(Com::Bstr(tag).Get());
        return CChannelDictionary::Add(id, channel);
    }
};
