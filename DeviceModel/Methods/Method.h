#pragma once

#include <string>
#include <string_view>

// One method of the device's description, such as a trim. It can run again and again, but not twice at a time.
class IMethod
{
public:
    virtual ~IMethod() = default;

    virtual std::string_view GetName() const = 0;
    // To its end, on the caller's thread. The text names the user interface that shows the method's pages, if any.
    virtual void Run(const std::string& userInterface) = 0;
    // These two come from other threads while the method runs.
    virtual void Cancel() = 0;
    virtual void SetResponse(const std::string& response) = 0;
    // Whether it has work to do after a cancel.
    virtual bool HasAbortMethods() const = 0;
};
