#pragma once

#include "UiFramework/Basics/Drafts.h"
#include "UiFramework/Basics/INotifiedWidget.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/EditModel/IUIEditModel.h"

#include <QObject>
#include <QPointer>
#include <deque>

class CActionArea;
class CIdentificationArea;
class CNavigationArea;
class CStatusArea;
class CToolbarArea;
class QSplitter;
class QStackedWidget;

namespace Xml
{
class Node;
}

// The controller of one control's window.
class CUIController final : public QObject, public IUIController
{
    Q_OBJECT

public:
    struct Areas
    {
        CIdentificationArea* identification = nullptr;
        CToolbarArea* toolbar = nullptr;
        CNavigationArea* navigation = nullptr;
        CActionArea* action = nullptr;
        CStatusArea* status = nullptr;
        // Navigation tree and views, side by side.
        QSplitter* splitter = nullptr;
        QStackedWidget* views = nullptr;
    };

    CUIController(ITextResource& textProvider, std::string uiId) : m_textProvider(textProvider), m_uiId(std::move(uiId))
    {
    }

    void SetAreas(const Areas& areas) { m_areas = areas; }
    // Null: from then on events are answered with false, and notifications go no further.
    void SetEditModel(IUIEditModel* editModel) { m_editModel = editModel; }
    void SetDataSetLocked(bool locked) { m_dataSetLocked = locked; }
    void DeleteCustomDialogs();

    // Takes a notification of the core. Notifications are delivered one by one, in their order, from the event loop,
    // and never while an event or another notification is being handled: what stands on the call stack stays valid.
    void UpdateUI(std::int32_t notificationId, std::string text);
    // Notifications wait from now on until `Resume`.
    void Suspend() { ++m_handling; }
    void Resume();
    // Whether an event or a notification is on the call stack.
    bool IsHandling() const { return m_handling > 0; }
    // Takes over what a `DTMInfo` element tells; attributes that it lacks change nothing.
    void ApplyDTMInfo(const Xml::Node& info);

    bool DispatchEvent(CUIEventBase& event) override;
    void ShowView(std::uint32_t viewId) override;
    std::uint32_t GetActiveViewId() const override { return m_activeViewId; }
    IApplicationView* GetView(std::uint32_t viewId) const override;
    const std::map<std::uint32_t, IApplicationView*>& GetViews() const override { return m_views; }
    void AddView(std::uint32_t viewId, IApplicationView* view) override;
    void RemoveView(std::uint32_t viewId) override;
    void RemoveAllViews() override;
    QWidget* GetMainWindow() const override;
    void LoadLayout(std::string_view layout) override;
    void LoadViewData(std::uint32_t viewId, std::string_view viewData) override;
    CDrafts& GetDrafts(std::uint32_t viewId) override { return viewId == methodView ? m_pageDrafts : m_drafts; }
    void UpdateReadOnlyStates() override;
    void OnViewStateChanged(std::uint32_t viewId) override;
    IActionArea& GetActionArea() const override;
    IIdentificationArea& GetIdentificationArea() const override;
    INavigationArea& GetNavigationArea() const override;
    IStatusArea& GetStatusArea() const override;
    IToolbarArea& GetToolbarArea() const override;
    void HideActionArea(bool hide) override;
    void HideIdentificationArea(bool hide) override;
    void HideStatusArea(bool hide) override;
    void HideToolbarArea(bool hide) override;
    void SetSinglePaneMode(bool viewOnly) override;
    bool IsSinglePaneMode() const override;
    void SetSplitterProportion(double proportion) override { m_splitterProportion = proportion; }
    double GetSplitterProportion() const { return m_splitterProportion; }
    void SetNotifyAllViews(bool all) override { m_notifyAllViews = all; }
    void SetConfirmViewChange(bool confirm) override { m_confirmViewChange = confirm; }
    bool IsConfirmViewChange() const override { return m_confirmViewChange; }
    void RequestHelp() override;
    bool IsEditable() const override { return !m_editModel || m_editModel->IsEditable(); }
    bool IsDataSetLocked() const override { return m_dataSetLocked; }
    void SetUserLevel(const std::string& level) override;
    const std::string& GetUserLevel() const override { return m_userLevel; }
    bool IsPrivateDialogEnabled() const override { return m_privateDialogEnabled; }
    ITextResource& GetTextProvider() const override { return m_textProvider; }
    const std::string& GetUiId() const override { return m_uiId; }
    const ICustomFdtControlFactory* GetCustomControlFactory() const override
    {
        return m_editModel ? m_editModel->GetCustomControlFactory() : nullptr;
    }
    const ICustomValidatorFactory* GetCustomValidatorFactory() const override
    {
        return m_editModel ? m_editModel->GetCustomValidatorFactory() : nullptr;
    }
    bool RegisterCustomDialog(std::uint32_t number, INotifiedWidget* dialog) override;
    INotifiedWidget* GetCustomDialog(std::uint32_t number) const override;

private:
    struct Notification
    {
        std::int32_t id;
        std::string text;
    };

    void ScheduleDelivery();
    void DeliverNotification();
    void Deliver(const Notification& notification);
    void NotifyWidgets(const Notification& notification) const;
    void ShowDeviceName(const std::string& tag, const std::string& name);

    ITextResource& m_textProvider;
    std::string m_uiId;
    Areas m_areas;
    IUIEditModel* m_editModel = nullptr;
    std::map<std::uint32_t, IApplicationView*> m_views;
    CDrafts m_drafts;
    CDrafts m_pageDrafts;
    // Whoever made one may have deleted it.
    std::map<std::uint32_t, QPointer<INotifiedWidget>> m_customDialogs;
    std::uint32_t m_activeViewId = noView;
    double m_splitterProportion = 0.3;
    bool m_notifyAllViews = false;
    bool m_confirmViewChange = false;
    bool m_dataSetLocked = false;
    bool m_privateDialogEnabled = false;
    std::string m_userLevel;
    // Which of the plant's devices it is, and of which type.
    std::string m_tag;
    std::string m_deviceName;

    std::deque<Notification> m_notifications;
    int m_handling = 0;
    bool m_showsFailure = false;
};
