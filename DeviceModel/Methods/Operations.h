#pragma once

#include "DeviceModel/Context/Operations.h"
#include "DeviceModel/Methods/MethodStore.h"

#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>

class CPrimitiveParameter;

// The device model's own: methods come from its store. A second method is refused, and logged, while one runs.
class COperations : public IOperations
{
public:
    explicit COperations(CCommonServices& services) : m_services(services), m_methods(services) {}

    CMethodStore& GetMethodStore() { return m_methods; }

    bool ExecuteMethod(std::uint32_t id, const std::string& caller) override;
    // Throws for an unknown name.
    bool ExecuteMethodByName(std::string_view name, const std::string& caller) override;
    bool CancelMethod() override;
    bool SetMethodResponse(const std::string& response) override;
    bool IsMethodRunning() const override { return m_running != nullptr; }
    bool IsIdle() const override;

    // The methods that a parameter names to run before and after it is edited. False when one refused or failed, which
    // is logged.
    bool ExecutePreEditAction(const CPrimitiveParameter& parameter);
    bool ExecutePostEditAction(const CPrimitiveParameter& parameter);

private:
    bool ExecuteEditAction(const CPrimitiveParameter& parameter, std::uint32_t method);

    CCommonServices& m_services;
    CMethodStore m_methods;
    std::atomic<IMethod*> m_running = nullptr;
};
