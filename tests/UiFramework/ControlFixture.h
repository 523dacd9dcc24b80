#pragma once

#include "UiFramework/Shell/UICtrl.h"
#include "tests/UiFramework/FakeCore.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QPixmap>
#include <filesystem>

// A control as a frame hosts it, on a fake core: fill in `core`, then `Open`.
class ControlFixture
{
public:
    explicit ControlFixture(std::unique_ptr<IUIEditModel> editModel, const std::string& uiId = "Test.UICtrl")
        : control(Com::Make<CUICtrl>(uiId, std::move(editModel)))
    {
        void* window = nullptr;
        control->GetWindow(&window);
        this->window = static_cast<CControlWindow*>(static_cast<QWidget*>(window));
    }
    ~ControlFixture()
    {
        core->registeredControl.Reset();
        control.Reset();
        Settle();
    }

    bool Open()
    {
        // The test's screen is smaller than what `show` would ask of it.
        window->resize(window->sizeHint());
        window->show();
        Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
        control->Init(Com::Bstr("tag").Get(), Com::Bstr("<FDT xmlns='x-schema:DTMFunctionCallSchema.xml'/>").Get(),
                      core.Get(), &ok);
        Settle();
        return ok == Com::VARIANT_TRUE;
    }
    // Lets the event loop do all that waits.
    static void Settle()
    {
        for (int round = 0; round < 10; ++round)
        {
            QCoreApplication::processEvents();
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        }
    }
    // What the window shows, as build/debug/pictures/NAME.png.
    void Picture(const std::string& name) const
    {
        const std::filesystem::path folder = std::filesystem::path(BINARY_DIR).parent_path() / "pictures";
        std::filesystem::create_directories(folder);
        window->grab().save(QString::fromStdString(folder / (name + ".png")));
    }
    IUIController& Controller() const { return window->GetController(); }

    Com::Ptr<CFakeCore> core = Com::Make<CFakeCore>();
    Com::Ptr<CUICtrl> control;
    CControlWindow* window = nullptr;
};
