#pragma once

#include "Platform/Com/Unknown.h"

#include <cstddef>
#include <span>
#include <vector>

namespace Com
{
enum class StreamSeek : std::uint32_t
{
    Set = 0,
    Current = 1,
    End = 2
};

struct IStream : IUnknown
{
    static constexpr Guid Iid = "{0000000C-0000-0000-C000-000000000046}"_guid;

    // S_OK only when all bytes were read; a short read answers S_FALSE and tells the count.
    virtual HRESULT Read(void* bytes, std::uint32_t count, std::uint32_t* read) = 0;
    virtual HRESULT Write(const void* bytes, std::uint32_t count, std::uint32_t* written) = 0;
    virtual HRESULT Seek(std::int64_t offset, StreamSeek origin, std::uint64_t* position) = 0;
};

// A stream on memory of its own that grows as needed.
Ptr<IStream> CreateMemoryStream(std::span<const std::byte> content = {});

// Everything from the beginning of a stream to its end; the position is kept.
std::vector<std::byte> ReadWhole(IStream& stream);

struct IPersistStreamInit : IUnknown
{
    static constexpr Guid Iid = "{7FD52380-4E07-101B-AE2D-08002B2EC713}"_guid;

    virtual HRESULT GetClassID(Guid* classId) = 0;
    virtual HRESULT IsDirty() = 0;
    virtual HRESULT Load(IStream* stream) = 0;
    virtual HRESULT Save(IStream* stream, bool clearDirty) = 0;
    virtual HRESULT GetSizeMax(std::uint64_t* size) = 0;
    virtual HRESULT InitNew() = 0;
};
}
