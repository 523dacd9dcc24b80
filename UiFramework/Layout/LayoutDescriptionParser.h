#pragma once

#include "Platform/Xml/Xml.h"
#include "UiFramework/Views/IApplicationView.h"

class IUIController;
class QTreeWidgetItem;

// Builds what a layout description names: the entries of the navigation tree, and the views with their controls, each
// in place of an earlier one with its id. A description without entries leaves the tree as it is.
class CLayoutDescriptionParser
{
public:
    explicit CLayoutDescriptionParser(IUIController& controller) : m_controller(controller) {}

    void Parse(std::string_view layout);

private:
    bool ParseNavigationArea(const Xml::Node& document);
    void ParseNavigationEntry(const Xml::Node& entry, QTreeWidgetItem* parent);
    void ParseApplicationArea(const Xml::Node& document);
    // `labelWidth` is that of the container, for a view that does not fit its own.
    IApplicationView* CreateGenericView(const Xml::Node& element, QWidget* parent, int labelWidth);
    IApplicationView* CreateTabbedContainer(const Xml::Node& element, QWidget* parent);

    IUIController& m_controller;
};
