#pragma once

#include "DeviceModel/Commands/HartAnswer.h"
#include "DeviceModel/Methods/BuiltInLibrary.h"

#include <cstdint>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

// What a method makes of the status bytes of an answer: one that shares a bit with `abort` ends it, one with `retry`
// has the command sent again.
struct CHARTBuiltInMasks
{
    struct Mask
    {
        std::uint8_t abort = 0;
        std::uint8_t retry = 0;
    };

    Mask responseCode = {.abort = 80};
    Mask communicationStatus = {.abort = 255, .retry = 255};
    Mask deviceStatus = {.abort = 128};
    Mask xmtrDeviceStatus = {.abort = 128}; // of the answer to command 48
    static constexpr int maxRetries = 3;
};

// What the body of a method can ask of the device. A command's values come from the method's store and its answer goes
// there.
class CHARTBuiltInLibrary : public CBuiltInLibraryBase
{
public:
    using CBuiltInLibraryBase::CBuiltInLibraryBase;

    // Waits for a delayed response. Throws CBuiltInAbortException for a status that the masks do not let through.
    CHARTAnswer Send(std::int32_t command, std::int32_t transaction = 0);
    // The same for a command that changes something in the device. A method that fails says what became of it.
    CHARTAnswer SendChange(std::int32_t command, std::int32_t transaction = 0);
    // The same for one that changes what the data set has, too: they no longer agree.
    CHARTAnswer SendConfiguration(std::int32_t command, std::int32_t transaction = 0);
    // What has become of the last of these commands, whichever way it has ended.
    Outcome GetOutcome() const { return m_outcome; }

    // To command 48; nothing when the device does not answer, or not properly.
    std::optional<CHARTAnswer> GetMoreStatus();

    void DisplayResponseStatus(const CHARTAnswer& answer);
    // What the parameter's bits in the mask mean. One without a text is named by its number.
    void DisplayXmtrStatus(std::uint32_t parameterId, std::uint32_t mask);

    // Hold until the method's end.
    CHARTBuiltInMasks& GetMasks() { return m_masks; }
    void IgnoreAllResponseCodes() { m_masks.responseCode = {}; }
    void IgnoreAllDeviceStatus() { m_masks.deviceStatus = {}; }
    void IgnoreAllXmtrDeviceStatus() { m_masks.xmtrDeviceStatus = {}; }

    // Methods that run, in their order, when this one does not come to its normal end. One that does not exist is
    // logged.
    void AddAbortMethod(std::uint32_t id);
    void RemoveAbortMethod(std::uint32_t id);
    const std::vector<const MethodDescription*>& GetAbortMethods() const { return m_abortMethods; }
    // The method counts as failed from now on, for the reason that the device has given last.
    void SetFailed();
    // Empty when it has not failed, or the device has given no reason.
    const std::string& GetFailure() const { return m_failure; }
    // What the user wanted is done. Who cancels from now on only closes what the method still shows.
    void SetDone() { m_isDone = true; }
    bool IsDone() const { return m_isDone; }
    // Also when the user has seen that the device refused a command, and it has not taken the same one since.
    bool HasFailed() const { return m_hasFailed || !m_refused.empty(); }
    // What a method that fails now leaves in the device.
    std::string GetChangesText() const;

    // The end of the body; the abort methods run.
    [[noreturn]] void Abort() const;

private:
    enum class Effect
    {
        None,
        Change,
        Configuration
    };

    CHARTAnswer Execute(const CCommandIdentifier& command, Effect effect);
    void Note(Outcome outcome, Effect effect);

    CHARTBuiltInMasks m_masks;
    Outcome m_outcome = Outcome::NotDone;
    Outcome m_changes = Outcome::NotDone; // of the last one that has changed something
    std::string m_lastStatus;
    std::string m_failure;
    bool m_hasFailed = false;
    bool m_isDone = false;
    std::set<std::int32_t> m_refused;
    std::vector<const MethodDescription*> m_abortMethods;
};
