#pragma once

#include "DeviceModel/Commands/HartCommand.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The status bytes with which the device ends one transaction.
struct CDataExchangeStatus
{
    enum class Kind : std::uint8_t
    {
        CommunicationStatus, // the device did not understand the request: the code says what went wrong on the line
        ResponseCode,        // the device answered: the code is the command's response code
    };

    std::uint8_t deviceStatus = 0;
    Kind kind = Kind::ResponseCode;
    std::uint8_t code = 0;

    bool operator==(const CDataExchangeStatus&) const = default;
};

// What the device answered to one command.
struct CHARTAnswer
{
    CDataExchangeStatus status = {};
    std::vector<std::uint8_t> bytes = {}; // without the status

    // Which command it was, and what its table says of the response code; null when it does not list the code.
    CCommandIdentifier command = {};
    const CHARTResponseCode* meaning = nullptr;

    // The device asks for patience.
    bool IsBusy() const;
    // The device has begun with the command. The same request again fetches the response.
    bool IsDelayed() const;
    // Warnings are no failures.
    bool IsSuccess() const;
    // A busy device, a communication error, or an error of the command: it was not carried out. A code that the table
    // does not list is neither this nor a success.
    bool IsRefusal() const;
    // The language file's key for what the response code says.
    std::string_view GetMeaningKey() const;
    // For the user.
    std::string GetDescription() const;
};
