/*
 * Declares the header widget and what it remembers between layouts. The embedded view is inserted
 * into the row and taken out again, while lines and pictures last as long as the header.
 */
#pragma once

#include "UiFramework/Areas/IIdentificationArea.h"
#include "UiFramework/Basics/INotifiedWidget.h"

#include <QPointer>
#include <QWidget>

class CTextLine;
class IUIController;
class QHBoxLayout;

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
    void SetDevicePictureLink(const std::string& address) override;
    void SetEmbeddedView(INotifiedWidget* view) override;
    void ShowEmbeddedView(bool show) override;
    INotifiedWidget* GetEmbeddedView() const { return m_embeddedView; }

protected:
    // After a change of its size, or of what it shows.
    bool event(QEvent* event) override;

private:
    class CPicture;

    void PlaceEmbeddedView();

    QHBoxLayout* m_layout;
    CTextLine* m_lines[3];
    CPicture* m_devicePicture;
    CPicture* m_companyLogo;
    // Becomes null by itself when the view is deleted elsewhere, so it is neither deleted twice
    // nor used afterwards.
    QPointer<INotifiedWidget> m_embeddedView;
    // What the caller asked for, not what is visible: a view hidden for lack of room comes back
    // when the header grows.
    bool m_wantsEmbeddedView = false;
};
