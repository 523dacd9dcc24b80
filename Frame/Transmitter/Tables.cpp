/*
 * Describes the instrument as data: which fields it has, what each command carries in its request
 * and answer, which values a command accepts, and which probes can be connected. The tables refer
 * to each other by text: a layout in commands and a row in limits name entries of fields, and
 * CMemory resolves the layout names at run time, so a misspelt name compiles and fails only when
 * it is used. Lists of values share one notation, numbers and from:to ranges parted by blanks,
 * which Contains, First and Last read. The tables are constant; the changing values live in
 * CMemory.
 */
#include "Frame/Transmitter/Tables.h"

#include <algorithm>
#include <charconv>

namespace
{
using enum Kind;
using enum Access;

// A row gives the name, kind, width in bytes, start value, start text and the step between
// elements. CMemory makes eight entries of a row whose name begins with "dv." or "burst.":
// dv.damping starts at 1 with a step of 0.5, so dv3.damping starts at 2.5. A name must not begin
// with a digit, or a layout would take it for a constant, and must not contain a blank. Numbers
// are at most four bytes wide, and the width of packed text is a multiple of three. Times count
// 1/32 ms: 1920000 / 32 = 60000 ms, one minute.
constexpr Field fields[] = {
    // Identity
    {"deviceType", Number, 2},
    {"manufacturer", Number, 2},
    {"deviceRevision", Number, 1, 1},
    {"requestPreambles", Number, 1, 5},
    {"responsePreambles", Number, 1, 6},
    {"softwareRevision", Number, 1, 12},
    {"hardware", Number, 1, 2 << 3}, // revision 2, FSK signalling
    {"deviceId", Number, 3},
    {"configurationCounter", Number, 2},
    {"serialNumber", Text, 24, 0, "SIM-000123456"},
    {"tag", PackedText, 6, 0, "TT-100"},
    {"longTag", Text, 32, 0, "SIMULATED TRANSMITTER"},
    {"descriptor", PackedText, 12, 0, "REACTOR INLET"},
    {"message", PackedText, 24, 0, "SIMULATED, NOT IN A PLANT"},
    {"day", Number, 1, 14},
    {"month", Number, 1, 3},
    {"year", Number, 1, 120}, // since 1900
    {"finalAssembly", Number, 3, 4711},
    {"pollingAddress", Number, 1, 0},
    {"loopMode", Number, 1, 1}, // 0: multidrop, the loop current stands at 4 mA

    // Status
    {"deviceStatus", Number, 1},
    {"status0", Number, 1},
    {"status1", Number, 1},
    {"status2", Number, 1},
    {"status3", Number, 1},
    {"status4", Number, 1},
    {"status5", Number, 1},
    {"extendedStatus", Number, 1},
    {"standardStatus", Number, 1},
    {"writeProtect", Number, 1},
    {"protectionControl", Number, 1},
    {"password", Text, 8},
    {"newPassword", Text, 8},
    {"storedPassword", Text, 8},
    {"lockCode", Number, 1},
    {"lockStatus", Number, 1},
    {"received", Number, 2},
    {"answered", Number, 2},

    // Device variables: sensor 1, sensor 2, electronics temperature, average, difference
    {"dv", Number, 1},
    {"pv", Number, 1, 0},
    {"sv", Number, 1, 2},
    {"tv", Number, 1, 3},
    {"qv", Number, 1, 4},
    {"dv.unit", Unit, 1, 32},
    {"dv.value", Measured, 4},
    {"dv.status", Number, 1},
    {"dv.classification", Number, 1, 0},
    {"dv.family", Number, 1, 4},
    {"dv.serial", Number, 3, 70001, {}, 1},
    {"dv.lowerLimit", Measured, 4},
    {"dv.upperLimit", Measured, 4},
    {"dv.minimumSpan", Span, 4},
    {"dv.damping", Float, 4, 1, {}, 0.5},
    {"dv.updatePeriod", Number, 4, 16000}, // in 1/32 ms, as every time
    {"dv.lowerRange", Measured, 4},
    {"dv.upperRange", Measured, 4},
    {"dv.probe", Number, 1, 12},
    {"dv.wires", Number, 1, 3},
    {"dv.standard", Number, 1, 2},
    {"dv.connection", Number, 1, 1},
    {"dv.cable", Float, 4, 0.5, {}, 0.25},
    {"dv.coldJunction", Number, 1, 2},
    {"dv.coldJunctionUnit", Unit, 1, 32},
    {"dv.coldJunctionValue", Measured, 4, 20},
    {"dv.highest", Measured, 4},
    {"dv.lowest", Measured, 4},
    {"extremes", Number, 1},
    {"dv.simulated", Number, 1},
    {"dv.simulatedValue", Measured, 4},
    {"dv.simulatedStatus", Number, 1},
    {"dv.trimPoints", Number, 1, 3}, // 0: none, 1: lower, 2: upper, 3: both
    {"dv.lowerTrim", Measured, 4},
    {"dv.upperTrim", Measured, 4},
    {"dv.lowestLowerTrim", Measured, 4},
    {"dv.highestLowerTrim", Measured, 4},
    {"dv.lowestUpperTrim", Measured, 4},
    {"dv.highestUpperTrim", Measured, 4},
    {"dv.trimReference", Measured, 4},
    {"dv.correction", Span, 4},
    {"trimPoint", Number, 1},
    {"givenUnit", Unit, 1},
    {"dv4.maximum", Measured, 4, 50},

    // Loop current
    {"loopCurrent", Float, 4},
    {"percentOfRange", Float, 4},
    {"fixedCurrent", Float, 4}, // 0: the output follows the primary variable
    {"meterReading", Float, 4},
    {"current100", Float, 4, 20},
    {"current0", Float, 4, 4},
    {"currentUpperLimit", Float, 4, 20.5},
    {"currentLowerLimit", Float, 4, 3.8},
    {"sensorError", Number, 1, 1}, // 1: broken sensor shows, 2: shorted sensor shows
    {"shortedCurrent", Float, 4, 3.5},
    {"brokenCurrent", Float, 4, 23},

    // Clock and trend
    {"currentDate", Number, 3},
    {"currentTime", Number, 4},
    {"setDate", Number, 3, 0x010100}, // 1 January 1900
    {"setTime", Number, 4},
    {"timeSet", Number, 1},
    {"clockFlags", Number, 1, 2}, // not set since the power came back
    {"trend", Number, 1},
    {"trendControl", Number, 1},
    {"trendVariable", Number, 1},
    {"trendInterval", Number, 4, 1920000},

    // Burst messages
    {"burst", Number, 1},
    {"burst.mode", Number, 1},
    {"burst.code0", Number, 1, 246},
    {"burst.code1", Number, 1, 247},
    {"burst.code2", Number, 1, 248},
    {"burst.code3", Number, 1, 249},
    {"burst.code4", Number, 1, 244},
    {"burst.code5", Number, 1, 245},
    {"burst.code6", Number, 1, 250},
    {"burst.code7", Number, 1, 250},
    {"burst.command", Number, 2, 1, {}, 1},
    {"burst.period", Number, 4, 32000, {}, 32000},
    {"burst.longestPeriod", Number, 4, 1920000, {}, 32000},
    {"burst.trigger", Number, 1},
    {"burst.classification", Number, 1},
    {"burst.unit", Number, 1, 32},
    {"burst.level", Float, 4, 10, {}, 5},

    // Event notification: what is watched, and what was seen when an event occurred
    {"event", Number, 1},
    {"eventState", Number, 1}, // the state in the upper half, the control in the lower one
    {"eventPending", Number, 1},
    {"eventControl", Number, 1},
    {"eventTime", Number, 4},
    {"eventRetry", Number, 4, 960000},
    {"eventLongestUpdate", Number, 4, 1920000},
    {"eventDebounce", Number, 4, 32000},
    {"eventCounter", Number, 2},
    {"eventMask", Text, 10},
    {"eventStatus", Text, 10},
};

// Commands 0, 11 and 21 share this answer, so a change here changes all three. Each bare number is
// one byte, and with the widths from fields the whole comes to 22 bytes. The compiler joins the
// two literals without a gap: the blank at the end of the first one keeps "5" and
// "configurationCounter" apart.
constexpr std::string_view identity =
    "254 deviceType requestPreambles 7 deviceRevision softwareRevision hardware 1 deviceId responsePreambles 5 "
    "configurationCounter extendedStatus manufacturer manufacturer 1";
// Nine bytes, with the message's number behind the eight codes that belong to it. Decode copes
// with that order because it stores names without a dot in a first pass; reading straight through
// would file the codes under the message selected before.
constexpr std::string_view burstVariables =
    "burst.code0 burst.code1 burst.code2 burst.code3 burst.code4 burst.code5 burst.code6 burst.code7 burst";
// Four floats, 16 bytes. They are of kind Float, which is never scaled, so no unit has to stand
// before them. Reading with command 146 and writing with 147 share the order.
constexpr std::string_view outputCurrents = "current100 current0 currentUpperLimit currentLowerLimit";
// Eight bytes. The simulated value is scaled by givenUnit, which therefore stands before it;
// dv.unit, the variable's own unit, is not touched by the command.
constexpr std::string_view simulation = "dv dv.simulated givenUnit dv.simulatedValue dv.simulatedStatus";

// A row gives the number, the access, the layout of the request and that of the answer. A name
// with a dot belongs to the element that the part before it selects: for command 53 the data 02 21
// set dv to 2 and then dv2.unit to 33. A name in parentheses sends nothing and only sets the unit
// for the values behind it, as in command 157. Commands 38, 48 and 119 have two rows with requests
// of different length, the longer one first. Most write commands answer with the layout of their
// request, so the master reads back what was stored.
constexpr Command commands[] = {
    // Universal commands
    {0, Read, "", identity},
    {1, Read, "", "pv.unit pv.value"},
    {2, Read, "", "loopCurrent percentOfRange"},
    {3, Read, "", "loopCurrent pv.unit pv.value sv.unit sv.value tv.unit tv.value qv.unit qv.value"},
    {6, Write, "pollingAddress loopMode", "pollingAddress loopMode"},
    {7, Read, "", "pollingAddress loopMode"},
    {8, Read, "", "pv.classification sv.classification tv.classification qv.classification"},
    {9, Read, "dv", "extendedStatus"}, // one slot for each code asked for, and the time, follow
    {11, Match, "tag", identity},
    {12, Read, "", "message"},
    {13, Read, "", "tag descriptor day month year"},
    {14, Read, "", "pv.serial pv.unit pv.upperLimit pv.lowerLimit pv.minimumSpan"},
    {15, Read, "", "0 0 pv.unit pv.upperRange pv.lowerRange pv.damping writeProtect 250 0"},
    {16, Read, "", "finalAssembly"},
    {17, Write, "message", "message"},
    {18, Write, "tag descriptor day month year", "tag descriptor day month year"},
    {19, Write, "finalAssembly", "finalAssembly"},
    {20, Read, "", "longTag"},
    {21, Match, "longTag", identity},
    {22, Write, "longTag", "longTag"},
    {38, Match, "configurationCounter", "configurationCounter"},
    {38, Match, "", "configurationCounter"},
    {48, Match, additionalStatus, additionalStatus},
    {48, Match, "", additionalStatus},

    // Common-practice commands
    {33, Read, "dv", ""}, // one slot for each code asked for follows
    {35, Write, "givenUnit pv.upperRange pv.lowerRange", "givenUnit pv.upperRange pv.lowerRange"},
    {36, Write, "", ""},
    {37, Write, "", ""},
    {40, Control, "fixedCurrent", "fixedCurrent"},
    {42, Read, "", ""},
    {43, Write, "", ""},
    {45, Write, "meterReading", "meterReading"},
    {46, Write, "meterReading", "meterReading"},
    {50, Read, "", "pv sv tv qv"},
    {51, Write, "pv sv tv qv", "pv sv tv qv"},
    {52, Write, "dv", "dv"},
    {53, Write, "dv dv.unit", "dv dv.unit"},
    {54, Read, "dv",
     "dv dv.serial dv.unit dv.upperLimit dv.lowerLimit dv.damping dv.minimumSpan dv.classification dv.family "
     "dv.updatePeriod"},
    {55, Write, "dv dv.damping", "dv dv.damping"},
    {56, Write, "dv dv.serial", "dv dv.serial"},
    {59, Write, "responsePreambles", "responsePreambles"},
    {71, Read, "lockCode", "lockCode"},
    {76, Read, "", "lockStatus"},
    {79, Control, simulation, simulation},
    {80, Read, "dv", "dv dv.unit dv.lowerTrim dv.upperTrim"},
    {81, Read, "dv",
     "dv dv.trimPoints dv.unit dv.lowestLowerTrim dv.highestLowerTrim dv.lowestUpperTrim dv.highestUpperTrim "
     "dv.minimumSpan"},
    {82, Write, "dv trimPoint givenUnit dv.trimReference", "dv trimPoint givenUnit dv.trimReference"},
    {83, Write, "dv", "dv"},
    {89, Control, "timeSet setDate setTime 0 0", "timeSet setDate setTime"},
    {90, Read, "", "currentDate currentTime setDate setTime clockFlags"},
    {91, Read, "trend", "trend 1 trendControl trendVariable trendInterval"},
    {92, Write, "trend trendControl trendVariable trendInterval", "trend trendControl trendVariable trendInterval"},
    {93, Read, "trend", // twelve samples follow
     "trend trendVariable trendVariable.classification trendVariable.unit currentDate currentTime trendInterval"},
    {95, Read, "", "received answered 0 0"},
    {103, Write, "burst burst.period burst.longestPeriod", "burst burst.period burst.longestPeriod"},
    {104, Write, "burst burst.trigger burst.classification burst.unit burst.level",
     "burst burst.trigger burst.classification burst.unit burst.level"},
    {105, Read, "burst",
     "burst.mode 31 burst.code0 burst.code1 burst.code2 burst.code3 burst.code4 burst.code5 burst.code6 burst.code7 "
     "burst 3 burst.command burst.period burst.longestPeriod burst.trigger burst.classification burst.unit "
     "burst.level"},
    {106, Read, "", ""},
    {107, Write, burstVariables, burstVariables},
    {108, Write, "burst.command burst", "burst.command burst"},
    {109, Write, "burst.mode burst", "burst.mode burst"},
    {115, Read, "event", "event 1 eventState eventTime eventRetry eventLongestUpdate eventDebounce eventMask"},
    {116, Write, "event eventMask", "event eventMask"},
    {117, Write, "event eventRetry eventLongestUpdate eventDebounce",
     "event eventRetry eventLongestUpdate eventDebounce"},
    {118, Write, "event eventControl", "event eventControl"},
    {119, Match, "event eventCounter eventTime eventStatus", "event eventCounter eventTime eventStatus 0"},
    {119, Read, "event", "event eventCounter eventTime eventStatus"},

    // The instrument's own commands
    {142, Read, "dv", "dv dv.cable"},
    {143, Write, "dv dv.cable", "dv dv.cable"},
    {146, Read, "", outputCurrents},
    {147, Write, outputCurrents, outputCurrents},
    {148, Read, "", "serialNumber"},
    {150, Read, "", "sensorError shortedCurrent brokenCurrent"},
    {151, Write, "sensorError shortedCurrent brokenCurrent", "sensorError shortedCurrent brokenCurrent"},
    {152, Read, "protectionControl password newPassword", "protectionControl password newPassword"},
    {154, Write, "", ""},
    {155, Read, "", "(dv4.unit) dv4.maximum"},
    {156, Write, "(dv4.unit) dv4.maximum", "(dv4.unit) dv4.maximum"},
    {157, Read, "dv extremes", "dv extremes (dv.unit) dv.highest dv.lowest"},
    {1025, Read, "dv", "dv dv.probe dv.wires dv.standard dv.connection"},
    {1026, Read, "dv", "dv dv.connection dv.coldJunction dv.coldJunctionUnit dv.coldJunctionValue"},
    {1152, Write, "dv dv.probe dv.wires", "dv dv.probe dv.wires"},
    {1155, Write, "dv dv.coldJunction", "dv dv.coldJunction"},
    {1156, Write, "dv dv.coldJunctionUnit dv.coldJunctionValue", "dv dv.coldJunctionUnit dv.coldJunctionValue"},
};

// A row names its commands in the notation of Contains, then a field and the values allowed for
// it: "0 3.5:23" takes 0 and anything from 3.5 to 23, but not 2. Several rows can apply to one
// field: in command 82 a dv of 3 passes "0:4" and fails "0:2", while 7 fails both. Times count
// 1/32 ms, so a day has 24 * 3600 * 1000 * 32 = 2764800000 of them and setTime ends one below
// that. The trend interval runs from one second, 32000, to the largest number that four bytes
// hold.
constexpr Limit limits[] = {
    {"6", "pollingAddress", "0:63", 2, 2},
    {"6", "loopMode", "0 1", 12, 12},
    {"18", "day", "1:31", 9, 9},
    {"18", "month", "1:12", 9, 9},
    {"40", "fixedCurrent", "0 3.5:23", 3, 4},
    {"45", "meterReading", "3:5", 3, 4},
    {"46", "meterReading", "18:22", 3, 4},
    {"51", "pv", "0:4", 2, 2},
    {"51", "sv", "0:4", 2, 2},
    {"51", "tv", "0:4", 2, 2},
    {"51", "qv", "0:4", 2, 2},
    {"52", "dv", "0:2", 2, 2},
    {"54:56 142 157", "dv", "0:4", 2, 2},
    {"53", "dv", "0:4", 11, 11},
    {"55", "dv.damping", "0:60", 3, 4},
    {"59", "responsePreambles", "5:20", 3, 4},
    {"71", "lockCode", "0:3", 10, 10},
    {"79:83 1025 1026 1152 1155 1156", "dv", "0:4", 17, 17},
    {"80:83", "dv", "0:2", 19, 19},
    {"79", "dv.simulated", "0 1", 10, 10},
    {"82", "trimPoint", "1 2", 2, 2},
    {"89", "timeSet", "0 1", 2, 2},
    {"89", "setTime", "0:2764799999", 3, 3},
    {"91:93", "trend", "0", 11, 11},
    {"92", "trendControl", "0:3", 2, 2},
    {"92", "trendVariable", "0:4", 17, 17},
    {"92", "trendInterval", "32000:4294967295", 3, 4},
    {"103:105 107:109", "burst", "0:2", 9, 9},
    {"104", "burst.trigger", "0:4", 2, 2},
    {"104", "burst.classification", "0 64:96", 11, 11},
    {"104", "burst.unit", "1:169 235:253", 12, 12},
    {"107", "burst.code0", "0:4 244:250", 2, 2},
    {"107", "burst.code1", "0:4 244:250", 2, 2},
    {"107", "burst.code2", "0:4 244:250", 2, 2},
    {"107", "burst.code3", "0:4 244:250", 2, 2},
    {"107", "burst.code4", "0:4 244:250", 2, 2},
    {"107", "burst.code5", "0:4 244:250", 2, 2},
    {"107", "burst.code6", "0:4 244:250", 2, 2},
    {"107", "burst.code7", "0:4 244:250", 2, 2},
    {"108", "burst.command", "1:3 9 33 48", 2, 2},
    {"109", "burst.mode", "0 1", 2, 2},
    {"115 116 118 119", "event", "0", 2, 2},
    {"117", "event", "0", 9, 9},
    {"118", "eventControl", "0:3", 2, 2},
    {"143", "dv", "0:2", 2, 2},
    {"143", "dv.cable", "0:100", 9, 9},
    {"147", "current100", "3.5:23", 9, 9},
    {"147", "current0", "3.5:23", 10, 10},
    {"147", "currentUpperLimit", "3.5:23", 11, 11},
    {"147", "currentLowerLimit", "3.5:23", 12, 12},
    {"151", "sensorError", "0:3", 2, 2},
    {"151", "shortedCurrent", "3.5:23", 9, 10},
    {"151", "brokenCurrent", "3.5:23", 11, 12},
    {"152", "protectionControl", "0:2", 1, 1},
    {"157", "extremes", "0 1", 2, 2},
    {"1152 1155 1156", "dv", "0 1", 19, 19},
    {"1152", "dv.wires", "2:4", 10, 10},
    {"1156", "dv.coldJunctionUnit", temperatureUnits, 9, 9},
    {"1156", "dv.coldJunctionValue", "-50:100", 10, 10},
};

// A row begins with the probe numbers it covers and the unit codes that go with them. No probe
// number occurs in two rows, and it has to stay so, because FindInput takes the first row that
// matches and would never reach the second. The start value 12 of dv.probe falls into "11:15" and
// so selects the resistance thermometers; 135 lies between two ranges of the thermocouples and has
// no row.
constexpr Input inputs[] = {
    {"1 2", "37 163", 0, 10000, 10, 0, 400, 109.1},                              // resistance
    {"128:130", "36 58", -800, 800, 2.5, 0, 100, 12.3},                          // voltage
    {"11:15 71:74 240", temperatureUnits, -200, 850, 10, 0, 150, 23.5},          // resistance thermometers
    {"131:134 136:143 148 241", temperatureUnits, -100, 1300, 50, 0, 1000, 415}, // thermocouples
};
}

// The span refers to the constant table, which lasts as long as the program. CMemory relies on
// that: each of its values keeps a pointer to its row instead of a copy.
std::span<const Field> Fields()
{
    return fields;
}

// Rows come in the order of the table. A number alone doesn't identify a row, since 38, 48 and 119
// occur twice.
std::span<const Command> Commands()
{
    return commands;
}

// One command can have many rows, and one field more than one, such as dv in command 1155 with
// "0:4" and "0 1". A value is within the limits only if it passes every row that applies.
std::span<const Limit> Limits()
{
    return limits;
}

// Whether a number is in a list such as "0 3.5:23". For 3.6 the first entry gives the range 0 to
// 0, which fails, and the second 3.5 to 23, which holds. Both ends of a range belong to it. An
// empty list contains nothing, and NaN is in no list because each comparison with it is false.
bool Contains(std::string_view values, double value)
{
    const char* const end = values.data() + values.size();
    for (const char* position = values.data(); position < end; ++position)
    {
        // Set anew for each entry, because std::from_chars leaves the variable alone when it finds
        // no number. Entries must therefore be parted by a single blank: a second one would be
        // read as an entry of 0.
        double from = 0;
        // Moves to the character behind the number, a colon, a blank or the end. The step of the
        // loop then skips the blank.
        position = std::from_chars(position, end, from).ptr;
        // A single number is treated as a range that ends where it starts.
        double to = from;
        // The end is tested first, as a string_view has no terminating character that could be
        // read there. The colon as separator leaves the minus sign to the numbers, so "-50:100"
        // works.
        if (position < end && *position == ':')
            position = std::from_chars(position + 1, end, to).ptr;
        if (from <= value && value <= to)
            return true;
    }
    return false;
}

// The number at the start of a list, up to the first character that can't belong to it: "1:31"
// gives 1. In the limits above the entries ascend, so there it is also the smallest allowed value.
double First(std::string_view values)
{
    // Remains the result when the list is empty.
    double first = 0;
    std::from_chars(values.data(), values.data() + values.size(), first);
    return first;
}

// The number at the end of a list, whether it stands alone or closes a range: "0 3.5:23" gives 23,
// and "1:3 9 33 48" gives 48. It is the largest allowed value only as long as the entries ascend.
double Last(std::string_view values)
{
    // In a list of one number nothing is found, and npos + 1 wraps round to 0, so the whole text
    // is read.
    return First(values.substr(values.find_last_of(" :") + 1));
}

// The row for a probe number, or nullptr when no row covers it, which the caller has to check. The
// number is a double because CMemory keeps all numbers that way. The pointer leads into the
// constant table and stays valid.
const Input* FindInput(double probe)
{
    // Each probe list is parsed again on every call, which is cheap with four short rows.
    const auto input = std::ranges::find_if(inputs, [&](const Input& row) { return Contains(row.probes, probe); });
    // For an array the iterator is a plain pointer, so a hit can be returned as it is; the end
    // must not be, since it points behind the last row.
    return input == std::end(inputs) ? nullptr : input;
}
