/*
 * Keeps a stream's bytes in a growing vector, with one position that reading, writing and seeking
 * share. Seeking may put that position beyond the end, and the other two have to cope with it.
 * ReadWhole works through the IStream interface alone, so it moves the stream's own position and
 * puts it back at the end.
 */
#include "Platform/Com/Stream.h"

#include <algorithm>
#include <cstring>

namespace Com
{
namespace
{
class CMemoryStream final : public Object<IStream>
{
public:
    explicit CMemoryStream(std::span<const std::byte> content) : m_content(content.begin(), content.end()) {}

    HRESULT Read(void* bytes, std::uint32_t count, std::uint32_t* read) override
    {
        // The position may lie past the end, so it is capped first; the subtraction would
        // otherwise wrap around. With 10 bytes, position 8 and count 4, 2 bytes are taken and the
        // answer is S_FALSE.
        const std::size_t left = m_content.size() - std::min(m_position, m_content.size());
        const auto taken = static_cast<std::uint32_t>(std::min<std::size_t>(count, left));
        if (taken > 0)
            std::memcpy(bytes, m_content.data() + m_position, taken);
        m_position += taken;
        if (read)
            *read = taken;
        return taken == count ? S_OK : S_FALSE;
    }

    HRESULT Write(const void* bytes, std::uint32_t count, std::uint32_t* written) override
    {
        if (count > 0)
        {
            // Grows only when the write passes the end. A gap left by seeking beyond it is filled
            // with zero bytes.
            m_content.resize(std::max(m_content.size(), m_position + count));
            std::memcpy(m_content.data() + m_position, bytes, count);
        }
        m_position += count;
        if (written)
            *written = count;
        return S_OK;
    }

    HRESULT Seek(std::int64_t offset, StreamSeek origin, std::uint64_t* position) override
    {
        const std::size_t start = origin == StreamSeek::Set       ? 0
                                  : origin == StreamSeek::Current ? m_position
                                                                  : m_content.size();
        std::int64_t target = 0;
        constexpr std::int64_t furthest = std::int64_t{1} << 40;
        // A refused target leaves the position as it was: from the end of 10 bytes, -3 gives 7,
        // while -11 is refused.
        if (__builtin_add_overflow(static_cast<std::int64_t>(start), offset, &target) || target < 0 ||
            target > furthest)
            return E_INVALIDARG;
        m_position = static_cast<std::size_t>(target);
        if (position)
            *position = m_position;
        return S_OK;
    }

private:
    std::vector<std::byte> m_content;
    std::size_t m_position = 0;
};
}

Ptr<IStream> CreateMemoryStream(std::span<const std::byte> content)
{
    return Make<CMemoryStream>(content);
}

std::vector<std::byte> ReadWhole(IStream& stream)
{
    std::uint64_t position = 0;
    std::uint64_t size = 0;
    Check(stream.Seek(0, StreamSeek::Current, &position));
    Check(stream.Seek(0, StreamSeek::End, &size));
    Check(stream.Seek(0, StreamSeek::Set, nullptr));
    std::vector<std::byte> content(size);
    std::uint32_t read = 0;
    Check(stream.Read(content.data(), static_cast<std::uint32_t>(size), &read));
    // After a short read, the part that was not filled is cut off.
    content.resize(read);
    Check(stream.Seek(static_cast<std::int64_t>(position), StreamSeek::Set, nullptr));
    return content;
}
}
