#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class CVirtualMemory;

enum class MethodResult
{
    NotRun, // there is none of this id, or another one is running
    Completed,
    Aborted, // by its own steps, as many successful procedures end too
    Cancelled,
    Failed
};

// Runs the device's methods, one at a time.
class IOperations
{
public:
    virtual ~IOperations() = default;

    // For a user: runs the method to its end on the caller's thread and works on the device's values. The user
    // interface that asked for it shows the method's pages.
    virtual MethodResult ExecuteMethod(std::uint32_t id, const std::string& userInterface) = 0;
    virtual MethodResult ExecuteMethodByName(std::string_view name, const std::string& userInterface) = 0;
    // For a parameter that is read or written: works on the values of its store. False when the method did not
    // complete.
    virtual bool ExecuteAction(std::uint32_t id, CVirtualMemory& store) = 0;
    // These two answer whether a method was running.
    virtual bool CancelMethod() = 0;
    virtual bool SetMethodResponse(const std::string& response) = 0;

    virtual bool IsMethodRunning() const = 0;
    // False while a method runs that has abort methods, until it is cancelled: then it ends by itself.
    virtual bool IsIdle() const = 0;
};
