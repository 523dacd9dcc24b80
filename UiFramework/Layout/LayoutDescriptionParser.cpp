#include "UiFramework/Layout/LayoutDescriptionParser.h"

#include "UiFramework/Areas/INavigationArea.h"
#include "UiFramework/Basics/HelpContext.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Layout/ControlFactory.h"
#include "UiFramework/Layout/ViewLayout.h"
#include "UiFramework/Views/GenericApplicationView.h"
#include "UiFramework/Views/TabbedApplicationView.h"

#include <QLabel>
#include <algorithm>

namespace
{
std::uint32_t ReadViewId(const Xml::Node& element)
{
    return ParseULongUnchecked(SelectNodeValue(element, "./@viewId", "0"));
}

// The widest label of the element's children, when the element asks for labels that fit.
int ReadLabelWidth(const Xml::Node& element, int otherwise)
{
    const std::string fits = SelectNodeValue(element, "./@autoSizeLables");
    if (fits != "1" && fits != "true")
        return otherwise;
    int width = 0;
    for (const Xml::Node& child : element.Children())
        if (child.Type() == Xml::NodeType::Element)
            width = std::max(width,
                             QLabel(QString::fromStdString(child.Attribute("label").value_or(""))).sizeHint().width());
    return width;
}

bool ReadVerticalDivider(const Xml::Node& element)
{
    try
    {
        return ParseLong(SelectNodeValue(element, "./@verticalDivider", "0")) != 0;
    }
    catch (const std::exception&)
    {
        return true;
    }
}
}

void CLayoutDescriptionParser::Parse(std::string_view layout)
{
    const Xml::Document document = Xml::Document::Parse(layout);
    if (!document)
        return;
    INavigationArea& navigation = m_controller.GetNavigationArea();
    const std::uint32_t selected = navigation.GetSelectedView();
    const bool hasNewEntries = ParseNavigationArea(document);
    ParseApplicationArea(document);
    if (hasNewEntries)
        navigation.SelectView(selected == noView ? navigation.GetFirstView() : selected);
}

bool CLayoutDescriptionParser::ParseNavigationArea(const Xml::Node& document)
{
    const std::vector<Xml::Node> entries = document.SelectAll("//NavigationArea/Entry");
    if (!entries.empty())
        m_controller.GetNavigationArea().DeleteAllItems();
    for (const Xml::Node& entry : entries)
        ParseNavigationEntry(entry, nullptr);
    if (SelectNodeValue(document, "//NavigationArea/@hide") == "1")
        m_controller.SetSinglePaneMode(true);
    return !entries.empty();
}

void CLayoutDescriptionParser::ParseNavigationEntry(const Xml::Node& entry, QTreeWidgetItem* parent)
{
    const std::uint32_t viewId = ParseULongUnchecked(SelectNodeValue(entry, "./@assignedApplicationViewId"));
    QTreeWidgetItem* const item = m_controller.GetNavigationArea().AddEntry(viewId, SelectNodeValue(entry, "./@label"),
                                                                            SelectNodeValue(entry, "./@tag"), parent);
    for (const Xml::Node& child : entry.SelectAll("./Entry"))
        ParseNavigationEntry(child, item);
}

void CLayoutDescriptionParser::ParseApplicationArea(const Xml::Node& document)
{
    const Xml::Node area = document.Select("//ApplicationArea");
    if (!area)
        return;
    QWidget* const window = m_controller.GetMainWindow();
    for (const Xml::Node& element : area.Children())
        if (element.Type() == Xml::NodeType::Element && element.Name() == "GenericView")
            m_controller.AddView(ReadViewId(element), CreateGenericView(element, window, defaultLabelWidth));
        else if (element.Type() == Xml::NodeType::Element && element.Name() == "TabbedContainer")
            m_controller.AddView(ReadViewId(element), CreateTabbedContainer(element, window));
}

IApplicationView* CLayoutDescriptionParser::CreateGenericView(const Xml::Node& element, QWidget* parent, int labelWidth)
{
    auto* const view = new CGenericApplicationView(ReadViewId(element), parent);
    ReadHelpContextId(*view, element, "helpContextId");
    QWidget* const content = view->GetContent();
    CreateViewLayout(SelectNodeValue(element, "./@layoutManager"), ReadVerticalDivider(element), content);
    labelWidth = ReadLabelWidth(element, labelWidth);
    for (const Xml::Node& child : element.Children())
        if (CFdtControlBase* const control = CreateControl(child, m_controller, content, labelWidth))
            view->AddControl(control);
    return view;
}

IApplicationView* CLayoutDescriptionParser::CreateTabbedContainer(const Xml::Node& element, QWidget* parent)
{
    auto* const view = new CTabbedApplicationView(ReadViewId(element), parent);
    ReadHelpContextId(*view, element, "helpContextId");
    const int labelWidth = ReadLabelWidth(element, defaultLabelWidth);
    for (const Xml::Node& page : element.SelectAll("./GenericView"))
        view->AddPage(SelectNodeValue(page, "./@label", "GenericView"), CreateGenericView(page, view, labelWidth));
    return view;
}
