#pragma once

#include "UiFramework/EditModel/CoreAccess.h"

#include <functional>

class ITextResource;
class IUIController;

namespace OnlineUi
{
// Shows how the core checks the connected device and reads it into the data set, which it does when the control opens.
// The core does the work; until it is done the user can only look.
class CConsistencyUploaderProxy
{
public:
    enum class End
    {
        Done,
        Failed,
        NoDevice // or another one than expected
    };

    // `onEnd` is called when one of the two has ended, so that the views can show what was read.
    CConsistencyUploaderProxy(IUIController& controller, const ITextResource& texts, const CCoreAccess& core,
                              std::function<void(End)> onEnd);

    // The core is about to begin.
    void Wait();
    // The device is gone: the core will not report an end.
    void GiveUp();
    bool IsActive() const { return m_stage != Stage::Idle; }
    // The core has begun.
    bool IsRunning() const { return m_stage == Stage::Running; }
    // True when the notification is done with.
    bool OnNotification(std::int32_t notificationId, const std::string& text);

private:
    enum class Stage
    {
        Idle,
        Awaited,
        Running
    };

    void Begin(std::string_view textKey);
    void OnIdentityCheckEnded(const std::string& result);
    void OnReadingFinished(const std::string& result);
    void Finish(End end);
    void ShowText(std::string_view key) const;
    void ReportFailure() const;

    IUIController& m_controller;
    const ITextResource& m_texts;
    const CCoreAccess& m_core;
    std::function<void(End)> m_onEnd;
    Stage m_stage = Stage::Idle;
    // Of several failures in a row the user is told once.
    bool m_hasFailed = false;
};
}
