#include "UiFramework/Views/GenericApplicationView.h"

#include "Platform/Xml/Xml.h"
#include "UiFramework/Controls/FdtControlBase.h"

#include <QLayout>
#include <QLineEdit>
#include <QScrollArea>
#include <QScrollBar>
#include <algorithm>
#include <map>

CGenericApplicationView::CGenericApplicationView(std::uint32_t viewId, QWidget* parent)
    : IApplicationView(parent), m_viewId(viewId), m_scrollArea(new QScrollArea(this))
{
    m_scrollArea->setFrameShape(QFrame::NoFrame);
    m_scrollArea->setWidgetResizable(true);
    m_scrollArea->setWidget(new QWidget);
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_scrollArea);
}

QWidget* CGenericApplicationView::GetContent() const
{
    return m_scrollArea->widget();
}

void CGenericApplicationView::AddControl(CFdtControlBase* control)
{
    if (std::ranges::find(m_controls, control->GetControlId(), &CFdtControlBase::GetControlId) != m_controls.end())
        return delete control;
    m_controls.push_back(control);
    control->SetViewId(m_viewId);
    GetContent()->layout()->addWidget(control);
    connect(control, &CFdtControlBase::DisplayStateChanged, this, &CGenericApplicationView::RefreshState);
}

std::string CGenericApplicationView::GetListOfControls() const
{
    const Xml::Document document = Xml::Document::Create();
    const Xml::Node list = document.AppendElement("ListOfControls");
    list.SetAttribute("id", std::to_string(m_viewId));
    for (const CFdtControlBase* control : m_controls)
        list.AppendElement("Control")
            .SetAttribute("tag", control->GetTag())
            .SetAttribute("showInstanceDatasetIcon", Xml::FromBool(control->GetLayout().showInstanceDatasetIcon));
    return document.ToXml();
}

void CGenericApplicationView::LoadControlData(std::string_view controlData)
{
    const Xml::Document document = Xml::Document::Parse(controlData);
    if (!document)
        return;
    // The first element with a tag counts.
    std::map<std::string, Xml::Node> byTag;
    for (const Xml::Node& element : document.SelectAll("//ControlData"))
        if (const auto tag = element.Attribute("tag"))
            byTag.try_emplace(*tag, element);
    for (CFdtControlBase* control : m_controls)
        if (const auto found = byTag.find(control->GetTag()); found != byTag.end())
            control->SetFromControlData(found->second);
    UpdateTabStop();
    FitLabels();
}

void CGenericApplicationView::resizeEvent(QResizeEvent* event)
{
    IApplicationView::resizeEvent(event);
    FitLabels();
}

void CGenericApplicationView::FitLabels()
{
    const auto shorten = [this](int by) {
        for (CFdtControlBase* control : m_controls)
        {
            control->ShortenLabel(by);
            // Tells the view's layout at once, from the inmost part on: a list may just have taken the place of a text.
            const auto layouts = control->findChildren<QLayout*>();
            std::for_each(layouts.rbegin(), layouts.rend(), [](QLayout* layout) { layout->activate(); });
        }
    };
    shorten(0);
    const int room = width() - m_scrollArea->verticalScrollBar()->sizeHint().width();
    const int shortage = GetContent()->layout()->minimumSize().width() - room;
    if (shortage <= 0)
        return;
    const bool twoColumns =
        std::ranges::any_of(m_controls, [](const auto* control) { return control->GetLayout().column != 0; });
    int by = twoColumns ? (shortage + 1) / 2 : shortage;
    for (const CFdtControlBase* control : m_controls)
        by = std::min(by, control->GetSpareLabelWidth());
    shorten(by);
}

void CGenericApplicationView::UpdateReadOnly()
{
    for (CFdtControlBase* control : m_controls)
        control->UpdateReadOnly();
    UpdateTabStop();
}

void CGenericApplicationView::UpdateTabStop()
{
    const auto widgets = GetContent()->findChildren<QWidget*>();
    const bool hasStops = std::ranges::any_of(widgets, [this](const QWidget* widget) {
        return widget->focusPolicy() & Qt::TabFocus && widget->isEnabled() && widget->isVisibleTo(this);
    });
    m_scrollArea->setFocusPolicy(hasStops ? Qt::NoFocus : Qt::TabFocus);
}

ViewSummarizedInfo CGenericApplicationView::GetSummary() const
{
    const auto worst = std::ranges::find(m_controls, m_state, &CFdtControlBase::GetDisplayState);
    return {m_state, m_viewId, worst != m_controls.end() ? (*worst)->GetStateText() : std::string()};
}

void CGenericApplicationView::Commit()
{
    for (CFdtControlBase* control : m_controls)
        control->Commit();
}

ViewPosition CGenericApplicationView::GetPosition() const
{
    ViewPosition position;
    position.offset = {m_scrollArea->horizontalScrollBar()->value(), m_scrollArea->verticalScrollBar()->value()};
    position.focus = GetFocus();
    return position;
}

void CGenericApplicationView::SetPosition(const ViewPosition& position)
{
    // A new view has no size to scroll in before it is laid out.
    GetContent()->layout()->activate();
    m_scrollArea->horizontalScrollBar()->setValue(position.offset.x());
    m_scrollArea->verticalScrollBar()->setValue(position.offset.y());
    SetFocus(position.focus);
}

ViewPosition::Focus CGenericApplicationView::GetFocus() const
{
    const QWidget* const focused = window()->focusWidget();
    for (const CFdtControlBase* control : m_controls)
        if (focused && control->isAncestorOf(focused))
        {
            const auto* const text = qobject_cast<const QLineEdit*>(focused);
            return {control->GetTag(), control->findChildren<const QWidget*>().indexOf(focused),
                    text ? text->cursorPosition() : 0};
        }
    return {};
}

void CGenericApplicationView::SetFocus(const ViewPosition::Focus& focus) const
{
    const auto control = std::ranges::find(m_controls, focus.tag, &CFdtControlBase::GetTag);
    if (focus.tag.empty() || control == m_controls.end())
        return;
    QWidget* const widget = (*control)->findChildren<QWidget*>().value(focus.widget);
    if (!widget)
        return;
    // A list that cannot be chosen from now has a text in its place.
    (widget->isHidden() ? widget->parentWidget() : widget)->setFocus();
    if (auto* const text = qobject_cast<QLineEdit*>(widget))
        text->setCursorPosition(focus.cursor);
}

void CGenericApplicationView::RefreshState()
{
    ValueState state = ValueState::Normal;
    for (const CFdtControlBase* control : m_controls)
        state = std::max(state, control->GetDisplayState());
    if (std::exchange(m_state, state) != state)
        Q_EMIT StateChanged();
}
