/*
 * Keeps the texts of the current language by key and loads them from an XML file, an XML string or
 * a binary file. Each loader first builds a complete map and then gives it to Take, which installs
 * texts, file and language ids under one lock, so a load that throws while reading leaves the
 * former texts in place. SetLanguage and SetUserLanguage do nothing when file and id match those
 * recorded, until ForgetLanguage clears the record.
 */
#include "Infrastructure/LanguageSupport.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Platform/System/Files.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
using Texts = std::map<std::string, std::string, std::less<>>;

// The texts of one language. The document lists its languages with their codes; each entry has a key and one text for
// each code.
Texts ReadTexts(const Xml::Document& document, const std::string& lcid)
{
    const std::vector<Xml::Node> languages = document.SelectAll("//languages/language");
    const auto language =
        std::ranges::find_if(languages, [&](const Xml::Node& node) { return node.Attribute("lcid") == lcid; });
    const std::optional<std::string> code = language == languages.end() ? std::nullopt : language->Attribute("code");
    // Reached both when the language is not listed and when its entry has no code.
    if (!code)
        throw CBaseException(ErrorCode::LanguageNotSupported, lcid);

    Texts texts;
    // The key stands on the parent element of each locale. When a key occurs twice for the
    // language, the later text wins.
    for (const Xml::Node& locale : document.SelectAll("//locale"))
        if (const std::optional<std::string> key = locale.Parent().Attribute("key");
            key && locale.Attribute("code") == code)
            texts.insert_or_assign(*key, locale.Text());
    return texts;
}

Xml::Document LoadLanguageFile(const std::filesystem::path& file)
{
    try
    {
        return GetXMLLoader().LoadFromFile(file, XmlCheck::WellFormed);
    }
    catch (const CBaseException& error)
    {
        // A damaged file is reported as a missing resource too; the loader's description tells the
        // cases apart.
        throw CBaseException(ErrorCode::MissingResource, error.GetDescription());
    }
}

// The language of this id, or else its primary language; neutral English when the file has neither.
std::string ResolveLanguageId(const Xml::Document& languages, const std::string& lcid)
{
    const auto isListed = [&](const std::string& id) {
        return std::ranges::any_of(languages.SelectAll("//languages/language/@lcid"),
                                   [&](const Xml::Node& listed) { return listed.Value() == id; });
    };
    if (isListed(lcid))
        return lcid;
    constexpr std::uint32_t primaryLanguage = 0x3FF;
    // The low ten bits of a language id are its primary language: 1031 is 0x407, and 0x407 & 0x3FF
    // = 7. An unlisted id that is not a decimal number throws here.
    const std::string primary = std::to_string(CConversions::to_unsigned_long(lcid) & primaryLanguage);
    // "9" is returned without a check; if the file lacks it as well, ReadTexts throws
    // LanguageNotSupported.
    return isListed(primary) ? primary : "9";
}

// Takes numbers and texts off the front of a binary language file.
class Reader
{
public:
    explicit Reader(std::string_view content) : m_rest(content) {}

    std::optional<std::uint32_t> Number()
    {
        if (m_rest.size() < 4)
            return std::nullopt;
        std::uint32_t number = 0;
        // The lowest byte comes first in the file, so the loop runs from the last byte back: 09 04
        // 00 00 gives 0x409, or 1033.
        for (std::size_t index = 4; index-- > 0;)
            number = number << 8 | static_cast<std::uint8_t>(m_rest[index]);
        m_rest.remove_prefix(4);
        return number;
    }
    // A count of UTF-16 units, these units and a terminator.
    std::optional<std::string> String()
    {
        const std::optional<std::uint32_t> length = Number();
        // Computed in 64 bits, as a length of 0xFFFFFFFF plus the terminator would wrap to 0 in 32
        // and pass the test. A length of 3 needs 8 bytes.
        if (!length || m_rest.size() < 2 * (std::uint64_t{*length} + 1))
            return std::nullopt;
        std::u16string units;
        for (std::size_t index = 0; index < *length; ++index)
            units += static_cast<char16_t>(static_cast<std::uint8_t>(m_rest[2 * index]) |
                                           static_cast<std::uint8_t>(m_rest[2 * index + 1]) << 8);
        // Skips the terminator as well, without looking at its value.
        m_rest.remove_prefix(2 * (units.size() + 1));
        return Text::ToUtf8(units);
    }

private:
    // A view into the caller's content, which must outlive the reader.
    std::string_view m_rest;
};
}

void CLanguageSupport::SetLanguage(const std::filesystem::path& file, const std::string& lcid, Load load)
{
    {
        // Held for the comparison alone, so that other threads can still look up texts while the
        // file is read.
        const std::scoped_lock lock(m_lock);
        if (file == m_file && lcid == m_lcid)
            return;
    }
    Take(ReadTexts(LoadLanguageFile(file), lcid), load, file, lcid);
}

void CLanguageSupport::SetUserLanguage(const std::filesystem::path& file, const std::string& lcid)
{
    {
        const std::scoped_lock lock(m_lock);
        // Compares the id that was asked for, since m_lcid may hold the substitute chosen by
        // ResolveLanguageId.
        if (file == m_file && lcid == m_userLcid)
            return;
    }
    const Xml::Document document = LoadLanguageFile(file);
    const std::string language = ResolveLanguageId(document, lcid);
    Take(ReadTexts(document, language), Load::Merge, file, language);
    const std::scoped_lock lock(m_lock);
    // Take has just set this to the resolved language. If 1031 was asked for and 7 was found,
    // m_lcid stays "7" and this becomes "1031", so that the same request is recognised next time.
    m_userLcid = lcid;
}

void CLanguageSupport::SetLanguageFromString(std::string_view xml, const std::string& lcid, Load load)
{
    // The empty path records that the texts came from no file.
    Take(ReadTexts(GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed), lcid), load, {}, lcid);
}

void CLanguageSupport::SetLanguageFromBinaryFile(const std::filesystem::path& file, Load load)
{
    const std::optional<std::string> content = System::ReadFile(file);
    if (!content)
        throw CBaseException(ErrorCode::MissingFile, file.string());
    Reader reader(*content);
    // The file starts with its language id, followed by pairs of key and text.
    const std::optional<std::uint32_t> lcid = reader.Number();
    if (!lcid)
        throw CBaseException(ErrorCode::UnexpectedFileContent, file.string());
    Texts texts;
    // Ends at the first key that cannot be read in full, which includes the normal end of the
    // file. A key without a complete text is not stored.
    while (const std::optional<std::string> key = reader.String())
        if (const std::optional<std::string> text = reader.String())
            texts.insert_or_assign(*key, *text);
    Take(std::move(texts), load, file, std::to_string(*lcid));
}

void CLanguageSupport::Take(Texts texts, Load load, const std::filesystem::path& file, const std::string& lcid)
{
    const std::scoped_lock lock(m_lock);
    // What is already in the new texts wins.
    if (load == Load::Merge)
        texts.merge(m_texts);
    // After a merge, m_texts holds just the entries that were overridden, and they are dropped
    // here; otherwise the whole former set goes.
    m_texts = std::move(texts);
    m_file = file;
    m_lcid = lcid;
    m_userLcid = lcid;
}

void CLanguageSupport::ForgetLanguage()
{
    const std::scoped_lock lock(m_lock);
    // The texts themselves stay and can still be found; clearing the record makes the next request
    // load again.
    m_file.clear();
    m_lcid.clear();
    m_userLcid.clear();
}

std::string CLanguageSupport::GetLanguage() const
{
    const std::scoped_lock lock(m_lock);
    return m_userLcid;
}

std::optional<std::string> CLanguageSupport::FindText(std::string_view key) const
{
    const std::scoped_lock lock(m_lock);
    const auto found = m_texts.find(key);
    // Returns a copy, because another thread may replace the map once the lock is released.
    return found == m_texts.end() ? std::nullopt : std::optional(found->second);
}

std::string CLanguageSupport::GetText(std::string_view key) const
{
    // A missing key stays visible to the user: "Title" becomes "##Title".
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

std::string GetOptionalText(std::string_view key)
{
    // An empty key means that no text is wanted; GetText would show "##" if it had none for it.
    return key.empty() ? std::string() : GetLanguageText(key);
}
