#pragma once

#include <cstdint>
#include <string>

// The functions that the frame offers for the DTM, as far as the DTM base passes the frame's questions on. A function
// that cannot be found raises ErrorCode::FunctionNotFound. Documents are XML texts.
class CFunctionManager
{
public:
    virtual ~CFunctionManager() = default;

    // The document of all functions, for an operation phase.
    virtual std::string GetXML(const std::string& operationPhase) = 0;
    // The outcome is told to the frame.
    virtual void ExecuteFunction(const std::string& invokeId, const std::string& functionCall) = 0;
    // Of the control that shows the function; the class id without braces.
    virtual std::string FindActiveXProgId(const std::string& functionCall) = 0;
    virtual std::string FindActiveXClassId(const std::string& functionCall) = 0;
    // The function call that asks the frame to print; checked means that the function must be printable.
    virtual std::string CreatePrintFunctionCall(std::int32_t functionId, bool check) = 0;
};
