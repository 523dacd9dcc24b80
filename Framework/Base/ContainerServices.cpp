/*
 * Carries the DTM's requests to the frame application: opening and closing ActiveX controls,
 * locking the data set, asking the user and working on the device topology. Each request first
 * verifies that the DTM's status permits the call and then fetches the frame interface it needs.
 * Failures are reported in two ways: some methods log them and return false or something empty,
 * while those that list, create or delete a channel's children throw. The latter first look up the
 * channel's place in the topology.
 */
#include "Framework/Base/ContainerServices.h"

#include "Framework/Base/DTMBaseImpl.h"
#include "Framework/Documents/DTMProxy.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

using Com::Bstr;
using Com::HRESULT;
using Com::VARIANT_BOOL;

namespace
{
void Log(LogLevel level, const std::string& tag, std::string_view message, std::string_view description,
         const std::source_location& location)
{
    GetLogger().Log(level, tag, FormatSourceLocation(location), message, description);
}

std::vector<std::string> ReadSystemTags(const std::string& xml, XmlCheck check)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(xml, check);
    std::vector<std::string> tags;
    for (const Xml::Node& tag : document.SelectAll("//DtmSystemTag/@systemTag"))
        tags.push_back(tag.Value());
    return tags;
}

// The default location is evaluated where the function is called, so the exception names the
// failed method's line and not this one.
[[noreturn]] void ThrowRefused(std::string_view method, HRESULT result,
                               std::source_location location = std::source_location::current())
{
    throw CBaseException(ErrorCode::FrameCallFailed, fmt::format("{} hr={}", method, result), location);
}
}

// What the operations on a channel's children need: the frame's topology and the channel's path in
// it.
struct CContainerServices::Place
{
    Com::Ptr<Fdt::IFdtTopology> topology;
    Bstr channelPath;
};

void CContainerServices::Trace(std::string_view message, std::string_view description, const Location& location) const
{
    Log(LogLevel::LibraryTrace, m_dtm.Status().GetTag(), message, description, location);
}

void CContainerServices::Warn(std::string_view message, std::string_view description, const Location& location) const
{
    Log(LogLevel::Warning, m_dtm.Status().GetTag(), message, description, location);
}

// Gives the frame's own result, or nothing when the frame lacks the interface or something was
// thrown, which is logged here. Callers must therefore test for a value before they look at the
// code. The system tag passed to the call lives only until the call returns, so it must not be
// kept.
template <class Interface, class Call>
std::optional<HRESULT> CContainerServices::Request(FrameCall permission, Call call, const Location& location)
{
    try
    {
        m_dtm.Status().VerifyCondition(permission);
        if (const Com::Ptr<Interface> frame = m_dtm.Frame().Get<Interface>())
            return call(*frame, Bstr(m_dtm.Status().GetSystemTag()).Get());
    }
    catch (...)
    {
        LogCurrentException(m_dtm.Status().GetTag(), location);
    }
    return std::nullopt;
}

bool CContainerServices::OpenActiveXRequest(const std::string& functionCall)
{
    // Starts as true, so a frame that reports success without touching the flag counts as having
    // agreed. LockDataSet starts with false and needs an explicit yes.
    VARIANT_BOOL ok = Com::VARIANT_TRUE;
    const auto result =
        Request<Fdt::IFdtActiveX>(FrameCall::ActiveX, [&](Fdt::IFdtActiveX& frame, Com::BSTR systemTag) {
            return frame.OpenActiveXControlRequest(systemTag, Bstr(functionCall).Get(), &ok);
        });
    return result && Com::Succeeded(*result) && ok == Com::VARIANT_TRUE;
}

bool CContainerServices::CloseActiveXRequest(const std::string& controlKey, bool post)
{
    // The posted call comes back with post false, so it isn't posted again. The key is captured by
    // copy because the caller's string may be gone by then, and this object must still exist. True
    // only means that the request is queued; when it can't be queued, the control is closed right
    // here.
    if (post && m_dtm.GetPost()([this, controlKey] { CloseActiveXRequest(controlKey, false); }))
        return true;
    VARIANT_BOOL ok = Com::VARIANT_TRUE;
    const auto result = Request<Fdt::IFdtActiveX>(FrameCall::ActiveX, [&](Fdt::IFdtActiveX& frame, Com::BSTR) {
        return frame.CloseActiveXControlRequest(Bstr(controlKey).Get(), &ok);
    });
    // Without a result there is no code to put into the warning below.
    if (!result)
        return false;
    const bool isClosed = Com::Succeeded(*result) && ok == Com::VARIANT_TRUE;
    if (!isClosed)
        Warn("IFdtActiveX::CloseActiveXControlRequest failed!", std::to_string(*result));
    return isClosed;
}

bool CContainerServices::LockDataSet()
{
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    const auto result =
        Request<Fdt::IFdtContainer>(FrameCall::LockDataSet, [&](Fdt::IFdtContainer& frame, Com::BSTR systemTag) {
            return frame.LockDataSet(systemTag, &ok);
        });
    // All three must hold: the call took place, it succeeded, and the frame set the flag. A
    // success code alone doesn't mean that the lock was given.
    const bool isLocked = result && Com::Succeeded(*result) && ok == Com::VARIANT_TRUE;
    if (isLocked)
        Trace("DataSet was successfully locked", m_dtm.Status().GetSystemTag());
    else
        Warn("Cannot lock DTM dataset");
    return isLocked;
}

bool CContainerServices::UnlockDataSet()
{
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    const auto result =
        Request<Fdt::IFdtContainer>(FrameCall::UnlockDataSet, [&](Fdt::IFdtContainer& frame, Com::BSTR systemTag) {
            return frame.UnlockDataSet(systemTag, &ok);
        });
    const bool isUnlocked = result && Com::Succeeded(*result) && ok == Com::VARIANT_TRUE;
    if (isUnlocked)
        Trace("DataSet was successfully unlocked", m_dtm.Status().GetSystemTag());
    else
        Warn("UnlockDataSet failed!");
    return isUnlocked;
}

std::string CContainerServices::UserDialog(const std::string& userMessage)
{
    Bstr answer;
    const auto result = Request<Fdt::IFdtDialog>(FrameCall::Dialog, [&](Fdt::IFdtDialog& frame, Com::BSTR systemTag) {
        return frame.UserDialog(systemTag, Bstr(userMessage).Get(), answer.Receive());
    });
    // A failure gives an empty string too, so the caller can't tell it from an empty answer; only
    // the warning in the log shows the difference.
    if (result && Com::Succeeded(*result))
        return answer.Text();
    Warn("UserDialog failed!");
    return {};
}

Com::Ptr<Fdt::IFdtContainer> CContainerServices::GetContainerInterface()
{
    return m_dtm.Frame().GetContainerInterface();
}

Com::Ptr<Com::IUnknown> CContainerServices::GetDTMForSystemTag(const std::string& systemTag)
{
    Trace({}, systemTag);
    // Stands outside any try block, unlike in the methods that use Request: what it throws reaches
    // the caller.
    m_dtm.Status().VerifyCondition(FrameCall::Topology);
    const auto topology = m_dtm.Frame().Get<Fdt::IFdtTopology>();
    if (!topology)
        return nullptr;
    Com::Ptr<Com::IUnknown> dtm;
    // A success code with a null pointer also counts as not found.
    if (Com::Failed(topology->GetDtmForSystemTag(Bstr(systemTag).Get(), dtm.Receive())) || !dtm)
    {
        Warn("SystemTag not found!", systemTag);
        return nullptr;
    }
    // Counts the DTMs that the frame has handed out. Each success here needs a matching
    // ReleaseDTMForSystemTag to bring the count down again.
    ++m_borrowed;
    return dtm;
}

bool CContainerServices::ReleaseDTMForSystemTag(const std::string& systemTag)
{
    Trace({}, systemTag);
    m_dtm.Status().VerifyCondition(FrameCall::Topology);
    const auto topology = m_dtm.Frame().Get<Fdt::IFdtTopology>();
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    if (topology && Com::Succeeded(topology->ReleaseDtmForSystemTag(Bstr(systemTag).Get(), &ok)) &&
        ok == Com::VARIANT_TRUE)
    {
        // Lowered only when the frame confirms the release, so after a failure the DTM still
        // counts as borrowed.
        --m_borrowed;
        return true;
    }
    Warn("ReleaseDTMForSystemTag failed!", systemTag);
    return false;
}

bool CContainerServices::IsProtocolRequired(const std::string& childTag, const std::string& protocolId)
{
    try
    {
        CDTMProxy child(*this, childTag);
        // The child is asked for its own parameters, and the protocols are taken from its device
        // type information.
        const std::string protocols = CDeviceType(child.GetParameters()).ExtractRequiredProtocols();
        const Xml::Document document = GetXMLLoader().LoadFromString(protocols, XmlCheck::Schema);
        Trace("Required protocols of the child DTM", protocols);
        // Both ids are put in upper case, so "ab-1" matches "AB-1". One match among the required
        // protocols is enough.
        return std::ranges::any_of(document.SelectAll("//fdt:BusCategory/@busCategory"), [&](const Xml::Node& id) {
            return Text::ToUpper(id.Value()) == Text::ToUpper(protocolId);
        });
    }
    catch (...)
    {
        // False can thus also mean that the child couldn't be asked or that its document was not
        // valid.
        LogCurrentException(m_dtm.Status().GetTag());
        return false;
    }
}

std::vector<std::string> CContainerServices::GetLinkedDTMs(const std::string& systemTag, const std::string& channelPath)
{
    try
    {
        m_dtm.Status().VerifyCondition(FrameCall::Topology);
        const auto topology = m_dtm.Frame().Get<Fdt::IFdtTopology>();
        if (!topology)
        {
            Warn("Container application does not suppoert IFdtTopology");
            return {};
        }
        Bstr nodes;
        const HRESULT result = topology->GetChildNodes(Bstr(systemTag).Get(), Bstr(channelPath).Get(), nodes.Receive());
        // An empty list can mean no children or a failure, which is only logged. GetChildren
        // throws in the second case, and checks the answer only for being well-formed, not against
        // the schema.
        if (Com::Succeeded(result))
            return ReadSystemTags(nodes.Text(), XmlCheck::Schema);
        Warn("IFdtContainer::GetChildNodes failed!", std::to_string(result));
    }
    catch (...)
    {
        LogCurrentException(m_dtm.Status().GetTag());
    }
    return {};
}

CContainerServices::Place CContainerServices::FindPlace(const std::string& channelId) const
{
    // Permission, interface and channel are settled in this order before the caller changes
    // anything in the topology, and a missing interface or channel throws.
    m_dtm.Status().VerifyCondition(FrameCall::Topology);
    Place place;
    place.topology = m_dtm.Frame().Get<Fdt::IFdtTopology>();
    if (!place.topology)
        throw CBaseException(ErrorCode::InterfaceNotSupported, "IFdtTopology");
    // The channel must have been added to the DTM's dictionary under this id, since the path comes
    // from the channel itself.
    const Com::Ptr<Fdt::IFdtChannel> channel = m_dtm.Channels().Find(channelId);
    if (!channel)
        throw CBaseException(ErrorCode::ChannelNotFound, channelId);
    Com::Check(channel->GetChannelPath(place.channelPath.Receive()));
    return place;
}

std::vector<std::string> CContainerServices::GetChildren(const std::string& channelId)
{
    const Place place = FindPlace(channelId);
    Bstr nodes;
    const HRESULT result = place.topology->GetChildNodes(Bstr(m_dtm.Status().GetSystemTag()).Get(),
                                                         place.channelPath.Get(), nodes.Receive());
    if (Com::Failed(result))
        ThrowRefused("IFdtTopology::GetChildren", result);
    return ReadSystemTags(nodes.Text(), XmlCheck::WellFormed);
}

void CContainerServices::DeleteChild(const std::string& channelId, const std::string& childTag)
{
    const Place place = FindPlace(channelId);
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    const HRESULT result = place.topology->DeleteChild(Bstr(childTag).Get(), place.channelPath.Get(), &ok);
    // The frame can refuse through the flag alone. The exception then carries a success code, such
    // as hr=0.
    if (Com::Failed(result) || ok == Com::VARIANT_FALSE)
        ThrowRefused("IFdtTopology::DeleteChild", result);
}

std::string CContainerServices::CreateChild(const std::string& channelId, const std::string& child)
{
    const Place place = FindPlace(channelId);
    Bstr answer;
    const HRESULT result = place.topology->CreateChild(Bstr(child).Get(), place.channelPath.Get(), answer.Receive());
    std::string systemTag = answer.Text();
    // The new child is of use only by its system tag, so an empty answer counts as a refusal even
    // with a success code.
    if (Com::Failed(result) || systemTag.empty())
        ThrowRefused("IFdtTopology::CreateChild", result);
    return systemTag;
}
