#pragma once

#include "DeviceModel/Commands/CommandAssembler.h"
#include "DeviceModel/Commands/CommunicationOptimizer.h"
#include "DeviceModel/Commands/DataExchangeStatus.h"
#include "DeviceModel/Commands/HartCommand.h"
#include "DeviceModel/Context/DeviceContext.h"

#include <atomic>
#include <chrono>
#include <cstdint>
#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class IHartAccess;

// Carries out HART commands: the request comes from the current store's values, and the response goes there.
class CHARTCommunicationService
{
public:
    CHARTCommunicationService(const CCommandTable& table, IHartAccess& access, DeviceContext& context);

    // Asks a busy device again. Whatever the device answers in the end is the result, a refusal too; only an exchange
    // that fails throws.
    CDataExchangeStatus ExecuteCommand(const CCommandIdentifier& identifier);
    // One exchange whose status is the caller's concern. Answers the response's bytes.
    std::vector<std::uint8_t> ExecuteCommandRaw(const CCommandIdentifier& identifier, CDataExchangeStatus& status);

    // False for a refusal, a busy device and a communication error. Warnings are no failures.
    bool IsSuccess(const CCommandIdentifier& identifier, const CDataExchangeStatus& status) const;
    // For the user.
    std::string DescribeStatus(const CCommandIdentifier& identifier, const CDataExchangeStatus& status) const;

    const CCommandTable& GetCommandTable() const { return m_table; }
    // The transaction that reads or writes the parameter; throws when there is none.
    const CCommandIdentifier& GetCommandIdentifierForParameter(std::uint32_t parameterId,
                                                               CCommandRoute::Direction direction) const;
    // The transaction's bytes and the current store's values.
    CCommandAssembler GetCommandAssembler(const CCommandIdentifier& identifier) const;
    CCommunicationOptimizer& GetCommunicationOptimizer() { return m_optimizer; }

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

    std::vector<std::uint8_t> Transfer(const CCommandIdentifier& identifier, std::chrono::milliseconds timeout,
                                       CDataExchangeStatus& status);
    std::vector<std::uint8_t> Exchange(const CCommandAssembler& assembler, std::int32_t command,
                                       std::span<const std::uint8_t> request, std::chrono::milliseconds timeout,
                                       CDataExchangeStatus& status);
    const CHARTResponseCode* FindResponseCode(const CCommandIdentifier& identifier,
                                              const CDataExchangeStatus& status) const;
    void Analyse(const CCommandIdentifier& identifier, const CDataExchangeStatus& status);
    void ReadMoreStatus(const CCommandIdentifier& identifier, const CDataExchangeStatus& status);
    void SetIsCommunicating(bool communicating);

    const CCommandTable& m_table;
    IHartAccess& m_access;
    DeviceContext& m_context;
    CCommunicationOptimizer m_optimizer;
    std::recursive_mutex m_lock;
    std::atomic<bool> m_communicating = false;
    std::atomic<bool> m_suppressResponseCodes = false;
    std::atomic<bool> m_autoReadMoreStatus = true;
};

// Reads <CommandIdentifier commandNumber="3" commandTransaction="0"/>.
CCommandIdentifier ParseCommandIdentifier(std::string_view xml);
