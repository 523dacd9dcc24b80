#include "Frame/MethodTerminal.h"

#include "Frame/Console.h"
#include "Frame/Device.h"
#include "Frame/Listener.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

#include <fmt/format.h>

using Com::Bstr;
using Com::HRESULT;
using Com::VARIANT_BOOL;

namespace
{
constexpr std::int32_t onlineKind = 2;
constexpr std::string_view onlineUserInterface = "Kestrane_Online.UICtrl";
// The DTM brings a method's pages to the user interface that started it.
constexpr std::string_view terminalUserInterface = "Frame.Terminal";

constexpr std::int32_t methodPage = 5000;
constexpr std::int32_t methodFinished = 5001;

// What a page says, line by line.
std::string GetText(const Xml::Document& page)
{
    std::string text;
    for (const std::string_view path : {"//FdtComboBoxControl/@label", "//ControlData/@label"})
        for (const Xml::Node& part : page.SelectAll(path))
            if (const std::string line = part.Value(); !line.empty())
                text += (text.empty() ? "" : "\n") + line;
    return text;
}
}

std::map<std::string, std::string> CMethodTerminal::GetMethods() const
{
    const auto access = m_device.As<Fdt::IParameterAccess>();
    const Bstr control(onlineUserInterface);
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
    if (!GetMethods().contains(name))
    {
        m_console.Say(fmt::format("there is no method \"{}\"; --method without a name lists them", name));
        return false;
    }
    CListener listener(m_device, terminalUserInterface);
    const auto methods = m_device.As<Fdt::IMethodInteraction>();
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    Com::Check(methods->StartMethod(Bstr(terminalUserInterface).Get(), Bstr(name).Get(), &ok));
    if (ok != Com::VARIANT_TRUE)
        return false;

    bool isCancelled = false;
    std::string shownPage;
    while (true)
    {
        m_device.GetSite().WaitUntil([&] { return listener.HasNews() || (IsStopRequested() && !isCancelled); });
        if (IsStopRequested() && !std::exchange(isCancelled, true))
            Com::Check(methods->AbortMethod(Bstr("").Get(), &ok));
        if (!listener.HasNews())
            continue;
        const CListener::News news = listener.Take();
        if (news.notification == methodFinished)
            return !isCancelled;
        if (news.notification != methodPage)
            continue;

        const Xml::Document page = Xml::Document::Parse(news.text);
        // A page that is only brought up to date is not asked again.
        const std::string number = CXMLUtilities::GetNodeValue(page, "/MethodPage/@page");
        if (std::exchange(shownPage, number) == number && !number.empty())
            continue;
        m_console.Say(GetText(page));
        // A page without an OK button goes on by itself.
        if (isCancelled || !page.Select("//FdtButtonControl[@tag='ok']"))
            continue;
        isCancelled = !Answer(page);
        VARIANT_BOOL isTaken = Com::VARIANT_FALSE;
        Com::Check(methods->SetMethodResponse(Bstr(page.ToXml()).Get(), &isTaken));
    }
}

// Writes the user's answer into the page. False when he cancels.
bool CMethodTerminal::Answer(const Xml::Document& page)
{
    const Xml::Node value = page.Select("//Response/Value");
    std::string prompt = "[Enter: OK, c: cancel] ";
    if (value)
    {
        for (const Xml::Node& choice : page.SelectAll("//Choice"))
            m_console.Say(fmt::format("  {}  {}", choice.Attribute("tag").value_or(""),
                                      choice.Attribute("caption").value_or("")));
        const bool isSecret = bool(page.Select("//@isPassword"));
        prompt = fmt::format("[{}, c: cancel] ", isSecret ? "" : value.Attribute("value").value_or(""));
    }
    const std::optional<std::string> answer = m_console.Ask(prompt);
    const bool isCancel = !answer || *answer == "c" || *answer == "cancel";
    page.Select("//Response").SetAttribute("clicked", isCancel ? "cancel" : "ok");
    if (value && !isCancel && !answer->empty())
        value.SetAttribute("value", *answer);
    return !isCancel;
}
