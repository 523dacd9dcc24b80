#include "Framework/Core/FunctionManagerImpl.h"

#include "Framework/Base/DTMStateMachine.h"
#include "Framework/Context/DtmStatus.h"
#include "Framework/Core/UIManager.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/ClassRegistry.h"

#include <algorithm>

std::int32_t GetFunctionIdFromFunctionCall(std::string_view functionCall)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(functionCall, XmlCheck::Schema);
    CXMLLoader::CheckNamespace(document, "x-schema:DTMFunctionCallSchema.xml");
    return CConversions::to_long(CXMLUtilities::GetAttributeValue(document, "//FDTFunctionCall", "func:functionId"));
}

std::string CFunctionManagerImpl::GetXML(const std::string& operationPhase)
{
    // The same functions in every phase; the frame's document must be one all the same.
    CXMLLoader::CheckNamespace(GetXMLLoader().LoadFromString(operationPhase, XmlCheck::WellFormed),
                               "x-schema:FDTOperationPhaseSchema.xml");

    const Xml::Node root = CreateFdtDocument("x-schema:DTMFunctionsSchema.xml");
    root.SetAttribute("xmlns:appId", "x-schema:FDTApplicationIdSchema.xml");
    const Xml::Node functions = root.AppendElement("Functions")
                                    .SetAttribute("label", GetLanguageText("dtmFunctions"))
                                    .SetAttribute("fdt:name", "")
                                    .SetAttribute("help", "");
    for (const DtmFunction& function : m_functions)
        AddFunction(functions, function);
    return root.Owner().ToXmlWithDeclaration();
}

void CFunctionManagerImpl::AddFunction(const Xml::Node& functions, const DtmFunction& function) const
{
    const std::string id = std::to_string(function.id);
    const Xml::Node element = functions.AppendElement(function.applicationId ? "StandardFunction" : "Function")
                                  .SetAttribute("fdt:name", id)
                                  .SetAttribute("help", "");
    if (function.applicationId)
        element.SetAttribute("printableStandardFunction", Xml::FromBool(function.isPrintable));
    else
        element.SetAttribute("printable", Xml::FromBool(function.isPrintable))
            .SetAttribute("label", GetLanguageText(function.labelKey))
            .SetAttribute("hasGUI", "1")
            .SetAttribute("resizable", "1");
    element.SetAttribute("functionId", id);

    element.AppendElement("Status")
        .SetAttribute("toggle", "0")
        .SetAttribute("checked", "0")
        .SetAttribute("hidden", "0")
        .SetAttribute("enabled", Xml::FromBool(IsAvailable(function)))
        .SetAttribute("separator", "0");
    if (function.applicationId)
        element.AppendElement("appId:ApplicationId")
            .SetAttribute("applicationId", Fdt::ApplicationIdToString(*function.applicationId));
}

bool CFunctionManagerImpl::IsAvailable(const DtmFunction& function) const
{
    return (function.available == DtmFunction::Available::Always ||
            CDTMStateMachine::IsCommunicationState(m_status.GetState())) &&
           !m_controls.IsControlOpen(std::string(function.progId), function.id);
}

const DtmFunction* CFunctionManagerImpl::FindFunction(std::int32_t id) const
{
    const auto found = std::ranges::find(m_functions, id, &DtmFunction::id);
    return found == m_functions.end() ? nullptr : &*found;
}

void CFunctionManagerImpl::ExecuteFunction(const std::string& /*invokeId*/, const std::string& functionCall)
{
    const std::int32_t id = GetFunctionIdFromFunctionCall(functionCall);
    throw CBaseException(ErrorCode::FunctionNotFound,
                         std::to_string(id) + (FindFunction(id) ? " (is user interface!)" : ""));
}

std::string CFunctionManagerImpl::FindActiveXProgId(const std::string& functionCall)
{
    const DtmFunction* const function = FindFunction(GetFunctionIdFromFunctionCall(functionCall));
    if (!function)
        throw CBaseException(ErrorCode::FunctionNotFound, functionCall);
    return std::string(function->progId);
}

std::string CFunctionManagerImpl::FindActiveXClassId(const std::string& functionCall)
{
    const std::string progId = FindActiveXProgId(functionCall);
    const std::optional<Com::ClassEntry> control = Com::FindClass(progId);
    if (!control)
        throw CBaseException(ErrorCode::InvalidProgId, progId);
    const std::string withBraces = control->classId.ToString();
    return withBraces.substr(1, withBraces.size() - 2);
}

void CFunctionManagerImpl::CheckPrintable(std::int32_t functionId) const
{
    const DtmFunction* const function = FindFunction(functionId);
    if (!function || !function->isPrintable)
        throw CBaseException(ErrorCode::FunctionNotFound, std::to_string(functionId));
}

std::string CFunctionManagerImpl::CreatePrintFunctionCall(std::int32_t functionId, bool check)
{
    if (check)
        CheckPrintable(functionId);
    return CreateFdtDocument("x-schema:DTMFunctionCallSchema.xml")
        .SetAttribute("xmlns:func", "x-schema:DTMFunctionsSchema.xml")
        .SetAttribute("xmlns:ops", "x-schema:FDTOperationPhaseSchema.xml")
        .AppendElement("FDTFunctionCall")
        .SetAttribute("func:functionId", std::to_string(functionId))
        .SetAttribute("ops:operationPhase", Fdt::OperationPhaseToString(Fdt::OperationPhase::NotSupported))
        .Owner()
        .ToXmlWithDeclaration();
}
