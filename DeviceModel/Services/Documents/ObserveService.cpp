/*
 * Keeps an ordered list of parameter ids without duplicates and tells the host when that list
 * changes. The list holds bare ids, so names, labels and units are looked up in the online store
 * each time the XML is built.
 */
#include "DeviceModel/Services/Documents/ObserveService.h"

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Xml/Xml.h"

#include <algorithm>
#include <fmt/format.h>

void CObserveService::AddParameter(std::uint32_t id)
{
    if (std::ranges::count(m_ids, id) > 0)
        return;
    m_ids.push_back(id);
    m_context.host.NotifyAll(Fdt::Notification::ObserveListChanged, {});
}

void CObserveService::RemoveParameter(std::uint32_t id)
{
    // std::erase returns how many ids it removed, so an id that was not in the list causes no
    // notification.
    if (std::erase(m_ids, id) > 0)
        m_context.host.NotifyAll(Fdt::Notification::ObserveListChanged, {});
}

std::string CObserveService::GetObserveUIParams() const
try
{
    const CVirtualMemory& store = m_context.stores.GetVirtualMemory(CParameters::online);
    const auto lock = LockValues(store);
    const Xml::Node list = Xml::Document::Create().AppendElement("ObserveUIParams");
    for (const std::uint32_t id : m_ids)
    {
        // Ids are not checked when they are added. One that the store does not know, or that is no
        // primitive parameter, is skipped here but stays in the list.
        const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(store.GetParameter(id));
        if (!parameter)
            continue;
        list.AppendElement("Parameter")
            .SetAttribute("parameterID", fmt::to_string(id))
            .SetAttribute("name", parameter->GetName())
            .SetAttribute("label", GetLanguageText(parameter->GetLabel()))
            .SetAttribute("unit", parameter->GetUnitText());
    }
    return list.ToXml();
}
catch (...)
{
    LogCurrentException();
    return {};
}
