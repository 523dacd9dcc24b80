/*
 * Simulates a measuring instrument with one or two sensors that answers numbered commands. Execute
 * takes a request, ExecuteNumber finds its row in the command table, and ExecuteRow decodes the
 * data into m_memory, checks it, lets Perform act and encodes the response. Most state lives in
 * m_memory under field names, so the methods pass values to each other there, and a failed command
 * is undone by restoring a copy. Measure derives the readings and the loop current from a point in
 * time and needs the sensor set by ConnectInput. UpdateStatus then condenses the results into the
 * device status and looks for events.
 */
#include "Frame/Transmitter/Transmitter.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace
{
// Comparisons with NaN are false, which is why range checks below are written as !(a <= b): a
// missing reading then fails them.
constexpr double none = std::numeric_limits<double>::quiet_NaN();
constexpr int noSecondSensor = 251;
constexpr double largestCorrection = 0.1; // of what the sensor can measure
constexpr double ticksPerMillisecond = 32;
// The integer part, 86,400,000, still fits an int; the last factor is a double and carries the
// product to 2,764,800,000, which would not.
constexpr double ticksPerDay = 24 * 60 * 60 * 1000 * ticksPerMillisecond;

// An answer with a warning carries its data, one with an error doesn't.
bool IsError(int responseCode)
{
    // The codes listed are warnings. Command 93 may return 8 and still send its samples, while a 9
    // makes ExecuteRow drop the data and roll back.
    return responseCode != 0 && !Contains("8 14 24:27 30 31 96:127", responseCode);
}

// Calendar dates travel as day, month and years since 1900.
std::chrono::year_month_day ToDate(double number)
{
    // 15 March 2024 is 15 << 16 | 3 << 8 | 124 = 983932. Nothing is validated here; SetClock asks
    // ok() before it accepts a date.
    const auto bytes = static_cast<unsigned>(number);
    return std::chrono::year(1900 + static_cast<int>(bytes & 0xFF)) / static_cast<int>(bytes >> 8 & 0xFF) /
           static_cast<int>(bytes >> 16);
}

// The reverse of ToDate. The year must lie between 1900 and 2155 to stay inside its byte.
double ToNumber(std::chrono::year_month_day date)
{
    return static_cast<unsigned>(date.day()) << 16 | static_cast<unsigned>(date.month()) << 8 |
           (static_cast<int>(date.year()) - 1900);
}

std::string_view WithoutPadding(std::string_view text)
{
    // The explicit length 2 keeps the zero character in the set. For a text of padding alone the
    // search gives npos, and npos + 1 wraps to 0, so the result is empty.
    return text.substr(0, text.find_last_not_of(std::string_view(" \0", 2)) + 1);
}
}

CTransmitter::CTransmitter(const Instrument& instrument) : m_instrument(instrument)
{
    Number("deviceType") = instrument.deviceType;
    Number("manufacturer") = instrument.deviceType >> 8;
    Number("deviceId") = instrument.deviceId;
    Number("deviceRevision") = instrument.revision;
    m_memory.Decode(additionalStatus, instrument.additionalStatus);
    Number("dv1.wires") = 2;
    Number("dv2.trimPoints") = 0; // the electronics are calibrated in the factory
    Number("dv244.unit") = 57;    // percent
    Number("dv245.unit") = 39;    // milliamperes
    Number("dv250.unit") = 250;
    Number("dv250.value") = none;
    // Measure needs m_input and the limits set here, and UpdateStatus needs the readings, so these
    // three calls keep their order. The initial probe type must be one that FindInput knows, since
    // the result is dereferenced.
    ConnectInput(*FindInput(Number("dv0.probe")));
    Measure(Now());
    UpdateStatus();
}

std::optional<Answer> CTransmitter::Execute(int command, std::string_view data, int refusal)
{
    // While the device restarts it stays silent, and the request isn't counted as received either.
    if (std::chrono::steady_clock::now() < m_backAt)
        return {};
    ++Number("received");
    std::optional<Answer> answer;
    if (command != 31)
        answer = ExecuteNumber(command, data, refusal);
    else if (data.size() < 2)
        answer = Answer{5};
    else
    {
        // The extended commands carry their number in front of the data, both ways.
        const int number = static_cast<unsigned char>(data[0]) << 8 | static_cast<unsigned char>(data[1]);
        // Bytes 4 and 128 give 4 * 256 + 128 = 1152. Numbers below 256 are refused in this form.
        // Only commands 11 and 21 can go unanswered, so answer holds a value when the number is
        // put back in front, even for an error.
        answer = number < 256 ? Answer{64} : ExecuteNumber(number, data.substr(2), refusal);
        answer->data.insert(0, data.substr(0, 2));
    }
    if (!answer)
        return {};

    ++Number("answered");
    UpdateStatus();
    answer->deviceStatus = static_cast<int>(Number("deviceStatus"));
    // Set after the status has been composed, so the answer to the reset itself doesn't show the
    // cold start. The next answered command does, and then clears it.
    m_isColdStart = command == 42 && answer->responseCode == 0;
    return answer;
}

std::optional<Answer> CTransmitter::ExecuteNumber(int command, std::string_view data, int refusal)
{
    // A refusal from the caller comes first, so such a request neither starts nor advances a
    // delayed one.
    if (refusal == 0)
        refusal = PutOff(command, data);
    if (refusal != 0)
        return Answer{refusal};
    // Stays 64 if no row has this number and becomes 5 if rows exist but the data is too short for
    // each of them.
    refusal = 64;
    for (const Command& row : Commands())
    {
        if (row.number != command)
            continue;
        // Encoding the request layout from the current memory yields both the length needed and
        // the bytes that a matching request would have. Extra bytes are accepted, which is why the
        // longer form has to be tried first.
        if (const std::string expected = m_memory.Encode(row.request); data.size() >= expected.size())
        {
            const bool matches = data.starts_with(expected);
            // For commands 11 and 21 a mismatch means that another device is addressed, so there
            // is no answer at all instead of an error.
            const bool isAddressed = matches || (command != 11 && command != 21);
            return isAddressed ? std::optional(ExecuteRow(row, data, matches)) : std::nullopt;
        }
        refusal = 5;
    }
    return Answer{refusal};
}

Answer CTransmitter::ExecuteRow(const Command& row, std::string_view data, bool matches)
{
    // The request is decoded before it is checked, because CheckLimits and Perform read its values
    // by field name. The copy makes that reversible.
    const CMemory before = m_memory;
    if (row.access != Access::Match)
        m_memory.Decode(row.request, data);

    // Of the states in LockDevice only 1 | 8 = 9 reaches 8; the locks for the primary master, 5
    // and 7, don't refuse anything here.
    const bool isProtected = Number("writeProtect") != 0 || Number("lockStatus") >= 8;
    const bool isWriting = row.access == Access::Write || row.access == Access::Control || row.number == 38;
    int code = isProtected && isWriting ? 7 : CheckLimits(row.number);
    if (code == 0)
        code = Perform(row, matches);
    if (IsError(code))
    {
        // Only m_memory is restored. Perform must therefore change other members, such as m_input
        // or m_clockSet, only on paths that succeed.
        m_memory = before;
        return {code};
    }
    if (row.access == Access::Write)
    {
        m_isConfigurationChanged = true;
        ++Number("configurationCounter");
    }

    // Measured again before encoding, so that the response already reflects a new correction,
    // range or simulation.
    Measure(Now());
    UpdateClock();
    Answer answer{code, 0, m_memory.Encode(row.response)};
    if (row.number == 9)
        answer.data += ReadVariables(data.substr(0, 8), "dv.classification dv.unit dv.value dv.status") +
                       m_memory.Encode("currentTime");
    else if (row.number == 33)
        answer.data += ReadVariables(data.substr(0, 4), "dv.unit dv.value");
    else if (row.number == 93)
        answer.data += ReadTrend();
    return answer;
}

int CTransmitter::CheckLimits(int command)
{
    for (const Limit& limit : Limits())
    {
        if (!Contains(limit.commands, command))
            continue;
        // The first limit that fails decides the code, so the order of the table matters. With "1
        // 2 10:15" a 16 gives codeAbove, while 0 and 5 give codeBelow.
        const double value = Number(limit.field);
        if (!Contains(limit.values, value))
            return value > Last(limit.values) ? limit.codeAbove : limit.codeBelow;
    }
    return 0;
}

// Runs after the request's values are in memory, so for many commands nothing is left to do but to
// judge them. Returns 0, a warning or an error; an error also undoes the decoded values.
int CTransmitter::Perform(const Command& row, bool matches)
{
    switch (row.number)
    {
    case 35:
        return HasUnit(Number("pv"), Number("givenUnit")) ? SetRange(Number("pv.lowerRange"), Number("pv.upperRange"))
                                                          : 18;
    case 36: {
        // The measured value becomes the upper range value. SetRange reports it as 11 or 12 when
        // out of limits, but this command uses 9 and 10 for that.
        const int code = SetRange(Number("pv.lowerRange"), Number("pv.value"));
        return code == 11 || code == 12 ? code - 2 : code;
    }
    case 37:
        return SetRange(Number("pv.value"), Number("pv.upperRange"));
    case 38:
        // The flag is cleared only if the request agrees with the memory. A row without request
        // data matches every time.
        m_isConfigurationChanged = m_isConfigurationChanged && !matches;
        return matches ? 0 : 9;
    case 40:
        return Number("loopMode") == 0 ? 11 : 0;
    case 42:
        ResetDevice();
        return 0;
    case 43:
        return SetZero(Number("pv"));
    case 45:
    case 46:
        if (Number("loopMode") == 0)
            return 11;
        return Number("fixedCurrent") == (row.number == 45 ? 4 : 20) ? 0 : 9;
    case 48:
        // Remembering the status that the master has confirmed lets UpdateStatus drop the "more
        // status" bit until something changes. A mismatch is the warning 14, so the current status
        // is still sent.
        if (matches)
            m_knownStatus = m_memory.Encode(additionalStatus);
        return matches ? 0 : 14;
    case 52:
        return SetZero(Number("dv"));
    case 53:
        return HasUnit(Number("dv"), Number("dv.unit")) ? 0 : 12;
    case 71:
        return LockDevice();
    case 79:
        return HasUnit(Number("dv"), Number("givenUnit")) ? 0 : 18;
    case 82:
        return HasUnit(Number("dv"), Number("givenUnit")) ? Trim() : 18;
    case 83:
        Number("dv.correction") = 0;
        Number("dv.lowerTrim") = Number("dv.lowerLimit");
        Number("dv.upperTrim") = Number("dv.upperLimit");
        return 0;
    case 89:
        return SetClock();
    case 93:
        return Number("trendControl") == 0 ? 8 : 0;
    case 119:
        if (row.access == Access::Read)
            return 0;
        if (!matches || Number("eventPending") == 0)
            return 8;
        Number("eventPending") = 0;
        return 0;
    case 152:
        return SetProtection();
    case 157:
        // The Measure that follows in ExecuteRow starts both extremes afresh, because fmax and
        // fmin prefer a number to NaN.
        if (Number("extremes") == 0)
            Number("dv.highest") = Number("dv.lowest") = none;
        return 0;
    case 1152:
        return SetProbe();
    case 1155:
        return Contains(m_instrument.coldJunctions, Number("dv.coldJunction")) ? 0 : 9;
    default:
        return 0;
    }
}

// The codes are those of command 35.
int CTransmitter::SetRange(double lower, double upper)
{
    const double lowest = Number("pv.lowerLimit");
    const double highest = Number("pv.upperLimit");
    if (!(lower <= highest))
        return 9;
    if (lower < lowest)
        return 10;
    if (!(upper <= highest))
        return 11;
    if (upper < lowest)
        return 12;
    // The absolute difference allows a reversed range. With limits -50 to 100 and a minimum span
    // of 10, 100 to 0 is accepted and 20 to 25 gives 29.
    if (std::abs(upper - lower) < Number("pv.minimumSpan"))
        return 29;
    Number("pv.lowerRange") = lower;
    Number("pv.upperRange") = upper;
    return 0;
}

int CTransmitter::SetZero(double variable)
{
    const auto member = MembersOf(variable);
    const double value = member("value");
    const double largest = largestCorrection * (member("upperLimit") - member("lowerLimit"));
    if (!(value <= largest))
        return 9;
    if (value < -largest)
        return 10;
    // The value already contains the old correction, so subtracting it makes the next reading
    // zero. For limits -50 to 100 up to 15 either way can be removed: a reading of 3 lowers the
    // correction by 3, and 20 is refused with 9.
    member("correction") -= value;
    return 0;
}

int CTransmitter::Trim()
{
    const auto member = MembersOf(Number("dv"));
    const bool isLower = Number("trimPoint") == 1;
    const double reference = member("trimReference");
    if (!(reference <= member(isLower ? "highestLowerTrim" : "highestUpperTrim")))
        return 3;
    if (reference < member(isLower ? "lowestLowerTrim" : "lowestUpperTrim"))
        return 4;
    const double correction = reference - member("value");
    if (!(std::abs(correction) <= largestCorrection * (member("upperLimit") - member("lowerLimit"))))
        return 11;
    // Added to the existing correction, which the value includes: reading 27 against a reference
    // of 27.5 adds 0.5. Both trim points shift the same offset; there is no slope.
    member("correction") += correction;
    member(isLower ? "lowerTrim" : "upperTrim") = reference;
    return 0;
}

// The second sensor is of the first one's type, or there is none.
int CTransmitter::SetProbe()
{
    const double probe = Number("dv.probe");
    double& second = Number("dv1.probe");
    // The request's probe type is already stored, so for the second sensor it only has to be
    // judged; the error rolls it back.
    if (Number("dv") == 1)
        return second == noSecondSensor || second == Number("dv0.probe") ? 0 : 9;
    const Input* input = FindInput(probe);
    if (!input)
        return 9;
    if (second != noSecondSensor)
        second = probe;
    // Probe types that share an input keep their ranges, trims and corrections; only a different
    // input resets them.
    if (input != m_input)
        ConnectInput(*input);
    return 0;
}

int CTransmitter::SetProtection()
{
    const std::string& password = m_memory.Text("storedPassword");
    if (WithoutPadding(m_memory.Text("password")) != WithoutPadding(password))
        return 1;
    const double control = Number("protectionControl");
    // 2 replaces the password and leaves the protection as it is, 0 turns the protection on, and
    // other values turn it off.
    if (control == 2)
        m_memory.Text("storedPassword") = m_memory.Text("newPassword");
    else
        Number("writeProtect") = control == 0;
    return 0;
}

int CTransmitter::SetClock()
{
    if (!ToDate(Number("setDate")).ok())
        return 2;
    // The date and time sent are already in memory; UpdateClock counts on from this moment.
    m_clockSet = Now();
    Number("clockFlags") = 0;
    return 0;
}

int CTransmitter::LockDevice()
{
    constexpr int locked = 1, permanent = 2, byPrimaryMaster = 4, forEveryone = 8;
    constexpr int states[] = {0, locked | byPrimaryMaster, locked | permanent | byPrimaryMaster, locked | forEveryone};
    // lockCode is used as an index and must be 0 to 3 by now.
    Number("lockStatus") = states[static_cast<int>(Number("lockCode"))];
    return 0;
}

// The response code for a master that must come back with the same request, or 0 when the command can be carried out.
int CTransmitter::PutOff(int command, std::string_view data)
{
    constexpr std::string_view longCommands = "22 71 79 82 83 103 104 109 117 118 1152 1155 1156";
    constexpr int initiated = 33, running = 34, conflict = 36;
    if (m_instrument.delays == 0 || !Contains(longCommands, command))
        return 0;
    // Number and data together identify the request, so the same command with other data counts as
    // a conflict. With two delays the master sees 33, then 34, and the third try is carried out.
    // Commands that aren't long pass in the meantime.
    const std::string request = fmt::format("{} {}", command, data);
    if (m_delayedRequest.empty())
    {
        m_delayedRequest = request;
        m_delaysLeft = m_instrument.delays;
        return initiated;
    }
    if (request != m_delayedRequest)
        return conflict;
    if (--m_delaysLeft > 0)
        return running;
    m_delayedRequest.clear();
    return 0;
}

void CTransmitter::ResetDevice()
{
    // Takes effect from the next request on; the answer to the reset still goes out. Ranges and
    // corrections survive, but a fixed current, simulations, a delayed request and a lock with
    // code 1 don't.
    m_backAt = std::chrono::steady_clock::now() + m_instrument.restart;
    m_delayedRequest.clear();
    Number("fixedCurrent") = 0;
    for (int variable = 0; variable < 5; ++variable)
        MembersOf(variable)("simulated") = 0;
    if (Number("lockCode") == 1)
        Number("lockStatus") = 0;
}

bool CTransmitter::HasUnit(double variable, double unit)
{
    return Contains(variable == 2 ? electronics.units : m_input->units, unit);
}

// One slot for each code asked for. The codes 246 to 249 stand for the primary to the quaternary variable.
std::string CTransmitter::ReadVariables(std::string_view codes, std::string_view layout)
{
    constexpr std::string_view dynamicVariables[] = {"pv", "sv", "tv", "qv"};
    std::string slots;
    for (const char code : codes)
    {
        // char may be signed, in which case 246 would arrive as -10.
        const int variable = static_cast<unsigned char>(code);
        const bool isDynamic = variable >= 246 && variable <= 249;
        // The layout's "dv." fields follow this number, so it must be set before encoding. It
        // keeps the last variable asked for, while the slot repeats the code as it was sent.
        Number("dv") = isDynamic ? Number(dynamicVariables[variable - 246]) : variable;
        slots += code + m_memory.Encode(layout);
    }
    return slots;
}

// The last twelve samples, the newest first.
std::string CTransmitter::ReadTrend()
{
    std::string samples;
    const Milliseconds interval(Number("trendInterval") / ticksPerMillisecond);
    for (int age = 0; age < 12; ++age)
    {
        // No samples are stored: the readings are a function of time, so each one is computed anew
        // with the present corrections and settings. The readings in memory are overwritten, hence
        // the last Measure below.
        Measure(Now() - age * interval);
        samples += m_memory.Encode("(trendVariable.unit) trendVariable.value trendVariable.status");
    }
    Measure(Now());
    return samples;
}

// Another kind of sensor begins with settings that fit it.
void CTransmitter::ConnectInput(const Input& input)
{
    m_input = &input;
    for (int variable = 0; variable < 5; ++variable)
    {
        const auto member = MembersOf(variable);
        const Input& measured = variable == 2 ? electronics : input;
        const double span = measured.upperLimit - measured.lowerLimit;
        // Variable 4 is the difference between the sensors and can have either sign: an input from
        // -50 to 100 gives -150 to 150.
        member("lowerLimit") = variable == 4 ? -span : measured.lowerLimit;
        member("upperLimit") = variable == 4 ? span : measured.upperLimit;
        member("minimumSpan") = measured.minimumSpan;
        member("lowerRange") = measured.lowerRange;
        member("upperRange") = measured.upperRange;
        // The trim windows leave the minimum span to the opposite limit. For the electronics, -50
        // to 100 with 10, the lower point may lie between -50 and 90 and the upper one between -40
        // and 100.
        member("lowerTrim") = member("lowestLowerTrim") = member("lowerLimit");
        member("upperTrim") = member("highestUpperTrim") = member("upperLimit");
        member("highestLowerTrim") = member("upperLimit") - measured.minimumSpan;
        member("lowestUpperTrim") = member("lowerLimit") + measured.minimumSpan;
        member("correction") = 0;
        member("simulated") = 0;
        member("highest") = member("lowest") = none;
        if (!Contains(measured.units, member("unit")))
            member("unit") = First(measured.units);
    }
}

void CTransmitter::Measure(Milliseconds time)
{
    // One swing takes 100 seconds, so after 25 seconds the sine is 1 and the first sensor reads 1
    // % above the process value. At time zero it reads exactly that value.
    const double movement = std::sin(2 * std::numbers::pi * time / std::chrono::seconds(100));
    const double first = m_input->process * (1 + 0.01 * movement);
    // Without a second sensor the NaN spreads to the average and the difference as well.
    const double second = Number("dv1.probe") == noSecondSensor ? none : m_input->process * 0.98;
    MeasureVariable(0, first);
    MeasureVariable(1, second);
    MeasureVariable(2, electronics.process + 0.2 * movement);
    MeasureVariable(3, (first + second) / 2);
    MeasureVariable(4, first - second);
    DriveOutput();
}

void CTransmitter::MeasureVariable(int variable, double value)
{
    constexpr int good = 0xC0, lowLimited = 0x10, highLimited = 0x20, constant = 0x30;
    const auto member = MembersOf(variable);
    value += member("correction");
    int status = good;
    if (std::isnan(value))
        status = constant;
    else if (value < member("lowerLimit"))
        status = lowLimited;
    else if (value > member("upperLimit"))
        status = highLimited;

    const bool isSimulated = member("simulated") != 0;
    member("value") = isSimulated ? member("simulatedValue") : value;
    member("status") = isSimulated ? member("simulatedStatus") : status;
    // fmax and fmin ignore a NaN, so the first real reading replaces the empty extremes and a
    // missing one leaves them alone. Simulated values count too.
    member("highest") = std::fmax(member("highest"), member("value"));
    member("lowest") = std::fmin(member("lowest"), member("value"));
}

void CTransmitter::DriveOutput()
{
    const double fraction =
        (Number("pv.value") - Number("pv.lowerRange")) / (Number("pv.upperRange") - Number("pv.lowerRange"));
    // With 4 and 20 mA as end points and a range of 0 to 100, a reading of 27 gives 4 + 0.27 * 16
    // = 8.32. A reversed range works too, as both differences change sign.
    const double wanted = Number("current0") + fraction * (Number("current100") - Number("current0"));
    double current = std::min(std::max(wanted, Number("currentLowerLimit")), Number("currentUpperLimit"));
    // A NaN passes through the clamping and is unequal to itself, so a missing reading also counts
    // as saturated.
    m_isOutputSaturated = current != wanted;
    if (std::isnan(wanted))
        current = Number("brokenCurrent");
    // The later assignment wins: a fixed current overrides the broken-sensor current, and loop
    // mode 0 overrides both. The percentage is left unclamped.
    if (Number("fixedCurrent") != 0)
        current = Number("fixedCurrent");
    if (Number("loopMode") == 0)
        current = 4;
    Number("loopCurrent") = Number("dv245.value") = current;
    Number("percentOfRange") = Number("dv244.value") = 100 * fraction;
}

void CTransmitter::UpdateClock()
{
    const double ticks = Number("setTime") + (Now() - m_clockSet).count() * ticksPerMillisecond;
    // Whole days move to the date and the rest stays as time: set to 23:00, the clock shows 01:00
    // of the following day two hours later.
    const std::chrono::days days(static_cast<int>(ticks / ticksPerDay));
    Number("currentTime") = std::fmod(ticks, ticksPerDay);
    Number("currentDate") = ToNumber(std::chrono::sys_days(ToDate(Number("setDate"))) + days);
}

void CTransmitter::UpdateStatus()
{
    bool isSimulated = false;
    bool isPrimaryOutOfLimits = false;
    bool isOtherOutOfLimits = false;
    for (int variable = 0; variable < 5; ++variable)
    {
        const auto member = MembersOf(variable);
        isSimulated |= member("simulated") != 0;
        (variable == Number("pv") ? isPrimaryOutOfLimits : isOtherOutOfLimits) |=
            member("value") < member("lowerLimit") || member("value") > member("upperLimit");
    }
    double& standardStatus = Number("standardStatus");
    // Bit 0 reports simulation and the others are kept. It must be up to date before the
    // additional status is compared with the confirmed one, which includes it.
    standardStatus = (static_cast<int>(standardStatus) & ~1) | isSimulated;

    const bool isOutputFixed = Number("fixedCurrent") != 0 || Number("loopMode") == 0;
    const bool hasMoreStatus = m_memory.Encode(additionalStatus) != m_knownStatus;
    // A changed configuration with a fixed output, for example, gives 64 + 8 = 72.
    Number("deviceStatus") = m_isConfigurationChanged << 6 | m_isColdStart << 5 | hasMoreStatus << 4 |
                             isOutputFixed << 3 | m_isOutputSaturated << 2 | isOtherOutOfLimits << 1 |
                             isPrimaryOutOfLimits;
    WatchForEvent();
}

void CTransmitter::WatchForEvent()
{
    const std::string status = m_memory.Encode(fmt::format("deviceStatus {}", additionalStatus));
    std::string watched = status;
    bool isNew = false;
    for (std::size_t i = 0; i < watched.size(); ++i)
    {
        // The mask and the previous status are read at the same positions, so both must be at
        // least as long as the status.
        watched[i] &= m_memory.Text("eventMask")[i];
        // Only bits that appear count: from 8 to 72 the 64 is new, while going back to 8 raises
        // nothing.
        isNew |= (watched[i] & ~m_watchedStatus[i]) != 0;
    }
    // Stored even while an event is pending, so a bit that appears meanwhile must vanish and come
    // back to raise another.
    m_watchedStatus = watched;

    double& pending = Number("eventPending");
    if (isNew && pending == 0 && Number("eventControl") != 0)
    {
        pending = 2; // an event of the device status
        m_memory.Text("eventStatus") = status;
        Number("eventCounter") = Number("configurationCounter");
        Number("eventTime") = Number("currentTime");
    }
    // The pending event sits in the upper four bits: 2 with control 1 gives 33.
    Number("eventState") = pending * 16 + Number("eventControl");
}

CTransmitter::Milliseconds CTransmitter::Now() const
{
    // A steady instrument stays at time zero, so its readings don't swing and its clock stands
    // still.
    return m_instrument.isSteady ? Milliseconds{} : std::chrono::steady_clock::now() - m_start;
}
