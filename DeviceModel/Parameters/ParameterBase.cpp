#include "DeviceModel/Parameters/ParameterBase.h"

#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Platform/System/Clock.h"

std::chrono::sys_seconds CParameterBase::Now()
{
    return std::chrono::floor<std::chrono::seconds>(System::Now());
}

void CParameterBase::NotifyAttributeChanged() const
{
    if (m_notifyChanges)
        m_store.Notify(Fdt::Notification::AttributeChanged, m_id);
}
