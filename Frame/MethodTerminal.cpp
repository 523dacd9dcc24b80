#include "Frame/MethodTerminal.h"

#include "Frame/Console.h"
#include "Frame/Device.h"
#include "Frame/Listener.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>
#include <memory>
#include <set>

using Com::Bstr;
using Com::HRESULT;
using Com::VARIANT_BOOL;

namespace
{
constexpr auto onlineKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Online);
// The DTM brings a method's pages to the user interface that started it.
constexpr std::string_view terminalUserInterface = "Frame.Terminal";

// What a page says. A list has its text in the layout, because its data change with its choice.
std::string GetText(const Xml::Document& page)
{
    const std::string list = CXMLUtilities::GetNodeValue(page, "//FdtComboBoxControl/@label");
    return list.empty() ? CXMLUtilities::GetNodeValue(page, "//ControlData/@label") : list;
}

// The value of the choice that the user names, by its number or its text.
std::optional<std::string> FindChoice(const std::vector<Xml::Node>& choices, const std::string& answer)
{
    for (const Xml::Node& choice : choices)
    {
        std::string value = choice.Attribute("tag").value_or("");
        if (value == answer || Text::EqualsIgnoringCase(choice.Attribute("caption").value_or(""), answer))
            return value;
    }
    return {};
}
}

std::map<std::string, std::string> CMethodTerminal::GetMethods() const
{
    const auto access = m_device.As<Fdt::IParameterAccess>();
    const Bstr control(Fdt::onlineUserInterface);
    Bstr layout;
    Com::Check(access->GetLayoutDescription(control.Get(), onlineKind, layout.Receive()));

    std::map<std::string, std::string> methods;
    for (const Xml::Node& view : Xml::Document::Parse(layout.Text()).SelectAll("//@assignedApplicationViewId"))
    {
        Bstr data;
        const auto id = static_cast<std::int32_t>(Text::ParseUInt32(view.Value()).value_or(0));
        Com::Check(access->GetViewData(control.Get(), onlineKind, id, data.Receive()));
        for (const Xml::Node& method : Xml::Document::Parse(data.Text()).SelectAll("//ControlData[@onlineMethod='1']"))
            methods[method.Attribute("tag").value_or("")] = method.Attribute("label").value_or("");
    }
    return methods;
}

std::string CMethodTerminal::ListMethods() const
{
    std::string list;
    for (const auto& [name, label] : GetMethods())
        list += fmt::format("{:38} {}\n", name, label);
    return list;
}

bool CMethodTerminal::Run(const std::string& name)
{
    // A page begins with the failure of which the frame has told.
    const auto told = std::make_shared<std::set<std::string>>();
    m_device.GetSite().SetWindows({.tell = [told](const std::string& message) { told->insert(message); }});
    const auto sayPage = [&](std::string_view text, std::string_view hint = {}) {
        for (const std::string& message : *told)
            if (text.starts_with(message))
                text.remove_prefix(message.size());
        text.remove_prefix(std::min(text.find_first_not_of('\n'), text.size()));
        if (!text.empty())
            m_console.Say(fmt::format("{}{}", text, hint));
    };
    CListener listener(m_device, terminalUserInterface);
    const auto methods = m_device.As<Fdt::IMethodInteraction>();
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    Com::Check(methods->StartMethod(Bstr(terminalUserInterface).Get(), Bstr(name).Get(), &ok));
    if (ok != Com::VARIANT_TRUE)
    {
        // Its menus don't lead to every one that it has.
        if (!GetMethods().contains(name))
            m_console.Say(fmt::format("there is no method \"{}\"; --method without a name lists them", name));
        return false;
    }

    const auto abort = [&] { Com::Check(methods->AbortMethod(Bstr("").Get(), &ok)); };
    int stops = 0; // of which the method has heard
    bool isDone = false;
    std::string shownPage;
    while (true)
    {
        m_device.GetSite().WaitUntil([&] { return listener.HasNews() || CountStopRequests() != stops; });
        if (const int count = CountStopRequests(); count != stops)
        {
            if (std::exchange(stops, count) != 0)
                m_console.Say("The transmitter is being returned to normal first. Please wait.");
            abort();
        }
        if (!listener.HasNews())
            continue;
        const CListener::News news = listener.Take();
        isDone = isDone || news.notification == Fdt::Notification::MethodDone;
        if (news.notification == Fdt::Notification::MethodFinished)
            return isDone;
        if (news.notification != Fdt::Notification::MethodPage)
            continue;

        const Xml::Document page = Xml::Document::Parse(news.text);
        // A page that is only brought up to date is not asked again.
        const std::string number = CXMLUtilities::GetNodeValue(page, "/MethodPage/@page");
        if (std::exchange(shownPage, number) == number && !number.empty())
            continue;
        if (!page.Select("//FdtButtonControl[@tag='ok']"))
        {
            // It goes on by itself.
            sayPage(GetText(page), " [Ctrl+C: cancel]");
            continue;
        }
        sayPage(GetText(page));
        // It had not begun yet when it was to end.
        if (stops != 0)
        {
            abort();
            continue;
        }
        Answer(page);
        if (IsStopRequested())
            continue;
        VARIANT_BOOL isTaken = Com::VARIANT_FALSE;
        Com::Check(methods->SetMethodResponse(Bstr(page.ToXml()).Get(), &isTaken));
    }
}

// What the user has entered; nothing when he cancels.
std::optional<std::string> CMethodTerminal::Ask(std::string_view prompt)
{
    std::optional<std::string> answer = m_console.Ask(prompt);
    for (const std::string_view cancel : {"c", "cancel"})
        if (answer && Text::EqualsIgnoringCase(Text::Trim(*answer), cancel))
            answer.reset();
    return answer;
}

// Only Enter alone agrees: whoever writes something else means something else.
std::optional<std::string> CMethodTerminal::AskConsent()
{
    std::optional<std::string> answer;
    do
        answer = Ask("[Enter: OK, c: cancel] ");
    while (answer && !answer->empty());
    return answer;
}

// Writes the user's answer into the page.
void CMethodTerminal::Answer(const Xml::Document& page)
{
    const Xml::Node value = page.Select("//Response/Value");
    const std::optional<std::string> answer =
        value ? AskValue(page, value.Attribute("value").value_or("")) : AskConsent();
    page.Select("//Response").SetAttribute("clicked", answer ? "ok" : "cancel");
    if (value && answer)
        value.SetAttribute("value", *answer);
}

// As the page takes it; nothing when the user cancels.
std::optional<std::string> CMethodTerminal::AskValue(const Xml::Document& page, const std::string& proposal)
{
    // Any text can be a password.
    if (page.Select("//@isPassword"))
        return m_console.AskSecret("[not shown, Ctrl+D: cancel] ");

    std::string shownProposal = proposal;
    const std::vector<Xml::Node> choices = page.SelectAll("//Choice");
    for (const Xml::Node& choice : choices)
    {
        const std::string number = choice.Attribute("tag").value_or("");
        const std::string caption = choice.Attribute("caption").value_or("");
        m_console.Say(fmt::format("  {}  {}", number, caption));
        if (number == proposal)
            shownProposal = caption;
    }
    for (const Xml::Node& bit : page.SelectAll("//ControlData//BitEnumerator"))
    {
        m_console.Say(
            fmt::format("  {}  {}", bit.Attribute("value").value_or(""), bit.Attribute("label").value_or("")));
    }
    const std::string unit = CXMLUtilities::GetNodeValue(page, "//ControlData/@unit");
    const std::string prompt = fmt::format("[{}{}{}, c: cancel] ", shownProposal, unit.empty() ? "" : " ", unit);
    for (;;)
    {
        const std::optional<std::string> answer = Ask(prompt);
        if (!answer)
            return {};
        std::string value(answer->empty() ? proposal : Text::Trim(*answer));
        // A number. Many desktops have a comma for the decimal point.
        if (!unit.empty())
            std::ranges::replace(value, ',', '.');
        if (choices.empty())
            return value;
        if (const std::optional<std::string> choice = FindChoice(choices, value))
            return choice;
        m_console.Say("Choose one of the list.");
    }
}
