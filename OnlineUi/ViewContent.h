#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>

// The documents that say which values a view shows and how they stand.
namespace OnlineUi
{
using ParameterIds = std::set<std::uint32_t>;

// Those of a `ListOfControls` document that show the device's value, not that of the instance data set.
ParameterIds GetDeviceValues(std::string_view listOfControls);

// Those of a `ViewData` document that change by themselves and are read again and again.
ParameterIds GetRefreshingValues(std::string_view viewData);

// The view data as its controls are to show it: what is being read from the device cannot be changed yet, and what can
// only be written has no value. One that is old, but awaited, is not said to be missing.
std::string WithoutUnreadValues(std::string_view viewData, const ParameterIds& unread, const ParameterIds& awaited);
}
