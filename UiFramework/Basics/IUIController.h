#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

class CDrafts;
class CUIEventBase;
class IActionArea;
class IApplicationView;
class ICustomFdtControlFactory;
class ICustomValidatorFactory;
class IIdentificationArea;
class INotifiedWidget;
class INavigationArea;
class IStatusArea;
class ITextResource;
class IToolbarArea;
class QWidget;

constexpr std::uint32_t noView = 0xFFFFFFFF;
// Shows the pages of device methods.
constexpr std::uint32_t methodView = 999999;

// Where the pieces of a control's window meet: parameter controls, areas, views and the edit model.
class IUIController
{
public:
    virtual ~IUIController() = default;

    // Hands the event to the edit model: true when it was handled. No view goes and no notification is delivered before
    // the raiser has returned to the event loop.
    virtual bool DispatchEvent(CUIEventBase& event) = 0;

    // Asks the edit model for a view that does not exist yet. Nothing changes when there is none such.
    virtual void ShowView(std::uint32_t viewId) = 0;
    // The view on show; `noView` before the first.
    virtual std::uint32_t GetActiveViewId() const = 0;
    // Null when there is none with this id.
    virtual IApplicationView* GetView(std::uint32_t viewId) const = 0;
    virtual const std::map<std::uint32_t, IApplicationView*>& GetViews() const = 0;
    // Takes the place of a view with the same id.
    virtual void AddView(std::uint32_t viewId, IApplicationView* view) = 0;
    virtual void RemoveView(std::uint32_t viewId) = 0;
    virtual void RemoveAllViews() = 0;
    // The parent of views and of dialogs.
    virtual QWidget* GetMainWindow() const = 0;

    // Builds what a layout description names: navigation entries, views with their controls.
    virtual void LoadLayout(std::string_view layout) = 0;
    // Hands `ControlData` elements to the controls of a view.
    virtual void LoadViewData(std::uint32_t viewId, std::string_view viewData) = 0;
    // What the user has entered and the core has not taken: on the page of a device method, or in all other views.
    virtual CDrafts& GetDrafts(std::uint32_t viewId) = 0;
    // After a change of what `IsEditable` depends on.
    virtual void UpdateReadOnlyStates() = 0;
    // The worst state of the view's controls has changed.
    virtual void OnViewStateChanged(std::uint32_t viewId) = 0;

    virtual IActionArea& GetActionArea() const = 0;
    virtual IIdentificationArea& GetIdentificationArea() const = 0;
    virtual INavigationArea& GetNavigationArea() const = 0;
    virtual IStatusArea& GetStatusArea() const = 0;
    virtual IToolbarArea& GetToolbarArea() const = 0;
    virtual void HideActionArea(bool hide) = 0;
    virtual void HideIdentificationArea(bool hide) = 0;
    virtual void HideStatusArea(bool hide) = 0;
    virtual void HideToolbarArea(bool hide) = 0;
    // Without the navigation tree.
    virtual void SetSinglePaneMode(bool viewOnly) = 0;
    virtual bool IsSinglePaneMode() const = 0;
    // The share of the window's width that the navigation tree takes at first.
    virtual void SetSplitterProportion(double proportion) = 0;

    // What the core tells goes to all views, not just to the one on show.
    virtual void SetNotifyAllViews(bool all) = 0;
    // The navigation tree asks the edit model, with a `CViewChangingEvent`, before it shows another view.
    virtual void SetConfirmViewChange(bool confirm) = 0;
    virtual bool IsConfirmViewChange() const = 0;
    // Passes on to the edit model that the user wants help, and where.
    virtual void RequestHelp() = 0;

    // Whether values may be changed now.
    virtual bool IsEditable() const = 0;
    virtual bool IsDataSetLocked() const = 0;
    virtual void SetUserLevel(const std::string& level) = 0;
    virtual const std::string& GetUserLevel() const = 0;
    // Whether the frame lets the control open windows of its own.
    virtual bool IsPrivateDialogEnabled() const = 0;

    virtual ITextResource& GetTextProvider() const = 0;
    // Names this user interface to the core: "Kestrane_Online.UICtrl".
    virtual const std::string& GetUiId() const = 0;

    // Of the edit model; null when it has none.
    virtual const ICustomFdtControlFactory* GetCustomControlFactory() const { return nullptr; }
    virtual const ICustomValidatorFactory* GetCustomValidatorFactory() const { return nullptr; }

    // A widget that views host under this number. It then belongs to the controller. False when the number is taken:
    // nothing changes.
    virtual bool RegisterCustomDialog(std::uint32_t number, INotifiedWidget* dialog) = 0;
    virtual INotifiedWidget* GetCustomDialog(std::uint32_t number) const = 0;
};
