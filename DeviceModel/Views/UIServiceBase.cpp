#include "DeviceModel/Views/UIServiceBase.h"

#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Methods/Operations.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Views/ViewBuilder.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Platform/Text/Text.h"

#include <fmt/format.h>
#include <mutex>

std::string CUIServiceBase::GetViewData(std::int32_t storeId, std::string_view listOfControls) const
{
    return CViewBuilder(m_context.stores, storeId, m_operations, m_valueAgeLimit).GetViewData(listOfControls);
}

std::string CUIServiceBase::GetViewData(const CUserInfo& user, std::string_view uiId, std::int32_t storeId,
                                        std::uint32_t viewId) const
{
    const Xml::Document layout =
        GetXMLLoader().LoadFromString(GetLayoutDescriptionForMenu(user, uiId, storeId, viewId), XmlCheck::WellFormed);
    return CViewBuilder(m_context.stores, storeId, m_operations, m_valueAgeLimit).GetViewData(layout, viewId);
}

std::string CUIServiceBase::GetParameterDescription(std::int32_t storeId, std::uint32_t parameterId,
                                                    ParameterType& type) const
{
    const CParameterDescriptionBuilder builder(m_context.stores.GetVirtualMemory(storeId), m_valueAgeLimit);
    type = builder.GetParameterType(parameterId);
    return builder.GetParameterDescription(parameterId);
}

std::string CUIServiceBase::SetEngineeringValue(std::int32_t storeId, std::uint32_t parameterId, std::string_view value)
{
    try
    {
        const std::scoped_lock lock(m_context.stores.GetLock());
        CVirtualMemory& store = m_context.stores.GetVirtualMemory(storeId);
        auto* const parameter = dynamic_cast<CPrimitiveParameter*>(store.FindParameter(parameterId));
        if (!parameter)
        {
            const std::string message = GetLanguageText("UISERVICE_NONEXISTENT_PARAM");
            m_context.GetLogger().Log(LogLevel::Error, message, fmt::format("ParameterID: {}", parameterId));
            return message;
        }
        std::string message;
        if (parameter->SetFromEngineeringValue(value, message))
            return {};
        return message.empty() ? GetLanguageText("UISERVICE_UNKNOWN_FAIL") : message;
    }
    catch (...)
    {
        LogCurrentException();
        return GetLanguageText("UISERVICE_UNKNOWN_ERROR");
    }
}

void CUIServiceBase::ExecutePreEditActions(std::int32_t storeId, std::string_view listOfControls)
{
    try
    {
        const CVirtualMemory& store = m_context.stores.GetVirtualMemory(storeId);
        const Xml::Document request = GetXMLLoader().LoadFromString(listOfControls, XmlCheck::WellFormed);
        for (const Xml::Node& control : request.SelectAll("/ListOfControls/Control"))
        {
            const auto id = Text::ParseUInt32(control.Attribute("tag").value_or(""));
            const auto* const parameter =
                id ? dynamic_cast<const CPrimitiveParameter*>(store.FindParameter(*id)) : nullptr;
            if (parameter)
                m_operations.ExecutePreEditAction(*parameter);
        }
    }
    catch (...)
    {
        LogCurrentException();
    }
}

bool CUIServiceBase::ExecutePostEditAction(std::int32_t storeId, std::uint32_t parameterId)
{
    const CVirtualMemory& store = m_context.stores.GetVirtualMemory(storeId);
    const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(store.FindParameter(parameterId));
    return parameter && m_operations.ExecutePostEditAction(*parameter);
}
