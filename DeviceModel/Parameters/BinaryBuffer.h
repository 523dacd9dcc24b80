#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Growing bytes: the values of a parameter store, or the data of one HART message.
class CBinaryBuffer
{
public:
    // How numbers and appended runs lie in the buffer; what is written at an offset is never turned round.
    enum class ByteOrder : std::uint8_t
    {
        LeastSignificantFirst,
        MostSignificantFirst,
    };

    explicit CBinaryBuffer(ByteOrder byteOrder = ByteOrder::LeastSignificantFirst) : m_byteOrder(byteOrder) {}

    std::uint32_t GetSize() const { return static_cast<std::uint32_t>(m_bytes.size()); }
    std::span<const std::uint8_t> GetBytes() const { return m_bytes; }

    // Copies what there is from the offset on and answers how many bytes; an offset at the end or beyond throws.
    std::uint32_t Read(std::span<std::uint8_t> destination, std::uint32_t offset) const;
    // Grows the buffer as needed and fills a gap with zeros.
    void Write(std::span<const std::uint8_t> bytes, std::uint32_t offset);
    // These two answer where the new bytes begin.
    std::uint32_t AppendBytes(std::span<const std::uint8_t> bytes);
    std::uint32_t AppendZeros(std::uint32_t count);

    // Unsigned numbers of 1 to 8 bytes. A value that does not fit is refused before anything is written.
    std::uint64_t ReadNumber(std::uint32_t offset, std::uint32_t width) const;
    void WriteNumber(std::uint64_t value, std::uint32_t offset, std::uint32_t width);

    // Upper-case hexadecimal, two digits a byte. A malformed text throws and leaves the bytes as they were.
    std::string ToHexString() const;
    void FromHexString(std::string_view text);

    bool operator==(const CBinaryBuffer& other) const { return m_bytes == other.m_bytes; }

private:
    // Where the byte of this significance lies in a number of this width.
    std::uint32_t GetPlace(std::uint32_t significance, std::uint32_t width) const
    {
        return m_byteOrder == ByteOrder::LeastSignificantFirst ? significance : width - 1 - significance;
    }

    std::vector<std::uint8_t> m_bytes;
    ByteOrder m_byteOrder;
};
