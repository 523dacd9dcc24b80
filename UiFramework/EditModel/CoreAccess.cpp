/*
 * Wraps the COM interfaces of the core in calls with plain C++ types. The constructor asks the DTM
 * object for four interfaces; the methods then turn their arguments into COM types, make one call,
 * give its result code to Check and hand back the answer. The kind, user interface id and system
 * tag from the constructor go along where a call needs them, so callers do not repeat them. After
 * LetGo the interfaces are gone, while the object itself remains.
 */
#include "UiFramework/EditModel/CoreAccess.h"

using Com::Bstr;
using Com::Check;

// Each interface is asked for by itself, so an object may offer some and lack others.
// HasParameterAccess tells whether the one for parameters is there.
CCoreAccess::CCoreAccess(const Com::Ptr<Com::IUnknown>& dtm, Fdt::UserInterfaceKind kind, std::string uiId,
                         std::string systemTag)
    : m_services(dtm.As<Fdt::IDTMBaseServices>()), m_parameters(dtm.As<Fdt::IParameterAccess>()),
      m_methods(dtm.As<Fdt::IMethodInteraction>()), m_user(dtm.As<Fdt::IUserInteraction>()), m_kind(kind),
      m_uiId(std::move(uiId)), m_systemTag(std::move(systemTag))
{
}

// Gives up this object's references to the DTM and makes HasParameterAccess false. Kind, id and
// tag stay, as they hold nothing of the core.
void CCoreAccess::LetGo()
{
    m_services.Reset();
    m_parameters.Reset();
    m_methods.Reset();
    m_user.Reset();
}

std::string CCoreAccess::GetLayoutDescription() const
{
    Bstr layout;
    // The temporary Bstr lives until the end of the whole statement, so the pointer from Get is
    // valid during the call, but not after it.
    Check(m_parameters->GetLayoutDescription(Bstr(m_uiId).Get(), Kind(), layout.Receive()));
    return layout.Text();
}

std::string CCoreAccess::GetViewLayout(std::uint32_t viewId) const
{
    Bstr layout;
    // Ids are unsigned here and signed in the interface. The cast keeps the bits: 4294967295 goes
    // over as -1.
    Check(m_parameters->GetViewLayout(Bstr(m_uiId).Get(), Kind(), static_cast<std::int32_t>(viewId), layout.Receive()));
    return layout.Text();
}

std::string CCoreAccess::GetViewData(const std::string& controls) const
{
    Bstr viewData;
    Check(m_parameters->GetViewDataEx(Kind(), Bstr(controls).Get(), viewData.Receive()));
    return viewData.Text();
}

std::string CCoreAccess::GetParameterDescription(std::uint32_t parameterId) const
{
    // The call needs a place for the type number, but only the text is handed on.
    std::int32_t type = 0;
    Bstr controlData;
    Check(m_parameters->GetParameterDescription(Kind(), static_cast<std::int32_t>(parameterId), &type,
                                                controlData.Receive()));
    return controlData.Text();
}

std::string CCoreAccess::SetEngineeringValue(std::uint32_t parameterId, const std::string& value) const
{
    Bstr refusal;
    // A refused value is not a failed call: the refusal comes back as text, while Check deals with
    // the result code alone.
    Check(m_parameters->SetEngineeringValue(Kind(), static_cast<std::int32_t>(parameterId), Bstr(value).Get(),
                                            refusal.Receive()));
    return refusal.Text();
}

bool CCoreAccess::RequestRead(std::uint32_t parameterId) const
{
    Com::VARIANT_BOOL queued = Com::VARIANT_FALSE;
    Check(m_parameters->RequestParameterRead(Kind(), Bstr(m_uiId).Get(), static_cast<std::int32_t>(parameterId),
                                             Com::VARIANT_FALSE, &queued));
    // A VARIANT_BOOL is a 16-bit number whose true is -1, so it is compared with the constant and
    // not with 1.
    return queued == Com::VARIANT_TRUE;
}

void CCoreAccess::RequestWrite(std::uint32_t parameterId) const
{
    // Needed for the call but not handed on: unlike with RequestRead, the caller learns only of a
    // call that fails.
    Com::VARIANT_BOOL queued = Com::VARIANT_FALSE;
    Check(m_parameters->RequestParameterWrite(Kind(), Bstr(m_uiId).Get(), static_cast<std::int32_t>(parameterId),
                                              Com::VARIANT_FALSE, &queued));
}

void CCoreAccess::CancelReads() const
{
    Com::VARIANT_BOOL done = Com::VARIANT_FALSE;
    Check(m_parameters->CancelParameterReads(Bstr(m_uiId).Get(), Com::VARIANT_FALSE, &done));
}

bool CCoreAccess::ManageEditSession(Fdt::EditSessionAction action, const std::string& data) const
{
    Com::VARIANT_BOOL accepted = Com::VARIANT_FALSE;
    Check(m_parameters->ManageEditSession(Kind(), static_cast<std::int32_t>(action), Bstr(data).Get(), &accepted));
    // A core that declines the action gives false here; only a failing call throws.
    return accepted == Com::VARIANT_TRUE;
}

bool CCoreAccess::StartMethod(const std::string& name) const
{
    Com::VARIANT_BOOL accepted = Com::VARIANT_FALSE;
    Check(m_methods->StartMethod(Bstr(m_uiId).Get(), Bstr(name).Get(), &accepted));
    return accepted == Com::VARIANT_TRUE;
}

void CCoreAccess::AbortMethod() const
{
    Com::VARIANT_BOOL done = Com::VARIANT_FALSE;
    Check(m_methods->AbortMethod(nullptr, &done));
}

void CCoreAccess::SetMethodResponse(const std::string& page) const
{
    Com::VARIANT_BOOL done = Com::VARIANT_FALSE;
    Check(m_methods->SetMethodResponse(Bstr(page).Get(), &done));
}

std::string CCoreAccess::GetItem(const std::string& name) const
{
    Com::Variant value;
    Check(m_services->GetItem(Bstr(name).Get(), value.Receive()));
    // An empty variant becomes an empty text, so the caller cannot tell a missing item from one
    // whose text is empty.
    return value.Type() == Com::VT_EMPTY ? std::string() : value.ToText();
}

std::string CCoreAccess::GetDTMInfo() const
{
    Bstr information;
    Check(m_services->GetDTMInfo(information.Receive()));
    return information.Text();
}

// Printing goes through the general SetItem call: the function id is set as the value of the item
// "PrintRequest".
void CCoreAccess::RequestPrint(std::int32_t functionId) const
{
    Com::VARIANT_BOOL done = Com::VARIANT_FALSE;
    Com::VARIANT value;
    // The type tag says how the number is to be read, so both must be set. A plain number owns no
    // memory, and the variant needs no clearing afterwards.
    value.vt = Com::VT_INT;
    value.lVal = functionId;
    Check(m_services->SetItem(Bstr("PrintRequest").Get(), value, &done));
}

void CCoreAccess::RequestClose() const
{
    // The control is named by its system tag here, not by the user interface id that the parameter
    // calls send.
    Check(m_services->CloseRequest(Bstr(m_systemTag).Get()));
}

void CCoreAccess::ShowMessage(Fdt::MessageType type, const std::string& title, const std::string& text) const
{
    Check(m_user->ShowMessage(static_cast<std::int32_t>(type), Bstr(title).Get(), Bstr(text).Get()));
}

Fdt::Button CCoreAccess::Ask(const std::string& title, const std::string& text, Fdt::Buttons buttons,
                             Fdt::Button defaultAnswer) const
{
    // The default button goes over one lower than its enumerator: a value of 1 is sent as 0, and 2
    // as 1. The answer comes back without such a shift and is cast as it is.
    const std::int32_t defaultButton = static_cast<std::int32_t>(defaultAnswer) - 1;
    std::int32_t answer = 0;
    Check(m_user->AskQuestion(static_cast<std::int32_t>(Fdt::MessageType::Question), Bstr(title).Get(),
                              Bstr(text).Get(), static_cast<std::int32_t>(buttons), defaultButton, &answer));
    return static_cast<Fdt::Button>(answer);
}
