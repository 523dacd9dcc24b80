#pragma once

#include "Framework/Base/FunctionManager.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Xml/Xml.h"

#include <optional>
#include <span>

class CUIManager;
class IDTMNotification;
class IDTMStatus;

// An entry that the frame shows in its menus for the DTM. It opens a control, and is available while that is closed.
struct DtmFunction
{
    enum class Available
    {
        Always,
        // In the states with communication only.
        WithCommunication
    };

    std::int32_t id;
    std::string_view progId;
    // One of the functions that every frame knows by itself; otherwise the frame shows the label.
    std::optional<Fdt::ApplicationId> applicationId;
    std::string_view labelKey;
    Available available;
    bool isPrintable;
};

// The function that an FDT function call names. Throws when there is none.
std::int32_t GetFunctionIdFromFunctionCall(std::string_view functionCall);

// Describes the functions to the frame, which opens their controls itself.
class CFunctionManagerImpl final : public CFunctionManager
{
public:
    CFunctionManagerImpl(std::span<const DtmFunction> functions, const IDTMStatus& status, const CUIManager& controls)
        : m_functions(functions), m_status(status), m_controls(controls)
    {
    }

    std::string GetXML(const std::string& operationPhase) override;
    // Nothing can be executed without its control.
    void ExecuteFunction(const std::string& invokeId, const std::string& functionCall) override;
    std::string FindActiveXProgId(const std::string& functionCall) override;
    std::string FindActiveXClassId(const std::string& functionCall) override;
    std::string CreatePrintFunctionCall(std::int32_t functionId, bool check) override;

    // Raises ErrorCode::FunctionNotFound for a function that can't be printed.
    void CheckPrintable(std::int32_t functionId) const;

private:
    void AddFunction(const Xml::Node& functions, const DtmFunction& function) const;
    bool IsAvailable(const DtmFunction& function) const;
    const DtmFunction* FindFunction(std::int32_t id) const;

    const std::span<const DtmFunction> m_functions;
    const IDTMStatus& m_status;
    const CUIManager& m_controls;
};
