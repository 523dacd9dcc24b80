/*
 * Guards the slave address document with a mutex, so that communication and persistence can use it
 * from different threads. Changes are made under the lock; readers take a copy through
 * GetInformation and work on that.
 */
#pragma once

#include "Framework/Documents/SlaveAddressInfo.h"

#include <mutex>

// The device's bus address as the data set keeps it. Any thread may use it.
class CDeviceAddress final : public IPersistence
{
public:
    CDeviceAddress() { m_information.SetSlaveAddress(0); }

    std::uint8_t Get() const { return GetInformation().GetSlaveAddress(); }
    void Set(std::uint8_t address)
    {
        const std::scoped_lock lock(m_lock);
        m_information.SetSlaveAddress(address);
    }
    // Returns a copy, not a reference, so writing XML from it does not hold up other threads.
    CSlaveAddressInfo GetInformation() const
    {
        const std::scoped_lock lock(m_lock);
        return m_information;
    }

    void ReadFromXML(const std::string& xml) override
    {
        const std::scoped_lock lock(m_lock);
        m_information.ReadFromXML(xml);
    }
    std::string WriteToXML() const override { return GetInformation().WriteToXML(); }
    bool IsModified() const override { return GetInformation().IsModified(); }
    void ResetModified() override
    {
        const std::scoped_lock lock(m_lock);
        m_information.ResetModified();
    }

private:
    mutable std::mutex m_lock;
    CSlaveAddressInfo m_information;
};
