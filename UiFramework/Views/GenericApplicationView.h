#pragma once

#include "UiFramework/Views/IApplicationView.h"

#include <vector>

class CFdtControlBase;
class CViewLayout;
class QScrollArea;

// A view that scrolls its controls.
class CGenericApplicationView final : public IApplicationView
{
public:
    CGenericApplicationView(std::uint32_t viewId, QWidget* parent);

    // The parent of the controls; it has their layout.
    QWidget* GetContent() const;
    // Of two with one id the first stays.
    void AddControl(CFdtControlBase* control);

    std::uint32_t GetViewId() const override { return m_viewId; }
    std::string GetListOfControls() const override;
    void LoadControlData(std::string_view controlData) override;
    void UpdateReadOnly() override;
    ValueState GetState() const override { return m_state; }
    ViewSummarizedInfo GetSummary() const override;
    void Commit() override;
    ViewPosition GetPosition() const override;
    void SetPosition(const ViewPosition& position) override;

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    ViewPosition::Focus GetFocus() const;
    void SetFocus(const ViewPosition::Focus& focus) const;
    void RefreshState();
    // The Tab key stops at the controls that can be used, and scrolls to them. Without any, the keyboard scrolls the
    // view.
    void UpdateTabStop();
    // In a narrow view the labels wrap, so that the values are in sight. All give way alike and stay in line.
    void FitLabels();

    std::uint32_t m_viewId;
    QScrollArea* m_scrollArea;
    std::vector<CFdtControlBase*> m_controls;
    ValueState m_state = ValueState::Normal;
};
