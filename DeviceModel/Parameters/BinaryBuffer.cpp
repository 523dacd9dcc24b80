/*
 * Holds bytes that grow on demand and converts numbers to and from them. Both number methods go
 * through GetPlace, so they agree on the byte order, while Read and Write copy bytes as they lie.
 */
#include "DeviceModel/Parameters/BinaryBuffer.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"

#include <algorithm>

std::uint32_t CBinaryBuffer::Read(std::span<std::uint8_t> destination, std::uint32_t offset) const
{
    if (offset >= m_bytes.size())
        throw CBaseException(ErrorCode::InvalidIndex, "Invalid index at CBinaryBuffer::Read");
    // Cut to what is there: with 10 bytes, offset 8 and room for 4, it copies 2 and returns 2.
    const auto source = GetBytes().subspan(offset, std::min(destination.size(), m_bytes.size() - offset));
    std::ranges::copy(source, destination.begin());
    return static_cast<std::uint32_t>(source.size());
}

void CBinaryBuffer::Write(std::span<const std::uint8_t> bytes, std::uint32_t offset)
{
    if (m_bytes.size() < offset + bytes.size())
        m_bytes.resize(offset + bytes.size());
    std::ranges::copy(bytes, m_bytes.begin() + offset);
}

std::uint32_t CBinaryBuffer::AppendBytes(std::span<const std::uint8_t> bytes)
{
    const std::uint32_t offset = GetSize();
    Write(bytes, offset);
    // Only the new run is turned round: 01 02 03 is stored as 03 02 01, and earlier bytes stay.
    if (m_byteOrder == ByteOrder::MostSignificantFirst)
        std::reverse(m_bytes.begin() + offset, m_bytes.end());
    return offset;
}

std::uint32_t CBinaryBuffer::AppendZeros(std::uint32_t count)
{
    const std::uint32_t offset = GetSize();
    m_bytes.resize(offset + count);
    return offset;
}

std::uint64_t CBinaryBuffer::ReadNumber(std::uint32_t offset, std::uint32_t width) const
{
    if (m_bytes.size() < std::size_t(offset) + width)
        throw CBaseException(ErrorCode::InvalidIndex, "Invalid index at CBinaryBuffer::Read");
    std::uint64_t value = 0;
    // Goes from the most significant byte down. With the most significant first, 12 34 gives 0x12,
    // then 0x1234.
    for (std::uint32_t index = 0; index < width; ++index)
        value = value << 8 | m_bytes[offset + GetPlace(width - 1 - index, width)];
    return value;
}

void CBinaryBuffer::WriteNumber(std::uint64_t value, std::uint32_t offset, std::uint32_t width)
{
    // At width 8 every value fits, and a shift by 64 bits would be undefined, so the width is
    // tested first.
    if (width < sizeof(value) && value >> (8 * width) != 0)
        throw CBaseException(ErrorCode::InvalidConversion, "Value is too large for CBinaryBuffer::WriteNumber");
    if (m_bytes.size() < std::size_t(offset) + width)
        m_bytes.resize(std::size_t(offset) + width);
    for (std::uint32_t index = 0; index < width; ++index, value >>= 8)
        m_bytes[offset + GetPlace(index, width)] = static_cast<std::uint8_t>(value);
}

std::string CBinaryBuffer::ToHexString() const
{
    return CConversions::to_hex_string(m_bytes);
}

void CBinaryBuffer::FromHexString(std::string_view text)
{
    m_bytes = CConversions::to_byte_array(text);
}
