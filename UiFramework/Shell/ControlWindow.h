#pragma once

#include "Platform/Fdt/Controls.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/EditModel/IUIEditModel.h"
#include "UiFramework/Shell/UIController.h"

#include <QWidget>
#include <memory>

// The window of a control: from top to bottom the header, the toolbar, the navigation tree beside the view, the action
// buttons and the status bar. It stands registered with the core from `Init` until `PrepareToRelease`.
class CControlWindow final : public QWidget
{
public:
    CControlWindow(std::string uiId, std::unique_ptr<IUIEditModel> editModel);
    ~CControlWindow() override;

    // `control` is the object that the core notifies. False when the core does not know the control afterwards.
    bool Init(const std::string& systemTag, const std::string& functionCall, const Com::Ptr<Com::IUnknown>& dtm,
              Com::IUnknown& control);
    // False when the user or the work in hand wants the window to stay.
    bool PrepareToRelease();

    // True while it is being destroyed, which may let go of the control too.
    bool IsGoing() const { return m_isGoing; }

    CUIController& GetController() { return m_controller; }
    QSize sizeHint() const override { return {1080, 760}; }

protected:
    void showEvent(QShowEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    bool focusNextPrevChild(bool next) override;

private:
    void CreateAreas();
    bool Register(Com::IUnknown& control);
    void Unregister();
    void InitializeUI(const std::string& functionCall, const Com::Ptr<Com::IUnknown>& dtm);
    void ApplyDTMInfo();
    void PositionSplitter();

    CTextProvider m_textProvider;
    CUIController m_controller;
    CUIController::Areas m_areas;
    std::unique_ptr<IUIEditModel> m_editModel;
    bool m_modelAttached = false;
    bool m_wasShown = false;
    bool m_isGoing = false;

    // Empty while the control is not registered.
    Com::Ptr<Fdt::IDTMBaseServices> m_baseServices;
    std::string m_systemTag;
};
