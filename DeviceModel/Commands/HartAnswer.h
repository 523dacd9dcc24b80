#pragma once

#include "DeviceModel/Commands/HartCommand.h"

#include <cstdint>
#include <optional>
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

// What has become of a command.
enum class Outcome : std::uint8_t
{
    NotDone,
    Done,      // perhaps with a warning
    Uncertain, // the device may have done it, or may still do it
};

// What the device answered to one command.
struct CHARTAnswer
{
    CDataExchangeStatus status = {};
    std::vector<std::uint8_t> bytes = {}; // without the status

    // Which command it was, and what its response code means.
    CCommandIdentifier command = {};
    std::optional<CHARTResponseCode> meaning = {};
    // An earlier answer said that the device had begun with the command, and would give the result later.
    bool wasBegun = false;

    // The device asks for patience: the same request is to be sent again.
    bool IsPending() const;
    // The same, for long: it has begun with this command, or with another one that has to end first.
    bool IsDelayed() const;
    bool HasBegun() const;
    Outcome GetOutcome() const;
    bool IsDone() const { return GetOutcome() == Outcome::Done; }
    // The language file's key for what the response code says.
    std::string_view GetMeaningKey() const;
    // For the user.
    std::string GetDescription() const;
};

// By the command's own list, else for every HART command; nothing when neither knows the code.
std::optional<CHARTResponseCode> GetMeaning(const CCommandTable& table, const CCommandIdentifier& command,
                                            std::uint8_t responseCode);
