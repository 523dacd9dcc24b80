/*
 * Maps names onto values and actions of the DTM, so that a control needs no more than a string and
 * a variant. Reading tries the names that need no device first, then those that do. Setting passes
 * the value on at once to the worker, the notification or the help; nothing is stored here.
 */
#include "Framework/Core/NamedValues.h"

#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Paths.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/System/Desktop.h"

Com::Variant CNamedValues::Get(const std::string& name) const
{
    if (name == "CompanyLogoPath")
        return Com::Variant(m_branding.GetCompanyLogoPath());
    if (name == "CompanyHomePageURL")
        return Com::Variant(m_branding.GetCompanyHomePageURL());
    if (name == "DeviceCategory")
        return Com::Variant(GetLanguageText("ID_CATEGORY_OF_DEVICE"));
    if (name == "DTMVersion")
        return Com::Variant(
            CXMLUtilities::GetNodeValue(m_branding.GetDTMInformation(), "//DtmInfo/fdt:VersionInformation/@version"));
    if (name == "IsIdentityCheckNeeded")
        return Com::Variant(Xml::FromBool(m_dtm.GetSession().IsIdentityCheckNeeded()));
    // ChangeType fixes the variant's type to VT_UINT, whatever type the constructor picks for a
    // 32-bit number.
    if (name == "CyclicTimeInterval")
        return Com::Variant(static_cast<std::uint32_t>(m_settings.cyclicReadingInterval.count()))
            .ChangeType(Com::VT_UINT);
    // Everything below reaches for the device or its type, so a new name that does so belongs
    // after this check. Without a device the answer is empty, just as for an unknown name.
    if (!m_dtm.FindDevice())
        return {};
    if (name == "Manufacturer")
        return Com::Variant(m_dtm.GetDeviceType().GetVerInfo_Vendor());
    if (name == "DeviceImagePath")
        return Com::Variant(m_branding.GetDevicePicturePath(m_dtm.GetDeviceType().GetVerInfo_Name()));
    if (name == "OfflineUIIcons")
        return Com::Variant(m_dtm.Device().GetUIService().GetNavigationDescription(
            m_dtm.GetUserInfo(), Fdt::offlineUserInterface, CParameters::offline));
    // Inverted on purpose: an enabled service means that the values already belong together, so no
    // upload is needed. COnlineSession::Prepare decides by the same condition.
    if (name == "IsConsistencyUploadNeeded")
        return Com::Variant(m_dtm.Device().GetOnlineConsistencyService().IsEnabled() ? "0" : "1");
    return {};
}

bool CNamedValues::Set(const std::string& name, const Com::Variant& value)
{
    // Numbers arrive as text. Only ShowHelp can answer false; the other names give true once the
    // value is passed on.
    if (name == "MaxNumberOfWorkerQueueItems")
        m_dtm.GetWorker().SetLimit(CConversions::to_unsigned_long(value.ToText()));
    else if (name == "PrintRequest")
        m_dtm.GetNotification().SignalPrint(CConversions::to_long(value.ToText()), true);
    else if (name == "ShowHelp")
        return ShowHelp(CConversions::to_long(value.ToText()));
    else
        throw CBaseException(ErrorCode::ItemNotFound, name);
    return true;
}

// The help is a page whose topics are its anchors.
bool CNamedValues::ShowHelp(std::int32_t topic) const
{
    // When private dialogs are disabled nothing is opened, yet the control is not told of a
    // failure.
    if (!m_dtm.GetStatus().IsPrivateDialogEnabled())
        return true;
    const std::filesystem::path page = MakeAbsolutePath(GetLanguageText("DTM_ONLINE_HELP"));
    // Topic 12 opens the page with "#12" at its end. If the page is missing the answer is false
    // and the desktop is not asked.
    return std::filesystem::is_regular_file(page) &&
           System::OpenOnDesktop("file://" + page.string() + "#" + std::to_string(topic));
}
