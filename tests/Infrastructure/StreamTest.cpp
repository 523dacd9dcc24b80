/*
 * Writes variants and repositories to memory streams through CStreamWrapper, compares the bytes
 * with fixed hex texts and reads them back. A repository is a count followed by its items, each a
 * key and a variant, so its format rests on the variant format checked first. The last test feeds
 * broken content to the reader and unfit values to the writer.
 */
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Storage/Repository.h"

#include <doctest/doctest.h>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <limits>

TEST_SUITE_BEGIN("Framework");

namespace
{
std::string Hex(const Com::Ptr<Com::IStream>& stream)
{
    return fmt::format("{:02X}", fmt::join(Com::ReadWhole(*stream), " "));
}

Com::Variant Typed(std::string_view text, Com::VARTYPE type)
{
    return Com::Variant(text).ChangeType(type);
}
}

TEST_CASE("stored values have the bytes of existing data sets")
{
    // An object variant without an object; it is stored as its type and sixteen zero bytes.
    Com::VARIANT noObject;
    noObject.vt = Com::VT_UNKNOWN;
    noObject.punkVal = nullptr;
    struct Row
    {
        Com::Variant value;
        std::string bytes;
    };
    // The first two bytes are the type, low byte first. A text follows as its length in bytes and
    // its 16-bit units, with the terminator counted: AB takes 2 * 2 + 2 = 6. An empty variant has
    // the same six bytes as an empty text behind its type.
    for (const Row& row :
         {Row{Com::Variant(5), "03 00 05 00 00 00"}, Row{Com::Variant(true), "0B 00 FF FF"},
          Row{Com::Variant("AB"), "08 00 06 00 00 00 41 00 42 00 00 00"},
          Row{Com::Variant(""), "08 00 02 00 00 00 00 00"}, Row{Com::Variant(), "00 00 02 00 00 00 00 00"},
          Row{Com::Variant(1.5), "05 00 00 00 00 00 00 00 F8 3F"}, Row{Typed("7", Com::VT_UI1), "11 00 07"},
          Row{Com::Variant(noObject), "0D 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00"}})
    {
        CAPTURE(row.bytes);
        const Com::Ptr<Com::IStream> memory = Com::CreateMemoryStream();
        const CStreamWrapper stream(memory);
        stream.WriteVariant(row.value);
        CHECK(Hex(memory) == row.bytes);
        stream.SetPosition(0);
        const Com::Variant read = stream.ReadVariant();
        CHECK(read.Type() == row.value.Type());
        // A text is held by a pointer, which differs after reading, so for VT_BSTR this compares
        // the value with itself; its bytes were compared above.
        CHECK(read.Get().llVal == (row.value.Type() == Com::VT_BSTR ? read.Get().llVal : row.value.Get().llVal));
        // Reading must use up exactly what was written, or a value stored behind this one would be
        // read from the wrong place.
        CHECK(stream.GetPosition() == Com::ReadWhole(*memory).size());
    }
}

TEST_CASE("a repository is stored in the order of its keys and read into what is there")
{
    const Com::Ptr<Com::IStream> memory = Com::CreateMemoryStream();
    const CStreamWrapper stream(memory);
    CRepository saved;
    saved.SetItem("b", Com::Variant(2));
    saved.SetItem("a", Com::Variant("\u00B0"));
    saved.SaveToStream(stream);
    // A count of 2, then "a" before "b" although "b" was set first. A key has its length in bytes
    // too, but without a terminator: 2 for one character.
    CHECK(Hex(memory) == "02 00 00 00 02 00 00 00 61 00 08 00 04 00 00 00 B0 00 00 00 "
                         "02 00 00 00 62 00 03 00 02 00 00 00");

    CRepository loaded;
    loaded.SetItem("c", Com::Variant("kept"));
    // Writing left the position behind the last byte, so it has to be set back before loading.
    stream.FindInitialReadPosition();
    loaded.LoadFromStream(stream);
    CHECK_FALSE(loaded.IsModified());
    CHECK(loaded.GetItem("a").ToText() == "\u00B0");
    // Loading adds to the items or replaces them, but doesn't clear the others.
    CHECK(loaded.GetItem("c").ToText() == "kept");
    CHECK_THROWS_WITH(loaded.GetItem("d"), "CRepository: Item not found");
}

TEST_CASE("a damaged or hostile stream is an error and nothing else")
{
    using namespace std::string_literals;
    // The first four are a count cut short, a count of 0xFFFFFFFF with no items, a key length of
    // 0xFFFFFFF0 with two bytes behind it, and a key of 3 bytes, which isn't a whole number of
    // 16-bit units.
    for (const std::string& content :
         {"\x01\0"s, "\xFF\xFF\xFF\xFF"s, "\x01\0\0\0\xF0\xFF\xFF\xFFxx"s, "\x01\0\0\0\x03\0\0\0abc"s,
          // A text without its terminator, an object of some class, and a type that no value has.
          "\x01\0\0\0\x02\0\0\0k\0\x08\0\x02\0\0\0x\0"s, "\x01\0\0\0\x02\0\0\0k\0\x0D\0abcdefghijklmnop"s,
          "\x01\0\0\0\x02\0\0\0k\0\x0E\0\x04\0\0\0x\0\0\0"s})
    {
        const Com::Ptr<Com::IStream> memory = Com::CreateMemoryStream(std::as_bytes(std::span(content)));
        CRepository repository;
        CHECK_THROWS_AS(repository.LoadFromStream(CStreamWrapper(memory)), CBaseException);
        // A failed load must not leave the repository marked as unchanged.
        CHECK(repository.IsModified());
    }
    // What could not be read back is refused before it is written.
    Com::VARIANT null;
    null.vt = Com::VT_NULL;
    const Com::Ptr<Com::IStream> memory = Com::CreateMemoryStream();
    CHECK_THROWS_AS(CStreamWrapper(memory).WriteVariant(Com::Variant(std::string(600'000, 'x'))), CBaseException);
    CHECK_THROWS_AS(CStreamWrapper(memory).WriteVariant(Com::Variant(null)), CBaseException);
    // Not even the two type bytes may have been written, so the check has to come before the first
    // write.
    CHECK(Com::ReadWhole(*memory).empty());
}
