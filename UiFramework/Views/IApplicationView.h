#pragma once

#include "UiFramework/Basics/INotifiedWidget.h"
#include "UiFramework/Basics/ValueState.h"

#include <QPoint>
#include <string>
#include <string_view>

// Where a user is in a view: the page in front, how far it is scrolled, and where the keyboard is.
struct ViewPosition
{
    int page = 0;
    QPoint offset;

    struct Focus
    {
        std::string tag = {}; // of the control; empty when the keyboard is elsewhere
        qsizetype widget = 0; // of those that the control consists of
        int cursor = 0;       // in a text
    };
    Focus focus = {};
};

// A page of the right-hand pane, with the parameter controls that it owns.
class IApplicationView : public INotifiedWidget
{
    Q_OBJECT

public:
    using INotifiedWidget::INotifiedWidget;

    virtual std::uint32_t GetViewId() const = 0;
    // The request for the data of the controls on show: a `ListOfControls` document.
    virtual std::string GetListOfControls() const = 0;
    // Hands each `ControlData` element to the control with its tag; a control without one keeps what it shows.
    virtual void LoadControlData(std::string_view controlData) = 0;
    // After a change of whether values may be edited.
    virtual void UpdateReadOnly() = 0;
    // The worst state of its controls.
    virtual ValueState GetState() const = 0;
    virtual ViewSummarizedInfo GetSummary() const = 0;
    // Hands over what the user has entered but not confirmed yet; before acting on the values.
    virtual void Commit() = 0;
    // A view that is built anew goes on where the one before it was.
    virtual ViewPosition GetPosition() const = 0;
    virtual void SetPosition(const ViewPosition& position) = 0;

Q_SIGNALS:
    void StateChanged();
    // Another part of the view is on show and wants its data.
    void PageChanged();
};
