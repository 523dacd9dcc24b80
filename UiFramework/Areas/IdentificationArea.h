#pragma once

#include "UiFramework/Areas/IIdentificationArea.h"

#include <QUrl>
#include <QWidget>

class CTextLine;
class IUIController;

class CIdentificationArea : public QWidget, public IIdentificationArea
{
public:
    CIdentificationArea(IUIController& controller, QWidget* parent);

    void SetLine1Text(const std::string& text) override;
    void SetLine2Text(const std::string& text) override;
    void SetLine3Text(const std::string& text) override;
    void SetDevicePicture(const std::string& file) override;
    void SetCompanyLogo(const std::string& file) override;
    void SetCompanyHomePage(const std::string& address) override;

private:
    class CPicture;

    void OpenHomePage() const;

    IUIController& m_controller;
    CTextLine* m_lines[3];
    CPicture* m_devicePicture;
    CPicture* m_companyLogo;
    QUrl m_homePage;
};
