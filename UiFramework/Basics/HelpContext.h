#pragma once

#include "Platform/Xml/Xml.h"

#include <QWidget>
#include <cstdint>
#include <string_view>

// The number of a help text; 0 for none. It counts for all that is within the widget and has none of its own.
std::uint32_t GetHelpContextId(const QWidget& widget);
void SetHelpContextId(QWidget& widget, std::uint32_t id);
// Without such a number the widget keeps what it has.
void ReadHelpContextId(QWidget& widget, const Xml::Node& element, std::string_view attribute);
