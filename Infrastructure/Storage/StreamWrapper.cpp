#include "Infrastructure/Storage/StreamWrapper.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"
#include "Platform/Text/Text.h"

#include <bit>
#include <vector>

static_assert(std::endian::native == std::endian::little, "numbers are stored as they lie in memory");

namespace
{
// The longest text that a variant may hold, in bytes with its terminator.
constexpr std::uint32_t longestText = 0x100000;

[[noreturn]] void ThrowStreamError(Com::HRESULT result, std::source_location location = std::source_location::current())
{
    throw CBaseException(ErrorCode::StreamError, std::to_string(result), location);
}

void Check(Com::HRESULT result, std::source_location location = std::source_location::current())
{
    if (result != Com::S_OK)
        ThrowStreamError(result, location);
}

Com::Variant Convert(const Com::Variant& value, Com::VARTYPE type)
{
    Com::Variant result;
    Check(Com::VariantChangeType(*result.Receive(), value.Get(), type));
    return result;
}

// The bytes of a value that is stored as a number; 0 for the others.
std::uint32_t NumberSize(Com::VARTYPE type)
{
    using namespace Com;
    switch (type)
    {
    case VT_I1:
    case VT_UI1:
        return 1;
    case VT_I2:
    case VT_BOOL:
    case VT_UI2:
        return 2;
    case VT_I4:
    case VT_R4:
    case VT_ERROR:
    case VT_UI4:
    case VT_INT:
    case VT_UINT:
        return 4;
    case VT_R8:
    case VT_CY:
    case VT_DATE:
    case VT_I8:
    case VT_UI8:
        return 8;
    default:
        return 0;
    }
}

bool IsObject(Com::VARTYPE type)
{
    return type == Com::VT_DISPATCH || type == Com::VT_UNKNOWN;
}
}

std::uint32_t CStreamWrapper::ReadDWORD() const
{
    std::uint32_t value = 0;
    Read(&value, sizeof(value));
    return value;
}

void CStreamWrapper::WriteDWORD(std::uint32_t value) const
{
    Write(&value, sizeof(value));
}

std::string CStreamWrapper::ReadString() const
{
    return Text::ToUtf8(ReadText(ReadDWORD()));
}

void CStreamWrapper::WriteString(std::string_view text) const
{
    const std::u16string units = Text::ToUtf16(text);
    const auto bytes = static_cast<std::uint32_t>(2 * units.size());
    WriteDWORD(bytes);
    Write(units.data(), bytes);
}

Com::Variant CStreamWrapper::ReadVariant() const
{
    Com::VARIANT value;
    Read(&value.vt, sizeof(value.vt));
    if (const std::uint32_t size = NumberSize(value.vt))
    {
        Read(&value.llVal, size);
        return Com::Variant(value);
    }
    if (IsObject(value.vt))
    {
        Com::Guid classId;
        Read(&classId, sizeof(classId));
        if (!classId.IsNull())
            ThrowStreamError(Com::E_NOINTERFACE);
        value.punkVal = nullptr;
        return Com::Variant(value);
    }
    const std::uint32_t bytes = ReadDWORD();
    if (bytes > longestText)
        ThrowStreamError(Com::E_INVALIDARG);
    std::u16string text = ReadText(bytes);
    if (!text.empty() && text.back() != 0)
        ThrowStreamError(Com::E_UNEXPECTED);
    if (!text.empty())
        text.pop_back();
    // What has no form as text, such as an empty value, was written as an empty one.
    if (value.vt == Com::VT_EMPTY || value.vt == Com::VT_NULL)
        return Com::Variant(value);
    return Convert(Com::Variant(Text::ToUtf8(text)), value.vt);
}

void CStreamWrapper::WriteVariant(const Com::Variant& value) const
{
    const Com::VARTYPE type = value.Type();
    const Com::VARIANT& content = value.Get();
    if (const std::uint32_t size = NumberSize(type))
    {
        Write(&type, sizeof(type));
        Write(&content.llVal, size);
        return;
    }
    if (IsObject(type))
    {
        if (content.punkVal)
            ThrowStreamError(Com::E_NOINTERFACE);
        const Com::Guid none;
        Write(&type, sizeof(type));
        Write(&none, sizeof(none));
        return;
    }
    const std::u16string text = Text::ToUtf16(Convert(value, Com::VT_BSTR).ToText());
    const auto bytes = static_cast<std::uint32_t>(2 * text.size() + 2);
    if (bytes > longestText)
        ThrowStreamError(Com::E_INVALIDARG);
    Write(&type, sizeof(type));
    WriteDWORD(bytes);
    Write(text.c_str(), bytes);
}

void CStreamWrapper::SetPosition(std::uint64_t position) const
{
    Seek(static_cast<std::int64_t>(position), Com::StreamSeek::Set);
}

void CStreamWrapper::FindInitialReadPosition() const
{
    const std::uint64_t position = GetPosition();
    if (position == 0)
        return;
    const auto warn = [](std::string_view message) {
        GetLogger().Log(LogLevel::Warning, {}, FormatSourceLocation(std::source_location::current()), message);
    };
    warn("Stream pointer is not 0!");
    const bool isAtEnd = position == Seek(0, Com::StreamSeek::End);
    if (isAtEnd)
        warn("Stream pointer was at the end of the stream. Set pointer to 0!");
    SetPosition(isAtEnd ? 0 : position);
}

std::uint64_t CStreamWrapper::Seek(std::int64_t offset, Com::StreamSeek origin) const
{
    if (!m_stream)
        throw CBaseException(ErrorCode::NotInitialized);
    std::uint64_t position = 0;
    Check(m_stream->Seek(offset, origin, &position));
    return position;
}

void CStreamWrapper::Read(void* bytes, std::uint32_t count) const
{
    if (!m_stream)
        throw CBaseException(ErrorCode::NotInitialized);
    std::uint32_t read = 0;
    Check(m_stream->Read(bytes, count, &read));
    if (read != count)
        ThrowStreamError(Com::S_FALSE);
}

void CStreamWrapper::Write(const void* bytes, std::uint32_t count) const
{
    if (!m_stream)
        throw CBaseException(ErrorCode::NotInitialized);
    std::uint32_t written = 0;
    Check(m_stream->Write(bytes, count, &written));
    if (written != count)
        ThrowStreamError(Com::S_FALSE);
}

std::u16string CStreamWrapper::ReadText(std::uint32_t bytes) const
{
    const std::uint64_t position = GetPosition();
    const std::uint64_t left = Seek(0, Com::StreamSeek::End) - position;
    SetPosition(position);
    if (bytes % 2 != 0 || bytes > left)
        ThrowStreamError(Com::S_FALSE);
    std::u16string text(bytes / 2, u'\0');
    Read(text.data(), bytes);
    return text;
}

std::uint32_t CopyStream(const Com::Ptr<Com::IStream>& source, const Com::Ptr<Com::IStream>& target,
                         std::uint32_t bytes)
{
    std::vector<std::byte> buffer(bytes);
    std::uint32_t read = 0;
    std::uint32_t written = 0;
    if (const Com::HRESULT result = source->Read(buffer.data(), bytes, &read); Com::Failed(result))
        ThrowStreamError(result);
    Check(target->Write(buffer.data(), read, &written));
    return written;
}
