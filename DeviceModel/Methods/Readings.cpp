#include "DeviceModel/Methods/Readings.h"

#include "DeviceModel/Parameters/VirtualMemory.h"

CReadings::~CReadings()
{
    const auto lock = LockValues(m_store);
    for (const auto& [id, reading] : m_readings)
    {
        CPrimitiveParameter& parameter = m_store.GetPrimitiveParameter(id);
        parameter.GetValueWrapper().SetRawData(reading.bytes);
        parameter.SetArrival(reading.arrival);
        parameter.SetValueValid(false);
        m_store.Notify(Fdt::Notification::ValueSet, id);
    }
}

void CReadings::Keep(const CPrimitiveParameter& parameter)
{
    if (!m_store.IsOnline() || !parameter.GetDescription().dynamic)
        return;
    const auto bytes = parameter.GetRawValue();
    m_readings.try_emplace(parameter.GetId(), Reading{{bytes.begin(), bytes.end()}, parameter.GetArrival()});
}

void CReadings::Renew(std::span<const std::uint32_t> parameterIds)
{
    for (const std::uint32_t id : parameterIds)
        m_readings.erase(id);
}
