#pragma once

#include "UiFramework/Basics/UIEvents.h"

#include <cstdint>
#include <string>

class QIcon;

// The strip of picture buttons above the views.
class IToolbarArea
{
public:
    virtual ~IToolbarArea() = default;

    // `Checked` and `Unchecked` make a check button, `Pressed` one that only clicks.
    virtual void AddButton(std::int32_t actionId, const QIcon& icon, ButtonState state, const std::string& text) = 0;
    virtual void RemoveButton(std::int32_t actionId) = 0;
    virtual void AddSeparator() = 0;
    virtual void EnableButton(std::int32_t actionId, bool enable) = 0;
};
