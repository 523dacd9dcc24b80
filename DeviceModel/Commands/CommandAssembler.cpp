/*
 * Translates between the bytes of one HART transaction and the values in the store. Both
 * directions rest on ForEachItem, which walks the table's layout and lets CLayout work out where
 * an item's bytes or bits lie, and on FindParameter, which turns an item into the parameter behind
 * it. ApplyIndexCondition has to run before GetRequestData, since the request is read from the
 * store. SetResponseData takes the answer apart by the same layout rules. Both hold the store's
 * value lock for the whole message, so that its values belong together.
 */
#include "DeviceModel/Commands/CommandAssembler.h"

#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Parameters/ParameterGroup.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/Conversions.h"

#include <bit>
#include <cmath>
#include <fmt/format.h>

namespace
{
struct Place
{
    std::size_t offset = 0;
    std::size_t width = 0;
};

// Where the items of a layout lie. Neighbours with masks share one field as long as their bits are free in it.
class CLayout
{
public:
    Place PlaceBytes(std::size_t width)
    {
        // An empty field has a width of 0, so no mask fits into it: a masked item after whole
        // bytes begins a field of its own.
        m_field = {};
        return Append(width);
    }

    Place PlaceBits(std::uint32_t mask)
    {
        // The highest bit of the mask decides the width: 0x0F has 4 bits, (4 + 7) / 8 = 1 byte;
        // 0x0100 has 9 bits, (9 + 7) / 8 = 2 bytes.
        const std::size_t width = (std::bit_width(mask) + 7u) / 8;
        // A field does not grow once it is placed. After 0xF0 a mask of 0x0F joins the same byte,
        // while a second 0x0F opens the next one, because its bits are taken. Of the neighbours
        // that share a field, the one with the highest bits must come first: 0x0F followed by
        // 0x0F00 gives two fields.
        if (width > m_field.width || (m_usedBits & mask) != 0)
        {
            m_field = Append(width);
            m_usedBits = 0;
        }
        m_usedBits |= mask;
        return m_field;
    }

    std::size_t GetEnd() const { return m_end; }

private:
    Place Append(std::size_t width)
    {
        const Place place{m_end, width};
        m_end += width;
        return place;
    }

    std::size_t m_end = 0;
    Place m_field;
    std::uint32_t m_usedBits = 0;
};

// Numbers lie in the store with the least significant byte first: 0x34, 0x12 gives 0x1234. Bytes
// after the fourth are passed over, since a mask covers no more than 32 bits.
std::uint32_t ReadLeastSignificantFirst(std::span<const std::uint8_t> bytes)
{
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < std::min<std::size_t>(bytes.size(), 4); ++i)
        value |= std::uint32_t{bytes[i]} << (8 * i);
    return value;
}

// HART sends the most significant byte of a number first, and texts as they are.
std::vector<std::uint8_t> TurnRound(const CPrimitiveParameter& parameter, std::span<const std::uint8_t> bytes)
{
    std::vector<std::uint8_t> result(bytes.begin(), bytes.end());
    // Reversing twice gives the first order again, so one function serves both requests and
    // responses.
    if (IsNumber(parameter.GetDataType()))
        std::ranges::reverse(result);
    return result;
}

// What can't be converted is no number.
std::vector<std::uint8_t> ConvertFloat(const std::vector<std::uint8_t>& bytes, std::uint32_t unit, const ValueUnit& to)
{
    CBinaryBuffer buffer;
    buffer.AppendBytes(bytes);
    const auto number = std::bit_cast<float>(static_cast<std::uint32_t>(buffer.ReadNumber(0, sizeof(float))));
    // Without a result from Convert the float becomes NaN. SetResponseData finds that with
    // isfinite and marks the value as not valid.
    const auto converted = static_cast<float>(Convert(number, unit, to).value_or(std::nan("")));
    buffer.WriteNumber(std::bit_cast<std::uint32_t>(converted), 0, sizeof(float));
    return {buffer.GetBytes().begin(), buffer.GetBytes().end()};
}

// Value 5 under mask 0x70 is shifted by 4 and becomes 0x50. Bits that do not fit the mask are cut
// off, so they can't spoil a neighbour. The mask must not be 0, since countr_zero would then give
// a shift by 32, which is undefined.
void PutBits(std::span<std::uint8_t> field, std::uint32_t mask, std::uint32_t value)
{
    std::uint32_t bits = (value << std::countr_zero(mask)) & mask;
    // Filled from the last byte backwards, because the field has its most significant byte first.
    // The bits are added by OR, which keeps what neighbours have put there and needs a field that
    // starts out as zeros.
    for (std::size_t i = field.size(); i-- > 0; bits >>= 8)
        field[i] |= static_cast<std::uint8_t>(bits);
}

// The reverse of PutBits, with the result in the store's byte order: field 0x5A under mask 0xF0
// gives 5, and with a width of 2 the bytes 5, 0. The mask must not be 0 here either.
std::vector<std::uint8_t> GetBits(std::span<const std::uint8_t> field, std::uint32_t mask, std::size_t width)
{
    std::uint32_t value = 0;
    for (const std::uint8_t byte : field)
        value = value << 8 | byte;
    value = (value & mask) >> std::countr_zero(mask);

    std::vector<std::uint8_t> result(width);
    for (std::uint8_t& byte : result)
    {
        byte = static_cast<std::uint8_t>(value);
        value >>= 8;
    }
    return result;
}

// The copy holds spans and no rows, so the table's rows must outlive the assembler. The empty
// transaction has no items, and the loops over its layout do nothing.
CHARTTransaction FindTransaction(const CCommandTable& table, const CCommandIdentifier& identifier)
{
    const CHARTCommand* const command = table.GetCommand(identifier.command);
    const CHARTTransaction* const transaction = command ? command->GetTransaction(identifier.transaction) : nullptr;
    return transaction ? *transaction : CHARTTransaction{};
}
}

CCommandAssembler::CCommandAssembler(const CCommonServices& services, CVirtualMemory& store, const CCommandTable& table,
                                     const CCommandIdentifier& identifier)
    : m_services(services), m_store(store), m_identifier(identifier), m_transaction(FindTransaction(table, identifier))
{
}

// Must run before GetRequestData, which takes the index from the store like other values. The
// settings come after the index, so where both name the same parameter, the setting's value stays.
void CCommandAssembler::ApplyIndexCondition() const
{
    const auto lock = LockValues(m_store);
    const auto set = [this](std::uint32_t id, std::int32_t number) {
        if (id == 0)
            return;
        CValueWrapper& value = m_store.GetPrimitiveParameter(id).GetValueWrapper();
        value.SetInteger(number);
        value.CommitValue();
    };
    set(m_identifier.indexParameter, m_identifier.indexValue);
    for (const CParameterSetting& setting : m_identifier.settings)
        set(setting.parameterId, setting.value);
}

// Null when the item's path leads nowhere, or to something that does not fit its place.
CPrimitiveParameter* CCommandAssembler::FindParameter(const CTransactionItem& item,
                                                      std::set<std::uint32_t>* deciding) const
{
    if (item.kind == CTransactionItem::Kind::Parameter)
        return &m_store.GetPrimitiveParameter(item.id);

    // The identifier's own index holds, whatever another thread makes of the parameter meanwhile.
    auto steps = item.steps;
    // The steps are a copy, because the rows of the table are shared and constant. A step that
    // stands for the index parameter's value becomes the number itself.
    for (CReferenceStep& step : steps)
        if (m_identifier.indexParameter != 0 && step == ValueOf(static_cast<std::int32_t>(m_identifier.indexParameter)))
            step = m_identifier.indexValue;
    try
    {
        const auto path = std::span(steps).first(item.stepCount);
        // The cast gives null when the path ends at something that is not a primitive parameter,
        // such as a whole group.
        auto* const found =
            dynamic_cast<CPrimitiveParameter*>(ResolveParameterReference(m_store, item.id, path, deciding));
        // A value with bytes of its own must have just the width that the layout set aside, or
        // copying it would run into the next item. A masked value is cut or filled to size by
        // PutBits and GetBits, so its size does not matter.
        const bool fits = found && (item.mask != 0 || found->GetValueWrapper().GetSize() == item.width);
        return fits ? found : nullptr;
    }
    catch (const std::exception&)
    {
        return nullptr; // such as an index for "not used"
    }
}

// Calls visit(item, place) for each item and answers the length of the whole layout. No value changes the places.
template <class Visit>
std::size_t CCommandAssembler::ForEachItem(Items items, Visit visit) const
{
    CLayout layout;
    // The mask is looked at before the kind, so a masked reference shares fields too. A reference
    // takes its width from the table and not from its target, which keeps the items behind it in
    // place even when the path leads nowhere.
    for (const CTransactionItem& item : items)
        if (item.mask != 0)
            visit(item, layout.PlaceBits(item.mask));
        else if (item.kind == CTransactionItem::Kind::Parameter)
            visit(item, layout.PlaceBytes(m_store.GetPrimitiveParameter(item.id).GetValueWrapper().GetSize()));
        else
            visit(item, layout.PlaceBytes(item.width));
    return layout.GetEnd();
}

std::vector<std::uint8_t> CCommandAssembler::GetRequestData() const
{
    const auto lock = LockValues(m_store);
    const CDeviceModelLogger& logger = m_services.GetLogger();
    std::vector<std::uint8_t> request;

    ForEachItem(m_transaction.request, [&](const CTransactionItem& item, Place place) {
        // New bytes are zero, as PutBits needs them. For an item that joins its neighbour's field
        // the size stays the same, since that field is still the last one. The target below
        // therefore ends where the item's field ends.
        request.resize(place.offset + place.width);
        const auto target = std::span(request).subspan(place.offset);
        if (item.kind == CTransactionItem::Kind::Constant)
        {
            logger.Log(LogLevel::Trace, "A constant is added", fmt::to_string(item.constant));
            target[0] = item.constant;
            return;
        }
        const CPrimitiveParameter* const parameter = FindParameter(item);
        if (!parameter)
        {
            throw CBaseException(ErrorCode::InvalidIndex,
                                 fmt::format("Command {}, transaction {}: a value of the request cannot be found",
                                             m_identifier.command, m_identifier.transaction));
        }
        logger.Log(LogLevel::Trace, "Parameter name", parameter->GetName());
        if (item.mask != 0)
            PutBits(target, item.mask, ReadLeastSignificantFirst(parameter->GetRawValue()));
        else
            std::ranges::copy(TurnRound(*parameter, parameter->GetRawValue()), target.begin());
    });
    return request;
}

// Goes through the layout three times: to measure it, to compare the index, and to store the
// values. A response that is too short or belongs to another index is thus refused before any
// value has changed.
std::vector<std::uint32_t> CCommandAssembler::SetResponseData(std::span<const std::uint8_t> response) const
{
    const auto lock = LockValues(m_store);
    const CDeviceModelLogger& logger = m_services.GetLogger();

    // The visitor does nothing here; the length alone is wanted.
    const std::size_t expected = ForEachItem(m_transaction.response, [](const CTransactionItem&, Place) {});
    if (response.size() != expected)
    {
        logger.Log(LogLevel::Warning, "Retrieved data length does not equal the expected data length:",
                   fmt::format("Expected data length:{}, actual data length: {}, response:{}", expected,
                               response.size(), GetLogText(CConversions::to_hex_string(response))));
    }
    // Surplus bytes cost a warning and are ignored. Missing ones must stop the work here, since
    // the steps below index into the response without a check of their own.
    if (response.size() < expected)
        throw CBaseException(ErrorCode::InvalidCommunicationData,
                             fmt::format("{} bytes in place of {}: {}", response.size(), expected,
                                         GetLogText(CConversions::to_hex_string(response))));
    ForEachItem(m_transaction.response, [&](const CTransactionItem& item, Place place) {
        const bool isIndex = item.kind == CTransactionItem::Kind::Parameter && item.id == m_identifier.indexParameter;
        // One byte is compared, so the index has to be a one-byte number. If element 3 was asked
        // for and the answer carries 4, its values would otherwise be stored under element 3.
        if (isIndex && response[place.offset] != m_identifier.indexValue)
            throw CBaseException(ErrorCode::InvalidCommunicationData, "The answer is for another index.");
    });

    std::vector<std::uint32_t> received;
    const CPrimitiveParameter* unitParameter = nullptr; // whose unit this message has of its own
    std::uint32_t unitOfMessage = 0;
    ForEachItem(m_transaction.response, [&](const CTransactionItem& item, Place place) {
        const auto source = response.subspan(place.offset, place.width);
        if (item.kind == CTransactionItem::Kind::Constant)
        {
            logger.Log(LogLevel::Trace, "A constant was in the response", fmt::to_string(source[0]));
            return;
        }
        std::set<std::uint32_t> deciding;
        CPrimitiveParameter* const parameter = FindParameter(item, &deciding);
        if (!parameter)
            return;
        // The unit is remembered and not stored. It holds for the values behind it in the layout,
        // so it has to come before them; a later unit item takes its place.
        if (item.isUnitOfMessage)
        {
            unitParameter = parameter;
            unitOfMessage = source[0];
            return;
        }
        // The device does not have the entry yet that decides whose value this is: it belongs elsewhere.
        if (std::ranges::any_of(deciding, [&](std::uint32_t id) { return m_store.GetEntries().IsWaiting(id); }))
            return;
        // From here on the bytes are in the store's order, whichever way they were sent.
        std::vector<std::uint8_t> bytes = item.mask != 0
                                              ? GetBits(source, item.mask, parameter->GetValueWrapper().GetSize())
                                              : TurnRound(*parameter, source);
        // While another unit is on its way to the device, the store expects values in the one that the device has.
        const bool hasUnitOfMessage = unitParameter && parameter->GetUnitParameter() == unitParameter;
        ValueUnit unit = parameter->GetUnit();
        // If the store knows no separate unit of the device, the parameter's present unit is the
        // one to convert to.
        if (hasUnitOfMessage)
            unit.code = m_store.GetEntries().GetUnitOfDevice(unitParameter->GetId()).value_or(unit.code);
        // If the store expects code 32 and the message says 33, the value is converted; if both
        // say 32, its bytes go in unchanged. ConvertFloat reads a float, so a value that comes
        // with such a unit has to be one.
        const bool isInOtherUnit = hasUnitOfMessage && unit.code != unitOfMessage;
        if (isInOtherUnit)
            bytes = ConvertFloat(bytes, unitOfMessage, unit);
        m_store.SetParameterValue(parameter->GetId(), bytes);
        // What could not be converted must not be written back.
        if (isInOtherUnit && !std::isfinite(parameter->GetValueWrapper().GetDouble()))
            parameter->SetValueValid(false);
        logger.Log(LogLevel::Trace, "Parameter name", parameter->GetName());
        // The id is listed even when the conversion failed, and twice if two items lead to the
        // same parameter.
        received.push_back(parameter->GetId());
    });
    return received;
}

// Compares lengths, not contents. A write that sends 5 bytes and gets 5 back counts as an echo; a
// read that sends none and gets 5 does not. Two empty layouts count as an echo as well.
bool CCommandAssembler::IsResponseEcho() const
{
    const auto getLength = [this](Items items) { return ForEachItem(items, [](const CTransactionItem&, Place) {}); };
    return getLength(m_transaction.response) <= getLength(m_transaction.request);
}

// A secret on either side hides the bytes of both. Otherwise the result is a view of the caller's
// text, which must live as long as the result is used.
std::string_view CCommandAssembler::GetLogText(std::string_view bytes) const
{
    const auto isSecret = [&](const CTransactionItem& item) {
        return item.kind == CTransactionItem::Kind::Parameter &&
               m_store.GetPrimitiveParameter(item.id).GetDescription().secret;
    };
    const bool hasSecret =
        std::ranges::any_of(m_transaction.request, isSecret) || std::ranges::any_of(m_transaction.response, isSecret);
    return hasSecret ? "(not shown)" : bytes;
}

std::vector<CPrimitiveParameter*> CCommandAssembler::GetParameters(Items items) const
{
    const auto lock = LockValues(m_store);
    std::vector<CPrimitiveParameter*> parameters;
    for (const CTransactionItem& item : items)
    {
        if (item.kind == CTransactionItem::Kind::Constant)
            continue;
        // References are followed with the values of this moment, so another call may give other
        // parameters once an index has changed.
        if (CPrimitiveParameter* const parameter = FindParameter(item))
            parameters.push_back(parameter);
    }
    return parameters;
}

// Follows the paths as the table has them, without putting in the identifier's index as
// FindParameter does. The ids gathered before a path fails are kept.
std::set<std::uint32_t> CCommandAssembler::GetDecidingParameters() const
{
    const auto lock = LockValues(m_store);
    std::set<std::uint32_t> deciding;
    for (const CTransactionItem& item : m_transaction.response)
    {
        if (item.kind != CTransactionItem::Kind::Reference)
            continue;
        try
        {
            ResolveParameterReference(m_store, item.id, item.GetPath(), &deciding);
        }
        catch (const std::exception&) // it leads nowhere yet, but those that decide are known
        {
        }
    }
    for (const Items items : {m_transaction.request, m_transaction.response})
    {
        // A parameter that the request or the response carries directly need not be read
        // beforehand, so it is taken out again.
        for (const CTransactionItem& item : items)
            if (item.kind == CTransactionItem::Kind::Parameter)
                deciding.erase(item.id);
    }
    return deciding;
}

std::set<std::uint32_t> CCommandAssembler::GetMissingUnits() const
{
    const auto lock = LockValues(m_store);
    std::set<std::uint32_t> units;
    for (const CTransactionItem& item : m_transaction.response)
    {
        const bool isValue = item.kind == CTransactionItem::Kind::Parameter;
        // A plain value needs the parameter that is its unit. An item that is the unit of the
        // message is itself such a parameter: SetResponseData converts to the stored unit, which
        // must therefore be known.
        const CPrimitiveParameter* const parameter = isValue || item.isUnitOfMessage ? FindParameter(item) : nullptr;
        if (const CPrimitiveParameter* const unit = parameter && isValue ? parameter->GetUnitParameter() : parameter)
            units.insert(unit->GetId());
    }
    // Units that arrive as plain parameters are not missing. A unit of the message does not count
    // as arriving, because it is not stored.
    for (const CTransactionItem& item : m_transaction.response)
        if (item.kind == CTransactionItem::Kind::Parameter)
            units.erase(item.id);
    return units;
}

void CCommandAssembler::Invalidate(Items items) const
{
    const auto lock = LockValues(m_store);
    // GetParameters takes the value lock again on the same thread, so the lock has to allow that.
    for (CPrimitiveParameter* const parameter : GetParameters(items))
    {
        if (!parameter->IsTransmittable())
            continue;
        parameter->SetValueValid(false);
        // Sent after the change, so that whoever is told finds the value already marked as not
        // valid.
        m_store.Notify(Fdt::Notification::ValueSet, parameter->GetId());
    }
}
