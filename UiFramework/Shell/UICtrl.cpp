#include "UiFramework/Shell/UICtrl.h"

#include "Platform/Com/Apartment.h"

#include <QApplication>
#include <QThread>

namespace
{
// The text by which a document names the schema of function calls.
constexpr std::string_view functionCallSchema = "x-schema:DTMFunctionCallSchema.xml";

std::unique_ptr<IUIEditModel> OnWindowThread(std::unique_ptr<IUIEditModel> editModel)
{
    const auto* const application = qobject_cast<QApplication*>(QCoreApplication::instance());
    if (!application || application->thread() != QThread::currentThread() ||
        !Com::ApartmentReference::Current().IsApartment())
        throw Com::ComError(Com::E_UNEXPECTED,
                            {"A control needs the thread of a QApplication, as an apartment.", "UICtrl"});
    return editModel;
}

template <class Work>
Com::HRESULT Answer(Com::VARIANT_BOOL* ok, Work work)
{
    if (!ok)
        return Com::E_POINTER;
    *ok = Com::VARIANT_FALSE;
    try
    {
        *ok = Com::ToVariantBool(work());
        return Com::S_OK;
    }
    catch (const std::exception& error)
    {
        Com::SetErrorInfo({error.what(), "UICtrl"});
        return Com::E_FAIL;
    }
}
}

CUICtrl::CUICtrl(std::string uiId, std::unique_ptr<IUIEditModel> editModel)
    : m_window(new CControlWindow(std::move(uiId), OnWindowThread(std::move(editModel))))
{
}

CUICtrl::~CUICtrl()
{
    if (!m_window || m_window->IsGoing())
        return;
    // The frame may let go of the control within an event of its own window.
    if (m_window->GetController().IsHandling())
    {
        m_window->hide();
        m_window->deleteLater();
    }
    else
        delete m_window;
}

Com::HRESULT CUICtrl::Init(Com::BSTR systemTag, Com::BSTR functionCall, Fdt::IDtm* dtm, Com::VARIANT_BOOL* ok)
{
    return Answer(ok, [&] {
        const std::string call = Com::ToText(functionCall);
        if (!m_window || !dtm || call.find(functionCallSchema) == std::string::npos)
            return false;
        Fdt::IDtmActiveXControl& control = *this;
        return m_window->Init(Com::ToText(systemTag), call, Com::Ptr<Com::IUnknown>(dtm), control);
    });
}

Com::HRESULT CUICtrl::PrepareToRelease(Com::VARIANT_BOOL* ok)
{
    return Answer(ok, [&] { return !m_window || m_window->PrepareToRelease(); });
}

Com::HRESULT CUICtrl::UpdateUI(std::int32_t notificationId, Com::VARIANT text)
{
    try
    {
        if (m_window)
            m_window->GetController().UpdateUI(notificationId, Com::Variant(text).ToText());
        return Com::S_OK;
    }
    catch (const std::exception&)
    {
        return Com::E_FAIL;
    }
}

Com::HRESULT CUICtrl::GetWindow(void** window)
{
    if (!window)
        return Com::E_POINTER;
    *window = static_cast<QWidget*>(m_window);
    return m_window ? Com::S_OK : Com::E_FAIL;
}
