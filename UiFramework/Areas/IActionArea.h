#pragma once

#include <cstdint>
#include <string>

// The bar of buttons below the views.
class IActionArea
{
public:
    virtual ~IActionArea() = default;

    // To the right of the others. A button that is there stays, and takes the text.
    virtual void AddAction(std::int32_t actionId, const std::string& text) = 0;
    virtual void RemoveAction(std::int32_t actionId) = 0;
    virtual void EnableAction(std::int32_t actionId, bool enable) = 0;
    virtual void EnableAllActions(bool enable) = 0;
};
