#pragma once

#include "Framework/Documents/BusInformation.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

class IContainerServices;

// Another DTM of the project, as it was when it was last read.
class CLinkedDTM
{
public:
    // Reads the DTM; a failure is thrown.
    CLinkedDTM(IContainerServices& frame, std::string systemTag, std::unique_ptr<CBusInformation> busInformation);

    const std::string& GetTag() const { return m_tag; }
    const std::string& GetDeviceTypeName() const { return m_deviceTypeName; }
    std::string GetBusInformation() const { return m_busInformation->WriteToXML(); }
    // Gives the DTM a new address. Raises ErrorCode::ParameterDocumentRejected when it doesn't take it.
    void SetBusInformation(const std::string& xml);

private:
    void Load();

    IContainerServices* m_frame;
    std::string m_systemTag;
    std::unique_ptr<CBusInformation> m_busInformation;
    std::string m_tag;
    std::string m_deviceTypeName;
};

// The DTMs that the frame's topology shows below a channel.
class CLinkedDTMList
{
public:
    explicit CLinkedDTMList(IContainerServices& frame) : m_frame(frame) {}

    // One that can't be read is logged and left out.
    void Refresh(const std::string& systemTag, const std::string& channelPath, std::string_view protocolId);
    void Clear() { m_dtms.clear(); }

    std::size_t GetCount() const { return m_dtms.size(); }
    // Raises ErrorCode::InvalidIndex.
    CLinkedDTM& GetAt(std::size_t index);

private:
    IContainerServices& m_frame;
    std::vector<CLinkedDTM> m_dtms;
};
