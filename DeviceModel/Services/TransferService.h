#pragma once

#include "DeviceModel/Parameters/VirtualMemory.h"

#include <cstdint>
#include <functional>
#include <span>
#include <stop_token>
#include <string_view>

class CCommonServices;
class CCommunicationService;
class CHARTIdentificationService;
class CParameters;
class IDeviceModelHost;

enum class TransferResult
{
    Success,
    Failure, // the frame was told why
    Aborted,
};

// What upload and download have in common: they move the values of the data set, one after the other, and whatever goes
// wrong leaves the data set as it was. One transfer at a time.
class CTransferService
{
public:
    // In the order of transfer.
    std::span<const std::uint32_t> GetParameterIds() const { return m_parameterIds; }

protected:
    CTransferService(std::span<const std::uint32_t> parameterIds, std::string_view titleKey,
                     CCommunicationService& communication, CHARTIdentificationService& identification,
                     const CParameters& parameters, const CCommonServices& services, IDeviceModelHost& host);

    // False when the transfer was aborted on the way. Failures are thrown.
    using Transfer = std::function<bool(CVirtualMemory& dataSet)>;
    TransferResult Run(const Transfer& transfer);
    // While the transfer is under way.
    void ReportProgress(std::size_t done, std::size_t total);

    std::span<const std::uint32_t> m_parameterIds;
    std::string_view m_titleKey;
    CCommunicationService& m_communication;
    CHARTIdentificationService& m_identification;
    const CParameters& m_parameters;
    const CCommonServices& m_services;
    IDeviceModelHost& m_host;
};
