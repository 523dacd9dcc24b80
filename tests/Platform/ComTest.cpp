/*
 * Exercises the basic COM pieces from the caller's side: errors, guids, texts, variants, streams
 * and the class registry. The cases stand alone, but error details are kept outside the objects
 * and are gone once taken. The last case loads a real shared library, follows its object count and
 * unregisters it at the end.
 */
#include "Platform/Com/ClassRegistry.h"
#include "Platform/Com/Stream.h"
#include "Platform/Com/Variant.h"

#include <array>
#include <dlfcn.h>
#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Platform");

using namespace Com;

TEST_CASE("a failure becomes an exception with its text and what the method left behind")
{
    SetErrorInfo({"no such channel", "Frame"});
    try
    {
        Check(E_POINTER);
        // FAIL throws a type of its own, so the handler for ComError below doesn't swallow it.
        FAIL("no exception");
    }
    catch (const ComError& error)
    {
        CHECK(error.Result() == E_POINTER);
        CHECK(error.Message() == "Invalid pointer");
        CHECK(error.Info() == ErrorInfo{"no such channel", "Frame"});
    }
    // Check has moved the details into the exception, so nothing is left for a later, unrelated
    // failure to pick up.
    CHECK(TakeErrorInfo() == ErrorInfo());
    // The number counts from 0x80040200: 0x212 - 0x200 = 0x12, which is 18. The next code,
    // 0x800401FF, lies one below that start and gets the general text.
    CHECK(ComError(static_cast<HRESULT>(0x80040212)).Message() == "IDispatch error #18");
    CHECK(ComError(static_cast<HRESULT>(0x800401FF)).Message() == "Unknown error 0x800401FF");
    // The arrow of an empty pointer throws before Seek can be reached.
    CHECK_THROWS_AS(Ptr<IStream>()->Seek(0, StreamSeek::Set, nullptr), ComError);
}

TEST_CASE("a guid is read in every form")
{
    // The literal takes braces and capitals, while ToString gives neither. Being constexpr, it is
    // parsed by the compiler.
    constexpr Guid guid = "{036D1484-387B-11D4-86E1-00E0987270B9}"_guid;
    CHECK(guid.ToString() == "036d1484-387b-11d4-86e1-00e0987270b9");
    CHECK(Guid::Parse(guid.ToString()) == guid);
    CHECK_FALSE(Guid::Parse("036d1484-387b-11d4-86e1-00e0987270bg"));
    const Guid made = Guid::Create();
    CHECK(made != Guid::Create());
    CHECK(Guid::Parse(made.ToString()) == made);
}

TEST_CASE("a text in an interface keeps its zeros, and none is an empty one")
{
    // The length is needed, or the text would end at the zero. The four bytes are the letter, the
    // zero and two for the degree sign in UTF-8.
    const std::string text("a\0\u00B0", 4);
    CHECK(Bstr(text).Text() == text);
    CHECK(ToText(nullptr).empty());
    CHECK(Return(nullptr, "x") == E_POINTER);
    // An empty text still comes back as an allocated BSTR, not as null, so the caller has to free
    // it.
    BSTR empty = nullptr;
    CHECK(Return(&empty, "") == S_OK);
    CHECK(empty != nullptr);
    SysFreeString(empty);
}

TEST_CASE("values change their type where the new one can hold them")
{
    const auto text = [](const char* value) { return Variant(value); };
    struct Row
    {
        Variant value;
        VARTYPE type;
        const char* expected;
    };
    // True gives -1, the value of VARIANT_TRUE. Blanks around a number are skipped, and -2.5
    // becomes -2, not -3. The largest 64-bit number must not pass through a double, which would
    // lose its last digits.
    const std::array rows = {
        Row{Variant(-5), VT_BSTR, "-5"},   Row{Variant(4294967295U), VT_BSTR, "4294967295"},
        Row{Variant(0.1), VT_BSTR, "0.1"}, Row{Variant(true), VT_BSTR, "-1"},
        Row{Variant(false), VT_BSTR, "0"}, Row{Variant(), VT_BSTR, ""},
        Row{text(""), VT_EMPTY, ""},       Row{text("3"), VT_UI1, "3"},
        Row{text(" -2.5 "), VT_I4, "-2"},  Row{text("18446744073709551615"), VT_UI8, "18446744073709551615"},
    };
    for (const Row& row : rows)
    {
        CAPTURE(row.expected);
        CHECK(row.value.ChangeType(row.type).Type() == row.type);
        CHECK(row.value.ChangeType(row.type).ToText() == row.expected);
    }

    const auto outcome = [](const Variant& value, VARTYPE type) {
        VARIANT result;
        return VariantChangeType(result, value.Get(), type);
    };
    VARIANT null;
    null.vt = VT_NULL;
    CHECK(outcome(Variant(null), VT_BSTR) == DISP_E_TYPEMISMATCH);
    // A number outside the range is an overflow, here 300 against a limit of 255, while a text
    // that is no number is a mismatch.
    CHECK(outcome(text("300"), VT_UI1) == DISP_E_OVERFLOW);
    CHECK(outcome(text("x"), VT_UI1) == DISP_E_TYPEMISMATCH);
    CHECK(outcome(Variant(-1), VT_UI4) == DISP_E_OVERFLOW);
}

TEST_CASE("a short read of a stream tells the count and is no success")
{
    const auto stream = CreateMemoryStream();
    std::uint32_t count = 0;
    CHECK(stream->Write("abc", 3, &count) == S_OK);
    // Two back from the end of three bytes is position 1, so a read of three finds only b and c.
    // The last byte of the array keeps its zero.
    CHECK(stream->Seek(-2, StreamSeek::End, nullptr) == S_OK);
    std::array<char, 3> bytes{};
    CHECK(stream->Read(bytes.data(), 3, &count) == S_FALSE);
    CHECK(count == 2);
    CHECK(bytes == std::array{'b', 'c', '\0'});
    CHECK(stream->Seek(-1, StreamSeek::Set, nullptr) == E_INVALIDARG);
    // The position is at the end after the read, so ReadWhole must start from the beginning by
    // itself to get three bytes.
    CHECK(ReadWhole(*stream).size() == 3);
}

TEST_CASE("a shared library registers itself, makes its objects by ProgID, and counts them")
{
    const std::string library = BINARY_DIR "/libTestServer.so";
    CHECK(RegisterServer(BINARY_DIR "/libNone.so") == CO_E_DLLNOTFOUND);
    CHECK(TakeErrorInfo().source == BINARY_DIR "/libNone.so");
    REQUIRE(RegisterServer(library) == S_OK);
    const auto entry = FindClass("test.server");
    REQUIRE(entry);
    CHECK(entry->server == library);
    CHECK(FindClass("Test.Server.1")->classId == entry->classId);

    // Opening a library that is loaded already gives the same module, so this function sees the
    // count that Create changes.
    void* handle = dlopen(library.c_str(), RTLD_NOW);
    const auto canUnload = reinterpret_cast<HRESULT (*)()>(dlsym(handle, "DllCanUnloadNow"));
    // An object of the host's own stays alive during the checks and must not be counted by the
    // library.
    const auto ofTheHost = CreateMemoryStream();
    CHECK(canUnload() == S_OK);
    auto object = Create<IPersistStreamInit>(entry->classId);
    CHECK(canUnload() == S_FALSE);
    Guid classId;
    CHECK(object->GetClassID(&classId) == S_OK);
    CHECK(classId == entry->classId);
    // Released before dlclose, because the object's code lies in the library.
    object.Reset();
    CHECK(canUnload() == S_OK);
    dlclose(handle);

    CHECK(UnregisterServer(library) == S_OK);
    void* result = nullptr;
    CHECK(CreateInstance(classId, IUnknown::Iid, &result) == REGDB_E_CLASSNOTREG);
}
