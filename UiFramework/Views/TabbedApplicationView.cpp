/*
 * Forwards the calls made on one view to the views behind its tabs. The list of controls, loaded
 * data, notifications and commits concern the page in front, while the read-only update, the state
 * and the summary go through all pages. A change of tab comes out as PageChanged, so that the new
 * page's data can be requested, and a page's StateChanged comes out as the view's own.
 */
#include "UiFramework/Views/TabbedApplicationView.h"

#include <QTabWidget>
#include <QVBoxLayout>
#include <algorithm>

CTabbedApplicationView::CTabbedApplicationView(std::uint32_t viewId, QWidget* parent)
    : IApplicationView(parent), m_viewId(viewId), m_tabs(new QTabWidget(this))
{
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_tabs);
    connect(m_tabs, &QTabWidget::currentChanged, this, &IApplicationView::PageChanged);
}

// The tab widget is a child and is deleted only by the base destructor, when this class's part is
// already gone.
CTabbedApplicationView::~CTabbedApplicationView()
{
    // Nobody hears of the pages that go with it.
    m_tabs->disconnect(this);
}

void CTabbedApplicationView::AddPage(const std::string& caption, IApplicationView* page)
{
    // An ampersand is a part of the text, not a key.
    m_tabs->addTab(page, QString::fromStdString(caption).replace('&', "&&"));
    connect(page, &IApplicationView::StateChanged, this, &IApplicationView::StateChanged);
}

std::string CTabbedApplicationView::GetListOfControls() const
{
    const IApplicationView* const page = CurrentPage();
    return page ? page->GetListOfControls() : "<ListOfControls/>";
}

void CTabbedApplicationView::LoadControlData(std::string_view controlData)
{
    if (IApplicationView* const page = CurrentPage())
        page->LoadControlData(controlData);
}

void CTabbedApplicationView::UpdateReadOnly()
{
    for (IApplicationView* const page : Pages())
        page->UpdateReadOnly();
}

ValueState CTabbedApplicationView::GetState() const
{
    // Relies on the order of ValueState: a larger value is a worse one, and Normal is the start.
    ValueState state = ValueState::Normal;
    for (const IApplicationView* const page : Pages())
        state = std::max(state, page->GetState());
    return state;
}

ViewSummarizedInfo CTabbedApplicationView::GetSummary() const
{
    ViewSummarizedInfo worst;
    // The first page wins among equally bad ones, since only a strictly larger state replaces it.
    for (const IApplicationView* const page : Pages())
        if (ViewSummarizedInfo summary = page->GetSummary(); summary.state > worst.state)
            worst = std::move(summary);
    // The summary speaks for the whole view, so the id of the page must not stay in it.
    worst.viewId = m_viewId;
    return worst;
}

void CTabbedApplicationView::UpdateUI(std::int32_t notificationId, const std::string& text)
{
    if (IApplicationView* const page = CurrentPage())
        page->UpdateUI(notificationId, text);
}

void CTabbedApplicationView::Commit()
{
    if (IApplicationView* const page = CurrentPage())
        page->Commit();
}

ViewPosition CTabbedApplicationView::GetPosition() const
{
    const IApplicationView* const page = CurrentPage();
    ViewPosition position = page ? page->GetPosition() : ViewPosition();
    // Replaces the page number that the inner view reported; without tabs it is -1.
    position.page = m_tabs->currentIndex();
    return position;
}

void CTabbedApplicationView::SetPosition(const ViewPosition& position)
{
    // The tab has to change first: CurrentPage then yields the page to which the offset and the
    // focus belong.
    m_tabs->setCurrentIndex(position.page);
    if (IApplicationView* const page = CurrentPage())
        page->SetPosition(position);
}

std::vector<IApplicationView*> CTabbedApplicationView::Pages() const
{
    // The cast holds because AddPage is the only place that fills the tab widget.
    std::vector<IApplicationView*> pages;
    for (int index = 0; index < m_tabs->count(); ++index)
        pages.push_back(static_cast<IApplicationView*>(m_tabs->widget(index)));
    return pages;
}

IApplicationView* CTabbedApplicationView::CurrentPage() const
{
    return static_cast<IApplicationView*>(m_tabs->currentWidget());
}
