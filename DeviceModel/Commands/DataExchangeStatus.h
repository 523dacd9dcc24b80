#pragma once

#include <cstdint>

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
