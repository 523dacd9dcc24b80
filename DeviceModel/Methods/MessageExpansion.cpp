/*
 * Works from left to right and drops what is handled from the view, so an inserted value is never
 * itself searched for references.
 */
#include "DeviceModel/Methods/MessageExpansion.h"

std::string ExpandMessage(std::string_view text, const std::function<std::string(std::string_view selector)>& getValue)
{
    std::string expanded;
    for (;;)
    {
        const std::size_t percent = text.find('%');
        const std::size_t open = text.find('{', percent);
        const std::size_t close = text.find('}', open);
        if (percent == text.npos || open == text.npos || close == text.npos)
            return expanded.append(text);

        // The percent sign nearest to the brace begins the reference.
        const std::size_t begin = text.rfind('%', open);
        // In "5% of %{0}" the reference begins at the second percent sign, so "5% of " is kept.
        expanded.append(text.substr(0, begin)).append(getValue(text.substr(open + 1, close - open - 1)));
        text.remove_prefix(close + 1);
    }
}
