/*
 * Passes changes of the connection on to the frame and to the DTM's own controls. The constructor
 * sets one trigger at the tracker for each watched state, the destructor removes them, and
 * OnStateChanged does the work in between. By its FDT version the frame gets either a document
 * with both states or a plain online flag. The controls get a short text in either case, even when
 * telling the frame has failed.
 */
#include "Framework/Base/OnlineStateObserver.h"

#include "Framework/Base/DTMStateMachine.h"
#include "Framework/Context/IDTMStatus.h"
#include "Framework/Context/IFdtInterfaceAccess.h"
#include "Framework/Context/IUIManager.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Platform/Fdt/Frame.h"

namespace
{
// Configured is watched for the controls alone: OnStateChanged keeps changes from and to it away
// from the frame.
constexpr std::array watchedStates{FdtState::Online, FdtState::CommunicationSet, FdtState::GoingOffline,
                                   FdtState::GoingOnline, FdtState::Configured};

// Only the states of a connection have a word; any other gives an empty one.
std::string_view ToWord(FdtState state)
{
    switch (state)
    {
    case FdtState::GoingOffline:
        return "goingOffline";
    case FdtState::Online:
        return "online";
    case FdtState::GoingOnline:
        return "goingOnline";
    case FdtState::CommunicationSet:
        return "communicationSet";
    default:
        return {};
    }
}

// Empty when there is none, or when it can't be read.
Xml::Node FindError(const std::string& communicationError)
{
    if (communicationError.empty())
        return {};
    // An unreadable error text costs the frame only the error element; the transition itself is
    // still reported.
    try
    {
        return GetXMLLoader()
            .LoadFromString(communicationError, XmlCheck::WellFormed)
            .Select("//fdt:CommunicationError");
    }
    catch (...)
    {
        LogCurrentException();
        return {};
    }
}

std::string MakeTransitionDocument(FdtState previous, FdtState current, const std::string& communicationError)
{
    const Xml::Node transition = CreateFdtDocument("x-schema:DTMStateSchema.xml").AppendElement("DtmStateTransition");
    transition.AppendElement("PreviousState").SetAttribute("fdt:dtmStateMachine", ToWord(previous));
    transition.AppendElement("CurrentState").SetAttribute("fdt:dtmStateMachine", ToWord(current));
    if (const Xml::Node error = FindError(communicationError))
        transition.Append(error);
    return transition.Owner().ToXmlWithDeclaration();
}

std::string MakeControlText(FdtState state, bool hasError)
{
    // CommunicationSet is reached by an orderly end as well as by a failure, and only the error
    // text tells them apart. With an error the controls read "Aborted", without one the state's
    // name. For other states an error changes nothing.
    const bool isAborted = state == FdtState::CommunicationSet && hasError;
    return Xml::Document::Create()
        .AppendElement("DTMInfo")
        .SetAttribute("state", isAborted ? "Aborted" : CDTMStateMachine::GetStateName(state))
        .ToXml();
}
}

COnlineStateObserver::COnlineStateObserver(CStateTracker& tracker, IFdtInterfaceAccess& frame, const IDTMStatus& status,
                                           IUIManager& controls)
    : m_tracker(tracker), m_frame(frame), m_status(status), m_controls(controls)
{
    for (std::size_t index = 0; index < watchedStates.size(); ++index)
        m_triggers[index] = m_tracker.AddStateTrigger(watchedStates[index], *this);
}

COnlineStateObserver::~COnlineStateObserver()
{
    // The tracker was given a reference to this object, and a trigger left behind would call a
    // destroyed observer. The tracker must therefore still exist here.
    for (const std::uint32_t trigger : m_triggers)
        m_tracker.RemoveTrigger(trigger);
}

void COnlineStateObserver::OnStateChanged(FdtState previous, FdtState current, const std::string& communicationError)
{
    if (previous != FdtState::Configured && current != FdtState::Configured)
        try
        {
            // Asked at each change, so a version that is set after construction still counts.
            if (m_status.IsFdt121())
                UseIDtmEvents2(previous, current, communicationError);
            else
                UseIDtmEvents(previous, current);
        }
        catch (...)
        {
            // The exception ends here, so that the controls below are told in any case.
            LogCurrentException(m_status.GetTag());
        }
    m_controls.NotifyAll(Fdt::Notification::DtmInformation, MakeControlText(current, !communicationError.empty()));
}

void COnlineStateObserver::UseIDtmEvents(FdtState previous, FdtState current)
{
    // Only a completed change counts. GoingOnline to Online reports true. GoingOnline to
    // CommunicationSet, a failed attempt, reports nothing, as the frame was never told that the
    // DTM is online.
    const bool isOnline = previous == FdtState::GoingOnline && current == FdtState::Online;
    // Online may fall straight to CommunicationSet when the connection is lost, without
    // GoingOffline between them. Both ways report false.
    const bool isOffline =
        (previous == FdtState::GoingOffline || previous == FdtState::Online) && current == FdtState::CommunicationSet;
    if (isOnline || isOffline)
        Com::Check(m_frame.GetDtmEvents()->OnOnlineStateChanged(Com::Bstr(m_status.GetSystemTag()).Get(),
                                                                Com::ToVariantBool(isOnline)));
}

void COnlineStateObserver::UseIDtmEvents2(FdtState previous, FdtState current, const std::string& communicationError)
{
    // Unlike the plain flag, this also reports the steps between: CommunicationSet to GoingOnline
    // goes out as a document of its own.
    const std::string document = MakeTransitionDocument(previous, current, communicationError);
    Com::Check(
        m_frame.GetDtmEvents2()->OnStateChanged(Com::Bstr(m_status.GetSystemTag()).Get(), Com::Bstr(document).Get()));
}
