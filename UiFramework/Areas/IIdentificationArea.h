#pragma once

#include <string>

class INotifiedWidget;

// The header that names the device: its picture, three lines of text and the maker's logo.
class IIdentificationArea
{
public:
    virtual ~IIdentificationArea() = default;

    virtual void SetLine1Text(const std::string& text) = 0;
    virtual void SetLine2Text(const std::string& text) = 0;
    virtual void SetLine3Text(const std::string& text) = 0;
    // A file that holds no picture takes the present one away.
    virtual void SetDevicePicture(const std::string& file) = 0;
    virtual void SetCompanyLogo(const std::string& file) = 0;
    // Opened by a click on the logo or the picture, when it is a web address and the frame allows windows of our own.
    virtual void SetCompanyHomePage(const std::string& address) = 0;
    virtual void SetDevicePictureLink(const std::string& address) = 0;
    // Between the texts and the logo, as high as the header, while there is room for it beside the whole texts. It
    // belongs to the area, which deletes the one before; null for none.
    virtual void SetEmbeddedView(INotifiedWidget* view) = 0;
    virtual void ShowEmbeddedView(bool show) = 0;
};
