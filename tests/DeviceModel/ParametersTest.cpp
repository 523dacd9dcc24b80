/*
 * Exercises parameters without a device: their bytes, texts and numbers, the edits collected on
 * them, and the store that lays them out in one buffer. Most cases use a fixture that joins a
 * store, a factory and the descriptions. Text entered by a user goes through
 * SetFromEngineeringValue, which answers a refusal with false and a message key, while typed
 * setters and buffers throw. Raw bytes play the part of data read from the device and are not
 * counted as edits. Two logs turn callbacks into lines of text, so that their order and number can
 * be compared as lists.
 */
#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Context/IDeviceModelHost.h"
#include "DeviceModel/Context/ParameterStores.h"
#include "DeviceModel/Parameters/ParameterFactory.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <deque>

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
using Bytes = std::vector<std::uint8_t>;

// Writes each notification as target, event number and payload, for example "UI 100 1".
struct NotificationLog : IParameterNotificationSink
{
    std::vector<std::string> lines;

    void NotifyByFunctionId(const std::string& functionId, Fdt::Notification event, const std::string& payload) override
    {
        lines.push_back(fmt::format("{} {} {}", functionId, static_cast<std::int32_t>(event), payload));
    }
};

// Tells a user's edit from a value that was read: the first callback logs "edited", the second
// "read".
struct ObserverLog : IParameterObserver
{
    std::vector<std::string> lines;

    void OnParameterEvaluated(std::uint32_t id, std::int32_t context) override
    {
        lines.push_back(fmt::format("edited {} in {}", id, context));
    }
    void OnParameterValueSet(std::uint32_t id, std::int32_t context) override
    {
        lines.push_back(fmt::format("read {} in {}", id, context));
    }
};

// The order of the members matters: the store is built on services and the factory on the store,
// and destruction runs the other way round.
struct Parameters
{
    CCommonServices services;
    // A deque keeps references to its elements valid when rows are added at the end; a vector
    // could move them.
    std::deque<ParameterDescription> rows;
    CVirtualMemory store{services, "Test", CVirtualMemory::Mirrors::DataSet};
    CParameterFactory factory{store};

    CPrimitiveParameter& Create(const ParameterDescription& row) { return factory.Create(rows.emplace_back(row)); }
};

// Returns a copy, so that later writes to the parameter do not change what a test has kept for
// comparison.
Bytes Working(const CPrimitiveParameter& parameter)
{
    const auto bytes = parameter.GetValueWrapper().GetWorkingData();
    return {bytes.begin(), bytes.end()};
}

// Texts that begin with "_#_" are completed with the parameter's name and the value, so 7 in a
// parameter called "wire" gives "wire_7_EnumDescr". The values differ in width: 200 fits into one
// byte, while 0xFFFFFE needs three.
constexpr EnumEntry colours[]{{1, "red"}, {7, "_#_EnumDescr", "_#_EnumHelp"}, {200, "blue"}, {0xFFFFFE, "_#_far"}};
}

TEST_CASE("a value of every type goes from bytes to text and back")
{
    // Each row is used in both directions: bytes must give text, and text must give the same
    // bytes.
    struct Case
    {
        ParameterDescription row;
        Bytes bytes;
        std::string text;
    };
    // Numbers lie with the lowest byte first: 0x34, 0x12 is 0x1234, or 4660. Scaling multiplies
    // the stored number, so 0x3E80 is 16000 and 16000 * 3.125e-05 = 0.5. Packed ASCII puts four
    // characters of six bits into three bytes: 0x04, 0x20, 0xE0 is 1, 2, 3, 32, or "ABC" and a
    // space, and trailing spaces are dropped. A date is day, month and years since 1900, so 124
    // means 2024. A bit string starts with the highest bit of its first byte.
    const std::vector<Case> cases{
        {{.type = DataType::UInt8}, {0xFE}, "254"},
        {{.type = DataType::UInt16}, {0x34, 0x12}, "4660"},
        {{.type = DataType::UInt24}, {0xFF, 0xFF, 0xFF}, "16777215"},
        {{.type = DataType::UInt32}, {0xFE, 0xFF, 0xFF, 0xFF}, "4294967294"},
        {{.type = DataType::UInt32, .scaling = 3.125e-05}, {0x80, 0x3E, 0, 0}, "0.5"},
        {{.type = DataType::UInt32, .scaling = 3.125e-05}, {0xFF, 0xFF, 0xFF, 0xFF}, "134217.72796875"},
        {{.type = DataType::Int8}, {0x80}, "-128"},
        {{.type = DataType::Int16}, {0xFE, 0xFF}, "-2"},
        {{.type = DataType::Int24}, {0x00, 0x00, 0x80}, "-8388608"},
        {{.type = DataType::Int32}, {0x00, 0x00, 0x00, 0x80}, "-2147483648"},
        {{.type = DataType::Index8}, {0xF4}, "244"},
        {{.type = DataType::Index16}, {0x01, 0x01}, "257"},
        {{.type = DataType::Index24}, {0x01, 0, 0x01}, "65537"},
        {{.type = DataType::Index32}, {0x01, 0, 0, 0x80}, "2147483649"},
        {{.type = DataType::Float}, {0, 0, 0x48, 0xC1}, "-12.50"},
        {{.type = DataType::Double, .displayFormat = "%.4f"}, {0, 0, 0, 0, 0, 0, 0xB1, 0x3F}, "0.0664"},
        {{.type = DataType::Enum8, .entries = colours}, {200}, "200"},
        {{.type = DataType::Enum16, .entries = colours}, {200, 0}, "200"},
        {{.type = DataType::Enum24, .entries = colours}, {0xFE, 0xFF, 0xFF}, "16777214"},
        {{.type = DataType::Enum32, .entries = colours}, {7, 0, 0, 0}, "7"},
        {{.type = DataType::BitEnum8}, {0x85}, "133"},
        {{.type = DataType::BitEnum16}, {0, 0x80}, "32768"},
        {{.type = DataType::BitEnum24}, {1, 0, 0x80}, "8388609"},
        {{.type = DataType::BitEnum32}, {1, 0, 0, 0x80}, "2147483649"},
        {{.type = DataType::PackedAscii, .length = 8}, {0x04, 0x20, 0xE0, 0x82, 0x08, 0x20}, "ABC"},
        {{.type = DataType::Ascii, .length = 4}, {0x61, 0xFC, 0, 0}, "a\u00FC"},
        {{.type = DataType::BitString, .length = 16}, {0x81, 0x0F}, "1000000100001111"},
        {{.type = DataType::OctetString, .length = 2}, {0x0A, 0x1B}, "0A1B"},
        {{.type = DataType::Date}, {29, 2, 124}, "2024-02-29"},
        {{.type = DataType::Date}, {31, 2, 123}, "2023-02-31"},
    };
    for (const Case& test : cases)
    {
        // Prints the type's number when a check fails, as the loop would not show which row it
        // was.
        CAPTURE(static_cast<int>(test.row.type));
        Parameters parameters;
        CPrimitiveParameter& parameter = parameters.Create(test.row);
        const Bytes initial = Working(parameter);

        parameter.SetRawValue(test.bytes);
        CHECK(parameter.GetEngineeringValue() == test.text);

        // The starting bytes are put back first; otherwise an entry that wrote nothing would still
        // pass the comparison below.
        parameter.SetRawValue(initial);
        std::string message;
        CHECK(parameter.SetFromEngineeringValue(test.text, message));
        CHECK(message.empty());
        // The double is 0.06640625 but is shown with four decimals as 0.0664, so its text cannot
        // bring back the same bytes.
        if (test.row.type != DataType::Double)
            CHECK(Working(parameter) == test.bytes);
    }
}

TEST_CASE("a refused entry says why and changes nothing")
{
    static constexpr NumericRange percent[]{{0, 100}};
    struct Case
    {
        ParameterDescription row;
        std::string text;
        std::string reason;
    };
    const std::string notANumber = "EDMERROR_INVALID_NUMBER_FORMAT";
    const std::string outOfRange = "EDMERROR_ENGINEERING_VALUE_OUT_OF_RANGE";
    const std::string tooLong = "EDMERROR_ENGINEERING_VALUE_STRING_LENGTH_EXCEEDED";
    const std::string badDate = "DATEPARAMETER_INVALID_DATE_FORMAT";
    const std::vector<Case> cases{
        {{.type = DataType::UInt8}, "", notANumber},
        {{.type = DataType::UInt8}, "1.5x", notANumber},
        {{.type = DataType::Float}, "nan", notANumber},
        {{.type = DataType::UInt8}, "300", outOfRange},
        {{.type = DataType::UInt8}, "255.5", outOfRange},
        {{.type = DataType::UInt16}, "-1", outOfRange},
        {{.type = DataType::UInt24}, "16777216", outOfRange},
        {{.type = DataType::Int16}, "1e12", outOfRange},
        {{.type = DataType::Int24}, "-8388609", outOfRange},
        {{.type = DataType::Index8}, "256", outOfRange},
        {{.type = DataType::Float}, "1e39", outOfRange},
        {{.type = DataType::UInt8, .ranges = percent}, "101", outOfRange},
        {{.type = DataType::UInt8, .ranges = percent}, "100.4", outOfRange},
        {{.type = DataType::Enum8, .entries = colours}, "", "ENUMPARAMETER_EMPTY_STRING"},
        {{.type = DataType::Enum8, .entries = colours}, "256", "ENUMPARAMETER_INVALID_VALUE"},
        {{.type = DataType::Enum32, .entries = colours}, "-1", "ENUMPARAMETER_INVALID_VALUE"},
        {{.type = DataType::Enum8, .entries = colours}, "8", "ENUMPARAMETER_VALUE_NOT_DEFINED"},
        {{.type = DataType::BitEnum8}, "0x05", "ENUMPARAMETER_INVALID_VALUE"},
        {{.type = DataType::PackedAscii, .length = 8}, "NINECHARS", tooLong},
        {{.type = DataType::PackedAscii, .length = 8}, "a{", "EDMERROR_INVALID_PACKED_ASCII_STRING"},
        {{.type = DataType::Ascii, .length = 4}, "\u0131", "EDMERROR_INVALID_ASCII_STRING"},
        {{.type = DataType::Ascii, .length = 4}, "\u00FF", "EDMERROR_INVALID_ASCII_STRING"},
        {{.type = DataType::Ascii, .length = 4}, "AB\n", "EDMERROR_INVISIBLE_CHARACTERS"},
        {{.type = DataType::BitString, .length = 8}, "1000000", tooLong},
        {{.type = DataType::BitString, .length = 8}, "1000000\u0131", "EDMERROR_INVALID_BIT_STRING_FORMAT"},
        {{.type = DataType::OctetString, .length = 2}, "0A1", tooLong},
        {{.type = DataType::OctetString, .length = 2}, "0G00", "FF_OCTET_PARAMETER_INVALID_FORMAT"},
        {{.type = DataType::Date}, "2023-13-05", badDate},
        {{.type = DataType::Date}, "1899-01-01", badDate},
        {{.type = DataType::Date}, "2023-05", badDate},
        {{.type = DataType::Date}, "2023-05-123", badDate},
    };
    for (const Case& test : cases)
    {
        CAPTURE(test.text);
        Parameters parameters;
        CPrimitiveParameter& parameter = parameters.Create(test.row);
        // Fills the value with 3 in each byte, so that a refusal which reset it to its starting
        // value would be noticed. The size has to match the type, since raw data of another length
        // throws.
        parameter.SetRawValue(Bytes(parameter.GetValueWrapper().GetSize(), 3));
        const Bytes before = Working(parameter);

        std::string message;
        CHECK_FALSE(parameter.SetFromEngineeringValue(test.text, message));
        // Searches for the key only, so the message may hold more than that.
        CHECK(message.find(test.reason) != std::string::npos);
        CHECK(Working(parameter) == before);
    }
}

TEST_CASE("a typed setter refuses what the type cannot hold")
{
    Parameters parameters;
    CValueWrapper& value = parameters.Create({.type = DataType::UInt8}).GetValueWrapper();
    value.SetUInt8(5);

    // Neither -1 nor 256 fits into an unsigned byte, and the 5 set before has to survive both
    // attempts.
    CHECK_THROWS(value.SetInt8(-1));
    CHECK_THROWS(value.SetUInt32(256));
    CHECK(value.GetUInt32() == 5);
    // Getters go by type, not by the current value: 5 would fit into a signed byte, yet the call
    // throws because an unsigned byte can hold more than that type.
    CHECK_THROWS(value.GetInt8());
    CHECK_THROWS(value.GetFloat());
    CHECK_THROWS(value.SetRawData(Bytes{1, 2}));
}

TEST_CASE("the entry's refusal counts until a good value comes or the edits end")
{
    Parameters parameters;
    CPrimitiveParameter& parameter = parameters.Create({.type = DataType::UInt8});
    std::string message;
    // Asks about the parameter as a whole, so it is false after a refused entry even though the
    // value underneath is still a good one.
    const auto isValid = [&] { return parameter.ValidateValue(message); };
    const auto refuse = [&] { CHECK_FALSE(parameter.SetFromEngineeringValue("x", message)); };

    refuse();
    CHECK_FALSE(isValid());
    parameter.SetFromEngineeringValue("5", message);
    CHECK(isValid());

    refuse();
    // A value from the device replaces the failed entry as well, not only a better text from the
    // user.
    parameter.SetRawValue(Bytes{6});
    CHECK(isValid());

    refuse();
    // The value is already 6, so this write changes no byte and still ends the refusal.
    parameter.GetValueWrapper().SetUInt8(6);
    CHECK(isValid());

    parameters.store.BeginEdit();
    refuse();
    // Cancelling is enough to forget the refusal, without a new value being set.
    parameters.store.CancelEdit();
    CHECK(isValid());
}

TEST_CASE("what a device says in place of a number is shown")
{
    struct Case
    {
        float value;
        std::string text;
    };
    // NaN and the infinities are shown as signs instead of going through the display format, and
    // they never count as valid.
    for (const Case& test : {Case{NAN, "-/-"}, Case{INFINITY, ">>>"}, Case{-INFINITY, "<<<"}})
    {
        Parameters parameters;
        CPrimitiveParameter& parameter = parameters.Create({.type = DataType::Float, .displayFormat = "%.2f"});
        // The typed setter takes these values, whereas the text "nan" is refused as an entry.
        parameter.GetValueWrapper().SetFloat(test.value);

        std::string message;
        CHECK(parameter.GetEngineeringValue() == test.text);
        CHECK_FALSE(parameter.ValidateValue(message));
        CHECK(message.find("OUT_OF_RANGE") != std::string::npos);
    }
}

TEST_CASE("numbers follow their display format")
{
    struct Case
    {
        ParameterDescription row;
        double value;
        std::string text;
    };
    // The value column holds the stored number: 1234 with scaling 0.1 is shown as 123.4. Integer
    // formats work on floats too, by cutting off the fraction: 3.9 with "%8u" becomes 3, filled up
    // to eight characters. Without a format a float has two decimals, a tiny negative number loses
    // its minus sign, and a large one such as 2e9 changes to exponent form.
    const std::vector<Case> cases{
        {{.type = DataType::UInt8, .displayFormat = "%.2f"}, 7, "7.00"},
        {{.type = DataType::UInt16, .displayFormat = "%.1f", .scaling = 0.1}, 1234, "123.4"},
        {{.type = DataType::UInt8, .displayFormat = "%04x"}, 255, "00ff"},
        {{.type = DataType::Float, .displayFormat = "%8u"}, 3.9, "       3"},
        {{.type = DataType::Float}, -0.004, "0.00"},
        {{.type = DataType::Float}, 2e9, "2E+09"},
    };
    for (const Case& test : cases)
    {
        Parameters parameters;
        CPrimitiveParameter& parameter = parameters.Create(test.row);
        // Each kind of type needs its own setter; the cast to an integer is exact here, because
        // the integer rows hold whole numbers.
        if (IsFloatingPoint(test.row.type))
            parameter.GetValueWrapper().SetDouble(test.value);
        else
            parameter.GetValueWrapper().SetInteger(static_cast<std::int64_t>(test.value));
        CHECK(parameter.GetEngineeringValue() == test.text);
    }
}

TEST_CASE("a value may lie in any of its ranges, and the first one is shown")
{
    static constexpr NumericRange ranges[]{{0, 10}, {20, 30}};
    // Leaves the maximum open, so the type's own limit, 65535 for UInt16, takes its place.
    static constexpr NumericRange fromFive[]{{.minimum = 5}};
    static constexpr NumericRange full[]{{-8388608, 8388607}};
    Parameters parameters;
    // The cast to a reference throws std::bad_cast if the factory made another kind of parameter,
    // so a wrong type ends the test at once.
    const auto create = [&](const ParameterDescription& row) -> CNumericParameter& {
        return dynamic_cast<CNumericParameter&>(parameters.Create(row));
    };

    const CNumericParameter& two = create({.id = 1, .type = DataType::Float, .ranges = ranges, .scaling = 2});
    // Limits have a small tolerance: 10.000005 passes for 10 and 19.99999 for 20, while 15 lies in
    // the gap between the ranges. The numbers here are stored ones, before scaling.
    CHECK(two.IsInRange(10.000005));
    CHECK(two.IsInRange(19.99999));
    CHECK_FALSE(two.IsInRange(15));
    CHECK_FALSE(two.IsInRange(NAN));
    // The limits are shown scaled: the first range, 0 to 10, times 2 gives 0.00 and 20.00. The
    // second range does not appear.
    CHECK(two.GetMinimumText() == "0.00");
    CHECK(two.GetMaximumText() == "20.00");

    // A default outside the range is kept.
    const CNumericParameter& open = create({.id = 2, .type = DataType::UInt16, .ranges = fromFive, .defaultValue = 1});
    CHECK(open.GetEngineeringValue() == "1");
    CHECK(open.GetMinimumText() == "5");
    CHECK(open.GetMaximumText() == "65535");

    // A range counts as full when it equals the limits of the type, here those of a signed 24-bit
    // number, or when none is given, as for id 4 below.
    CHECK(create({.id = 3, .type = DataType::Int24, .ranges = full}).IsFullTypeRange());
    CHECK_FALSE(two.IsFullTypeRange());
    CHECK(create({.id = 4, .type = DataType::Index8}).IsFullTypeRange());
}

TEST_CASE("an entry for which a converter has no number is refused")
{
    // The way back has no answer for negative input: sqrt(-4) is NaN, while an entry of 9 is
    // stored as 3.
    static constexpr ValueConverter squares{.toEngineering = [](double stored) { return stored * stored; },
                                            .toStored = [](double shown) { return std::sqrt(shown); }};
    // Both kinds are tried because a float could store NaN and an integer could not.
    for (const DataType type : {DataType::UInt8, DataType::Float})
    {
        Parameters parameters;
        CPrimitiveParameter& parameter = parameters.Create({.type = type, .converter = &squares});
        std::string message;
        CHECK(parameter.SetFromEngineeringValue("9", message));
        CHECK_FALSE(parameter.SetFromEngineeringValue("-4", message));
        // Still 3 from the good entry, so the refused one wrote nothing.
        CHECK(parameter.GetValueWrapper().GetDouble() == 3);
    }
}

TEST_CASE("an enumeration names its values by keys")
{
    Parameters parameters;
    auto& colour = dynamic_cast<CEnumParameter&>(
        parameters.Create({.name = "wire", .type = DataType::Enum8, .label = "_Label", .entries = colours}));
    // A label that starts with an underscore is put behind the parameter's name.
    CHECK(colour.GetLabel() == "wire_Label");
    CHECK(colour.GetCurrentValueDescription() == "red");

    std::string message;
    // The entry is read as a number, so leading zeros do not matter and "007" selects 7, the
    // second in the list.
    CHECK(colour.SetFromEngineeringValue("007", message));
    CHECK(colour.GetCurrentValueDescription() == "wire_7_EnumDescr");
    CHECK(colour.GetCurrentValueHelp() == "wire_7_EnumHelp");
    CHECK(colour.GetCurrentValueIndex() == 1);

    static constexpr EnumEntry others[]{{3, "green"}};
    // Replacing the list leaves the value alone: 7 stays although only 3 is listed now.
    colour.SetPossibleValues(others);
    CHECK(colour.GetEngineeringValue() == "7");
    CHECK(colour.GetCurrentValueDescription() == "UNKNOWN_VALUE");
    // Index 0 is also that of the first entry, so it does not tell by itself that the value is
    // unknown.
    CHECK(colour.GetCurrentValueIndex() == 0);
}

TEST_CASE("the unit is a constant, or what another parameter says")
{
    Parameters parameters;
    CPrimitiveParameter& unit = parameters.Create({.id = 1, .type = DataType::Enum16, .entries = colours});
    CPrimitiveParameter& value = parameters.Create({.id = 2, .type = DataType::Float});
    CPrimitiveParameter& fixed = parameters.Create({.id = 3, .name = "i", .type = DataType::Float, .unit = "_Unit"});
    CHECK(value.GetUnitText().empty());

    value.SetUnitParameter(&unit);
    fixed.SetUnitParameter(&unit);
    // The text comes from the current entry of the unit parameter, here 1 for "red", with "##" in
    // front.
    CHECK(value.GetUnitText() == "##red");
    // A constant unit wins over a unit parameter that is set as well.
    CHECK(fixed.GetUnitText() == "##i_Unit");
}

TEST_CASE("an edit session collects edits until they are applied or cancelled, and observers hear of each")
{
    Parameters parameters;
    CVirtualMemory& store = parameters.store;
    CParameters stores;
    // REQUIRE ends the case here if joining fails, as the rest depends on it. The 1 comes back as
    // the context in the observer's lines.
    REQUIRE(store.JoinDataSets(stores, 1));
    CPrimitiveParameter& first = parameters.Create({.id = 10, .type = DataType::UInt16});
    CPrimitiveParameter& second = parameters.Create({.id = 11, .type = DataType::UInt8});
    ObserverLog observer;
    first.AddParameterObserver(observer);
    second.AddParameterObserver(observer);
    std::string message;
    // With nothing edited there is nothing to apply or cancel, and both say so with false.
    CHECK_FALSE(store.ApplyEdit());
    CHECK_FALSE(store.CancelEdit());

    store.BeginEdit();
    first.SetFromEngineeringValue("5", message);
    // The same value again is no change, so the observer hears of one edit, not two.
    first.SetFromEngineeringValue("5", message);
    // Raw bytes are reported as read and stay out of the list of modified parameters.
    second.SetRawValue(Bytes{9});
    CHECK(observer.lines == std::vector<std::string>{"edited 10 in 1", "read 11 in 1"});
    CHECK(store.GetModifiedParameterIds() == std::vector<std::uint32_t>{10});
    // The raw value stays 0 while the edit is pending: the entry has reached the working data but
    // not the stored data.
    CHECK(first.GetRawValue()[0] == 0);

    CHECK(store.CancelEdit());
    CHECK(first.GetEngineeringValue() == "0");
    // Cancelling takes back edits only; the 9 came in as raw data and remains.
    CHECK(second.GetEngineeringValue() == "9");
    CHECK_FALSE(store.IsDataSetModified());

    // No BeginEdit precedes this entry, and ApplyEdit still finds it pending and moves it to the
    // stored data.
    first.SetFromEngineeringValue("6", message);
    CHECK(store.ApplyEdit());
    CHECK(first.GetRawValue()[0] == 6);
    CHECK(store.IsDataSetModified());
    // The edit was used up by the first call, so a second one finds nothing.
    CHECK_FALSE(store.ApplyEdit());
}

TEST_CASE("a value from the device reaches updaters, dependents and user interfaces")
{
    Parameters parameters;
    CVirtualMemory& store = parameters.store;
    NotificationLog notifications;
    store.SetNotificationSink(&notifications);
    store.AddNotificationTarget("UI");
    CPrimitiveParameter& driver = parameters.Create({.id = 1, .type = DataType::UInt8});
    CPrimitiveParameter& dependent = parameters.Create({.id = 2, .type = DataType::UInt8});
    // Depends on the driver like the other one but is not transmittable, which decides below
    // whether it loses its validity.
    CPrimitiveParameter& local = parameters.Create({.id = 3, .type = DataType::UInt8, .transmittable = false});
    driver.AddDependentParameter(dependent);
    driver.AddDependentParameter(local);
    // Copies the driver's value into parameter 3, which is how that one comes to show 4 without
    // being set from outside.
    driver.AddUpdater([](CVirtualMemory& memory) {
        const std::uint8_t value = memory.GetPrimitiveParameter(1).GetValueWrapper().GetUInt8();
        memory.GetPrimitiveParameter(3).GetValueWrapper().SetUInt8(value);
    });
    // Empties the log while reading it, so each check sees only what came since the last one.
    const auto takeNotifications = [&] { return std::exchange(notifications.lines, {}); };
    using Lines = std::vector<std::string>;

    store.SetParameterValue(1, Bytes{4});
    CHECK(local.GetEngineeringValue() == "4");
    // A changed value gives event 130 for the driver, then event 100 for it and for both
    // dependents.
    CHECK(takeNotifications() == Lines{"UI 130 1", "UI 100 1", "UI 100 2", "UI 100 3"});
    store.SetParameterValue(1, Bytes{4});
    // The same bytes again announce the driver alone, as its dependents have nothing new to show.
    CHECK(takeNotifications() == Lines{"UI 100 1"});
    CHECK_THROWS(store.SetParameterValue(1, Bytes{4, 4}));

    // A value set on this side makes the dependent invalid until it is read again, but not the
    // parameter that is never transmitted.
    driver.GetValueWrapper().SetUInt8(5);
    CHECK(takeNotifications() == Lines{"UI 130 1"});
    CHECK_FALSE(dependent.IsValueValid());
    CHECK(local.IsValueValid());

    // Attributes are announced only where that was asked for.
    static constexpr ParameterDescription hidden{.id = 2, .type = DataType::UInt8, .visible = false};
    dependent.SetDescription(hidden);
    CHECK(takeNotifications().empty());
    dependent.SetNotifyChanges(true);
    dependent.SetDescription(hidden);
    CHECK(takeNotifications() == Lines{"UI 110 2"});
}

TEST_CASE("references lead through arrays and collections")
{
    // The groups form a small graph. Collection 100 has parameter 1 under 32; array 200 has
    // parameter 2 under 0 and collection 100 under 2; collection 300 leads through 98 to array
    // 200, and through 99 to id 77, which is never created.
    static constexpr GroupMember members[]{{.selector = 32, .parameterId = 1}};
    static constexpr GroupMember elements[]{{.selector = 0, .parameterId = 2}, {.selector = 2, .parameterId = 100}};
    // The path needs static storage, because a constexpr object that refers to it may not point to
    // a local one.
    static constexpr CReferenceStep selected[]{ValueOf(3)};
    static constexpr GroupMember indirect[]{{.selector = 98, .parameterId = 200, .path = selected},
                                            {.selector = 99, .parameterId = 77}};
    static constexpr GroupDescription collection{.id = 100, .name = "dv", .members = members};
    static constexpr GroupDescription array{.id = 200, .name = "variables", .members = elements};
    static constexpr GroupDescription primary{.id = 300, .name = "primary", .members = indirect};

    Parameters parameters;
    const CVirtualMemory& store = parameters.store;
    CPrimitiveParameter& target = parameters.Create({.id = 1, .type = DataType::UInt8});
    parameters.Create({.id = 2, .type = DataType::UInt8});
    CPrimitiveParameter& index = parameters.Create({.id = 3, .type = DataType::Float});
    parameters.factory.CreateStandardCollection(collection);
    parameters.factory.CreateHARTIndexArray(array);
    parameters.factory.CreateStandardCollection(primary);
    // A selector taken from a value is cut to a whole number, so 2.9 selects element 2 and not 3.
    index.GetValueWrapper().SetFloat(2.9F);

    const CReferenceStep throughArray[]{ValueOf(3), 32};
    const CReferenceStep throughMember[]{98, 32, 5};
    // Parameter 3 gives 2, element 2 of array 200 is collection 100, and its member 32 is
    // parameter 1.
    CHECK(ResolveParameterReference(store, 200, throughArray) == &target);
    // Member 98 brings its own path, which picks element 2 of array 200, and 32 then leads to
    // parameter 1. The last step, 5, is left over once a parameter is reached.
    CHECK(ResolveParameterReference(store, 300, throughMember) == &target);
    CHECK(ResolveParameterReference(store, 1, throughArray) == &target);
    // An unknown starting id gives null, whereas a reference that breaks off further on throws.
    CHECK(ResolveParameterReference(store, 55, throughArray) == nullptr);

    const CReferenceStep lostMember[]{99};
    const CReferenceStep lostSelector[]{ValueOf(66)};
    CHECK_THROWS(ResolveParameterReference(store, 300, lostMember));
    CHECK_THROWS(ResolveParameterReference(store, 200, lostSelector));
    // NaN cannot select an element, so the path that worked above now throws.
    index.GetValueWrapper().SetFloat(NAN);
    CHECK_THROWS(ResolveParameterReference(store, 200, throughArray));

    static constexpr GroupMember twice[]{{.selector = 1}, {.selector = 1}};
    // Two elements under one selector would make references ambiguous. The failed array leaves no
    // entry behind for its id.
    CHECK_THROWS(parameters.factory.CreateHARTIndexArray({.id = 400, .members = twice}));
    CHECK_FALSE(store.HasParameter(400));
}

TEST_CASE("stores of one table have one layout")
{
    Parameters online;
    Parameters offline;
    for (Parameters* parameters : {&online, &offline})
    {
        parameters->Create({.id = 9, .type = DataType::UInt8});
        parameters->Create({.id = 4, .type = DataType::Float, .handling = Handling::WriteOnly});
        parameters->Create({.id = 0xFFFFFFFF, .type = DataType::Double});
    }
    // The values lie one after the other without gaps: 1 + 4 + 8 = 13 bytes.
    CHECK(online.store.GetStoredBuffer().GetSize() == 13);
    // Ids come in the order of creation, not sorted; the readable ones leave out the write-only
    // parameter 4.
    CHECK(online.store.GetAllParameterIds() == std::vector<std::uint32_t>{9, 4, 0xFFFFFFFF});
    CHECK(online.store.GetReadableParameterIds() == std::vector<std::uint32_t>{9, 0xFFFFFFFF});

    offline.store.GetPrimitiveParameter(4).GetValueWrapper().SetFloat(1.5F);
    CHECK(online.store.GetDifferingParameterIds(offline.store) == std::vector<std::uint32_t>{4});
    // Copies the whole buffer at once, which works only because both stores created the same
    // parameters in the same order.
    online.store.SetValues(offline.store.GetWorkingBuffer());
    CHECK(online.store.GetPrimitiveParameter(4).GetEngineeringValue() == "1.50");

    CBinaryBuffer tooShort;
    // One byte less than the layout needs, so the buffer is refused as a whole and the values
    // copied before stay.
    tooShort.AppendZeros(12);
    CHECK_THROWS(online.store.SetValues(tooShort));
    CHECK(online.store.GetStoredBuffer() == offline.store.GetStoredBuffer());
}

TEST_CASE("an id answers for the last parameter that took it")
{
    Parameters parameters;
    const CPrimitiveParameter& first = parameters.Create({.id = 1, .name = "a", .type = DataType::UInt8});
    const CPrimitiveParameter& second = parameters.Create({.id = 1, .name = "b", .type = DataType::Float});
    // The id now leads to the second parameter, but the first object lives on and references to it
    // stay good.
    CHECK(&parameters.store.GetPrimitiveParameter(1) == &second);
    CHECK(first.GetName() == "a");
    // For an unknown id GetParameter returns null and GetPrimitiveParameter throws, so the caller
    // chooses by whether the id may be absent.
    CHECK(parameters.store.GetParameter(2) == nullptr);
    CHECK_THROWS(parameters.store.GetPrimitiveParameter(2));
}

TEST_CASE("a method finds its variables by name")
{
    static constexpr ParameterDescription retry{.id = 0, .name = "retry", .type = DataType::Int16};
    static constexpr ParameterDescription again{.id = 1, .name = "retry", .type = DataType::Int16};
    const CCommonServices services;
    CMethodVariableVM variables(services);
    CParameterFactory factory(variables);
    const CPrimitiveParameter& variable = factory.Create(retry);

    CHECK(variables.GetLocalVariable("retry") == &variable);
    // Names are compared with regard to case.
    CHECK(variables.GetLocalVariable("Retry") == nullptr);
    // Unlike an id in the other store, a name cannot be taken over: the second "retry" throws
    // despite its own id, and the first stays.
    CHECK_THROWS(factory.Create(again));
    CHECK(variables.GetLocalVariable("retry") == &variable);
}

TEST_CASE("a buffer keeps numbers in its byte order")
{
    CBinaryBuffer little;
    // Writing behind the end makes the buffer grow, and the byte skipped at offset 0 becomes zero.
    little.WriteNumber(0x1234, 1, 2);
    CHECK(little.ToHexString() == "003412");
    CHECK(little.ReadNumber(1, 2) == 0x1234);
    // 0x1000000 needs 25 bits, one more than three bytes hold.
    CHECK_THROWS(little.WriteNumber(0x1000000, 0, 3));
    // Offsets 2 and 3 are asked for, but the buffer ends after offset 2.
    CHECK_THROWS(little.ReadNumber(2, 2));

    Bytes destination(4);
    // Copies what is there and returns the count: from offset 1 of three bytes that is 2, although
    // four would fit. A start at the very end throws.
    CHECK(little.Read(destination, 1) == 2);
    CHECK_THROWS(little.Read(destination, 3));
    // An odd number of digits is refused before the old contents are touched, as the next check
    // shows.
    CHECK_THROWS(little.FromHexString("0A1"));
    CHECK(little.ToHexString() == "003412");

    CBinaryBuffer big(CBinaryBuffer::ByteOrder::MostSignificantFirst);
    big.WriteNumber(0x1234, 0, 2);
    // Returns the offset at which the bytes were put. They are taken as lowest byte first, so this
    // buffer stores 1, 2, 3 as 03, 02, 01.
    CHECK(big.AppendBytes(Bytes{1, 2, 3}) == 2);
    CHECK(big.ToHexString() == "1234030201");
    CHECK(big.ReadNumber(0, 2) == 0x1234);
}
