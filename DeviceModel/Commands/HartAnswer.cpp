/*
 * Works out what a device's answer means for the command that was sent. GetMeaning looks a
 * response code up in the command's own list and then in the tables here, and the caller keeps the
 * result in the answer. From that, the status and the memory of an earlier start, the answer's
 * methods tell whether to wait, what became of the command and what the user is to read.
 */
#include "DeviceModel/Commands/HartAnswer.h"

#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>

namespace
{
using enum CHARTResponseCode::Type;

// IsPending relies on these five codes lying next to each other, with busy first and the conflict
// last.
constexpr std::uint8_t busy = 32;
constexpr std::uint8_t delayedResponseInitiated = 33;
constexpr std::uint8_t delayedResponseRunning = 34;
constexpr std::uint8_t delayedResponseDead = 35;
constexpr std::uint8_t delayedResponseConflict = 36;

constexpr CHARTResponseCode commonMeanings[] = {
    {2, DataEntryError, "invalid_selection"},
    {3, DataEntryError, "passed_parameter_too_large"},
    {4, DataEntryError, "passed_parameter_too_small"},
    {5, MiscellaneousError, "too_few_data_bytes_recieved"},
    {6, MiscellaneousError, "xmtr_specific_command_error"},
    {7, ModeError, "in_write_protect_mode"},
    {16, ModeError, "access_restricted"},
    {17, DataEntryError, "invalid_device_variable"},
    {18, DataEntryError, "invalid_units"},
    {19, DataEntryError, "device_variable_not_allowed"},
    {busy, ModeError, "busy"},
    {delayedResponseInitiated, ModeError, "delayed_response_initiated"},
    {delayedResponseRunning, ModeError, "delayed_response_running"},
    {delayedResponseDead, ModeError, "delayed_response_dead"},
    {delayedResponseConflict, ModeError, "delayed_response_conflict"},
    {64, MiscellaneousError, "Command_not_implemented"},
};

// Of the codes whose text each command gives itself, HART says at least this.
struct CodeClass
{
    std::uint8_t first;
    std::uint8_t last;
    CHARTResponseCode::Type type;
};
// Both ends belong to a range. Codes in neither table, such as 1, 31 or 37 to 59, have no common
// meaning.
constexpr CodeClass codeClasses[] = {
    {8, 8, MiscellaneousWarning}, {9, 13, MiscellaneousError},     {14, 14, MiscellaneousWarning},
    {15, 15, MiscellaneousError}, {20, 23, MiscellaneousError},    {24, 27, MiscellaneousWarning},
    {28, 29, MiscellaneousError}, {30, 30, MiscellaneousWarning},  {60, 63, MiscellaneousError},
    {65, 95, MiscellaneousError}, {96, 111, MiscellaneousWarning},
};

std::optional<CHARTResponseCode> GetCommonMeaning(std::uint8_t code)
{
    // The exact codes come first; the classes serve for the rest.
    if (const auto* const found = std::ranges::find(commonMeanings, code, &CHARTResponseCode::code);
        found != std::end(commonMeanings))
        return *found;
    const auto* const found = std::ranges::find_if(
        codeClasses, [&](const CodeClass& range) { return code >= range.first && code <= range.last; });
    if (found == std::end(codeClasses))
        return {};
    // Code 8 is a warning and keeps this key; code 9 is an error and gets the other one.
    CHARTResponseCode meaning{code, found->type, "RES_WARNING"};
    if (meaning.IsError())
        meaning.descriptionKey = "RES_REFUSED";
    return meaning;
}
}

std::optional<CHARTResponseCode> GetMeaning(const CCommandTable& table, const CCommandIdentifier& command,
                                            std::uint8_t responseCode)
{
    const CHARTCommand* const row = table.GetCommand(command.command);
    const CHARTResponseCode* const own = row ? row->GetResponseCode(responseCode, command.transaction) : nullptr;
    return own ? *own : GetCommonMeaning(responseCode);
}

// True for 32, 33, 34 and 36. Code 35 lies in the range but is left out, since sending the request
// again would not bring the result.
bool CHARTAnswer::IsPending() const
{
    return status.kind == CDataExchangeStatus::Kind::ResponseCode && status.code >= busy &&
           status.code <= delayedResponseConflict && status.code != delayedResponseDead;
}

bool CHARTAnswer::IsDelayed() const
{
    // Plain busy is a short wait, unless the device had begun with the command before.
    return IsPending() && (HasBegun() || status.code == delayedResponseConflict);
}

bool CHARTAnswer::HasBegun() const
{
    // The flag keeps the start in mind when a later answer says no more than busy.
    return wasBegun ||
           (IsPending() && (status.code == delayedResponseInitiated || status.code == delayedResponseRunning));
}

Outcome CHARTAnswer::GetOutcome() const
{
    if (status.code == 0)
        return Outcome::Done;
    const bool isResponse = status.kind == CDataExchangeStatus::Kind::ResponseCode;
    // None of these is the result of what the device has begun with.
    if (!isResponse || IsPending() || status.code == delayedResponseDead)
        return HasBegun() ? Outcome::Uncertain : Outcome::NotDone;
    // A code that no list explains may be a warning or an error, so neither result can be claimed.
    if (!meaning)
        return Outcome::Uncertain;
    return meaning->IsError() ? Outcome::NotDone : Outcome::Done;
}

std::string_view CHARTAnswer::GetMeaningKey() const
{
    return meaning ? meaning->descriptionKey : "RES_UNDEF";
}

std::string CHARTAnswer::GetDescription() const
{
    // Asked first, because the code is then no response code and has no meaning to look up.
    if (status.kind == CDataExchangeStatus::Kind::CommunicationStatus)
        return Text::Format(GetLanguageText("DEVICE_COMMUNICATION_ERROR"), status.code);
    if (IsPending())
        return Text::Format(GetLanguageText(HasBegun() ? "COMMAND_NOT_ENDED" : "COMMUNICATION_HART_RETRIES_EXCEEDED"),
                            command.command, command.transaction);
    return Text::Format(GetLanguageText("HART_COMMUNICATION_SERVICE_RESPONSE_CODE_MESSAGE"),
                        GetLanguageText(GetMeaningKey()), command.command, command.transaction, status.code);
}
