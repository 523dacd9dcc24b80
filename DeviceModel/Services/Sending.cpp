/*
 * Turns one entry into a HART request and remembers what the request says and which other entries
 * it carries. The constructor does the work: it refuses non-numbers, sends the entry, makes the
 * request, records the values as text and marks the waiting entries that travel along. Later the
 * owner can describe the values, compare them with what the store holds by then, and pass on the
 * outcome to the entries carried along.
 */
#include "DeviceModel/Services/Sending.h"

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace
{
void AddLine(std::string& text, const std::string& line)
{
    text += (text.empty() ? "" : "\n") + line;
}

// What the command carries, as the user knows it: the values that differ from the device's own come first.
std::vector<const CPrimitiveParameter*> GetShownParameters(const CPrimitiveParameter& entry,
                                                           const CCommandAssembler& assembler,
                                                           const CVirtualMemory& device)
{
    const std::vector<CPrimitiveParameter*> carried = assembler.GetRequestParameters();
    // Compares raw bytes, not shown text. A parameter that the device's store does not have counts
    // as unchanged.
    const auto isChanged = [&](const CPrimitiveParameter* parameter) {
        const auto* const now = dynamic_cast<const CPrimitiveParameter*>(device.FindParameter(parameter->GetId()));
        return now && !std::ranges::equal(now->GetRawValue(), parameter->GetRawValue());
    };
    const auto isShown = [&](const CPrimitiveParameter* parameter) {
        // A unit stands beside its value.
        const bool isUnit = std::ranges::count(carried, parameter, &CPrimitiveParameter::GetUnitParameter) > 0;
        // The entry is left out here because it is already first in the list. The index parameter
        // of the command is skipped, and so are invisible parameters. The unit of a carried value
        // gets its own line only when it changes.
        return parameter != &entry && parameter->GetId() != assembler.GetIdentifier().indexParameter &&
               parameter->GetDescription().visible && (!isUnit || isChanged(parameter));
    };
    std::vector<const CPrimitiveParameter*> shown{&entry};
    std::ranges::copy_if(carried, std::back_inserter(shown), isShown);
    // Changed values move to the front and keep their order among themselves. From entry E
    // unchanged, A unchanged and B changed comes B, E, A, and GetNamedId then names B.
    std::ranges::stable_partition(shown, isChanged);
    return shown;
}

// Makes the entry the value from which the request is made.
CHARTRequest MakeRequest(const CPrimitiveParameter& entry, const CCommandIdentifier& command,
                         CHARTCommunicationService& hart)
{
    CVirtualMemory& store = entry.GetStore();
    // Has to come before Send: when it throws, the entry has not been touched yet. The request is
    // made last, from the store as Send leaves it.
    RefuseNonNumbers(hart.GetCommandAssembler(command, store));
    store.GetEntries().Send(entry.GetId());
    return hart.MakeRequest(command, store);
}
}

CSending::CSending(const CPrimitiveParameter& entry, const CCommandIdentifier& command, CHARTCommunicationService& hart,
                   const CVirtualMemory& device)
    : m_store(entry.GetStore()), m_request(MakeRequest(entry, command, hart))
{
    // The text is fixed now, because DescribeAdjusted later compares it with the store's value of
    // that time.
    for (const CPrimitiveParameter* const parameter : GetShownParameters(entry, m_request.assembler, device))
        m_values.push_back({parameter, DescribeValue(*parameter)});
    for (const CPrimitiveParameter* const parameter : m_request.assembler.GetRequestParameters())
    {
        // Other commands only name a unit, and do not set it.
        const CCommandIdentifier* const own =
            hart.GetCommandTable().GetRoute(parameter->GetId(), CCommandRoute::Direction::Write);
        std::shared_ptr<CEntries::Entry> waiting = m_store.GetEntries().FindWaiting(parameter->GetId());
        // A waiting entry counts as carried when its own write command is this very one. If
        // another command writes it, it still has to be sent by itself.
        if (waiting && own && *own == command)
            m_carried.push_back(std::move(waiting));
    }
    // Until NoteOutcome is called, it is open whether the device has taken these values.
    SetCarried(CEntries::Carried::Perhaps);
}

std::uint32_t CSending::GetNamedId() const
{
    // There is at least one value, since the list of shown parameters starts out with the entry
    // itself.
    return m_values.front().parameter->GetId();
}

std::string CSending::Describe() const
{
    std::string text;
    for (const Value& value : m_values)
        AddLine(text, GetShownName(*value.parameter) + ": " + value.text);
    return text;
}

std::string CSending::DescribeAdjusted() const
{
    const auto lock = LockValues(m_store);
    std::string text;
    // Compares the texts as shown, so a difference that the display format hides gives no line.
    for (const Value& value : m_values)
        if (const std::string kept = DescribeValue(*value.parameter); kept != value.text)
            AddLine(text,
                    Text::Format(GetLanguageText("VALUE_ADJUSTED"), GetShownName(*value.parameter), kept, value.text));
    return text;
}

void CSending::NoteOutcome(Outcome outcome) const
{
    // An uncertain outcome leaves the entries at Perhaps, as the constructor set them.
    if (outcome != Outcome::Uncertain)
        SetCarried(outcome == Outcome::Done ? CEntries::Carried::Yes : CEntries::Carried::No);
}

void CSending::SetCarried(CEntries::Carried carried) const
{
    // The constructor comes here too, with the lock on the values already held by its caller, so
    // this lock must allow the same thread to take it again.
    const auto lock = LockValues(m_store);
    for (const auto& entry : m_carried)
        entry->carried = carried;
}

void RefuseNonNumbers(const CCommandAssembler& assembler)
{
    // Three conditions must meet for a refusal: the value is not marked valid, its type is
    // floating point, and it is NaN or infinite. A non-number that is marked valid passes, and so
    // does an integer.
    for (const CPrimitiveParameter* const parameter : assembler.GetRequestParameters())
        if (!parameter->IsValueValid() && IsFloatingPoint(parameter->GetDataType()) &&
            !std::isfinite(parameter->GetValueWrapper().GetDouble()))
            throw CBaseException(
                fmt::format("{}: {}", GetShownName(*parameter), GetLanguageText("EDMERROR_INVALID_NUMBER_FORMAT")));
}
