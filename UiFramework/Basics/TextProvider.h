#pragma once

#include "Platform/Fdt/Controls.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// The texts of the window itself, by the numbers under which the core may have another text for them.
enum class UiText : std::uint32_t
{
    Connected,
    Disconnected,
    ValidModified = 3,
    InvalidModified,
    AllDataLoaded,
    Default,
    Communicating,
    DataSet,
    DataSetLocked,
    Device,
    DeviceLocked,
    Failure = 13,
    FunctionalCheck,
    OffSpecification,
    MaintenanceRequired,
    DiagnosisOk,
    DiagnosisOff,
    UnknownProblem,
    NumberOutOfRange,
    LengthOutOfRange,
    NoWholeNumber,
    NoNumber,
    NotDivisible,
    ModifiedInDevice,
    DirectMode,
    ButtonDisabled,
    ValueNotAvailable,
    ValueReadPeriodically,
    ValueModified,
    Collapse,
    Expand,
    DeviceAndDataSet,
    DeviceAndDataSetLocked,
    InvalidEntry,
    DataSetValue,
    InsecureValue,
    CyclicRefresh,
    Modified,
    DataSetDiffers,
    Connecting,
    Disconnecting,
    StandBy,
    Disturbed,
    Observer,
    Operator,
    Maintenance,
    PlanningEngineer,
    Administrator,
    OemService
};

// The texts that a user reads, in the language of the core.
class ITextResource
{
public:
    virtual ~ITextResource() = default;

    // "##" and the key when there is no such text.
    virtual std::string GetText(std::string_view key) const = 0;
    // Of the key "UI_TEXT_" and the number, else a built-in English text.
    virtual std::string GetTextById(UiText id) const = 0;
    // For texts that may be keys, such as the name of a device: a text that is none comes back as it is.
    virtual std::string TranslateText(std::string_view text) const = 0;
};

// Asks the core anew for every text, so that a change of its language shows at once.
class CTextProvider final : public ITextResource
{
public:
    void SetBaseServices(Com::Ptr<Fdt::IDTMBaseServices> services) { m_services = std::move(services); }

    std::string GetText(std::string_view key) const override;
    std::string GetTextById(UiText id) const override;
    std::string TranslateText(std::string_view text) const override;

private:
    std::optional<std::string> LookupText(std::string_view key) const;

    Com::Ptr<Fdt::IDTMBaseServices> m_services;
};
