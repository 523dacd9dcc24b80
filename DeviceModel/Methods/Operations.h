#pragma once

#include "DeviceModel/Context/IOperations.h"
#include "DeviceModel/Methods/MethodEnvironment.h"
#include "DeviceModel/Methods/MethodSession.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>

class CPrimitiveParameter;

// The device model's own. A second method is refused, and logged, while one runs.
class COperations : public IOperations
{
public:
    COperations(DeviceContext& context, CHARTCommunicationService& hart, CCommunicationService& communication,
                CHARTIdentificationService& identification, MethodTable methods,
                std::function<void(CVirtualMemory&)> createParameters);

    MethodTable GetMethods() const { return m_environment.methods; }
    // Null when there is none of this name.
    const MethodDescription* GetMethodByName(std::string_view name) const;

    MethodResult ExecuteMethod(std::uint32_t id, const std::string& userInterface) override;
    MethodResult ExecuteMethodByName(std::string_view name, const std::string& userInterface) override;
    bool ExecuteAction(std::uint32_t id, CVirtualMemory& store) override;
    bool CancelMethod() override;
    bool SetMethodResponse(const std::string& response) override;
    bool IsMethodRunning() const override;
    bool IsIdle() const override;

    // The methods that a parameter names to run before and after it is edited. False when one refused or failed, which
    // is logged.
    bool ExecutePreEditAction(const CPrimitiveParameter& parameter);
    bool ExecutePostEditAction(const CPrimitiveParameter& parameter);

private:
    MethodResult Execute(std::uint32_t id, const std::string& userInterface, CVirtualMemory& store);
    bool ExecuteEditAction(const CPrimitiveParameter& parameter, std::uint32_t id);
    bool Begin(const std::string& userInterface);
    void End();

    CMethodSession m_session;
    CMethodEnvironment m_environment;
    mutable std::mutex m_lock;
    std::shared_ptr<void> m_running; // empty when none runs
};
