/*
 * Builds the XML document that tells the frame which functions the DTM has, and answers questions
 * about a function from that same document. The layout comes from a template or from the function
 * list; the state of each listed function is then written over it, and the DTM's callback has the
 * last word. A function call names its function by id: one with a control is resolved to a ProgID
 * or class id, one without is carried out through the DTM. The finished document is not kept, so
 * what it says of availability holds for the moment of the request.
 */
#include "Framework/Core/FunctionManagerImpl.h"

#include "Framework/Base/DTMBase.h"
#include "Framework/Core/UIManager.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/Translator.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/ClassRegistry.h"
#include "Platform/System/AtEnd.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
// Writes the layout only; UpdateState fills in the state afterwards. A standard function gets no
// label but an ApplicationId child, and says under another attribute whether it can be printed:
// offlineParameterize becomes a StandardFunction with printableStandardFunction set.
void AddFunction(const Xml::Node& functions, const DtmFunction& function)
{
    const std::string id = std::to_string(function.id);
    const bool hasControl = !function.progId.empty();
    const Xml::Node element = functions.AppendElement(function.applicationId ? "StandardFunction" : "Function")
                                  .SetAttribute("fdt:name", id)
                                  .SetAttribute("help", "");
    if (function.applicationId)
        element.SetAttribute("printableStandardFunction", Xml::FromBool(function.isPrintable));
    else
        element.SetAttribute("printable", Xml::FromBool(function.isPrintable))
            .SetAttribute("label", GetLanguageText(function.labelKey))
            .SetAttribute("hasGUI", Xml::FromBool(hasControl));
    if (!function.applicationId && hasControl)
        element.SetAttribute("resizable", "1");
    element.SetAttribute("functionId", id);

    // The zeros for checked, hidden and enabled are placeholders that UpdateState overwrites. The
    // toggle attribute is final here, because it depends only on whether the function has an
    // isChecked at all.
    element.AppendElement("Status")
        .SetAttribute("toggle", Xml::FromBool(function.isChecked != nullptr))
        .SetAttribute("checked", "0")
        .SetAttribute("hidden", "0")
        .SetAttribute("enabled", "0")
        .SetAttribute("separator", "0");
    if (function.applicationId)
        element.AppendElement("appId:ApplicationId")
            .SetAttribute("applicationId", Fdt::ApplicationIdToString(*function.applicationId));
}

// Counterpart of GetFunctionIdFromFunctionCall, which reads the same func:functionId back. The
// phase NotSupported stands for "no particular phase", as it does in IsAvailable.
std::string CreateFunctionCall(std::int32_t functionId)
{
    return CreateFdtDocument("x-schema:DTMFunctionCallSchema.xml")
        .SetAttribute("xmlns:func", "x-schema:DTMFunctionsSchema.xml")
        .SetAttribute("xmlns:ops", "x-schema:FDTOperationPhaseSchema.xml")
        .AppendElement("FDTFunctionCall")
        .SetAttribute("func:functionId", std::to_string(functionId))
        .SetAttribute("ops:operationPhase", Fdt::OperationPhaseToString(Fdt::OperationPhase::NotSupported))
        .Owner()
        .ToXmlWithDeclaration();
}
}

std::int32_t GetFunctionIdFromFunctionCall(std::string_view functionCall)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(functionCall, XmlCheck::Schema);
    CXMLLoader::CheckNamespace(document, "x-schema:DTMFunctionCallSchema.xml");
    return CConversions::to_long(CXMLUtilities::GetAttributeValue(document, "//FDTFunctionCall", "func:functionId"));
}

std::string CFunctionManagerImpl::GetXML(const std::string& operationPhase)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(operationPhase, XmlCheck::WellFormed);
    CXMLLoader::CheckNamespace(document, "x-schema:FDTOperationPhaseSchema.xml");
    const std::string phase = CXMLUtilities::GetNodeValue(document, "//@operationPhase");
    return GetDocument(Fdt::StringToOperationPhase(phase)).ToXmlWithDeclaration();
}

Xml::Document CFunctionManagerImpl::GetDocument(Fdt::OperationPhase phase) const
{
    // The order matters: the callback comes after the states, so it sees them and may change them.
    // Functions that it adds are not touched by UpdateState and must bring their own Status.
    const Xml::Document document = MakeDocument();
    for (const DtmFunction& function : m_functions)
        UpdateState(document, function, phase);
    if (m_defaultFunctionId)
        document.Root().SetAttribute("defaultFunctionId", std::to_string(*m_defaultFunctionId));
    m_dtm.Callback_FillFunctionsDocument(document, phase);
    return document;
}

Xml::Document CFunctionManagerImpl::MakeDocument() const
{
    if (!m_template.empty())
    {
        // Parsed anew for each request, because UpdateState and the callback write into the
        // document. A function that only the template has keeps the Status written there.
        const Xml::Document document = GetXMLLoader().LoadFromString(m_template, XmlCheck::WellFormed);
        CTranslator::TranslateAttributeValues(document);
        return document;
    }
    const Xml::Node root = CreateFdtDocument("x-schema:DTMFunctionsSchema.xml");
    root.SetAttribute("xmlns:appId", "x-schema:FDTApplicationIdSchema.xml");
    const Xml::Node functions = root.AppendElement("Functions")
                                    .SetAttribute("label", GetLanguageText("dtmFunctions"))
                                    .SetAttribute("fdt:name", "")
                                    .SetAttribute("help", "");
    for (const DtmFunction& function : m_functions)
        AddFunction(functions, function);
    return root.Owner();
}

void CFunctionManagerImpl::LoadTemplateFromFile(const std::filesystem::path& file)
{
    // Parsing at this point reports a missing or malformed file when it is loaded, not when the
    // frame first asks for the functions.
    LoadTemplate(GetXMLLoader().LoadFromFile(file, XmlCheck::WellFormed).ToXml());
}

std::string CFunctionManagerImpl::Describe(std::int32_t id, std::string_view attribute) const
{
    return CXMLUtilities::GetNodeValue(GetDocument(Fdt::OperationPhase::NotSupported),
                                       fmt::format("//*[@functionId='{}']/{}", id, attribute));
}

void CFunctionManagerImpl::UpdateState(const Xml::Document& document, const DtmFunction& function,
                                       Fdt::OperationPhase phase) const
{
    // Matches by id whatever the element is called or wherever a template puts it; a function that
    // the template leaves out matches nothing and is skipped. Without isChecked the entry is
    // unticked, without isVisible it is shown.
    for (const Xml::Node& status : document.SelectAll(fmt::format("//*[@functionId='{}']/Status", function.id)))
        status.SetAttribute("checked", Xml::FromBool(function.isChecked && function.isChecked(m_dtm)))
            .SetAttribute("hidden", Xml::FromBool(function.isVisible && !function.isVisible(m_dtm)))
            .SetAttribute("enabled", Xml::FromBool(IsAvailable(function, phase)));
}

bool CFunctionManagerImpl::IsAvailable(const DtmFunction& function, Fdt::OperationPhase phase) const
{
    using Available = DtmFunction::Available;
    const bool hasCommunication = CDTMStateMachine::IsCommunicationState(m_dtm.GetStatus().GetState());
    // Both sides are booleans, so one comparison serves two cases. For WithoutCommunication the
    // right side is false: the function is available when hasCommunication is false too, and not
    // when it is true.
    const bool isInState = function.available == Available::Always ||
                           hasCommunication == (function.available == Available::WithCommunication);
    // NotSupported as the phase, or a function without phases, means no restriction.
    const bool isInPhase = phase == Fdt::OperationPhase::NotSupported || function.phases.empty() ||
                           std::ranges::count(function.phases, phase) > 0;
    // While its control is open a function counts as not enabled, which also makes
    // OpenActiveXRequest refuse to open it again.
    return isInState && isInPhase && !m_controls.IsControlOpen(std::string(function.progId), function.id);
}

const DtmFunction* CFunctionManagerImpl::FindFunction(std::int32_t id) const
{
    const auto found = std::ranges::find(m_functions, id, &DtmFunction::id);
    return found == m_functions.end() ? nullptr : &*found;
}

void CFunctionManagerImpl::ExecuteFunction(const std::string& invokeId, const std::string& functionCall)
{
    const std::int32_t id = GetFunctionIdFromFunctionCall(functionCall);
    const DtmFunction* const function = FindFunction(id);
    // Only a listed function can be refused here. An id that is not in m_functions goes on, since
    // the template or the callback may have contributed it; the document then decides, and an id
    // unknown there reads as empty and fails the next check.
    if (function && !function->progId.empty())
        throw CBaseException(ErrorCode::FunctionNotFound, std::to_string(id) + " (is user interface!)");
    if (Describe(id, "Status/@enabled") != "1")
        throw CBaseException(ErrorCode::FunctionNotFound, std::to_string(id));

    // The frame waits for an end signal under this invoke id. Sending it as the scope ends covers
    // a callback that throws as well: isDone is then still false, and failure is reported. A
    // callback that sets signalsLater takes over the duty to signal.
    bool isDone = false;
    bool signalsLater = false;
    const System::AtEnd finish([&] {
        if (!signalsLater)
            m_dtm.GetNotification().SignalFunctionFinished(invokeId, isDone);
    });
    isDone = m_dtm.Callback_ExecuteFunction(id, invokeId, signalsLater);
}

std::string CFunctionManagerImpl::FindActiveXProgId(const std::string& functionCall)
{
    const DtmFunction* const function = FindFunction(GetFunctionIdFromFunctionCall(functionCall));
    // An unknown id and a function without a control fail alike, as neither has anything to open.
    if (!function || function->progId.empty())
        throw CBaseException(ErrorCode::FunctionNotFound, functionCall);
    return std::string(function->progId);
}

std::string CFunctionManagerImpl::FindActiveXClassId(const std::string& functionCall)
{
    const std::string progId = FindActiveXProgId(functionCall);
    const std::optional<Com::ClassEntry> control = Com::FindClass(progId);
    if (!control)
        throw CBaseException(ErrorCode::InvalidProgId, progId);
    return Text::ToUpper(control->classId.ToString()); // as class ids are registered
}

void CFunctionManagerImpl::CheckPrintable(std::int32_t functionId) const
{
    // AddFunction uses one attribute or the other, depending on the kind of function. The one that
    // is absent reads as empty, so either being "1" is enough.
    if (Describe(functionId, "@printable") != "1" && Describe(functionId, "@printableStandardFunction") != "1")
        throw CBaseException(ErrorCode::FunctionNotFound, std::to_string(functionId));
}

std::string CFunctionManagerImpl::CreatePrintFunctionCall(std::int32_t functionId, bool check)
{
    // Without the check a call is made for any id, even one that no function has.
    if (check)
        CheckPrintable(functionId);
    return CreateFunctionCall(functionId);
}

bool CFunctionManagerImpl::OpenActiveXRequest(std::int32_t functionId)
{
    // The frame is asked only when the function is enabled at this moment.
    return Describe(functionId, "Status/@enabled") == "1" &&
           m_dtm.GetContainerServices().OpenActiveXRequest(CreateFunctionCall(functionId));
}
