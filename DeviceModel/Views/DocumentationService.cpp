/*
 * Builds the XML document for a function of the DTM. GetDocumentation returns a registered
 * finished document if there is one, and otherwise builds one from a copy of the function's
 * description. With a user interface, the layouts that the interface would show are turned into a
 * tree of pages, the device is read if it is online, and the pages are written as nested lists;
 * without one, the sections are written from the offline store. The registrations are shared
 * between threads and guarded by m_lock.
 */
#include "DeviceModel/Views/DocumentationService.h"

#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Parameters/NumericParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/CommunicationService.h"
#include "DeviceModel/Services/ValueText.h"
#include "DeviceModel/Views/UIServiceBase.h"
#include "DeviceModel/Views/ViewBuilder.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Threading/ProgressTicker.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>
#include <iterator>

bool CDocumentationService::RegisterDocumentation(std::int32_t functionId, const CDMDocumentation& documentation)
{
    const std::scoped_lock lock(m_lock);
    return m_documentations.try_emplace(functionId, documentation).second;
}

bool CDocumentationService::RegisterFunctionDocumentation(std::int32_t functionId, const std::string& document)
{
    const std::scoped_lock lock(m_lock);
    return m_userDocuments.try_emplace(functionId, document).second;
}

bool CDocumentationService::ChangeDocumentation(std::int32_t functionId, const CDMDocumentation& documentation)
{
    const std::scoped_lock lock(m_lock);
    const auto found = m_documentations.find(functionId);
    if (found == m_documentations.end())
        return false;
    found->second = documentation;
    return true;
}

bool CDocumentationService::UnregisterFunctionDocumentation(std::int32_t functionId)
{
    const std::scoped_lock lock(m_lock);
    return m_userDocuments.erase(functionId) > 0;
}

std::string CDocumentationService::GetDocumentation(std::int32_t functionId, const Request& request) const
{
    // Copied under the lock and used after it, because building may read the device and would
    // otherwise block every registration meanwhile. A change made during the building affects the
    // next document only.
    CDMDocumentation documentation;
    {
        const std::scoped_lock lock(m_lock);
        if (const auto found = m_userDocuments.find(functionId); found != m_userDocuments.end())
        {
            // What is wrong with it stands in the log; the frame may still make something of it.
            GetXMLLoader().IsValid("CDocumentationService::GetDocumentation", found->second, XmlCheck::Schema);
            return found->second;
        }
        const auto found = m_documentations.find(functionId);
        if (found == m_documentations.end())
            return {};
        documentation = found->second;
    }
    try
    {
        return BuildDocumentation(documentation, request);
    }
    catch (...)
    {
        LogCurrentException();
        m_context.host.SignalError(GetLanguageText("DOCUMENTATION_SERVICE_CONSTRUCTING_ERROR"));
        return {};
    }
}

std::string CDocumentationService::BuildDocumentation(const CDMDocumentation& documentation,
                                                      const Request& request) const
{
    // The title comes from the request, else from the documentation, else from name and version,
    // so that a name of Sensor and a version of 1.2 give Sensor 1.2.
    CDocumentation::Heading heading = request.heading;
    if (heading.title.empty())
        heading.title = documentation.title;
    if (heading.title.empty())
        heading.title = fmt::format("{} {}", heading.name, heading.version);
    // A single section names the whole list in the heading, and AddSections then writes its
    // parameters without a list of their own.
    if (documentation.sections.size() == 1)
        heading.listName = documentation.sections.front().name;

    CDocumentation document(heading);
    if (documentation.userInterface.empty())
        AddSections(documentation, document);
    else
        AddUserInterface(documentation, request, document);
    return document.GetXML();
}

void CDocumentationService::AddSections(const CDMDocumentation& documentation, CDocumentation& document) const
{
    // Sections take their values from the offline store whatever storeId says; that one counts for
    // user interfaces only.
    const CVirtualMemory& store = m_context.stores.GetVirtualMemory(CParameters::offline);
    if (documentation.sections.size() == 1)
        return AddParameters(documentation.sections.front().parameters, store, document);
    for (const CDocumentSection& section : documentation.sections)
    {
        document.PushVariableList(section.name.empty() ? "General" : section.name);
        AddParameters(section.parameters, store, document);
        document.PopVariableList();
    }
}

void CDocumentationService::AddUserInterface(const CDMDocumentation& documentation, const Request& request,
                                             CDocumentation& document) const
{
    // Lives to the end of the method, so it spans the reading as well as the building of the
    // pages.
    CProgressTicker ticker([this](const std::string& title, std::uint16_t percent, bool show) {
        m_context.host.SignalProgress(title, percent, show);
    });
    ticker.RunProgress(System::Milliseconds(1500), 1,
                       GetLanguageText("DOCUMENTATION_PREPARE_DOCUMENTATION_PROGRESS_TITLE"));

    CVirtualMemory& store = m_context.stores.GetVirtualMemory(documentation.storeId);
    // Both must hold: the request allows asking the device, and the interface works with an online
    // store. The pages made here serve only to find what to read; they are made anew afterwards,
    // as the layout can change with the values.
    if (request.isOnline && store.IsOnline())
        ReadFromDevice(GetPages(documentation, request), store, request.stop);
    // The values decide what some views show.
    for (const Page& page : GetPages(documentation, request))
        AddPage(page, store, document);
}

std::vector<CDocumentationService::Page> CDocumentationService::GetPages(const CDMDocumentation& documentation,
                                                                         const Request& request) const
{
    // The layout is asked for with the user of the request, so the document follows what this user
    // may see.
    const Xml::Document layout = GetXMLLoader().LoadFromString(
        m_ui.GetLayoutDescription(request.user, documentation.userInterface, documentation.storeId),
        XmlCheck::WellFormed);
    std::vector<Page> pages;
    // Selects the entries directly below the navigation area; GetPage goes on to the nested ones
    // itself.
    for (const Xml::Node& entry : layout.SelectAll("//NavigationArea/Entry"))
        pages.push_back(GetPage(entry, documentation, request));
    return pages;
}

CDocumentationService::Page CDocumentationService::GetPage(const Xml::Node& entry,
                                                           const CDMDocumentation& documentation,
                                                           const Request& request) const
{
    Page page{.label = entry.Attribute("label").value_or(""), .parameters = {}, .below = {}};
    // An entry without a view has the id 0.
    const std::uint32_t viewId =
        CConversions::to_unsigned_long(entry.Attribute("assignedApplicationViewId").value_or("0"));
    const Xml::Document layout = GetXMLLoader().LoadFromString(
        m_ui.GetLayoutDescriptionForMenu(request.user, documentation.userInterface, documentation.storeId, viewId),
        XmlCheck::WellFormed);
    std::string place = fmt::format("//ApplicationArea/*[@viewId='{}']", viewId);
    Xml::Node view = layout.Select(place);
    // Some layouts, such as those of CLayoutBuilder, carry all views at once and return an empty
    // one for a single menu. The view then stands in the document of the entry itself.
    if (!view)
        view = entry.Owner().Select(place);
    if (view)
        AddControls(GetControls(view), page);
    // Comes after AddControls, so the groups made from captions stand before the nested entries in
    // the document.
    for (const Xml::Node& below : entry.SelectAll("./Entry"))
        page.below.push_back(GetPage(below, documentation, request));
    return page;
}

void CDocumentationService::AddControls(const std::vector<Xml::Node>& controls, Page& page)
{
    // A caption groups what stands below it, but for the view's own title and a mere line.
    Page* group = &page;
    // On a page Basic, the tag 10, a caption Limits and the tags 11 and 12 give the page 10 and a
    // group Limits with 11 and 12. Controls whose tag is not a number are passed over.
    for (const Xml::Node& control : controls)
    {
        if (control.Name() == "FdtCaptionControl")
        {
            const std::string label = control.Attribute("label").value_or("");
            const bool isOfPage = label.empty() || label == page.label;
            // Adding a group may move the earlier ones in memory, but the pointer is set to the
            // new group at the same time and so stays valid.
            group = isOfPage ? &page : &page.below.emplace_back(Page{.label = label, .parameters = {}, .below = {}});
        }
        else if (const auto id = Text::ParseUInt32(control.Attribute("tag").value_or("")))
            group->parameters.push_back(*id);
    }
}

void CDocumentationService::ReadFromDevice(const std::vector<Page>& pages, CVirtualMemory& store,
                                           const std::stop_token& stop) const
{
    std::vector<std::uint32_t> ids;
    // A lambda has no name inside its own body, so it receives itself as an argument to descend
    // into the pages below.
    const auto collect = [&](const auto& self, const std::vector<Page>& level) -> void {
        for (const Page& page : level)
        {
            // Takes only what the device can be asked for. An id that the store does not know
            // gives a null pointer, which the cast passes on, and is skipped.
            std::ranges::copy_if(page.parameters, std::back_inserter(ids), [&](std::uint32_t id) {
                const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(store.FindParameter(id));
                return parameter && parameter->IsTransmittable();
            });
            self(self, page.below);
        }
    };
    collect(collect, pages);
    try
    {
        // The result is not looked at: after a stop the document is made all the same, and no
        // error is signalled.
        m_communication.ReadParameters(ids, store, stop);
    }
    catch (...)
    {
        // The document shows what is known.
        LogCurrentException();
        m_context.host.SignalError(GetLanguageText("ERROR_UPLOAD_PRINT"));
    }
}

void CDocumentationService::AddPage(const Page& page, const CVirtualMemory& store, CDocumentation& document) const
{
    // The list stays open while the pages below are written, which nests them; each push needs its
    // pop.
    document.PushVariableList(page.label);
    AddParameters(page.parameters, store, document);
    for (const Page& below : page.below)
        AddPage(below, store, document);
    document.PopVariableList();
}

void CDocumentationService::AddParameters(const std::vector<std::uint32_t>& ids, const CVirtualMemory& store,
                                          CDocumentation& document) const
{
    // Taken for one list at a time, so a long document does not hold up other users of the store
    // throughout.
    const auto lock = LockValues(store);
    for (const std::uint32_t id : ids)
    {
        const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(store.FindParameter(id));
        // Leaves out ids the store does not know or that are no single values, and keeps hidden
        // and secret parameters off the paper.
        if (!parameter || !parameter->GetDescription().visible || parameter->GetDescription().secret)
            continue;
        const std::string label = GetOptionalText(parameter->GetLabel());
        // Applies to an online store alone; an offline value is printed whether it is valid or
        // not.
        if (store.IsOnline() && !parameter->IsValueValid())
        {
            // What stands in the store is no reading.
            document.AddDocumentVariable(label, GetLanguageText("VALUE_NOT_AVAILABLE"));
            continue;
        }
        // The unit and the ranges below name no variable, so they have to follow the one they
        // belong to.
        document.AddDocumentVariable(label, GetValueText(*parameter, " | "));
        document.AddUnit(parameter->GetUnitText());
        if (const auto* const number = dynamic_cast<const CNumericParameter*>(parameter))
            for (const auto& [minimum, maximum] : number->GetRangeTexts())
                document.AddRange(minimum, maximum);
    }
}
