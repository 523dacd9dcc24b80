#pragma once

#include "Platform/Com/Stream.h"
#include "Platform/Com/Variant.h"

#include <cstdint>
#include <string>
#include <string_view>

// Reads and writes the items of a stored data set. All numbers are little-endian. Every failure is a CBaseException.
class CStreamWrapper
{
public:
    explicit CStreamWrapper(Com::Ptr<Com::IStream> stream) : m_stream(std::move(stream)) {}

    std::uint32_t ReadDWORD() const;
    void WriteDWORD(std::uint32_t value) const;
    // A byte count and the text in UTF-16.
    std::string ReadString() const;
    void WriteString(std::string_view text) const;
    // The type and the value; what is neither a number nor empty is written as text. Objects are refused, as loading
    // one would create any class that the stream names.
    Com::Variant ReadVariant() const;
    void WriteVariant(const Com::Variant& value) const;

    std::uint64_t GetPosition() const { return Seek(0, Com::StreamSeek::Current); }
    void SetPosition(std::uint64_t position) const;
    // A stream that stands at its end, as after writing, is read from its beginning.
    void FindInitialReadPosition() const;

private:
    std::uint64_t Seek(std::int64_t offset, Com::StreamSeek origin) const;
    void Read(void* bytes, std::uint32_t count) const;
    void Write(const void* bytes, std::uint32_t count) const;
    // A text of so many bytes, which must be left in the stream.
    std::u16string ReadText(std::uint32_t bytes) const;

    Com::Ptr<Com::IStream> m_stream;
};

// Copies so many bytes from one position to the other; fewer when the source ends before. Answers the count.
std::uint32_t CopyStream(const Com::Ptr<Com::IStream>& source, const Com::Ptr<Com::IStream>& target,
                         std::uint32_t bytes);
