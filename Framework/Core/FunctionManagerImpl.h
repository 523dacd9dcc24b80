#pragma once

#include "Framework/Base/FunctionManager.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Fdt/ControlProtocol.h"
#include "Platform/Xml/Xml.h"

#include <filesystem>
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
        // In the states with communication only, or in the others.
        WithCommunication,
        WithoutCommunication
    };

    std::int32_t id;
    std::string_view progId = {}; // of the control
    // One of the functions that every frame knows by itself; otherwise the frame shows the label.
    std::optional<Fdt::ApplicationId> applicationId = {};
    std::string_view labelKey = {};
    Available available = Available::Always;
    bool isPrintable = false;
    // The phases of the plant in which it is available; none: in all of them.
    std::span<const Fdt::OperationPhase> phases = {};
    // Asked each time that the frame asks. By default the entry is shown, and not ticked.
    bool (*isVisible)(const CDTMBase& dtm) = nullptr;
    bool (*isChecked)(const CDTMBase& dtm) = nullptr;
};

// The functions that open the two controls.
inline constexpr DtmFunction offlineParameterize{.id = Fdt::offlineFunction,
                                                 .progId = Fdt::offlineUserInterface,
                                                 .applicationId = Fdt::ApplicationId::OfflineParameterize,
                                                 .isPrintable = true};
inline constexpr DtmFunction onlineParameterize{.id = Fdt::onlineFunction,
                                                .progId = Fdt::onlineUserInterface,
                                                .applicationId = Fdt::ApplicationId::OnlineParameterize,
                                                .available = DtmFunction::Available::WithCommunication,
                                                .isPrintable = true};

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

    // The document that the frame gets has the functions as this one groups them, and no others. An attribute may name
    // a text as "{key}".
    void LoadTemplate(std::string xml) { m_template = std::move(xml); }
    // Throws when there is no such file.
    void LoadTemplateFromFile(const std::filesystem::path& file);
    // Which function a frame runs when its user names none.
    void SetDefaultFunctionId(std::int32_t id) { m_defaultFunctionId = id; }

    std::string GetXML(const std::string& operationPhase) override;
    // Only what has no control.
    void ExecuteFunction(const std::string& invokeId, const std::string& functionCall) override;
    std::string FindActiveXProgId(const std::string& functionCall) override;
    std::string FindActiveXClassId(const std::string& functionCall) override;
    std::string CreatePrintFunctionCall(std::int32_t functionId, bool check) override;
    // Asks the frame to open the function's control. False when it does not, or the function is not available.
    bool OpenActiveXRequest(std::int32_t functionId);

    // Raises ErrorCode::FunctionNotFound for a function that can't be printed.
    void CheckPrintable(std::int32_t functionId) const;

private:
    Xml::Document GetDocument(Fdt::OperationPhase phase) const;
    // What the document says of a function; empty when it has no such function.
    std::string Describe(std::int32_t id, std::string_view attribute) const;
    Xml::Document MakeDocument() const;
    void UpdateState(const Xml::Document& document, const DtmFunction& function, Fdt::OperationPhase phase) const;
    bool IsAvailable(const DtmFunction& function, Fdt::OperationPhase phase) const;
    const DtmFunction* FindFunction(std::int32_t id) const;

    const std::span<const DtmFunction> m_functions;
    CDTMBase& m_dtm;
    const CUIManager& m_controls;
    std::string m_template;
    std::optional<std::int32_t> m_defaultFunctionId;
};
