#include "Platform/Xml/Parser.h"

#include "Platform/Text/Text.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <sstream>

namespace Xml
{
namespace
{
constexpr int MaximumDepth = 256;
constexpr std::size_t MaximumAttributes = 1024; // of one element

bool IsForbidden(char32_t c)
{
    return (c < 0x20 && c != '\t' && c != '\n' && c != '\r') || c == 0xFFFE || c == 0xFFFF;
}

std::optional<std::string> ResolveReference(std::string_view name)
{
    constexpr std::pair<std::string_view, std::string_view> Known[] = {
        {"amp", "&"}, {"lt", "<"}, {"gt", ">"}, {"quot", "\""}, {"apos", "'"}};
    for (const auto& [known, text] : Known)
        if (name == known)
            return std::string(text);

    if (!name.starts_with('#'))
        return std::nullopt;
    const bool isHexadecimal = name.starts_with("#x");
    name.remove_prefix(isHexadecimal ? 2 : 1);
    std::uint32_t code = 0;
    const auto [end, problem] = std::from_chars(name.data(), name.data() + name.size(), code, isHexadecimal ? 16 : 10);
    if (problem != std::errc() || end != name.data() + name.size() || code > 0x10FFFF)
        return std::nullopt;
    const char32_t character = code;
    return IsForbidden(character) ? std::string() : Text::FromCharacters({&character, 1});
}

// Nothing when a reference is malformed or names an entity: none is ever expanded.
std::optional<std::string> ResolveReferences(std::string_view text)
{
    std::string result;
    while (true)
    {
        const std::size_t start = text.find('&');
        result += text.substr(0, start);
        if (start == text.npos)
            return result;
        const std::size_t end = text.find(';', start);
        if (end == text.npos)
            return std::nullopt;
        const auto resolved = ResolveReference(text.substr(start + 1, end - start - 1));
        if (!resolved)
            return std::nullopt;
        result += *resolved;
        text.remove_prefix(end + 1);
    }
}

// What pugixml lets pass although no other parser would, and the references, which it would leave in place.
class Completion : public pugi::xml_tree_walker
{
public:
    const char* problem = nullptr;
    std::ptrdiff_t position = 0;
    bool hasRoot = false;

    bool for_each(pugi::xml_node& node) override
    {
        if (node.type() == pugi::node_element)
            position = node.offset_debug();
        problem = Complete(node);
        return problem == nullptr;
    }

private:
    const char* Complete(pugi::xml_node node)
    {
        if (depth() >= MaximumDepth)
            return "The elements are nested too deeply.";
        if (depth() == 0 && node.type() == pugi::node_element && std::exchange(hasRoot, true))
            return "Only one top level element is allowed.";
        if (depth() == 0 && (node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata))
            return "Text is not allowed outside the top level element.";
        if (node.type() == pugi::node_pcdata && !Resolve(node))
            return "A reference to an undefined entity.";

        m_names.clear();
        for (pugi::xml_attribute attribute : node.attributes())
        {
            m_names.emplace_back(attribute.name());
            if (std::string_view(attribute.value()).find('<') != std::string_view::npos)
                return "The character '<' is not allowed in an attribute value.";
            if (!Resolve(attribute))
                return "A reference to an undefined entity.";
        }
        if (m_names.size() > MaximumAttributes)
            return "The element has too many attributes.";
        std::ranges::sort(m_names);
        return std::ranges::adjacent_find(m_names) != m_names.end() ? "Duplicate attribute." : nullptr;
    }

    template <class T>
    static bool Resolve(T& item)
    {
        const std::string_view raw = item.value();
        if (raw.find('&') == raw.npos)
            return true;
        const auto text = ResolveReferences(raw);
        return text && item.set_value(text->c_str());
    }

    std::vector<std::string_view> m_names;
};

void Describe(ParseError* error, std::string_view text, std::size_t position, std::int32_t code, std::string reason)
{
    if (!error)
        return;
    position = std::min(position, text.size());
    const std::string_view before = text.substr(0, position);
    const std::size_t lineStart = before.rfind('\n') + 1; // npos wraps to 0
    error->code = static_cast<std::int32_t>(0xC00CE500u) + code;
    error->reason = std::move(reason);
    error->line = static_cast<int>(std::ranges::count(before, '\n')) + 1;
    error->column = static_cast<int>(position - lineStart) + 1;
    error->position = position;
    error->sourceText = text.substr(lineStart, std::min(text.find('\n', position), lineStart + 1000) - lineStart);
}

// Windows-1252 where it differs from Latin 1.
constexpr char32_t WesternCharacters[] = {0x20AC, 0xFFFD, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
                                          0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0xFFFD, 0x017D, 0xFFFD,
                                          0xFFFD, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
                                          0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0xFFFD, 0x017E, 0x0178};

std::string FromWestern(std::string_view bytes)
{
    std::u32string characters;
    for (const char byte : bytes)
    {
        const auto code = static_cast<unsigned char>(byte);
        characters += code >= 0x80 && code < 0xA0 ? WesternCharacters[code - 0x80] : char32_t{code};
    }
    return Text::FromCharacters(characters);
}

std::string FromUtf16(std::string_view bytes, bool isBigEndian)
{
    std::u16string units;
    for (std::size_t i = 0; i + 1 < bytes.size(); i += 2)
    {
        const auto first = static_cast<unsigned char>(bytes[i]);
        const auto second = static_cast<unsigned char>(bytes[i + 1]);
        units += static_cast<char16_t>(isBigEndian ? first << 8 | second : second << 8 | first);
    }
    return Text::ToUtf8(units);
}

// The encoding that the declaration names, in lower case.
std::string DeclaredEncoding(std::string_view text)
{
    if (!text.starts_with("<?xml"))
        return {};
    text = text.substr(0, text.find("?>"));
    std::size_t start = text.find("encoding");
    start = start == text.npos ? start : text.find_first_of("'\"", start);
    if (start == text.npos)
        return {};
    return Text::ToLower(text.substr(start + 1, text.find(text[start], start + 1) - start - 1));
}
}

std::string WithoutForbidden(std::string_view text)
{
    const auto isPlain = [](char c) { return (c >= 0x20 && c < 0x7F) || c == '\t' || c == '\n' || c == '\r'; };
    if (std::ranges::all_of(text, isPlain))
        return std::string(text);
    std::u32string characters = Text::ToCharacters(text);
    std::erase_if(characters, IsForbidden);
    return Text::FromCharacters(characters);
}

std::optional<std::string> ReadText(const std::string& file, ParseError& error)
{
    std::ifstream stream(file, std::ios::binary);
    std::ostringstream content;
    if (!stream || !(content << stream.rdbuf()))
    {
        Describe(&error, {}, 0, 0, "The file can't be read.");
        return std::nullopt;
    }
    std::string bytes = std::move(content).str();
    if (bytes.starts_with("\xFF\xFE") || bytes.starts_with(std::string_view("<\0", 2)))
        return FromUtf16(bytes, false);
    if (bytes.starts_with("\xFE\xFF") || bytes.starts_with(std::string_view("\0<", 2)))
        return FromUtf16(bytes, true);

    const std::string encoding = DeclaredEncoding(bytes);
    if (encoding == "iso-8859-1" || encoding == "windows-1252")
        return FromWestern(bytes);
    if (encoding.empty() || encoding == "utf-8" || encoding == "us-ascii")
        return bytes;
    Describe(&error, bytes, 0, 0, "The encoding isn't supported: " + encoding);
    return std::nullopt;
}

bool ParseInto(pugi::xml_document& tree, std::string_view text, ParseError* error)
{
    if (text.starts_with("\xEF\xBB\xBF"))
        text.remove_prefix(3);
    constexpr unsigned Options =
        pugi::parse_cdata | pugi::parse_comments | pugi::parse_eol | pugi::parse_wconv_attribute | pugi::parse_fragment;
    const pugi::xml_parse_result result = tree.load_buffer(text.data(), text.size(), Options, pugi::encoding_utf8);
    if (!result)
    {
        Describe(error, text, static_cast<std::size_t>(result.offset), result.status, result.description());
        return false;
    }
    Completion completion;
    if (tree.traverse(completion) && !completion.hasRoot)
        completion.problem = "A top level element is missing.";
    if (completion.problem)
        Describe(error, text, static_cast<std::size_t>(completion.position), 0x40, completion.problem);
    return !completion.problem;
}
}
