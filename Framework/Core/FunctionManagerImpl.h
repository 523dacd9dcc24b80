#pragma once

#include "Framework/Base/FunctionManager.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Xml/Xml.h"

#include <optional>
#include <span>

class CDTMBase;
class CUIManager;

// An entry that the frame shows in its menus for the DTM. It opens a control, and is available while that is closed, or
// it has none and the DTM carries it out.
struct DtmFunction
{
    enum class Available
    {
        Always,
        // In the states with communication only.
        WithCommunication
    };

    std::int32_t id;
    std::string_view progId; // of the control
    // One of the functions that every frame knows by itself; otherwise the frame shows the label.
    std::optional<Fdt::ApplicationId> applicationId;
    std::string_view labelKey;
    Available available;
    bool isPrintable;
};

// The function that an FDT function call names. Throws when there is none.
std::int32_t GetFunctionIdFromFunctionCall(std::string_view functionCall);

// Describes the functions to the frame, which opens their controls itself. The DTM may add others to those given here
// (`Callback_FillFunctionsDocument`).
class CFunctionManagerImpl final : public CFunctionManager
{
public:
    CFunctionManagerImpl(std::span<const DtmFunction> functions, CDTMBase& dtm, const CUIManager& controls)
        : m_functions(functions), m_dtm(dtm), m_controls(controls)
    {
    }

    std::string GetXML(const std::string& operationPhase) override;
    // Only what has no control.
    void ExecuteFunction(const std::string& invokeId, const std::string& functionCall) override;
    std::string FindActiveXProgId(const std::string& functionCall) override;
    std::string FindActiveXClassId(const std::string& functionCall) override;
    std::string CreatePrintFunctionCall(std::int32_t functionId, bool check) override;

    // Raises ErrorCode::FunctionNotFound for a function that can't be printed.
    void CheckPrintable(std::int32_t functionId) const;

private:
    Xml::Document GetDocument(Fdt::OperationPhase phase) const;
    // What the document says of a function; empty when it has no such function.
    std::string Describe(std::int32_t id, std::string_view attribute) const;
    void AddFunction(const Xml::Node& functions, const DtmFunction& function) const;
    bool IsAvailable(const DtmFunction& function) const;
    const DtmFunction* FindFunction(std::int32_t id) const;

    const std::span<const DtmFunction> m_functions;
    CDTMBase& m_dtm;
    const CUIManager& m_controls;
};
