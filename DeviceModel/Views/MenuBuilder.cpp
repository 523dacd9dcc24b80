/*
 * Produces the layout XML of menus for a user and a store. The menus of an interface lie in one
 * flat list, and CMenus reads the tree from their levels, leaving out what the user or the values
 * do not allow. GetLayoutDescription writes the navigation tree, GetLayoutDescriptionForMenu the
 * controls of one view, and GetNavigationDescription only the states of the views, for refreshing.
 * All three lock the store while they evaluate menus, since both visibility and state depend on
 * its values.
 */
#include "DeviceModel/Views/MenuBuilder.h"

#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Documents/BrandingManager.h"
#include "DeviceModel/Documents/UserInfo.h"
#include "DeviceModel/Parameters/ParameterBase.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Views/MenuView.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"

#include <algorithm>
#include <vector>

namespace
{
std::uint8_t GetRights(const CUserInfo& user)
{
    // Stays 0 if the user level cannot be had, and then no menu is shown, as each needs a right in
    // common with the user.
    std::uint8_t rights = 0;
    try
    {
        // Each level has a bit of its own: level 2 gives 4. A level must be below 8 to fit into
        // the byte.
        rights = static_cast<std::uint8_t>(1U << static_cast<unsigned>(user.GetUserLevel()));
        if (user.IsAdministrator())
            rights |= MenuAccess::administrator;
        if (user.IsOEMService())
            rights |= MenuAccess::oemService;
    }
    catch (const CBaseException&)
    {
        // The frame has not named the user.
    }
    return rights;
}

// The menus of a user interface as one user may see them, with the values of the store if there is one.
class CMenus
{
public:
    CMenus(std::span<const MenuDescription> menus, const CUserInfo& user, const CVirtualMemory* store)
        : m_menus(menus), m_rights(GetRights(user)), m_store(store)
    {
    }

    // Those at the top without a parent.
    std::vector<const MenuDescription*> GetChildren(const MenuDescription* parent) const
    {
        // A menu's children follow it in the list, one level deeper. With the levels 1, 2, 3, 2, 1
        // the first menu has the second and fourth as children; the third belongs to the second,
        // and the fifth ends the search. The parent must be an element of this same list, because
        // its position is computed from its address.
        const std::uint8_t parentLevel = parent ? parent->level : 0;
        std::vector<const MenuDescription*> children;
        for (const MenuDescription& menu : m_menus.subspan(parent ? parent - m_menus.data() + 1 : 0))
        {
            if (menu.level <= parentLevel)
                break;
            // A menu refused here takes its submenus with it, since they are reached only through
            // their parent.
            if (menu.level == parentLevel + 1 && (menu.access & m_rights) != 0 && IsShown(menu))
                children.push_back(&menu);
        }
        return children;
    }

    // Those that the navigation shows below it.
    std::vector<const MenuDescription*> GetEntries(const MenuDescription* parent) const
    {
        std::vector<const MenuDescription*> entries = GetSubmenus(parent);
        // Such a menu vanishes from the navigation with all below it, but Find still reaches it,
        // so its view can be opened by id.
        std::erase_if(entries, [](const MenuDescription* menu) { return !menu->inNavigation; });
        return entries;
    }

    // The first whose field has the value.
    template <class Value>
    const MenuDescription* Find(Value MenuDescription::*field, const Value& value,
                                const MenuDescription* parent = nullptr) const
    {
        // Goes depth first: a menu is compared before its submenus, and those before its next
        // sibling.
        for (const MenuDescription* menu : GetSubmenus(parent))
        {
            if (menu->*field == value)
                return menu;
            if (const MenuDescription* const found = Find(field, value, menu))
                return found;
        }
        return nullptr;
    }

private:
    // A tab is no menu of its own.
    std::vector<const MenuDescription*> GetSubmenus(const MenuDescription* parent) const
    {
        // Keeps tabs out of the navigation and out of Find. The layout of a container gets them
        // from GetChildren directly.
        const bool hasTabs = parent && parent->kind == MenuDescription::Kind::TabContainer;
        return hasTabs ? std::vector<const MenuDescription*>() : GetChildren(parent);
    }

    // Without a store the conditions are not evaluated, and only the rights decide.
    bool IsShown(const MenuDescription& menu) const { return !m_store || !menu.isShown || menu.isShown(*m_store); }

    std::span<const MenuDescription> m_menus;
    std::uint8_t m_rights;
    const CVirtualMemory* m_store;
};

// What the navigation says of a view. The numbers are part of the protocol, and a greater one is worse.
enum class ViewStatus
{
    Good = 0,
    Modified = 3,
    SemanticError = 4,
    NotAvailable = 5,
    ModifiedWithError = 7
};

struct MenuStatus
{
    ViewStatus status = ViewStatus::Good;
    std::string semanticError;
};

MenuStatus GetStatus(const MenuDescription& menu, const CVirtualMemory& store)
{
    const CParameterDescriptionBuilder builder(store);
    MenuStatus result;
    bool hasError = false;
    bool isModified = false;
    // Combines the findings of the whole loop: an error alone gives 4, a modification alone 3, and
    // both 7, even when they come from different parameters.
    const auto current = [&] {
        if (hasError)
            return isModified ? ViewStatus::ModifiedWithError : ViewStatus::SemanticError;
        return isModified ? ViewStatus::Modified : ViewStatus::Good;
    };
    for (const MenuEntry& entry : menu.entries)
    {
        const CParameterBase* const parameter = FindParameter(entry, store);
        if (!parameter)
            continue;
        const CParameterDescriptionBuilder::State state = builder.GetParameterState(*parameter);
        // A later error replaces the text of an earlier one, so the last one found is reported.
        if (state.semanticError)
            result.semanticError = *state.semanticError;
        if (!state.isAvailable)
        {
            // An unavailable parameter ends the search, and the rest is not examined. After a mere
            // modification the result is 5; if both an error and a modification were found before,
            // it stays at 7, which is worse.
            result.status = hasError && isModified ? ViewStatus::ModifiedWithError : ViewStatus::NotAvailable;
            return result;
        }
        hasError = hasError || state.semanticError;
        isModified = isModified || state.isModified;
    }
    result.status = current();
    return result;
}

std::string ToText(ViewStatus status)
{
    return std::to_string(static_cast<int>(status));
}

void AddNavigationEntry(const Xml::Node& parent, const MenuDescription& menu, const CMenus& menus,
                        const CVirtualMemory& store)
{
    const Xml::Node entry = parent.AppendElement("Entry")
                                .SetAttribute("label", GetOptionalText(menu.title))
                                .SetAttribute("assignedApplicationViewId", std::to_string(menu.id));
    if (menu.level == 1)
        entry.SetAttribute("tag", "RootItem");
    // This is the state of the menu's own entries; unlike in AddViewStates, those of its submenus
    // do not count.
    const MenuStatus status = GetStatus(menu, store);
    entry.SetAttribute("dataStatus", ToText(status.status)).SetAttribute("semanticError", status.semanticError);
    for (const MenuDescription* submenu : menus.GetEntries(&menu))
        AddNavigationEntry(entry, *submenu, menus, store);
}

// The menus below come first, and the worst of their states is also that of the menu.
ViewStatus AddViewStates(const Xml::Node& navigation, const MenuDescription& menu, const CMenus& menus,
                         const CVirtualMemory& store)
{
    const MenuStatus own = GetStatus(menu, store);
    ViewStatus worst = own.status;
    // An own state of 0 with submenus of 3 and 4 gives 4, which is passed up to the parent in
    // turn. The error text is not passed up and remains the menu's own.
    for (const MenuDescription* submenu : menus.GetEntries(&menu))
        worst = std::max(worst, AddViewStates(navigation, *submenu, menus, store));
    navigation.AppendElement("ApplicationView")
        .SetAttribute("viewID", std::to_string(menu.id))
        .SetAttribute("state", ToText(worst))
        .SetAttribute("semanticError", own.semanticError);
    return worst;
}

// The parts that every layout has: a navigation, and an area for views that begins with an empty one.
struct Layout
{
    explicit Layout(const UserInterfaceDescription* userInterface)
    {
        // Without a description the layout is still complete, but has no progId.
        if (userInterface)
        {
            root.SetAttribute("progId", userInterface->id);
            navigation.SetAttribute("hide", Xml::FromBool(userInterface->hidesNavigation));
        }
        applicationArea.AppendElement("GenericView")
            .SetAttribute("viewId", "0")
            .SetAttribute("layoutManager", "SingleColumnLayout");
    }

    // Members are initialised in the order of declaration, and the two below are appended to this
    // one, so it has to stay first.
    Xml::Node root = Xml::Document::Create().AppendElement("UILayoutDescription");
    Xml::Node navigation = root.AppendElement("NavigationArea");
    Xml::Node applicationArea = root.AppendElement("ApplicationArea").SetAttribute("enableIconTooltip", "1");
};
}

const UserInterfaceDescription* CMenuBuilder::FindUserInterface(std::string_view uiId) const
{
    const auto found = std::ranges::find(m_userInterfaces, uiId, &UserInterfaceDescription::id);
    return found != m_userInterfaces.end() ? &*found : nullptr;
}

std::optional<std::uint32_t> CMenuBuilder::FindView(const CUserInfo& user, std::string_view uiId,
                                                    std::string_view name) const
{
    const UserInterfaceDescription* const userInterface = FindUserInterface(uiId);
    // The CMenus object is gone after this statement, but the pointer leads into the menus of the
    // description and remains valid. No store is given, so a view is found even if the present
    // values hide it.
    const MenuDescription* const menu =
        userInterface ? CMenus(userInterface->menus, user, nullptr).Find(&MenuDescription::name, name) : nullptr;
    return menu ? std::optional(menu->id) : std::nullopt;
}

std::string CMenuBuilder::GetLayoutDescription(const CUserInfo& user, std::string_view uiId, std::int32_t storeId) const
{
    const CVirtualMemory& store = m_context.stores.GetVirtualMemory(storeId);
    const UserInterfaceDescription* const userInterface = FindUserInterface(uiId);
    const Layout layout(userInterface);
    if (userInterface)
    {
        // Covers the conditions and the states of all entries, so that they come from the same
        // values.
        const auto lock = LockValues(store);
        const CMenus menus(userInterface->menus, user, &store);
        for (const MenuDescription* menu : menus.GetEntries(nullptr))
            AddNavigationEntry(layout.navigation, *menu, menus, store);
    }
    return layout.root.ToXml();
}

std::string CMenuBuilder::GetLayoutDescriptionForMenu(const CUserInfo& user, std::string_view uiId,
                                                      std::int32_t storeId, std::uint32_t viewId) const
{
    const CVirtualMemory& store = m_context.stores.GetVirtualMemory(storeId);
    const UserInterfaceDescription* const userInterface = FindUserInterface(uiId);
    const Layout layout(userInterface);
    if (!userInterface)
        return layout.root.ToXml();
    // Read once, so that the test and the call use the same pointer.
    const CBrandingManager* const branding = m_branding;
    const std::string picture = branding ? branding->GetLargeDevicePicturePath() : std::string();

    const auto lock = LockValues(store);
    const CMenus menus(userInterface->menus, user, &store);
    // Searches with rights and values, so an id alone does not open a view that is hidden from
    // this user. The answer is then the layout with its empty view.
    const MenuDescription* const menu = menus.Find(&MenuDescription::id, viewId);
    if (!menu)
        return layout.root.ToXml();
    if (menu->kind == MenuDescription::Kind::View)
        CMenuView(*menu, store, m_operations, picture).Write(layout.applicationArea);
    else if (const auto tabs = menus.GetChildren(menu); !tabs.empty())
    {
        // Written only if at least one tab is shown; the container bears the id asked for, and the
        // tabs go inside it.
        const Xml::Node container =
            layout.applicationArea.AppendElement("TabbedContainer").SetAttribute("viewId", std::to_string(menu->id));
        for (const MenuDescription* tab : tabs)
            CMenuView(*tab, store, m_operations, picture).Write(container);
    }
    return layout.root.ToXml();
}

std::string CMenuBuilder::GetNavigationDescription(const CUserInfo& user, std::string_view uiId,
                                                   std::int32_t storeId) const
{
    const CVirtualMemory& store = m_context.stores.GetVirtualMemory(storeId);
    // Does without Layout, as this answer has no area for views.
    const Xml::Node root = Xml::Document::Create().AppendElement("UILayoutDescription");
    const Xml::Node navigation = root.AppendElement("NavigationArea");
    if (const UserInterfaceDescription* const userInterface = FindUserInterface(uiId))
    {
        const auto lock = LockValues(store);
        const CMenus menus(userInterface->menus, user, &store);
        // Starts at the top menus; the states returned for them are not needed, as each is already
        // written.
        for (const MenuDescription* menu : menus.GetEntries(nullptr))
            AddViewStates(navigation, *menu, menus, store);
    }
    return root.ToXml();
}
