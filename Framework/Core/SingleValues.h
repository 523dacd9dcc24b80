#pragma once

#include "DeviceModel/Commands/HartCommand.h"
#include "DeviceModel/Parameters/Entries.h"
#include "Framework/Core/RequestWorker.h"

#include <atomic>
#include <cstdint>
#include <string>
#include <vector>

class CDTMCoreImpl;
class CPrimitiveParameter;

// Single values of the device that a control reads, or that its user has entered: from the entry, or the wish to read,
// to the answer of the device. What can't be sent is told by name.
class CSingleValues
{
public:
    explicit CSingleValues(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    // False when the value won't come, or won't be written. Requests of one control share a key.
    bool RequestRead(const std::string& key, std::uint32_t parameterId, CRequestWorker::Place place);
    bool RequestWrite(const std::string& key, std::uint32_t parameterId, CRequestWorker::Place place);
    // An empty key stands for every control.
    void CancelRequests(CommandRequest::Kind kind, const std::string& key);

    // Takes an entry, which waits for its request to be written. Gives the reason for a refusal.
    std::string Enter(std::uint32_t parameterId, const std::string& text);
    // The communication ends: what waits for another entry is not sent any more.
    void DropHeld();

private:
    // Requests overtake each other, but an entry means what the ones before it have made of it: its unit, for one.
    void DeliverInOrder(std::uint32_t parameterId, const std::stop_token& stop);
    // What can be written with the command of the entry alone.
    std::vector<CPrimitiveParameter*> GetCompanions(const CPrimitiveParameter& entry) const;
    // The number that goes with the entry, when the old one has no equal in the new unit that goes with it, too.
    const CPrimitiveParameter* FindValueToEnter(const CPrimitiveParameter& entry) const;
    // Entries that have waited for such a number.
    void RequestCompanions(std::uint32_t parameterId);
    // Sends the entry, if the device for which it was meant is there.
    void Deliver(std::uint32_t parameterId, const std::stop_token& stop);
    void Drop(std::uint32_t parameterId);
    // The device has not got it.
    void Lose(std::uint32_t parameterId, const CEntries::SharedEntry& entry);
    void Read(std::uint32_t parameterId, std::uint32_t request, const std::stop_token& stop);
    CEntries::SharedEntry Begin(std::uint32_t parameterId);
    void End(std::uint32_t parameterId, const CEntries::SharedEntry& entry);
    void Write(std::uint32_t parameterId, const CEntries::SharedEntry& entry, const std::stop_token& stop);
    bool AgreesToChangeLoop(std::uint32_t parameterId) const;
    bool MovesLoop(std::uint32_t parameterId) const;
    bool HasWaitingDependent(const CPrimitiveParameter& parameter) const;

    CDTMCoreImpl& m_dtm;
    std::atomic<std::uint32_t> m_reads = 0; // requests
    struct Failure
    {
        CCommandIdentifier command;
        std::uint32_t lastRequest; // before it
    };
    std::vector<Failure> m_failures; // the last one of each command; for the worker alone
};
