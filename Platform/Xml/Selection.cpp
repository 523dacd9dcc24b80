#include "Platform/Xml/Selection.h"

#include "Platform/Xml/Name.h"

#include <algorithm>
#include <fmt/format.h>

namespace Xml
{
namespace
{
constexpr std::string_view DocumentPath = "/*[1]"; // where Node::Data keeps the content

// Needs a text that isn't empty. A quote that is never closed takes the whole rest as its token.
std::size_t LengthOfToken(std::string_view text)
{
    if (text.front() == '\'' || text.front() == '"')
        return std::min(text.find(text.front(), 1), text.size() - 1) + 1;
    if (text.starts_with("//"))
        return 2;
    const auto end = std::ranges::find_if_not(text, IsNameCharacter);
    return std::max<std::size_t>(1, static_cast<std::size_t>(end - text.begin()));
}
}

std::string ToXPath(std::string_view path)
{
    std::string result;
    bool isAfterOperand = false;
    char previous = 0;
    while (!path.empty())
    {
        const std::string_view token = path.substr(0, LengthOfToken(path));
        path.remove_prefix(token.size());
        const char first = token.front();
        if (first == ' ')
        {
            result += token;
            continue;
        }
        if (first == '/' && !isAfterOperand)
            result += DocumentPath;

        // Only a number right behind the bracket, spaces aside, is an index: `[0]` becomes
        // `[0+1]`, as XPath counts from 1.
        const bool isNumber = std::ranges::all_of(token, IsDigit);
        if (isNumber && previous == '[')
            result += fmt::format("{}+1", token);
        else
            result += token;

        // A name that follows an operand is the operator `and` or `or`.
        isAfterOperand =
            IsNameCharacter(first) ? !isAfterOperand : std::string_view("*)]'\"").find(first) != token.npos;
        previous = first;
    }
    return result;
}
}
