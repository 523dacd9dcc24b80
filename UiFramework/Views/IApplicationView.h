#pragma once

#include "UiFramework/Shell/ValueState.h"

#include <QPoint>
#include <QWidget>
#include <cstdint>
#include <string>
#include <string_view>

// A page of the right-hand pane, with the parameter controls that it owns.
class IApplicationView : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;

    virtual std::uint32_t GetViewId() const = 0;
    // The request for the data of the controls on show: a `ListOfControls` document.
    virtual std::string GetListOfControls() const = 0;
    // Hands each `ControlData` element to the control with its tag; a control without one keeps what it shows.
    virtual void LoadControlData(std::string_view controlData) = 0;
    // After a change of whether values may be edited.
    virtual void UpdateReadOnly() = 0;
    // The worst state of its controls.
    virtual ValueState GetState() const = 0;
    virtual QPoint GetScrollOffset() const = 0;
    virtual void SetScrollOffset(QPoint offset) = 0;

signals:
    void StateChanged();
    // Another part of the view is on show and wants its data.
    void PageChanged();
};
