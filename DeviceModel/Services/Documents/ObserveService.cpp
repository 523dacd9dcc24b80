#include "DeviceModel/Services/Documents/ObserveService.h"

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Services/DeviceModelHost.h"
#include "DeviceModel/Services/Parameters.h"
#include "Framework/Infrastructure/BaseException.h"
#include "Framework/Infrastructure/LanguageSupport.h"
#include "Framework/Infrastructure/Xml/XmlBuilder.h"

#include <algorithm>
#include <fmt/format.h>

void CObserveService::AddParameter(std::uint32_t id)
{
    if (std::ranges::count(m_ids, id) > 0)
        return;
    m_ids.push_back(id);
    m_host.NotifyAll(Notification::ObserveListChanged, {});
}

void CObserveService::RemoveParameter(std::uint32_t id)
{
    if (std::erase(m_ids, id) > 0)
        m_host.NotifyAll(Notification::ObserveListChanged, {});
}

std::string CObserveService::GetObserveUIParams() const
try
{
    const CVirtualMemory& store = m_parameters.GetVirtualMemory(CParameters::online);
    const auto lock = LockValues(store);
    CXmlBuilder xml;
    xml.AddElement("ObserveUIParams");
    for (const std::uint32_t id : m_ids)
    {
        const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(store.GetParameter(id));
        if (!parameter)
            continue;
        xml.AddElement("Parameter");
        xml.SetAttribute("parameterID", fmt::to_string(id));
        xml.SetAttribute("name", parameter->GetName());
        xml.SetAttribute("label", GetLanguageText(parameter->GetLabel()));
        xml.SetAttribute("unit", parameter->GetUnitText());
        xml.MoveToParent();
    }
    return xml.GetXml();
}
catch (...)
{
    LogCurrentException();
    return {};
}
