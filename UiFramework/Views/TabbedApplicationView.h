/*
 * Declares a view that stands for several others and passes its calls on to them. The tab widget
 * holds the only list of pages; CurrentPage and Pages read it anew at each call.
 */
#pragma once

#include "UiFramework/Views/IApplicationView.h"

#include <vector>

class QTabWidget;

// A view whose pages are views themselves, behind tabs. Data go to the page on show.
class CTabbedApplicationView final : public IApplicationView
{
public:
    CTabbedApplicationView(std::uint32_t viewId, QWidget* parent);
    ~CTabbedApplicationView() override;

    // The tab widget takes over the ownership of the page.
    void AddPage(const std::string& caption, IApplicationView* page);

    std::uint32_t GetViewId() const override { return m_viewId; }
    std::string GetListOfControls() const override;
    void LoadControlData(std::string_view controlData) override;
    void UpdateReadOnly() override;
    ValueState GetState() const override;
    void UpdateUI(std::int32_t notificationId, const std::string& text) override;
    ViewSummarizedInfo GetSummary() const override;
    void Commit() override;
    ViewPosition GetPosition() const override;
    void SetPosition(const ViewPosition& position) override;

private:
    // Null while there is no tab, so callers have to check.
    IApplicationView* CurrentPage() const;
    std::vector<IApplicationView*> Pages() const;

    std::uint32_t m_viewId;
    QTabWidget* m_tabs;
};
