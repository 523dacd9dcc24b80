#pragma once

#include "Framework/Context/FdtState.h"
#include "Infrastructure/BaseException.h"

#include <array>
#include <memory>
#include <mutex>
#include <optional>

class IDTMStatus;

// Decides what the DTM accepts at this moment. Everything that comes from outside is let in here, as one of a few kinds
// of use, and nobody else decides on it. The DTM is closed until its data set has been started, then ready or busy with
// what is under way, and ending once it is released: all of it follows from the FDT state and from the passes that
// somebody holds.
//
// Nobody gets at a device model before it is complete, and it then lasts as long as the DTM: who was let in may stand
// on it.
class CGate
{
public:
    enum class Use
    {
        Nothing,          // what the DTM says of itself
        Values,           // views and values of the device model
        Edit,             // changes of the data set
        Request,          // work for the request worker
        Method,           // a device method, from its acceptance to its end
        Print,            // waits for the worker, and so for no method that waits for its user
        Transfer,         // the data set is exchanged with the device
        Step,             // a step of the DTM's life that others must not interrupt
        End,              // the wish to end something
        CommunicationEnd, // from its announcement until the communication is given back
        Release,          // for good
        Count
    };
    // What is let in is under way until its last pass goes.
    using Pass = std::shared_ptr<void>;

    // What a call needs.
    struct Needs
    {
        Needs() = default;
        Needs(Use newUse) : use(newUse) {}
        Needs(FdtCondition newCondition);

        Use use = Use::Nothing;
        std::optional<FdtCondition> condition = {};
    };

    explicit CGate(const IDTMStatus& status) : m_status(status) {}
    CGate(const CGate&) = delete;
    CGate& operator=(const CGate&) = delete;

    // Raises ErrorCode::Busy, ErrorCode::NotInitialized or ErrorCode::RejectedByStateMachine for what can't be now.
    [[nodiscard]] Pass Enter(const Needs& needs);
    // For what happens in any case.
    [[nodiscard]] Pass Begin(Use use);

    bool Accepts(Use use) const;
    bool IsUnderWay(Use use) const;

private:
    // Under the lock. Nothing when the use is possible.
    std::optional<CBaseException> FindRefusal(Use use) const;
    Pass Count(Use use);

    const IDTMStatus& m_status;
    mutable std::mutex m_lock;
    std::array<unsigned, static_cast<std::size_t>(Use::Count)> m_underWay{};
};
