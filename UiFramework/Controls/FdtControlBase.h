#pragma once

#include "Platform/Xml/Xml.h"
#include "UiFramework/Basics/ValueState.h"

#include <QPoint>
#include <QWidget>
#include <cstdint>
#include <optional>
#include <string>

class IUIController;

// The id of a button or picture that starts nothing.
constexpr std::int32_t noAction = -1;

// What a control element of a layout description says, as far as it concerns every kind of control.
struct ControlLayout
{
    Xml::Node element; // for what one kind alone reads

    std::uint32_t controlId = 0;
    std::string tag; // the parameter id, or a name on a method page
    std::string label;
    std::string unit;
    bool enabled = true;

    // Neighbours with the same number, unless it is 0, share a row of a single-column view.
    int groupType = 0;
    // In a two-column view.
    bool newRow = true;
    int column = 0;
    // Where the layout leaves the placement to the element.
    QPoint position;

    // Of the field beside the label; 0 leaves it to the control.
    int width = 0;
    int height = 0;
    int labelWidth = 0;

    // The value shown is that of the instance data set.
    bool showInstanceDatasetIcon = false;
    bool enableIconTooltip = false;
};

// A control of a view. Its size is what its `sizeHint` says, and more height where a text needs it; one that fills its
// column says so with an expanding size policy.
class CFdtControlBase : public QWidget
{
    Q_OBJECT

public:
    CFdtControlBase(const ControlLayout& layout, IUIController& controller, QWidget* view);

    const ControlLayout& GetLayout() const { return m_layout; }
    std::uint32_t GetControlId() const { return m_layout.controlId; }
    // Control data finds its control by it.
    const std::string& GetTag() const { return m_layout.tag; }
    ValueState GetDisplayState() const { return m_displayState; }
    // For the user; empty for a usual state.
    virtual std::string GetStateText() const { return {}; }
    void SetViewId(std::uint32_t viewId) { m_viewId = viewId; }

    // Applies a `ControlData` element. What cannot be read in it is shown as such; nothing is thrown, and no event
    // raised.
    virtual void SetFromControlData(const Xml::Node&) {}
    // After a change of `IUIController::IsEditable`.
    virtual void UpdateReadOnly() {}
    // In a view that is too narrow the labels beside the fields give way, all by the same width, as far as none of
    // their words is cut.
    virtual int GetSpareLabelWidth() const { return GetLayout().labelWidth; }
    virtual void ShortenLabel(int) {}
    // Hands over what the user has entered but not confirmed yet.
    virtual void Commit() {}

Q_SIGNALS:
    void DisplayStateChanged();

protected:
    IUIController& Controller() const { return m_controller; }
    std::uint32_t GetViewId() const { return m_viewId; }
    void SetDisplayState(ValueState state);

private:
    ControlLayout m_layout;
    IUIController& m_controller;
    std::uint32_t m_viewId = 0;
    ValueState m_displayState = ValueState::Normal;
};

// Makes the controls that the user interface of one device type alone has.
class ICustomFdtControlFactory
{
public:
    virtual ~ICustomFdtControlFactory() = default;

    // Null for an element that it does not know.
    virtual CFdtControlBase* CreateControl(const ControlLayout& layout, IUIController& controller,
                                           QWidget* view) const = 0;
};
