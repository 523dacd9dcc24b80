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
    // How numbers lie in the buffer. Runs of bytes that are written at an offset are never turned round.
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
    // These two grow the buffer as needed, filling a gap with zeros.
    void Write(std::span<const std::uint8_t> bytes, std::uint32_t offset);
    std::uint32_t AppendBytes(std::span<const std::uint8_t> bytes) { return Append(bytes.size(), bytes); }
    // Appends zeros and answers where they begin.
    std::uint32_t AppendZeros(std::size_t count) { return Append(count, {}); }

    // Unsigned numbers of 1 to 8 bytes. A value that does not fit is refused before anything is written.
    std::uint64_t ReadNumber(std::uint32_t offset, std::uint32_t width) const;
    void WriteNumber(std::uint64_t value, std::uint32_t offset, std::uint32_t width);

    // Upper-case hexadecimal, two digits a byte. A malformed text throws and leaves the bytes as they were.
    std::string ToHexString() const;
    void FromHexString(std::string_view text);

    bool operator==(const CBinaryBuffer& other) const { return m_bytes == other.m_bytes; }

private:
    std::uint32_t Append(std::size_t count, std::span<const std::uint8_t> bytes);

    std::vector<std::uint8_t> m_bytes;
    ByteOrder m_byteOrder;
};
