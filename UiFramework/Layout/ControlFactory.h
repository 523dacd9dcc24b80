#pragma once

#include "UiFramework/Controls/FdtControlBase.h"

// The label column of a view that does not fit it to its texts, in pixels.
constexpr int defaultLabelWidth = 230;

// Makes the control that an element of a layout description asks for, as a child of the view. Null for a node that is
// no control, for a picture that is missing, and for an element that cannot be read, which is logged.
CFdtControlBase* CreateControl(const Xml::Node& element, IUIController& controller, QWidget* view,
                               int labelWidth = defaultLabelWidth);
