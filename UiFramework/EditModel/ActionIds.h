#pragma once

#include <algorithm>
#include <cstdint>

// The buttons around the views. Any other action is that of a view's button, and starts a device method.
namespace ActionId
{
constexpr std::int32_t NavigationTree = 10;
constexpr std::int32_t Print = 11;
constexpr std::int32_t Ok = 100;
constexpr std::int32_t Cancel = 200;
constexpr std::int32_t Apply = 300;
constexpr std::int32_t Close = 400;
// The one exception: the view is read again, and no more.
constexpr std::int32_t ReadView = 12;
}

constexpr bool IsActionOfWindow(std::int32_t actionId)
{
    using namespace ActionId;
    constexpr std::int32_t ids[] = {NavigationTree, Print, Ok, Cancel, Apply, Close};
    return std::ranges::find(ids, actionId) != std::end(ids);
}
