#pragma once

#include "Platform/Fdt/Controls.h"
#include "Platform/Qt/EventLoop.h"
#include "UiFramework/Shell/ControlWindow.h"

#include <QPointer>

// A control as the frame hosts it. It lives on the thread of the frame's `QApplication`, which must be an apartment.
class CUICtrl final : public Com::Object<Fdt::IDtmActiveXControl, Fdt::IUpdateUI, Fdt::IOleWindow>
{
public:
    // Throws a ComError on any other thread.
    CUICtrl(std::string uiId, std::unique_ptr<IUIEditModel> editModel);
    ~CUICtrl() override;

    Com::HRESULT Init(Com::BSTR systemTag, Com::BSTR functionCall, Fdt::IDtm* dtm, Com::VARIANT_BOOL* ok) override;
    // After a first success it stays true.
    Com::HRESULT PrepareToRelease(Com::VARIANT_BOOL* ok) override;
    Com::HRESULT UpdateUI(std::int32_t notificationId, Com::VARIANT text) override;
    Com::HRESULT GetWindow(void** window) override;

private:
    CQtEventLoop m_calls;
    // Empty when the frame has destroyed it.
    QPointer<CControlWindow> m_window;
};
