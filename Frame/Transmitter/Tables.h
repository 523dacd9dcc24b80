#pragma once

#include <span>
#include <string_view>

// The instrument in tables: what it remembers, which commands it knows, and which values it takes.
//
// A layout names the fields of a command's data in byte order, separated by blanks:
//   tag           a field of the device
//   dv.unit       a field of the device variable whose number the field `dv` holds (also pv, sv, tv, qv, trendVariable)
//   burst.period  a field of the burst message whose number the field `burst` holds
//   dv4.unit      a field of the device variable 4
//   254           a constant byte
//   (dv.unit)     takes no byte, only says in which unit the measured values behind it are
enum class Kind
{
    Number,     // unsigned
    Float,      // in a unit that never changes
    Unit,       // unit code of the measured values behind it
    Measured,   // float in the unit named last
    Span,       // the same, but a distance between two values
    Text,       // one byte a character
    PackedText, // six bits a character
};

struct Field
{
    std::string_view name;
    Kind kind;
    unsigned width;    // bytes on the wire
    double number = 0; // when the device leaves the factory
    std::string_view text = {};
    double step = 0; // the number grows by this with each further device variable or burst message
};
std::span<const Field> Fields();

enum class Access
{
    Read,
    Match,   // the request says what the master believes; nothing is written
    Control, // refused under write protection
    Write,   // the same, and changes the configuration
};

struct Command
{
    int number;
    Access access;
    std::string_view request;
    std::string_view response;
};
// A command with a shorter and a longer form has two rows, the longer one first.
std::span<const Command> Commands();

// The data of command 48.
constexpr std::string_view additionalStatus =
    "status0 status1 status2 status3 status4 status5 extendedStatus 0 standardStatus";

// Values are listed as "1 2 10:15".
struct Limit
{
    std::string_view commands;
    std::string_view field;
    std::string_view values;
    int codeAbove; // response code for a value above the last one
    int codeBelow; // and for any other that is not listed
};
std::span<const Limit> Limits();
bool Contains(std::string_view values, double value);
double First(std::string_view values);
double Last(std::string_view values);

// What the sensor terminals can measure; the first unit is the one that the instrument calculates in.
struct Input
{
    std::string_view probes;
    std::string_view units;
    double lowerLimit, upperLimit, minimumSpan;
    double lowerRange, upperRange;
    double process; // what is applied to the terminals
};
constexpr std::string_view temperatureUnits = "32:35";
constexpr Input electronics = {"", temperatureUnits, -50, 100, 10, 0, 100, 27};
// Null for a probe type that the instrument does not know.
const Input* FindInput(double probe);
