#pragma once

#include "Framework/Context/FdtState.h"
#include "Framework/Context/IContainerServices.h"

#include <atomic>
#include <optional>
#include <source_location>

class CDTMBaseImpl;

// The DTM's requests to the frame, each checked against what the frame allows in the DTM's state. A request that fails
// is logged and answered with false or an empty text, except for those of the topology that say what went wrong.
class CContainerServices final : public IContainerServices
{
public:
    explicit CContainerServices(CDTMBaseImpl& dtm) : m_dtm(dtm) {}

    bool OpenActiveXRequest(const std::string& functionCall) override;
    bool CloseActiveXRequest(const std::string& controlKey, bool post) override;
    bool LockDataSet() override;
    bool UnlockDataSet() override;
    std::string UserDialog(const std::string& userMessage) override;
    Com::Ptr<Fdt::IFdtContainer> GetContainerInterface() override;

    Com::Ptr<Com::IUnknown> GetDTMForSystemTag(const std::string& systemTag) override;
    bool ReleaseDTMForSystemTag(const std::string& systemTag) override;
    bool IsProtocolRequired(const std::string& childTag, const std::string& protocolId) override;
    std::vector<std::string> GetLinkedDTMs(const std::string& systemTag, const std::string& channelPath) override;
    std::vector<std::string> GetChildren(const std::string& channelId) override;
    void DeleteChild(const std::string& channelId, const std::string& childTag) override;
    std::string CreateChild(const std::string& channelId, const std::string& child) override;

    // Other DTMs that were got and not yet given back.
    int GetBorrowedCount() const { return m_borrowed; }

private:
    using Location = std::source_location;

    // What the frame's method returned; nothing when it was not called.
    template <class Interface, class Call>
    std::optional<Com::HRESULT> Request(FrameCall permission, Call call,
                                        const Location& location = Location::current());
    // The frame's topology and the path of one of the DTM's channels there.
    struct Place;
    Place FindPlace(const std::string& channelId) const;
    void Trace(std::string_view message, std::string_view description = {},
               const Location& location = Location::current()) const;
    void Warn(std::string_view message, std::string_view description = {},
              const Location& location = Location::current()) const;

    CDTMBaseImpl& m_dtm;
    std::atomic<int> m_borrowed = 0;
};
