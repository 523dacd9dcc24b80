/*
 * Looks up the texts of the current language by key, under a lock, and returns copies that stay
 * valid after it is released.
 */
#include "Framework/Infrastructure/LanguageSupport.h"

#include <fmt/format.h>

std::string CLanguageSupport::GetLanguage() const
{
    const std::scoped_lock lock(m_lock);
    return m_lcid;
}

std::optional<std::string> CLanguageSupport::FindText(std::string_view key) const
{
    const std::scoped_lock lock(m_lock);
    const auto found = m_texts.find(key);
    return found == m_texts.end() ? std::nullopt : std::optional(found->second);
}

std::string CLanguageSupport::GetText(std::string_view key) const
{
    // An unknown key stays visible to the user: "OK" would show as "##OK".
    return FindText(key).value_or(fmt::format("##{}", key));
}

std::string CLanguageSupport::GetErrorTextKey(ErrorCode code)
{
    return fmt::format("ERROR_TEXT_{}", static_cast<int>(code));
}

std::string GetLanguageText(std::string_view key)
{
    return GetLanguageSupport().GetText(key);
}
