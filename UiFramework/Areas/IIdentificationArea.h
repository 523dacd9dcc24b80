#pragma once

#include <string>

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
    // Opened by a click on the logo, when it is a web address and the frame allows windows of our own.
    virtual void SetCompanyHomePage(const std::string& address) = 0;
};
