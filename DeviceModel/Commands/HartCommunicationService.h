#pragma once

#include "DeviceModel/Commands/CommandAssembler.h"
#include "DeviceModel/Commands/Exchange.h"
#include "DeviceModel/Commands/HartAnswer.h"
#include "DeviceModel/Commands/HartCommand.h"
#include "DeviceModel/Context/DeviceContext.h"

#include <atomic>
#include <chrono>
#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

class CHARTIdentificationService;
class IHartAccess;

// One command with its bytes. They are made once: whatever is entered, and however often the device has to be asked,
// these are what it gets.
struct CHARTRequest
{
    CCommandAssembler assembler;
    std::vector<std::uint8_t> bytes;
};

// Carries out HART commands: the request comes from a store's values, and the response goes there.
class CHARTCommunicationService
{
public:
    CHARTCommunicationService(const CCommandTable& table, IHartAccess& access,
                              CHARTIdentificationService& identification, DeviceContext& context);

    // From the values as they stand.
    CHARTRequest MakeRequest(const CCommandIdentifier& identifier, CVirtualMemory& store);
    // Asks again while the device is busy or takes long, until the exchange is to stop. Whatever the device answers in
    // the end is the result, a refusal too; only an exchange that fails throws. What has become of the command stands
    // in `exchange` either way.
    CHARTAnswer ExecuteCommand(const CHARTRequest& request, CExchange& exchange);
    CHARTAnswer ExecuteCommand(const CCommandIdentifier& identifier, CExchange& exchange)
    {
        return ExecuteCommand(MakeRequest(identifier, exchange.store), exchange);
    }
    // Sends the command once. What comes of it is the caller's concern.
    CHARTAnswer ExecuteCommandRaw(const CCommandIdentifier& identifier, CExchange& exchange);

    const CCommandTable& GetCommandTable() const { return m_table; }
    // The transaction that reads or writes the parameter; throws when there is none.
    const CCommandIdentifier& GetCommandIdentifierForParameter(std::uint32_t parameterId,
                                                               CCommandRoute::Direction direction) const;
    // The transaction's bytes and the store's values.
    CCommandAssembler GetCommandAssembler(const CCommandIdentifier& identifier, CVirtualMemory& store) const;

    // Keeps the response codes of commands from the user.
    void SetSuppressResponseCodeMessages(bool suppress) { m_suppressResponseCodes = suppress; }
    // Whether the device's further status is read as soon as the device says that there is some.
    void SetAutoReadMoreStatus(bool read) { m_autoReadMoreStatus = read; }
    bool GetAutoReadMoreStatus() const { return m_autoReadMoreStatus; }

    // Whoever holds this lock has no value of another command come in between. To be taken before the values' own.
    void lock() { m_lock.lock(); }
    void unlock() { m_lock.unlock(); }

private:
    class CCommunicating;

    template <class Asking>
    CHARTAnswer Transfer(const CHARTRequest& request, CExchange& exchange, Asking ask);
    CHARTAnswer AskUntilEnded(const CHARTRequest& request, CExchange& exchange);
    CHARTAnswer Ask(const CHARTRequest& request, std::chrono::milliseconds timeout, CExchange& exchange);
    void TakeResponse(const CHARTRequest& request, const CHARTAnswer& answer, CExchange& exchange);
    void OnFailure(const CHARTRequest& request, const CExchange& exchange);
    void Analyse(const CHARTAnswer& answer, const CExchange& exchange);
    void ReadMoreStatus(const CHARTAnswer& answer, CExchange& exchange);
    void SetIsCommunicating(bool communicating);

    const CCommandTable& m_table;
    IHartAccess& m_access;
    CHARTIdentificationService& m_identification;
    DeviceContext& m_context;
    std::recursive_mutex m_lock;
    std::atomic<bool> m_communicating = false;
    std::atomic<bool> m_suppressResponseCodes = false;
    std::atomic<bool> m_autoReadMoreStatus = true;
};

// Reads <CommandIdentifier commandNumber="3" commandTransaction="0"/>.
CCommandIdentifier ParseCommandIdentifier(std::string_view xml);
