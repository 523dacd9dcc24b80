#pragma once

#include "DeviceModel/Methods/Method.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

class CCommonServices;

// The device's methods by their ids. Filled while the device model starts.
class CMethodStore
{
public:
    explicit CMethodStore(CCommonServices& services) : m_services(services) {}

    // Registers the name with the lookup service. An id that is taken is logged, and the new method answers to it.
    void AddMethod(std::uint32_t id, std::unique_ptr<IMethod> method);
    // Null, and logged, when there is none.
    IMethod* GetMethod(std::uint32_t id) const;

private:
    CCommonServices& m_services;
    std::map<std::uint32_t, std::unique_ptr<IMethod>> m_methods;
    std::vector<std::unique_ptr<IMethod>> m_displaced; // other methods may refer to them
};
