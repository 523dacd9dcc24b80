#pragma once

#include "Platform/Com/Unknown.h"

#include <string>
#include <vector>

namespace Fdt
{
struct IFdtContainer;
}

// What the DTM asks of the frame. Other DTMs are named by their system tags, channels by their ids.
class IContainerServices
{
public:
    virtual ~IContainerServices() = default;

    virtual bool OpenActiveXRequest(const std::string& functionCall) = 0;
    // `post`: not now, but when the DTM's own thread is free.
    virtual bool CloseActiveXRequest(const std::string& controlKey, bool post) = 0;
    virtual bool LockDataSet() = 0;
    virtual bool UnlockDataSet() = 0;
    // Gives the frame's answer; empty when nobody could be asked.
    virtual std::string UserDialog(const std::string& userMessage) = 0;
    // For the calling thread; empty when there is none.
    virtual Com::Ptr<Fdt::IFdtContainer> GetContainerInterface() = 0;

    // Empty when the frame doesn't know it. What was got is to be released.
    virtual Com::Ptr<Com::IUnknown> GetDTMForSystemTag(const std::string& systemTag) = 0;
    virtual bool ReleaseDTMForSystemTag(const std::string& systemTag) = 0;
    virtual bool IsProtocolRequired(const std::string& childTag, const std::string& protocolId) = 0;
    virtual std::vector<std::string> GetLinkedDTMs(const std::string& systemTag, const std::string& channelPath) = 0;
    virtual std::vector<std::string> GetChildren(const std::string& channelId) = 0;
    virtual void DeleteChild(const std::string& channelId, const std::string& childTag) = 0;
    // Gives the frame's answer.
    virtual std::string CreateChild(const std::string& channelId, const std::string& child) = 0;
};
