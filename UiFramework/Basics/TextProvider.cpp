#include "UiFramework/Basics/TextProvider.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace
{
struct DefaultText
{
    std::uint32_t id;
    std::string_view text;
};

// Shown when the core has no text for the number, or cannot be asked.
constexpr std::array defaultTexts = std::to_array<DefaultText>({
    {0, "Connected"},
    {1, "Disconnected"},
    {3, "ValidModified"},
    {4, "InvalidModified"},
    {5, "AllDataLoaded"},
    {6, "Default"},
    {7, "Communication with device is in progress"},
    {8, "Data set"},
    {9, "Data set locked"},
    {10, "Device"},
    {11, "Device locked"},
    {13, "Failure"},
    {14, "Functional check"},
    {15, "Off specification"},
    {16, "Maintenance required"},
    {17, "OK"},
    {18, "Diagnosis deactivated"},
    {19, "Unknown validation error"},
    {20, "Numeric value must be within {min} and {max}"},
    {21, "String length must be within {min} and {max}"},
    {22, "Input is not a valid whole number"},
    {23, "Input is not a valid floating number"},
    {24, "Input value must be divisible by {step}"},
    {25, "Data modified in device"},
    {26, "Direct mode"},
    {27, "This button is currently disabled!"},
    {28, "Value is not available!"},
    {29, "This value is read from device periodically!"},
    {30, "This value is modified!"},
    {31, "Collapse"},
    {32, "Expand"},
    {33, "Device/Data set"},
    {34, "Device/Data set locked"},
    {35, "Invalid modified"},
    {36, "Data set value"},
    {37, "Insecure value"},
    {38, "Cyclic refresh"},
    {39, "Modified"},
    {40, "Instance data set not equal device data set"},
    {41, "Connecting"},
    {42, "Disconnecting"},
    {43, "Stand by"},
    {44, "Disturbed"},
    {45, "Observer"},
    {46, "Operator"},
    {47, "Maintenance personnel"},
    {48, "Planning Engineer"},
    {49, "Administrator"},
    {50, "OEM Service"},
});

std::string Unknown(std::string_view key)
{
    return fmt::format("##{}", key);
}
}

std::string CTextProvider::GetText(std::string_view key) const
{
    return LookupText(key).value_or(Unknown(key));
}

std::string CTextProvider::GetTextById(std::uint32_t id) const
{
    const std::string key = fmt::format("UI_TEXT_{}", id);
    if (const auto text = LookupText(key))
        return *text;
    const auto found = std::ranges::find(defaultTexts, id, &DefaultText::id);
    return found == defaultTexts.end() ? Unknown(key) : std::string(found->text);
}

std::string CTextProvider::TranslateText(std::string_view text) const
{
    return LookupText(text).value_or(std::string(text));
}

std::optional<std::string> CTextProvider::LookupText(std::string_view key) const
{
    Com::Bstr text;
    if (!m_services || Com::Failed(m_services->GetLanguageText(Com::Bstr(key).Get(), text.Receive())))
        return std::nullopt;
    std::string found = text.Text();
    // So the core answers a key that it does not know.
    if (found.starts_with("##"))
        return std::nullopt;
    return found;
}
