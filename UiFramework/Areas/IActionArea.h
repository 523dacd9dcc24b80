#pragma once

#include <cstdint>
#include <string>

class QColor;
class QFont;

// The bar of buttons below the views. At its left end there may be a logo.
class IActionArea
{
public:
    virtual ~IActionArea() = default;

    enum class Side
    {
        Right,
        Left // hidden while there is no room for it
    };

    // To the right of the others on its side. A button that is there stays, and takes the text.
    virtual void AddAction(std::int32_t actionId, const std::string& text, Side side = Side::Right) = 0;
    virtual void RemoveAction(std::int32_t actionId) = 0;
    virtual void RemoveAllActions() = 0;
    virtual void EnableAction(std::int32_t actionId, bool enable) = 0;
    virtual void EnableAllActions(bool enable) = 0;

    // One takes the place of the other, as high as a button. False when the file holds no picture.
    virtual bool SetLogoImage(const std::string& file) = 0;
    virtual void SetLogoText(const std::string& text, const QFont& font, const QColor& colour) = 0;
    // At the right end; it asks for help as the F1 key does.
    virtual void ShowHelpButton(bool show) = 0;
};
