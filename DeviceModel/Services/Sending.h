#pragma once

#include "DeviceModel/Commands/HartCommunicationService.h"
#include "DeviceModel/Parameters/Entries.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class CPrimitiveParameter;

// An entry on its way to the device: the bytes of its command, and what else they carry. What is entered after it was
// made is a later entry.
class CSending
{
public:
    // Throws, and the entry stays as it is, when a value is no number. To be made under the locks of the HART service
    // and of the values; `device` is the device's own store.
    CSending(const CPrimitiveParameter& entry, const CCommandIdentifier& command, CHARTCommunicationService& hart,
             const CVirtualMemory& device);

    const CHARTRequest& GetRequest() const { return m_request; }
    // The device does not say which value it refuses: the first that differs from its own is named.
    std::uint32_t GetNamedId() const;
    // A line for each value, as the user knows it.
    std::string Describe() const;
    // A line for each value that the device has changed.
    std::string DescribeAdjusted() const;
    // For the entries that have gone along with this one, and still wait for their turn.
    void NoteOutcome(Outcome outcome) const;

private:
    struct Value
    {
        const CPrimitiveParameter* parameter;
        std::string text;
    };

    void SetCarried(CEntries::Carried carried) const;

    CVirtualMemory& m_store;
    std::vector<Value> m_values;
    std::vector<std::shared_ptr<CEntries::Entry>> m_carried;
    CHARTRequest m_request;
};

// A device may hold something else than a number, and have it back. From anywhere else it is refused.
void RefuseNonNumbers(const CCommandAssembler& assembler);
