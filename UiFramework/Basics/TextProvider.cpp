/*
 * Finds the texts of the user interface by key or by number. All three public methods ask the core
 * through LookupText and differ in what they give when it has nothing: GetText a marked key,
 * GetTextById an English default and TranslateText its own input.
 */
#include "UiFramework/Basics/TextProvider.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace
{
struct DefaultText
{
    UiText id;
    std::string_view text;
};

// Shown when the core has no text for the number, or cannot be asked.
constexpr std::array defaultTexts = std::to_array<DefaultText>({
    {UiText::Connected, "Connected"},
    {UiText::Disconnected, "Disconnected"},
    {UiText::ValidModified, "ValidModified"},
    {UiText::InvalidModified, "InvalidModified"},
    {UiText::AllDataLoaded, "AllDataLoaded"},
    {UiText::Default, "Default"},
    {UiText::Communicating, "Communication with device is in progress"},
    {UiText::DataSet, "Data set"},
    {UiText::DataSetLocked, "Data set locked"},
    {UiText::Device, "Device"},
    {UiText::DeviceLocked, "Device locked"},
    {UiText::Failure, "Failure"},
    {UiText::FunctionalCheck, "Functional check"},
    {UiText::OffSpecification, "Off specification"},
    {UiText::MaintenanceRequired, "Maintenance required"},
    {UiText::DiagnosisOk, "OK"},
    {UiText::DiagnosisOff, "Diagnosis deactivated"},
    {UiText::UnknownProblem, "Unknown validation error"},
    {UiText::NumberOutOfRange, "Numeric value must be within {min} and {max}"},
    {UiText::LengthOutOfRange, "String length must be within {min} and {max}"},
    {UiText::NoWholeNumber, "Input is not a valid whole number"},
    {UiText::NoNumber, "Input is not a valid floating number"},
    {UiText::NotDivisible, "Input value must be divisible by {step}"},
    {UiText::ModifiedInDevice, "Data modified in device"},
    {UiText::DirectMode, "Direct mode"},
    {UiText::ButtonDisabled, "This button is currently disabled!"},
    {UiText::ValueNotAvailable, "Value is not available!"},
    {UiText::ValueReadPeriodically, "This value is read from device periodically!"},
    {UiText::ValueModified, "This value is modified!"},
    {UiText::Collapse, "Collapse"},
    {UiText::Expand, "Expand"},
    {UiText::DeviceAndDataSet, "Device/Data set"},
    {UiText::DeviceAndDataSetLocked, "Device/Data set locked"},
    {UiText::InvalidEntry, "Invalid modified"},
    {UiText::DataSetValue, "Data set value"},
    {UiText::InsecureValue, "Insecure value"},
    {UiText::CyclicRefresh, "Cyclic refresh"},
    {UiText::Modified, "Modified"},
    {UiText::DataSetDiffers, "Instance data set not equal device data set"},
    {UiText::Connecting, "Connecting"},
    {UiText::Disconnecting, "Disconnecting"},
    {UiText::StandBy, "Stand by"},
    {UiText::Disturbed, "Disturbed"},
    {UiText::Observer, "Observer"},
    {UiText::Operator, "Operator"},
    {UiText::Maintenance, "Maintenance personnel"},
    {UiText::PlanningEngineer, "Planning Engineer"},
    {UiText::Administrator, "Administrator"},
    {UiText::OemService, "OEM Service"},
});

// Makes a missing text visible on screen, in the same form in which the core answers an unknown
// key.
std::string Unknown(std::string_view key)
{
    return fmt::format("##{}", key);
}
}

std::string CTextProvider::GetText(std::string_view key) const
{
    return LookupText(key).value_or(Unknown(key));
}

std::string CTextProvider::GetTextById(UiText id) const
{
    // The number is part of the key: an id of 12 asks for "UI_TEXT_12".
    const std::string key = fmt::format("UI_TEXT_{}", static_cast<std::uint32_t>(id));
    if (const auto text = LookupText(key))
        return *text;
    // Reached only without a text from the core. Placeholders such as {min} are returned unfilled,
    // for the caller to replace. An id without a default gives the marked key, such as
    // "##UI_TEXT_12".
    const auto found = std::ranges::find(defaultTexts, id, &DefaultText::id);
    return found == defaultTexts.end() ? Unknown(key) : std::string(found->text);
}

// The text is its own key, so one that the core cannot translate comes back unchanged.
std::string CTextProvider::TranslateText(std::string_view text) const
{
    return LookupText(text).value_or(std::string(text));
}

// Returns nothing when there is no service, the call fails or the key is unknown, so that each
// caller can choose its own substitute.
std::optional<std::string> CTextProvider::LookupText(std::string_view key) const
{
    Com::Bstr text;
    // The null check stands first, so that the call is made only when there is a service.
    if (!m_services || Com::Failed(m_services->GetLanguageText(Com::Bstr(key).Get(), text.Receive())))
        return std::nullopt;
    std::string found = text.Text();
    // So the core answers a key that it does not know.
    if (found.starts_with("##"))
        return std::nullopt;
    // An empty text from the core counts as found, so no substitute takes its place.
    return found;
}
