#pragma once

#include "DeviceModel/Parameters/ReferenceStep.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string_view>

// The HART commands of a device type as constant rows. Every device model of the process reads the same rows; nothing
// is copied and nothing in them changes.

// One element in the byte layout of a request or a response. Made by Value, Constant and Reference below.
struct CTransactionItem
{
    enum class Kind : std::uint8_t
    {
        Parameter,
        Constant,
        Reference, // a parameter that is found by a path through arrays and collections
    };

    std::uint32_t id = 0;   // the parameter, or the array where the path begins
    std::uint32_t mask = 0; // the bits that the value has in a field shared with its neighbours; 0: bytes of its own
    Kind kind = Kind::Parameter;
    std::uint8_t constant = 0;
    std::uint8_t width = 0; // in bytes, known even when a reference leads nowhere; 0: that of the parameter
    std::uint8_t stepCount = 0;
    // In a response: the unit of this message's values alone. The parameter, which is their unit, stays as it is.
    bool isUnitOfMessage = false;
    std::array<CReferenceStep, 4> steps{};

    constexpr std::span<const CReferenceStep> GetPath() const { return std::span(steps).first(stepCount); }
};

constexpr CTransactionItem Value(std::uint32_t parameterId, std::uint32_t mask = 0)
{
    return {.id = parameterId, .mask = mask};
}

constexpr CTransactionItem Constant(std::uint8_t byte)
{
    return {.kind = CTransactionItem::Kind::Constant, .constant = byte, .width = 1};
}

// Reference(deviceVariables, {ValueOf(device_variable_code), 32}, 4) is deviceVariables[device_variable_code], member
// 32, a value of four bytes.
constexpr CTransactionItem Reference(std::uint32_t arrayId, std::initializer_list<CReferenceStep> path,
                                     std::uint8_t width, std::uint32_t mask = 0)
{
    CTransactionItem item{.id = arrayId, .mask = mask, .kind = CTransactionItem::Kind::Reference, .width = width};
    for (const CReferenceStep& step : path)
        item.steps.at(item.stepCount++) = step;
    return item;
}

// What a response code of a command means.
struct CHARTResponseCode
{
    enum class Type : std::uint8_t
    {
        Success,
        MiscellaneousWarning,
        DataEntryWarning,
        DataEntryError,
        ModeError,
        ProcessError,
        MiscellaneousError,
    };

    std::uint8_t code = 0;
    Type type = Type::Success;
    std::string_view descriptionKey; // of the language file

    constexpr bool IsError() const { return type >= Type::DataEntryError; }
};

// The bytes of one exchange, in the order of the layout.
struct CHARTTransaction
{
    std::span<const CTransactionItem> request;
    std::span<const CTransactionItem> response;
    std::span<const CHARTResponseCode> responseCodes = {}; // that mean something else than for the whole command
};

struct CHARTCommand
{
    std::int32_t number = 0;                        // above 255: an extended command, sent inside command 31
    std::span<const CHARTTransaction> transactions; // a transaction's number is its place
    std::span<const CHARTResponseCode> responseCodes;

    // Null when the command has none of this number; so below.
    constexpr const CHARTTransaction* GetTransaction(std::int32_t transaction) const
    {
        const bool exists = transaction >= 0 && static_cast<std::size_t>(transaction) < transactions.size();
        return exists ? &transactions[static_cast<std::size_t>(transaction)] : nullptr;
    }

    constexpr const CHARTResponseCode* GetResponseCode(std::uint8_t code, std::int32_t transaction = 0) const
    {
        const CHARTTransaction* const own = GetTransaction(transaction);
        const CHARTResponseCode* const meaning = own ? Find(own->responseCodes, code) : nullptr;
        return meaning ? meaning : Find(responseCodes, code);
    }

private:
    static constexpr const CHARTResponseCode* Find(std::span<const CHARTResponseCode> codes, std::uint8_t code)
    {
        const auto found = std::ranges::find(codes, code, &CHARTResponseCode::code);
        return found == codes.end() ? nullptr : &*found;
    }
};

struct CParameterSetting
{
    std::uint32_t parameterId = 0; // 0: none
    std::int32_t value = 0;

    bool operator==(const CParameterSetting&) const = default;
};

// Names one transaction of one command.
struct CCommandIdentifier
{
    std::int32_t command = -1;
    std::int32_t transaction = -1;
    std::uint32_t indexParameter = 0; // is set to indexValue before the request is built; 0: none
    std::int32_t indexValue = 0;
    std::array<CParameterSetting, 2> settings = {}; // what else the request has to carry

    bool operator==(const CCommandIdentifier&) const = default;
};

// The transaction that reads or writes a parameter.
struct CCommandRoute
{
    enum class Direction : std::uint8_t
    {
        Read,
        Write,
    };

    std::uint32_t parameterId = 0;
    Direction direction = Direction::Read;
    CCommandIdentifier identifier;
};

// All that a device type says of its commands. Where a parameter has several routes in one direction, the first counts.
struct CCommandTable
{
    std::span<const CHARTCommand> commands;
    std::span<const CCommandRoute> routes;

    constexpr const CHARTCommand* GetCommand(std::int32_t number) const
    {
        const auto found = std::ranges::find(commands, number, &CHARTCommand::number);
        return found == commands.end() ? nullptr : &*found;
    }

    constexpr const CCommandIdentifier* GetRoute(std::uint32_t parameterId, CCommandRoute::Direction direction) const
    {
        const auto found = std::ranges::find_if(routes, [&](const CCommandRoute& route) {
            return route.parameterId == parameterId && route.direction == direction;
        });
        return found == routes.end() ? nullptr : &found->identifier;
    }
};
