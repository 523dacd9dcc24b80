#pragma once

#include "Infrastructure/ErrorCode.h"

#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

// The texts of the loaded language by their keys. A failing load leaves the texts as they were.
class CLanguageSupport
{
public:
    enum class Load
    {
        Replace,
        // Keeps the texts of keys that the new language lacks.
        Merge
    };

    // The language is named by its LCID in decimal, such as "1033".
    void SetLanguage(const std::filesystem::path& file, const std::string& lcid, Load load);
    // The same for what a user asks for: a language that the file lacks becomes its primary language, or else English.
    // Asking again for the same costs nothing.
    void SetUserLanguage(const std::filesystem::path& file, const std::string& lcid);
    void SetLanguageFromString(std::string_view xml, const std::string& lcid, Load load);
    void SetLanguageFromBinaryFile(const std::filesystem::path& file, Load load);
    // No language counts as loaded any more. The texts stay until the next is, for those who still answer.
    void ForgetLanguage();
    // The LCID that was asked for, whatever language the file has for it; empty when none is loaded.
    std::string GetLanguage() const;

    std::optional<std::string> FindText(std::string_view key) const;
    // A missing text shows as "##" and the key.
    std::string GetText(std::string_view key) const;

    static std::string GetErrorTextKey(ErrorCode code);

private:
    using Texts = std::map<std::string, std::string, std::less<>>;

    void Take(Texts texts, Load load, const std::filesystem::path& file, const std::string& lcid);

    mutable std::mutex m_lock;
    std::filesystem::path m_file;
    std::string m_lcid;
    std::string m_userLcid; // that led to the present texts
    Texts m_texts;
};

CLanguageSupport& GetLanguageSupport();
std::string GetLanguageText(std::string_view key);
// For keys that may be absent: an empty key has an empty text.
std::string GetOptionalText(std::string_view key);
