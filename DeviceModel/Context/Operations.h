#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Runs the device's methods, one at a time.
class IOperations
{
public:
    virtual ~IOperations() = default;

    // Runs the method to its end on the caller's thread. The text names the user interface that asked for it, and is
    // empty for an action of a parameter. Failures of the method are thrown.
    virtual bool ExecuteMethod(std::uint32_t id, const std::string& caller) = 0;
    virtual bool ExecuteMethodByName(std::string_view name, const std::string& caller) = 0;
    // These two answer whether a method was running.
    virtual bool CancelMethod() = 0;
    virtual bool SetMethodResponse(const std::string& response) = 0;

    virtual bool IsMethodRunning() const = 0;
    // False while a method runs that has abort methods.
    virtual bool IsIdle() const = 0;
};
