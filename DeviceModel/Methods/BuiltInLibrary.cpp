/*
 * Gives a running device method its means to talk to the user and the device and to set values. A
 * dialog takes its text from GetText, composes a CMethodPage and hands it to the session, either
 * through Ask, which waits for an answer, or in a loop that refreshes the page while it waits.
 * Store values are read and written under the lock from LockValues, which is released before any
 * wait for the user. Before a parameter of the store is changed, m_readings.Keep is called for it.
 * Cancellation travels as cancel_exception, and failures that end the method as
 * CBuiltInAbortException.
 */
#include "DeviceModel/Methods/BuiltInLibrary.h"

#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Descriptions/ParameterDescriptionBuilder.h"
#include "DeviceModel/Methods/MessageExpansion.h"
#include "DeviceModel/Methods/MethodExceptions.h"
#include "DeviceModel/Methods/MethodPage.h"
#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DeviceModel/Services/CommunicationService.h"
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <utility>

using System::Milliseconds;
using Button = CMethodPage::Button;

namespace
{
constexpr std::int32_t textHeight = 100;
constexpr std::int32_t lineHeight = 20;

// A password shows as asterisks, and one that protects nothing is named.
std::string GetShownText(const CPrimitiveParameter& parameter)
{
    if (!parameter.GetDescription().secret)
        return GetValueText(parameter);
    // Counted in characters and not in bytes, so that a letter stored in several bytes still shows
    // as one asterisk.
    const std::size_t length = Text::ToCharacters(parameter.GetEngineeringValue()).size();
    return length == 0 ? GetLanguageText("METHOD_EMPTY_PASSWORD") : std::string(length, '*');
}

// What a method sets must go out with the next command, whether an edit session is open or not. It is the device's
// value only when the device has said so.
void Commit(CPrimitiveParameter& parameter)
{
    parameter.GetValueWrapper().CommitValue();
    // Values of the data set, and parameters that are not transmitted, keep their validity, as no
    // answer from the device would ever confirm them.
    if (parameter.GetStore().IsOnline() && parameter.IsTransmittable())
        parameter.SetValueValid(false);
}
}

CBuiltInLibraryBase::CBuiltInLibraryBase(const CMethodEnvironment& environment, const MethodDescription& method,
                                         CVirtualMemory& store, std::stop_token stop, std::string notice)
    : m_environment(environment), m_method(method), m_store(store), m_localVariables(environment.context.services),
      m_readings(store), m_stop(std::move(stop)), m_notice(std::move(notice))
{
    // The method's variables get a store of their own, made with this object, so they do not mix
    // with the device's parameters and are not shared between runs.
    CParameterFactory factory(m_localVariables);
    for (const ParameterDescription& variable : method.localVariables)
        factory.Create(variable);
}

std::string CBuiltInLibraryBase::GetCaption() const
{
    return GetLanguageText(m_method.label);
}

std::string CBuiltInLibraryBase::GetText(std::string_view key, const Parameters& shown) const
{
    // Each selector in the message is replaced by the text of a value, at the moment of the call.
    // A page that is to show newer values has to call GetText again.
    std::string text =
        ExpandMessage(GetLanguageText(key), [&](std::string_view selector) { return GetShownValue(selector, shown); });
    if (text.ends_with('\n'))
        text.pop_back();
    return m_notice.empty() ? text : m_notice + "\n\n" + text;
}

std::string CBuiltInLibraryBase::GetShownValue(std::string_view selector, const Parameters& shown) const
{
    // A number is an index into the parameters shown, anything else the name of a local variable.
    // With two parameters shown, "0" and "1" are valid and "2" raises the exception, as does an
    // unknown name.
    const std::optional<std::uint32_t> number = Text::ParseUInt32(selector);
    if (!number)
    {
        const CPrimitiveParameter* const variable = m_localVariables.GetLocalVariable(selector);
        return variable ? GetShownText(*variable) : throw invalid_message_exception();
    }
    if (*number >= shown.size())
        throw invalid_message_exception();
    const auto lock = LockValues(m_store);
    return GetShownText(m_store.GetPrimitiveParameter(shown[*number]));
}

void CBuiltInLibraryBase::ShowStartScreen()
{
    // This text does not pass through GetText: selectors in it are not expanded, and the notice is
    // not put in front.
    const std::string help = GetLanguageText(m_method.help.empty() ? "METHOD_START_NO_HELP_AVAILABLE" : m_method.help);
    ShowMessage(help + "\n\n" + GetLanguageText("METHOD_START_SCREEN_NOTE"));
}

void CBuiltInLibraryBase::Acknowledge(std::string_view key, const Parameters& shown)
{
    ShowMessage(GetText(key, shown));
}

// Unlike Acknowledge, this does not pass a cancellation on, so the caller continues after it. When
// the whole run is cancelled, the text goes to the host as an error instead.
void CBuiltInLibraryBase::Inform(std::string_view key)
try
{
    Acknowledge(key);
}
catch (const cancel_exception&)
{
    // Who chose Cancel has read it.
    if (IsRunCancelled())
        SignalError(key);
}

void CBuiltInLibraryBase::ShowMessage(std::string_view text)
{
    constexpr std::int32_t heightOfLine = 16;
    CMethodPage page(GetCaption());
    // The height grows with the text but has a minimum: six lines would need 96 and get 100, seven
    // get 112.
    page.AddText(text, std::max(textHeight, heightOfLine * CountLines(text)));
    page.AddButton(3, Button::Ok);
    page.AddButton(4, Button::Cancel);
    page.Propose(Button::Ok);
    Ask(page);
}

void CBuiltInLibraryBase::ShowStatus(std::string_view text)
{
    // There is no Cancel here, so the user can only confirm.
    CMethodPage page(GetCaption());
    page.AddText(text, textHeight);
    page.AddButton(3, Button::Ok);
    page.Propose(Button::Ok);
    Ask(page);
}

void CBuiltInLibraryBase::PutMessage(std::string_view key, const Parameters& shown)
{
    CMethodPage page(GetCaption());
    page.AddText(GetText(key, shown), textHeight);
    page.AddButton(3, Button::Cancel);
    page.Propose(Button::Cancel);
    // Shown without waiting for an answer, so the method works on while the page stands.
    m_environment.session.Show(page.GetDocument());
}

void CBuiltInLibraryBase::GetDevVarValue(std::string_view key, std::uint32_t parameterId, const Parameters& shown)
{
    CPrimitiveParameter& parameter = m_store.GetPrimitiveParameter(parameterId);
    const std::string prompt = GetText(key, shown);
    std::string refusal;
    // Repeats until the parameter accepts the input; otherwise only an exception, such as a
    // cancellation, leaves the loop. After a refusal the reason stands above the prompt.
    for (;;)
    {
        const std::string text = refusal.empty() ? prompt : refusal + "\n\n" + prompt;
        CMethodPage page(GetCaption());
        CUILayoutDescription& layout = page.GetLayout();
        layout.AddParameterControl(3, parameter, text);
        // Room for four lines at least: a refusal of one line, the blank line and a prompt of one
        // line make three and get four, while a prompt of three lines makes five.
        layout.AddOverwriteLabelLines(std::max(4, CountLines(text)));
        // The height of -1 is not positive, so the control keeps its own.
        layout.AddOverwriteSize(180, -1);
        layout.AddOverwriteLabelWidth(180);
        page.AddButton(4, Button::Ok);
        page.AddButton(5, Button::Cancel);

        const Xml::Node data = page.GetControlData();
        {
            // Held only while the page's data is composed. Kept during Ask, it would block others
            // from the values for as long as the user thinks.
            const auto lock = LockValues(m_store);
            const bool isSecret = parameter.GetDescription().secret;
            const std::string value = isSecret ? std::string() : parameter.GetEngineeringValue();
            // This call also writes the parameter's current value, so a secret one has to be
            // blanked after it, not before.
            CParameterDescriptionBuilder(m_store).AddParameterAttributes(parameter, data);
            if (isSecret)
                data.SetAttribute("value", "");
            page.Propose(std::to_string(parameterId), value);
        }
        // Set after the parameter's own attributes in order to override them: the field can be
        // edited, counts as untouched and carries the prompt as its label.
        data.SetAttribute("modified", "0").SetAttribute("enabled", "1").SetAttribute("label", text);
        data.RemoveAttribute("refreshing"); // it waits for the user
        if (!refusal.empty())
            data.SetAttribute("semanticError", refusal);
        const std::string entered = Ask(page).Select("//Response/Value/@value").Value();

        const auto lock = LockValues(m_store);
        m_readings.Keep(parameter);
        // A refusal fills the text that the next round shows.
        const bool isAccepted = parameter.SetFromEngineeringValue(entered, refusal);
        // The page itself reports the refusal, so it must not stay behind in the store.
        m_store.SetRefusal(parameterId, {});
        if (isAccepted)
            return Commit(parameter);
    }
}

std::uint32_t CBuiltInLibraryBase::GetChoice(const Xml::Document& answer) const
{
    return CConversions::to_unsigned_long(answer.Select("//Value/@value").Value());
}

std::uint32_t CBuiltInLibraryBase::SelectFromList(std::string_view key, std::string_view optionsKey,
                                                  const Parameters& shown)
{
    // No button is proposed, unlike on the message pages: the choice is left to the user.
    CMethodPage page(GetCaption());
    page.AddList(2, GetText(key, shown), GetText(optionsKey, {}));
    page.AddButton(4, Button::Ok);
    page.AddButton(5, Button::Cancel);
    return GetChoice(Ask(page));
}

Xml::Document CBuiltInLibraryBase::Ask(const CMethodPage& page)
{
    // Waits without a time limit. The waits that are given a duration can return without an answer
    // instead.
    m_environment.session.Show(page.GetDocument());
    return m_environment.session.WaitForAnswer();
}

void CBuiltInLibraryBase::Delay(int seconds, std::string_view key, const Parameters& shown)
{
    // With zero seconds the loop below never waits, so a cancellation has to be noticed here.
    m_environment.session.CheckCancelled();
    // Expanded once, so values in the message stay as they were at the start and only the
    // remaining time changes.
    const std::string message = GetText(key, shown);
    const auto getText = [&](int remaining) {
        return message + "\n" + Text::Format(GetLanguageText("METHOD_DELAY"), remaining);
    };
    CMethodPage page(GetCaption());
    const std::string text = getText(seconds);
    page.AddText(text, std::max(textHeight, lineHeight * CountLines(text)));
    page.AddButton(5, Button::Cancel);
    page.Propose(Button::Cancel);
    m_environment.session.Show(page.GetDocument());
    for (int remaining = seconds; remaining > 0; --remaining)
    {
        // The page already shows the full time in the first round. For three seconds it is shown
        // with 3, then refreshed with 2 and 1, with a wait after each.
        if (remaining < seconds)
        {
            page.SetText(getText(remaining));
            m_environment.session.Refresh(page.GetDocument());
        }
        m_environment.session.WaitForAnswer(Milliseconds(1000));
    }
}

void CBuiltInLibraryBase::DisplayDynamics(std::string_view key, const Parameters& reading, const Parameters& known)
{
    // Selectors count through both lists: with two parameters in reading and one in known, "2" is
    // the known one. Only those in reading are fetched from the device, again before each text.
    Parameters shown = reading;
    shown.insert(shown.end(), known.begin(), known.end());
    const auto getText = [&] {
        ReadFromDevice(reading);
        return GetText(key, shown);
    };
    const std::string text = getText();
    CMethodPage page(GetCaption());
    page.AddText(text, std::max(textHeight, lineHeight * CountLines(text)));
    page.AddButton(5, Button::Ok);
    page.AddButton(6, Button::Cancel);
    page.Propose(Button::Ok);
    m_environment.session.Show(page.GetDocument());
    // A wait that runs out after a second means another reading; an answer ends the display. The
    // height stays that of the first text.
    while (!m_environment.session.WaitForAnswer(Milliseconds(1000)))
    {
        page.SetText(getText());
        m_environment.session.Refresh(page.GetDocument());
    }
}

std::uint32_t CBuiltInLibraryBase::SelectFromListAndDisplayDynamics(std::string_view key, std::string_view optionsKey,
                                                                    const Parameters& reading)
{
    // Read before the page is composed, so that its first text already shows current values.
    ReadFromDevice(reading);
    CMethodPage page(GetCaption());
    page.AddList(3, GetText(key, reading), GetText(optionsKey, {}));
    page.AddButton(4, Button::Ok, 2);
    page.AddButton(5, Button::Cancel, 2);
    m_environment.session.Show(page.GetDocument());
    for (;;)
    {
        // The user has two seconds to answer before the values are read again; the time for
        // reading comes on top.
        if (const auto answer = m_environment.session.WaitForAnswer(Milliseconds(2000)))
            return GetChoice(*answer);
        ReadFromDevice(reading);
        page.SetText(GetText(key, reading));
        page.GetControlData().RemoveAttribute("value"); // the user's choice stays
        m_environment.session.Refresh(page.GetDocument(), Fdt::Notification::MethodPageData);
    }
}

void CBuiltInLibraryBase::Pause(Milliseconds duration)
{
    // Waits through the session and not by putting the thread to sleep, so a cancellation can end
    // the pause early.
    m_environment.session.WaitForAnswer(duration);
}

void CBuiltInLibraryBase::SignalError(std::string_view key)
{
    m_environment.context.host.SignalError(GetLanguageText(key));
}

// Returns the id and not the parameter itself, so the caller can use it after the lock is released
// and look the parameter up under a new one.
std::uint32_t CBuiltInLibraryBase::Resolve(std::uint32_t startId, std::initializer_list<CReferenceStep> path) const
{
    const auto lock = LockValues(m_store);
    const CParameterBase* const parameter = ResolveParameterReference(m_store, startId, path);
    if (!parameter)
        throw CBaseException(GetLanguageText("COLLECTION_PARAMETER_NOT_FOUND"));
    return parameter->GetId();
}

void CBuiltInLibraryBase::ReadFromDevice(const Parameters& parameterIds)
{
    bool isComplete = false;
    try
    {
        // There are three outcomes: an exception becomes an abort that carries its message and
        // description, false means that the reading was stopped, and true lets the new readings
        // count.
        isComplete = m_environment.communication.ReadParameters(parameterIds, m_store, m_stop);
    }
    catch (...)
    {
        LogCurrentException();
        const CBaseException error = CBaseException::FromCurrent();
        throw CBuiltInAbortException(error.GetErrorMessage() + ' ' + error.GetDescription());
    }
    // Thrown outside the try block, as the handler above would turn the cancellation into an
    // abort.
    if (!isComplete)
        throw cancel_exception();
    m_readings.Renew(parameterIds);
}

double CBuiltInLibraryBase::GetValue(std::uint32_t parameterId) const
{
    const auto lock = LockValues(m_store);
    return m_store.GetNumericParameter(parameterId).GetValueWrapper().GetDouble();
}

void CBuiltInLibraryBase::ValueAssign(std::uint32_t parameterId, double value)
{
    const auto lock = LockValues(m_store);
    CPrimitiveParameter& parameter = m_store.GetNumericParameter(parameterId);
    m_readings.Keep(parameter);
    // For integer types the cast drops the fraction towards zero: 2.9 becomes 2 and -2.9 becomes
    // -2. The value has to fit into 64 bits.
    if (IsFloatingPoint(parameter.GetDataType()))
        parameter.GetValueWrapper().SetDouble(value);
    else
        parameter.GetValueWrapper().SetInteger(static_cast<std::int64_t>(value));
    Commit(parameter);
}

void CBuiltInLibraryBase::ValueAssign(std::uint32_t parameterId, std::string_view text)
{
    const auto lock = LockValues(m_store);
    CPrimitiveParameter& parameter = m_store.GetPrimitiveParameter(parameterId);
    m_readings.Keep(parameter);
    // There is no user to ask again as in GetDevVarValue, so a refusal ends the method. Its text
    // travels in the exception and is cleared from the store.
    if (std::string refusal; !parameter.SetFromEngineeringValue(text, refusal))
    {
        m_store.SetRefusal(parameterId, {});
        throw CBuiltInAbortException(refusal);
    }
    Commit(parameter);
}

void CBuiltInLibraryBase::VarAssign(std::uint32_t destinationId, std::uint32_t sourceId)
{
    const auto lock = LockValues(m_store);
    const CPrimitiveParameter& source = m_store.GetPrimitiveParameter(sourceId);
    CPrimitiveParameter& destination = m_store.GetPrimitiveParameter(destinationId);
    m_readings.Keep(destination);
    // The raw data is copied without conversion, so both parameters need the same representation.
    destination.GetValueWrapper().SetRawData(source.GetRawValue());
}

void CBuiltInLibraryBase::SetLocalVariable(std::string_view name, double value)
{
    // An unknown name changes nothing and raises no error, whereas a message that refers to one
    // does.
    if (CPrimitiveParameter* const variable = m_localVariables.GetLocalVariable(name))
        variable->GetValueWrapper().SetDouble(value);
}
