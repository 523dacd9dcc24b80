#pragma once

#include "DeviceModel/Parameters/ReferenceStep.h"

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

class CVirtualMemory;

// The menus of a device type as constant rows. Each menu is an entry of the navigation tree and a view with the
// controls that its entries ask for.

// One line of a menu: a control, or a mark that places the controls after it.
struct MenuEntry
{
    enum class Kind : std::uint8_t
    {
        Parameter,
        IndexedParameter, // found by a path through arrays and collections when the view is made
        Method,           // a button that starts a device method
        Caption,
        StaticText,
        Image,
        FloatBar,
        CustomDialog,
        OwnControl, // an element that the control of this device type alone knows
        NewColumn,  // these two make a view of two columns: on in the right one, or
        NewRow,     // in the left one below
    };

    Kind kind = Kind::Parameter;
    std::uint32_t id = 0;       // of the parameter, the dialog, or the array where the path begins
    std::string_view text = {}; // the key of a text, a method's name, or an element
    std::array<CReferenceStep, 3> path{};

    bool readOnly = false;
    bool showsDatasetIcon = false;
    bool autoSize = false;     // as wide as the longest text
    bool isVertical = false;   // a bar
    std::uint32_t bitMask = 0; // of a bit enumeration, the only bit to show
    std::int32_t width = -1;   // in pixels; -1: the control's own
    std::int32_t helpContextId = -1;
    // Where it depends on the values whether there is anything to show.
    bool (*isShown)(const CVirtualMemory& store) = nullptr;
};

// The users who may see a menu: a sum of these.
namespace MenuAccess
{
enum Mask : std::uint8_t
{
    observer = 0x01,
    operation = 0x02,
    maintenance = 0x04,
    planningEngineer = 0x08,
    oemService = 0x10,
    administrator = 0x20,
    everyone = 0x3F,
};
}

struct MenuDescription
{
    enum class Kind : std::uint8_t
    {
        View,
        TabContainer, // has no entries; the menus below it are its tabs
    };

    std::uint8_t level; // a menu stands below the nearest one before it that has a lower level
    std::uint32_t id;   // also of its view; no other menu of the device has it
    std::string_view title;
    std::span<const MenuEntry> entries = {};
    Kind kind = Kind::View;
    std::uint8_t access = MenuAccess::everyone;
    bool verticalDivider = true; // between two columns
    std::int32_t helpContextId = -1;
    bool inNavigation = true;   // else only who knows its id opens it
    std::string_view name = {}; // to find the id by
    // Where it depends on the values whether there is such a menu, with all below it.
    bool (*isShown)(const CVirtualMemory& store) = nullptr;
};

// One user interface, named by the ProgID of the control that shows it, with its menus as an outline.
struct UserInterfaceDescription
{
    std::string_view id;
    std::span<const MenuDescription> menus;
    bool hidesNavigation = false;
};
