/*
 * Each value is a fixed stretch of bytes in its store's buffers, found by offset and size, and
 * this code turns those bytes into typed numbers and back. Typed edits end in SetBits, which drops
 * what the store remembers about the old entry, writes to the working buffer and has the store
 * evaluate relations. Raw device bytes go past all that into both buffers. The units of dependent
 * parameters must be captured before a write, since afterwards the old ones can no longer be asked
 * for.
 */
#include "DeviceModel/Parameters/ValueWrapper.h"

#include "DeviceModel/Parameters/UnitChange.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"

#include <algorithm>
#include <bit>
#include <cfloat>
#include <cmath>

namespace
{
std::uint32_t GetNumberSize(DataType type)
{
    if (type == DataType::Float)
        return 4;
    if (type == DataType::Double)
        return 8;
    // Integer types are numbered by size within their kind, so the distance from the first one
    // gives the bytes: a signed type numbered 19 has 19 - 18 + 1 = 2.
    const std::uint32_t firstOfKind = IsSigned(type) ? 18 : static_cast<std::uint32_t>(type) / 10 * 10;
    return static_cast<std::uint32_t>(type) - firstOfKind + 1;
}

std::uint32_t GetSizeOf(const ParameterDescription& description)
{
    switch (description.type)
    {
    case DataType::PackedAscii:
        if (description.length % 4 != 0)
            throw CBaseException(GetLanguageText("EDMERROR_INVALID_PACKED_ASCII_STRING_LENGTH"));
        // Four characters of six bits fill three bytes, so a length of 8 takes 6 bytes.
        return description.length / 4 * 3;
    case DataType::Ascii:
    case DataType::OctetString:
        return description.length;
    case DataType::BitString:
        return description.length / 8;
    case DataType::Date:
        return 3;
    default:
        return GetNumberSize(description.type);
    }
}

[[noreturn]] void ThrowUnsupported()
{
    throw CBaseException(GetLanguageText("DATATYPE_UNSUPPORTED_OPERATION"));
}

[[noreturn]] void ThrowOutOfRange()
{
    throw CBaseException(GetLanguageText("EDMERROR_ENGINEERING_VALUE_OUT_OF_RANGE"));
}
}

NumericRange GetTypeRange(DataType type)
{
    if (type == DataType::Float)
        return {-FLT_MAX, FLT_MAX};
    if (type == DataType::Double)
        return {};
    // Two bytes give 65536 values: -32768 to 32767 when signed, 0 to 65535 otherwise.
    const double values = std::ldexp(1.0, static_cast<int>(8 * GetNumberSize(type)));
    return IsSigned(type) ? NumericRange{-values / 2, values / 2 - 1} : NumericRange{0, values - 1};
}

CValueWrapper::CValueWrapper(CVirtualMemory& store, const ParameterDescription& description)
    : m_store(store), m_parameterId(description.id), m_size(GetSizeOf(description)), m_type(description.type)
{
    // One offset serves both buffers, so an open working copy has to grow along with the stored
    // one.
    m_offset = store.m_stored.AppendZeros(m_size);
    if (store.m_working)
        store.m_working->AppendZeros(m_size);
}

std::span<const std::uint8_t> CValueWrapper::GetRawData() const
{
    return m_store.GetStoredBuffer().GetBytes().subspan(m_offset, m_size);
}

std::span<const std::uint8_t> CValueWrapper::GetWorkingData() const
{
    return m_store.GetWorkingBuffer().GetBytes().subspan(m_offset, m_size);
}

void CValueWrapper::SetRawData(std::span<const std::uint8_t> bytes)
{
    if (bytes.size() != m_size)
        throw CBaseException(ErrorCode::InvalidArgument);
    // Without an edit session both writes reach the stored buffer. With one, an unapplied edit of
    // this value is overwritten too.
    m_store.ChangeWorkingBuffer().Write(bytes, m_offset);
    m_store.m_stored.Write(bytes, m_offset);
}

void CValueWrapper::SetWorkingData(std::span<const std::uint8_t> bytes)
{
    if (bytes.size() != m_size)
        throw CBaseException(ErrorCode::InvalidArgument);
    if (std::ranges::equal(bytes, GetWorkingData()))
        return;
    m_store.m_followed.erase(m_parameterId);
    // This must be built before the write, because it notes the units that dependent values have
    // now.
    const CUnitChange units(m_store.GetPrimitiveParameter(m_parameterId));
    m_store.ChangeWorkingBuffer().Write(bytes, m_offset);
    m_store.NotifyValueChanged(m_parameterId, units);
}

std::int64_t CValueWrapper::GetInteger(std::int64_t lowest, std::int64_t highest) const
{
    if (!IsNumber(m_type) || IsFloatingPoint(m_type))
        ThrowUnsupported();
    // The whole range of the type decides, not the present value: an unsigned two-byte 5 is
    // refused as Int16, because 65535 would not fit.
    const NumericRange range = GetTypeRange(m_type);
    if (range.minimum < static_cast<double>(lowest) || range.maximum > static_cast<double>(highest))
        ThrowUnsupported();

    const auto value = static_cast<std::int64_t>(m_store.GetWorkingBuffer().ReadNumber(m_offset, m_size));
    // The bytes are read as unsigned, so a number above the type's maximum is a negative one in
    // two's complement: 254 in a signed byte is above 127 and becomes 254 - 256 = -2.
    const bool negative = static_cast<double>(value) > range.maximum;
    return negative ? value - (std::int64_t(1) << 8 * m_size) : value;
}

float CValueWrapper::GetFloat() const
{
    if (m_type != DataType::Float)
        ThrowUnsupported();
    return std::bit_cast<float>(static_cast<std::uint32_t>(m_store.GetWorkingBuffer().ReadNumber(m_offset, m_size)));
}

double CValueWrapper::GetDouble() const
{
    if (m_type == DataType::Float)
        return GetFloat();
    if (m_type == DataType::Double)
        return std::bit_cast<double>(m_store.GetWorkingBuffer().ReadNumber(m_offset, m_size));
    return static_cast<double>(
        GetInteger(std::numeric_limits<std::int64_t>::min(), std::numeric_limits<std::int64_t>::max()));
}

void CValueWrapper::SetInteger(std::int64_t value)
{
    if (IsFloatingPoint(m_type))
        return SetDouble(static_cast<double>(value));
    if (!IsNumber(m_type))
        ThrowUnsupported();
    const NumericRange range = GetTypeRange(m_type);
    if (static_cast<double>(value) < range.minimum || static_cast<double>(value) > range.maximum)
        ThrowOutOfRange();
    // Cuts the sign extension down to the value's own bytes, so that -2 in one byte becomes 254
    // and can be compared with what ReadNumber returns.
    SetBits(static_cast<std::uint64_t>(value) & ~std::uint64_t(0) >> (64 - 8 * m_size));
}

void CValueWrapper::SetDouble(double value)
{
    if (m_type == DataType::Double)
        return SetBits(std::bit_cast<std::uint64_t>(value));
    if (m_type != DataType::Float)
        ThrowUnsupported();
    const auto single = static_cast<float>(value);
    // Only a finite number that overflows is refused. Infinity and NaN pass, and NaN is needed to
    // mark a value that has lost its meaning.
    if (std::isinf(single) && !std::isinf(value))
        ThrowOutOfRange();
    SetBits(std::bit_cast<std::uint32_t>(single));
}

void CValueWrapper::SetBits(std::uint64_t bits)
{
    // Both are forgotten even when the number stays the same: entering it again makes it a good
    // value and its own origin.
    m_store.SetRefusal(m_parameterId, {});
    m_store.m_followed.erase(m_parameterId);
    if (bits == m_store.GetWorkingBuffer().ReadNumber(m_offset, m_size))
        return;
    const CUnitChange units(m_store.GetPrimitiveParameter(m_parameterId));
    m_store.ChangeWorkingBuffer().WriteNumber(bits, m_offset, m_size);
    m_store.NotifyValueChanged(m_parameterId, units);
}

bool CValueWrapper::IsEqual(const CValueWrapper& other) const
{
    // Compares stored values, so open edits on either side do not count.
    return std::ranges::equal(GetRawData(), other.GetRawData());
}

bool CValueWrapper::IsUnmodified() const
{
    return std::ranges::equal(GetRawData(), GetWorkingData());
}

void CValueWrapper::CommitValue()
{
    m_store.m_stored.Write(GetWorkingData(), m_offset);
}

void CValueWrapper::Erase(CBinaryBuffer& copy) const
{
    copy.Write(std::vector<std::uint8_t>(m_size), m_offset);
}

void CValueWrapper::RevertValue()
{
    // Runs no relations and leaves refusals and followed values as they are.
    m_store.ChangeWorkingBuffer().Write(GetRawData(), m_offset);
}
