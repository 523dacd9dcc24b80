#pragma once

#include <QWidget>
#include <cstdint>
#include <string>

// A widget that hears what the core tells its user interfaces: a view, or what others put into the window.
class INotifiedWidget : public QWidget
{
public:
    using QWidget::QWidget;

    virtual void UpdateUI(std::int32_t, const std::string&) {}
};
