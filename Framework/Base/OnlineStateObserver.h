#pragma once

#include "Framework/Context/StateTracker.h"

#include <array>
#include <cstdint>

class IDTMStatus;
class IFdtInterfaceAccess;
class IUIManager;

// Tells the frame and the open user interfaces when the DTM goes online or offline, for as long as it lives.
class COnlineStateObserver final : public IStateObserver
{
public:
    COnlineStateObserver(CStateTracker& tracker, IFdtInterfaceAccess& frame, const IDTMStatus& status,
                         IUIManager& controls);
    ~COnlineStateObserver() override;
    COnlineStateObserver(const COnlineStateObserver&) = delete;
    COnlineStateObserver& operator=(const COnlineStateObserver&) = delete;

    void OnStateChanged(FdtState previous, FdtState current, const std::string& communicationError) override;

private:
    void UseIDtmEvents(FdtState previous, FdtState current);
    void UseIDtmEvents2(FdtState previous, FdtState current, const std::string& communicationError);

    CStateTracker& m_tracker;
    IFdtInterfaceAccess& m_frame;
    const IDTMStatus& m_status;
    IUIManager& m_controls;
    std::array<std::uint32_t, 5> m_triggers{};
};
