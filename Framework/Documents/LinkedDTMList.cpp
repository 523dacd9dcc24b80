#include "Framework/Documents/LinkedDTMList.h"

#include "Framework/Documents/BusInformationRegistry.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "Framework/Documents/DTMProxy.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/XmlUtilities.h"

CLinkedDTM::CLinkedDTM(IContainerServices& frame, std::string systemTag,
                       std::unique_ptr<CBusInformation> busInformation)
    : m_frame(&frame), m_systemTag(std::move(systemTag)), m_busInformation(std::move(busInformation))
{
    Load();
}

void CLinkedDTM::Load()
{
    const CDTMParameterDocument document(CDTMProxy(*m_frame, m_systemTag).GetParameters());
    document.AssignTo(*m_busInformation);
    m_tag = document.GetTag();
    m_deviceTypeName =
        CXMLUtilities::GetNodeValue(document.GetDocument(), "//fdt:DtmDeviceType/fdt:VersionInformation/@name");
}

void CLinkedDTM::SetBusInformation(const std::string& xml)
{
    const std::unique_ptr<CBusInformation> wanted = m_busInformation->Clone();
    wanted->Parse(xml);
    CDTMProxy(*m_frame, m_systemTag).SetBusInformation(*wanted);
    Load();
}

void CLinkedDTMList::Refresh(const std::string& systemTag, const std::string& channelPath, std::string_view protocolId)
{
    Clear();
    for (const std::string& linkedTag : m_frame.GetLinkedDTMs(systemTag, channelPath))
    {
        auto busInformation = CreateBusInformation(protocolId);
        if (!busInformation)
            throw CBaseException(ErrorCode::ProtocolNotSupported, std::string(protocolId));
        try
        {
            m_dtms.emplace_back(m_frame, linkedTag, std::move(busInformation));
        }
        catch (...)
        {
            LogCurrentException();
        }
    }
}

CLinkedDTM& CLinkedDTMList::GetAt(std::size_t index)
{
    if (index >= m_dtms.size())
        throw CBaseException(ErrorCode::InvalidIndex);
    return m_dtms[index];
}
