#pragma once

#include "DeviceModel/Commands/HartCommand.h"

#include <cstdint>
#include <set>
#include <span>
#include <string_view>
#include <vector>

class CCommonServices;
class CPrimitiveParameter;
class CVirtualMemory;

// One transaction and the values of one store: makes the request's bytes from the values, and values from the
// response's bytes. A transaction that the table does not have has no bytes either.
class CCommandAssembler
{
public:
    CCommandAssembler(const CCommonServices& services, CVirtualMemory& store, const CCommandTable& table,
                      const CCommandIdentifier& identifier);

    // Gives the parameter by which the device finds the element its value, where the identifier names one.
    void ApplyIndexCondition() const;
    // Throws when a value of the layout cannot be found: the bytes behind it would reach the wrong places.
    std::vector<std::uint8_t> GetRequestData() const;

    // Sets the values, passing over those that cannot be found, and answers the ids of the parameters that got one.
    // Throws for a response that is too short.
    std::vector<std::uint32_t> SetResponseData(std::span<const std::uint8_t> response) const;

    // Whether the response only repeats the request, as that of a write does: without data it says as much.
    bool IsResponseEcho() const;

    // What the log may show of the transaction's bytes: nothing when a password is among them.
    std::string_view GetLogText(std::string_view bytes) const;

    const CCommandIdentifier& GetIdentifier() const { return m_identifier; }
    // The parameters that the transaction carries, without those that cannot be found.
    std::vector<CPrimitiveParameter*> GetRequestParameters() const { return GetParameters(m_transaction.request); }
    std::vector<CPrimitiveParameter*> GetResponseParameters() const { return GetParameters(m_transaction.response); }
    // The parameters whose values decide where values of the response go, other than those that the transaction itself
    // carries: they must be known before it is sent.
    std::set<std::uint32_t> GetDecidingParameters() const;
    // The units of the response's values that it does not bring itself: they must be known before it is sent.
    std::set<std::uint32_t> GetMissingUnits() const;
    // Mark all that the request carried, or that the response would bring, as not valid.
    void InvalidateRequestParameters() const { Invalidate(m_transaction.request); }
    void InvalidateResponseParameters() const { Invalidate(m_transaction.response); }

private:
    using Items = std::span<const CTransactionItem>;

    CPrimitiveParameter* FindParameter(const CTransactionItem& item, std::set<std::uint32_t>* deciding = nullptr) const;
    std::vector<CPrimitiveParameter*> GetParameters(Items items) const;
    void Invalidate(Items items) const;
    template <class Visit>
    std::size_t ForEachItem(Items items, Visit visit) const;

    const CCommonServices& m_services;
    CVirtualMemory& m_store;
    CCommandIdentifier m_identifier;
    CHARTTransaction m_transaction;
};
