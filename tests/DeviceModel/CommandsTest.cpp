/*
 * Tests the path of values between a store and a device, from the choice of the command to the
 * messages for the user. The fixture `Model` joins the real services to a small set of parameters,
 * commands and routes, to a `Device` that records requests and plays back answers, and to a `Host`
 * that records what it is told. A test prepares values and answers, calls Read or Write, and
 * compares the recorded lines. Each test case gets a fixture of its own, but the language texts
 * belong to the process and are put back by the destructor.
 */
#include "DeviceModel/Commands/HartAccess.h"
#include "DeviceModel/Commands/HartIdentificationService.h"
#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Context/IOperations.h"
#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DeviceModel/Services/CommunicationService.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/Clock.h"
#include "tests/Logged.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <map>

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
using Lines = std::vector<std::string>;
using Direction = CCommandRoute::Direction;
using Dependents = CCommunicationService::Dependents;
using Kind = CDataExchangeStatus::Kind;

enum Id : std::uint32_t
{
    deviceStatus = 0,
    revision = 1, // shares a byte with signal
    signal = 2,
    serial = 3,
    value = 4,
    unit = 5,
    tag = 6,
    moreStatus = 7,
    extended = 8,
    channel = 9,
    offset0 = 10,
    offset1 = 11,
    secret = 12, // written, never read
    wide = 13,
    channels = 100,
    channel0 = 101,
    channel1 = 102,
};

// A row without a type fills one byte, as the request `15:00` for the secret shows. The tag has
// three characters and so three bytes. The value of `channel` selects an element of the array
// `channels`.
constexpr ParameterDescription parameters[] = {
    {.id = deviceStatus, .name = "deviceStatus"},
    {.id = revision, .name = "revision"},
    {.id = signal, .name = "signal"},
    {.id = serial, .name = "serial", .type = DataType::UInt16, .label = "SERIAL"},
    {.id = value, .name = "value", .type = DataType::Float},
    {.id = unit, .name = "unit"},
    {.id = tag, .name = "tag", .type = DataType::Ascii, .length = 3},
    {.id = moreStatus, .name = "moreStatus"},
    {.id = extended, .name = "extended"},
    {.id = channel, .name = "channel", .type = DataType::Index8, .indexArray = channels},
    {.id = offset0, .name = "offset0", .type = DataType::UInt16},
    {.id = offset1, .name = "offset1", .type = DataType::UInt16},
    {.id = secret, .name = "secret", .handling = Handling::WriteOnly, .secret = true},
    {.id = wide, .name = "wide", .type = DataType::UInt16},
};

// Both collections use the same member id for their offset, so one reference can mean either of
// them, depending on the channel.
constexpr std::int32_t offsetMember = 7;
constexpr GroupMember members0[] = {{offsetMember, offset0}};
constexpr GroupMember members1[] = {{offsetMember, offset1}};
constexpr GroupMember elements[] = {{0, channel0}, {1, channel1}};

// Finds its parameter at run time: with channel 1 it goes through `channel1` to `offset1`. The 2
// is the size in bytes, needed to step over the field when the channel leads nowhere.
constexpr CTransactionItem offset = Reference(channels, {ValueOf(channel), offsetMember}, 2);

// Seven bytes in all. The masks let two values share the second one: 0x1D is 00011 101 in binary,
// which gives revision 3 and signal 5.
constexpr CTransactionItem identity[] = {
    Constant(254), Value(revision, 0xF8), Value(signal, 0x07), Value(serial), Value(tag),
};
constexpr CTransactionItem valueOnly[] = {Value(value)};
constexpr CTransactionItem unitAndTag[] = {Value(unit), Value(tag)};
constexpr CTransactionItem channelOnly[] = {Value(channel)};
constexpr CTransactionItem channelOffset[] = {Value(channel), offset, Value(serial)};
constexpr CTransactionItem moreStatusOnly[] = {Value(moreStatus)};
constexpr CTransactionItem extendedOnly[] = {Value(extended)};
constexpr CTransactionItem secretOnly[] = {Value(secret)};

// Each transaction has the layout of the request first and that of the response second. Command
// 13, for instance, sends only the channel and gets channel, offset and serial number back, five
// bytes.
constexpr CHARTTransaction readIdentity[] = {{{}, identity}};
constexpr CHARTTransaction readValue[] = {{{}, valueOnly}};
constexpr CHARTTransaction readUnit[] = {{{}, unitAndTag}};
constexpr CHARTTransaction readOffset[] = {{channelOnly, channelOffset}};
constexpr CHARTTransaction writeOffset[] = {{channelOffset, channelOffset}};
constexpr CHARTTransaction readMoreStatus[] = {{{}, moreStatusOnly}};
constexpr CHARTTransaction exchangeExtended[] = {{extendedOnly, extendedOnly}};
constexpr CHARTTransaction writeSecret[] = {{secretOnly, {}}};
constexpr CHARTTransaction writeIdentity[] = {{identity, identity}};

// Shared by all the commands below. Codes that are missing here, such as 33 or 120, are judged by
// common rules.
constexpr CHARTResponseCode codes[] = {
    {0, CHARTResponseCode::Type::Success, "OK"},
    {7, CHARTResponseCode::Type::ModeError, "PROTECTED"},
    {8, CHARTResponseCode::Type::DataEntryWarning, "NEAREST"},
    {32, CHARTResponseCode::Type::ModeError, "BUSY"},
};
// The number 1025 does not fit into one byte; such a command is sent inside command 31.
constexpr CHARTCommand commands[] = {
    {10, readIdentity, codes},   {11, readValue, codes},          {12, readUnit, codes},
    {13, readOffset, codes},     {14, writeOffset, codes},        {15, writeSecret, codes},
    {48, readMoreStatus, codes}, {1025, exchangeExtended, codes}, {16, writeIdentity, codes}};
// A route names the parameter, the direction, and the command with its transaction; the last two
// entries, where present, are the index parameter and the value it needs. The order counts: the
// serial number is read by command 10, not by 13. The secret and the unit are written by the same
// command, so a list with both sends it once. `wide` has no route at all.
constexpr CCommandRoute routes[] = {
    {revision, Direction::Read, {10, 0}},
    {signal, Direction::Read, {10, 0}},
    {serial, Direction::Read, {10, 0}},
    {serial, Direction::Write, {16, 0}},
    {serial, Direction::Read, {13, 0, channel, 0}},
    {tag, Direction::Read, {10, 0}},
    {value, Direction::Read, {11, 0}},
    {unit, Direction::Read, {12, 0}},
    {unit, Direction::Write, {15, 0}},
    {offset0, Direction::Read, {13, 0, channel, 0}},
    {offset1, Direction::Read, {13, 0, channel, 1}},
    {offset0, Direction::Write, {14, 0, channel, 0}},
    {offset1, Direction::Write, {14, 0, channel, 1}},
    {secret, Direction::Write, {15, 0}},
    {extended, Direction::Read, {1025, 0}},
    {extended, Direction::Write, {1025, 0}},
};
constexpr CCommandTable table{commands, routes};

// A key that has no text here comes out with `##` before it, as in `##RES_UNDEF`. A parameter
// without a label is called by its name in messages.
constexpr std::string_view texts = R"(<nls><languages><language lcid="1033" code="en"/></languages>
    <text key="SERIAL"><locale code="en">Serial number</locale></text>
    <text key="PROTECTED"><locale code="en">write protected</locale></text>
    <text key="COMMUNICATION_SERVICE_ERROR_READING_PARAM"><locale code="en">%s not read</locale></text>
    <text key="ERROR_WRITING_PARAM"><locale code="en">%s not written</locale></text>
    <text key="WRITE_UNCERTAIN"><locale code="en">%s perhaps written</locale></text>
    <text key="COMMUNICATION_SERVICE_PARAM_NOT_EXIST"><locale code="en">no parameter %d</locale></text>
    <text key="DEVICE_COMMUNICATION_ERROR"><locale code="en">damaged: %d</locale></text>
    <text key="HART_COMMUNICATION_SERVICE_RESPONSE_CODE_MESSAGE"><locale code="en">%s, %d.%d: %d</locale></text>
    <text key="VALUE_ADJUSTED"><locale code="en">%s: %s, not %s</locale></text>
    <text key="COMMUNICATION_HART_RETRIES_EXCEEDED"><locale code="en">%d.%d stays busy</locale></text>
    <text key="ERROR_MISMATCH_COMMAND_0"><locale code="en">%u %u %u, not %u %u %u</locale></text>
</nls>)";

struct Answer
{
    // As hexadecimal digits, two for each byte.
    std::string data = {};
    CDataExchangeStatus status = {};
};

// Answers each command with what was set up for it; the last answer stays.
struct Device : IHartAccess
{
    // By the number that is sent, so extended commands are found under 31. A command without an
    // entry makes `at` throw.
    std::map<int, std::vector<Answer>> answers;
    // Runs after the request is recorded and before the answer is picked, to change something
    // during an exchange.
    std::function<void()> meanwhile = [] {};
    Lines requests;
    // When false, ownership is refused at once, without waiting for the given time.
    bool isFree = true;
    bool isConnected = true;

    bool ObtainOwnership(std::chrono::milliseconds) override { return isFree; }
    void ReleaseOwnership() override {}
    bool IsConnected() override { return isConnected; }
    void Connect() override { isConnected = true; }
    void Close() override { isConnected = false; }

    CHARTAnswer DataExchange(std::uint8_t command, std::span<const std::uint8_t> request) override
    {
        // The number in decimal, then the bytes: `13:01` is command 13 with channel 1, and `10:`
        // has no data.
        requests.push_back(fmt::format("{}:{}", command, CConversions::to_hex_string(request)));
        meanwhile();
        // Looked up only after `meanwhile`, which may still replace the answers.
        std::vector<Answer>& left = answers.at(command);
        // A copy, because the entry may be erased before it is used.
        const Answer answer = left.front();
        if (left.size() > 1)
            left.erase(left.begin());
        return {.status = answer.status, .bytes = CConversions::to_byte_array(answer.data)};
    }
};

struct Host : IDeviceModelHost
{
    Lines errors;
    Lines dialogs;
    // By the number of the notification, with the texts in the order of their arrival.
    std::map<int, Lines> notifications;
    // Is only ever set here; a test that looks at it twice has to reset it in between.
    bool modified = false;
    std::function<void()> notified = [] {};

    void SignalError(const std::string& message) override { errors.push_back(message); }
    void ShowError(const std::string&, const std::string& message) override { dialogs.push_back(message); }
    void ShowInformation(const std::string&, const std::string& message) override { dialogs.push_back(message); }
    void NotifyAll(Fdt::Notification notification, const std::string& text) override
    {
        notifications[static_cast<std::int32_t>(notification)].push_back(text);
        notified();
    }
    std::shared_ptr<void> BeginMethod() override { return std::make_shared<int>(); }
    void SetIsModifiedInDevice() override { modified = true; }

    void NotifyByFunctionId(const std::string&, Fdt::Notification, const std::string&) override {}
    void SignalProgress(const std::string&, int, bool) override {}
    bool AskUser(const std::string&, const std::string&) override { return false; }
    bool KeepTransferredData() override { return true; }
};

// Device methods that only answer.
struct Methods : IOperations
{
    std::vector<std::uint32_t> run;
    // What each action returns. With false or an exception a test lets the action fail.
    std::function<bool()> result = [] { return true; };

    MethodResult ExecuteMethod(std::uint32_t, const std::string&) override { return MethodResult::NotRun; }
    MethodResult ExecuteMethodByName(std::string_view, const std::string&) override { return MethodResult::NotRun; }
    bool ExecuteAction(std::uint32_t id, CVirtualMemory&) override
    {
        run.push_back(id);
        return result();
    }
    bool CancelMethod() override { return false; }
    bool SetMethodResponse(const std::string&) override { return false; }
    bool IsMethodRunning() const override { return false; }
    bool IsIdle() const override { return true; }
};

// The base of most test cases below; its members are public so that they can be reached from
// there.
class Model
{
public:
    Model()
    {
        GetLanguageSupport().SetLanguageFromString(texts, "1033", CLanguageSupport::Load::Replace);
        // Both stores get the same parameters, so that a test can write from the data set as well
        // as from the device's image.
        for (CVirtualMemory* store : {&online, &offline})
        {
            CParameterFactory factory(*store);
            for (const ParameterDescription& row : parameters)
                factory.Create(row);
            factory.CreateStandardCollection({channel0, "channel0", members0});
            factory.CreateStandardCollection({channel1, "channel1", members1});
            factory.CreateHARTIndexArray({channels, "channels", elements});
        }
        online.JoinDataSets(sets, CParameters::online);
        offline.JoinDataSets(sets, CParameters::offline);
        // Ties the value to its unit. This is why reading the value sends command 12 before 11 in
        // the tests of further status and of lost connections.
        Get(value).SetUnitParameter(&Get(unit));
        communication.SetOperations(methods);

        // The answers of a device without trouble. Those to 13 and 14 consist of channel 1, offset
        // 0x1234 and serial number 5, while 10 brings 0x1234, which is 4660, as the serial number.
        // The one to 31 begins with 0x0401, the number 1025 of the command inside it. A test
        // replaces single entries as it needs them.
        device.answers = {
            {10, {{"FE1D1234414243"}}},
            {11, {{"41200000"}}},
            {12, {{"20414243"}}},
            {13, {{"0112340005"}}},
            {14, {{"0112340005"}}},
            {15, {{}}},
            {16, {{}}},
            {31, {{"040109"}}},
            {48, {{"55"}}},
        };
    }
    // The texts are global. Without this step, later test cases would find the ones from here.
    ~Model()
    {
        GetLanguageSupport().SetLanguageFromString(
            R"(<nls><languages><language lcid="1033" code="en"/></languages></nls>)", "1033",
            CLanguageSupport::Load::Replace);
    }

    CPrimitiveParameter& Get(std::uint32_t id) { return online.GetPrimitiveParameter(id); }
    std::string GetText(std::uint32_t id) { return Get(id).GetEngineeringValue(); }
    void Set(std::uint32_t id, std::string_view text)
    {
        // A text that is not accepted ends the test case here instead of leading it astray later.
        std::string message;
        REQUIRE(Get(id).SetFromEngineeringValue(text, message));
    }

    // The failure's message and reason, or "ok".
    std::string Try(const std::function<void()>& action)
    {
        // Only the application's own exceptions become text; any other passes through and fails
        // the test case.
        try
        {
            action();
            return "ok";
        }
        catch (const CBaseException& error)
        {
            return error.GetErrorMessage() + "; " + error.GetDescription();
        }
    }
    std::string Read(std::uint32_t id)
    {
        return Try([&] { communication.ReadParameter(id, online); });
    }
    std::string Write(std::uint32_t id, Dependents dependents = Dependents::Keep)
    {
        return Try([&] { communication.WriteParameter(id, online, dependents); });
    }

    // The order of declaration matters: members are built from top to bottom, and the services at
    // the end take the device, the context and each other from above. They are destroyed in
    // reverse, users first.
    System::SteeredClock clock;
    Host host;
    DeviceContext context{host};
    const CCommonServices& services = context.services;
    CParameters& sets = context.stores;
    CVirtualMemory online{services, "Online", CVirtualMemory::Mirrors::Device};
    CVirtualMemory offline{services, "Offline", CVirtualMemory::Mirrors::DataSet};
    Device device;
    Methods methods;
    CHARTIdentificationService identification{device};
    CHARTCommunicationService hart{table, device, identification, context};
    CCommunicationService communication{hart, context};
};

// The second number is the device status that comes along; 0x10 in it announces further status.
CDataExchangeStatus Code(std::uint8_t code, std::uint8_t device = 0)
{
    return {.deviceStatus = device, .kind = Kind::ResponseCode, .code = code};
}
}

TEST_CASE_FIXTURE(Model, "values become bytes by the order of the layout, and bytes values")
{
    // The expected bytes serve both ways: they are built from the values, then read back.
    struct Case
    {
        std::vector<CTransactionItem> layout;
        std::string bytes;
    };
    Set(revision, "3");
    Set(signal, "5");
    Set(serial, "4660");
    Set(value, "10");
    Set(wide, "171");
    Get(tag).SetRawValue(std::vector<std::uint8_t>{'A', 'B', 'C'});
    // Masked values share a byte while their bits lie below those already used. In the third case
    // the second 0xC0 would overlap, so it opens a new byte: C5, then C0. In the fourth, 171 is
    // 0xAB and fills the middle of two bytes, 0AB0, apart from the single byte before it. In the
    // sixth, the revision joins the last byte of `wide`, which turns 0AB0 into 0AB3. A constant
    // always has its own byte, so in the fifth case the signal behind it starts afresh as 50.
    const std::vector<Case> cases{
        {{Value(serial), Constant(0xFE), Value(value)}, "1234FE41200000"},
        {{Value(revision, 0xF8), Value(signal, 0x07)}, "1D"},
        {{Value(revision, 0xC0), Value(unit, 0x30), Value(signal, 0x0F), Value(revision, 0xC0)}, "C5C0"},
        {{Value(revision, 0x0F), Value(wide, 0x0FF0)}, "030AB0"},
        {{Value(revision, 0x0F), Constant(1), Value(signal, 0xF0), Value(tag)}, "030150414243"},
        {{Value(wide, 0x0FF0), Value(revision, 0x0F), Value(serial)}, "0AB31234"},
        {{}, ""},
    };
    for (const Case& c : cases)
    {
        CAPTURE(c.bytes);
        // The same layout for request and response.
        const CHARTTransaction transaction[] = {{c.layout, c.layout}};
        const CHARTCommand command[] = {{1, transaction, {}}};
        const CCommandTable one{command, {}};
        const CCommandAssembler assembler(services, online, one, {1, 0});
        CHECK(CConversions::to_hex_string(assembler.GetRequestData()) == c.bytes);

        const auto before = online.GetStoredBuffer();
        // The extra byte at the end must be ignored. As the others carry the values already
        // stored, the store has to look the same afterwards.
        assembler.SetResponseData(CConversions::to_byte_array(c.bytes + "77"));
        CHECK(online.GetStoredBuffer() == before);
    }
}

TEST_CASE_FIXTURE(Model, "bytes with a password are not for the log")
{
    // Command 15 carries the secret and 14 does not, so only the text of the first may differ from
    // the bytes.
    CHECK(hart.GetCommandAssembler({15, 0}, online).GetLogText("00") != "00");
    CHECK(hart.GetCommandAssembler({14, 0}, online).GetLogText("00") == "00");
}

TEST_CASE_FIXTURE(Model, "a read brings all that its command carries")
{
    CHECK(Read(serial) == "ok");
    // One request is enough: the identity layout also holds the other three values.
    CHECK(device.requests == Lines{"10:"});
    CHECK(GetText(revision) == "3");
    CHECK(GetText(signal) == "5");
    CHECK(GetText(serial) == "4660");
    CHECK(GetText(tag) == "ABC");
    // The notification goes out in pairs, at the start and at the end of the communication.
    CHECK(host.notifications[1] == Lines{"<DTMInfo isCommunicating='1' />", "<DTMInfo isCommunicating='0' />"});
}

TEST_CASE_FIXTURE(Model, "the device's last word decides about a read and a write")
{
    struct Case
    {
        CDataExchangeStatus status;
        bool isRead;
        bool isWritten;
        bool isModified;
        std::size_t dialogs;
        Lines errors; // of the write; the reason stands in the dialog or here
    };
    // Code 120 is not listed, which matters differently by direction: a read has its data and is
    // accepted, but a write stays uncertain. The device then counts as modified, since it may hold
    // the new value. After a refusal with 7 or a communication error it does not.
    const Case cases[] = {
        {Code(0), true, true, true, 0, {}},
        {Code(8), true, true, true, 0, {}},
        {Code(7), false, false, false, 1, {"Serial number not written"}},
        // Nobody knows it: the command may have been carried out.
        {Code(120), true, false, true, 0, {"Serial number perhaps written ##RES_UNDEF, 16.0: 120"}},
        {{.kind = Kind::CommunicationStatus, .code = 136},
         false,
         false,
         false,
         0,
         {"Serial number not written damaged: 136"}},
    };
    for (const Case& c : cases)
    {
        CAPTURE(int{c.status.code});
        host.errors.clear();
        host.dialogs.clear();
        host.notifications.clear();
        host.modified = false;
        device.answers[10] = {{"FE1D1234414243", c.status}};
        device.answers[16] = {{"", c.status}};
        // Differs from the 4660 in the answer, so the text shows afterwards whether the read was
        // taken.
        Set(serial, "1");

        const std::string read = Read(serial);
        CHECK((read == "ok") == c.isRead);
        CHECK(GetText(serial) == (c.isRead ? "4660" : "1"));
        CHECK(host.dialogs.size() == c.dialogs);
        // Reading alone must not mark the device as modified.
        CHECK_FALSE(host.modified);

        host.errors.clear();
        // Command 16 sends the whole identity, so a write of the serial number first reads the
        // other values with command 10. That answer has to succeed here for the write to be
        // reached.
        device.answers[10] = {{"FE1D1234414243"}}; // what the command carries besides
        const std::string write = Write(serial);
        CHECK(host.errors == c.errors);
        CHECK((write == "ok") == c.isWritten);
        CHECK(host.modified == c.isModified);
        if (!c.isRead)
            CHECK(read.starts_with("Serial number not read; "));
        // The wording follows the outcome: `perhaps written` where the device may have changed,
        // `not written` where it surely has not.
        if (!c.isWritten)
            CHECK(write.starts_with(c.isModified ? "Serial number perhaps written; " : "Serial number not written; "));
        const bool isCommunicationStatus = c.status.kind == Kind::CommunicationStatus;
        // Three exchanges take place in each pass: 10 for the read, 10 again before the write, and
        // 16. Communication errors are reported under 550 and other answers under 551. For status
        // 136 the read and command 16 fail, and the 10 in between succeeds, which gives two and
        // one.
        CHECK(host.notifications[550].size() == (isCommunicationStatus ? 2 : 0));
        CHECK(host.notifications[551].size() == (isCommunicationStatus ? 1 : 3));
    }
    device.answers[10] = {{"", Code(7)}};
    // The reason ends with command, transaction and code: `10.0: 7`.
    CHECK(Read(serial) == "Serial number not read; write protected, 10.0: 7");
}

TEST_CASE("what has become of a command is judged by its own list of codes, then by what every command knows")
{
    // Makes code 9 a mere warning for command 55, which is why the command counts as done in the
    // table below.
    static constexpr CHARTResponseCode own[] = {{9, CHARTResponseCode::Type::MiscellaneousWarning, "own"}};
    static constexpr CHARTCommand commands[] = {{.number = 55, .transactions = {}, .responseCodes = own}};
    const CCommandTable list{commands, {}};
    struct Case
    {
        CDataExchangeStatus status;
        Outcome outcome;
        Outcome afterBegin; // when an earlier answer said that the device had begun
    };
    using enum Outcome;
    // A refusal such as 7 is final in both columns. A busy device, code 32, has done nothing by
    // that answer alone; once it has begun, however, the same code leaves open what became of the
    // work, and the outcome turns uncertain.
    const Case cases[] = {
        {Code(0), Done, Done},
        {Code(9), Done, Done}, // an error in other commands
        {Code(8), Done, Done},
        {Code(24), Done, Done},
        {Code(30), Done, Done},
        {Code(96), Done, Done},
        {Code(7), NotDone, NotDone},
        {Code(16), NotDone, NotDone},
        {Code(64), NotDone, NotDone},
        {Code(10), NotDone, NotDone},
        {Code(32), NotDone, Uncertain},
        {Code(33), Uncertain, Uncertain},
        {Code(36), NotDone, Uncertain},
        {Code(35), NotDone, Uncertain},
        {Code(120), Uncertain, Uncertain},
        {{.kind = Kind::CommunicationStatus, .code = 136}, NotDone, Uncertain},
    };
    for (const Case& c : cases)
    {
        CAPTURE(int{c.status.code});
        CHARTAnswer answer{.status = c.status, .meaning = GetMeaning(list, {55, 0}, c.status.code)};
        CHECK(answer.GetOutcome() == c.outcome);
        // The same answer is judged again, with nothing but this flag changed.
        answer.wasBegun = true;
        CHECK(answer.GetOutcome() == c.afterBegin);
    }
}

TEST_CASE_FIXTURE(Model, "a value that the device may not have is not valid until it is read again")
{
    // A plain refusal, a code that nobody knows and a failed communication: each leaves open, from
    // the store's view, what the device holds.
    const Answer refusals[] = {{"", Code(7)}, {"", Code(120)}, {"", {.kind = Kind::CommunicationStatus, .code = 136}}};
    for (const Answer& refusal : refusals)
    {
        CAPTURE(int{refusal.status.code});
        device.answers[16] = {refusal};
        Set(serial, "1");
        CHECK(Write(serial) != "ok");
        // The entered 1 must not pass for the device's value; the read that follows brings 4660
        // and makes it valid.
        CHECK_FALSE(Get(serial).IsValueValid());
        CHECK(Read(serial) == "ok");
        CHECK(Get(serial).IsValueValid());
    }
    // A failed read has the same effect as a failed write.
    device.answers[10] = {refusals[2]};
    CHECK(Read(serial) != "ok");
    CHECK_FALSE(Get(serial).IsValueValid());
}

TEST_CASE_FIXTURE(Model, "a device that refuses to tell its further status is asked once in a transfer")
{
    // Both answers announce further status by 0x10, and the request for it, command 48, is
    // refused. After the first refusal the transfer must not ask again, so the user sees one
    // dialog instead of one for each command.
    device.answers[10] = {{"FE1D1234414243", Code(0, 0x10)}};
    device.answers[11] = {{"41200000", Code(0, 0x10)}};
    device.answers[48] = {{"", Code(7, 0x10)}};
    const std::uint32_t ids[] = {serial, value};
    CHECK(communication.ReadParameters(ids, online));
    CHECK(std::ranges::count(device.requests, "48:") == 1);
    CHECK(host.dialogs.size() == 1);
}

TEST_CASE_FIXTURE(Model, "why a device refuses a value is logged, what it does as usual is not")
{
    Set(serial, "1");
    // A successful write leaves the log empty; only the refusal below adds the reason to it.
    CHECK(Logged([&] { CHECK(Write(serial) == "ok"); }).empty());
    device.answers[16] = {{"", Code(7)}};
    CHECK(Logged([&] { CHECK(Write(serial) != "ok"); }).find("write protected, 16.0: 7") != std::string::npos);
}

TEST_CASE_FIXTURE(Model, "response codes can be kept from the user")
{
    // Silences the notification and the dialog only; the read itself still fails.
    hart.SetSuppressResponseCodeMessages(true);
    device.answers[10] = {{"", Code(7)}};
    CHECK(Read(serial) != "ok");
    CHECK(host.notifications[551].empty());
    CHECK(host.dialogs.empty());
}

TEST_CASE_FIXTURE(Model, "a busy device is asked again, but not for ever")
{
    // Busy three times, then the data: four requests with three waits between them.
    device.answers[10] = {{"", Code(32)}, {"", Code(32)}, {"", Code(32)}, {"FE1D1234414243"}};
    CHECK(Read(serial) == "ok");
    CHECK(device.requests.size() == 4);
    // The waits add up to 600 ms on the steered clock, 200 for each try that failed.
    CHECK(clock.Elapsed() == std::chrono::milliseconds(600));
    CHECK(host.notifications[551].size() == 4);
    CHECK(host.errors.empty());

    device.requests.clear();
    // The last answer stays, so the device is busy for good. The read is given up after twelve
    // requests, and the reason is signalled before the message about the parameter.
    device.answers[10] = {{"", Code(32)}};
    CHECK(Read(serial) == "Serial number not read; 10.0 stays busy");
    CHECK(device.requests.size() == 12);
    CHECK(host.errors == Lines{"10.0 stays busy", "Serial number not read"});
    CHECK(host.dialogs.empty());
}

TEST_CASE_FIXTURE(Model, "a device that is busy, or takes long, is asked again for the same, but not for ever")
{
    // Two of these answers refuse for the moment and two say that the command takes longer; the
    // fifth ends it.
    device.answers[16] = {{"", Code(32)}, {"", Code(33)}, {"", Code(32)}, {"", Code(34)}, {}};
    // Changes the value in the store during each exchange. The repeated requests must not pick it
    // up, because the device is being asked about the command that it was given first.
    device.meanwhile = [&] { Set(serial, std::to_string(device.requests.size())); };
    Set(serial, "1");
    CHECK(Write(serial) == "ok");
    // The reads with command 10 that come before the write are of no interest here.
    std::erase_if(device.requests, [](const std::string& request) { return !request.starts_with("16:"); });
    CHECK(device.requests == Lines(5, device.requests.front()));
    CHECK(host.errors.empty());
    CHECK(host.dialogs.empty());

    // From now on the command never finishes. The write is given up after more than a minute on
    // the steered clock, and the device counts as modified because the command may still have
    // taken effect.
    device.answers[16] = {{"", Code(34)}};
    CHECK(Write(serial) != "ok");
    CHECK(clock.Elapsed() > std::chrono::minutes(1));
    CHECK(host.modified);

    // Another command that was given up holds it up for a while.
    device.answers[16] = {20, {"", Code(36)}};
    // The 20 above is a number of copies, as it cannot be an Answer: twenty equal refusals come
    // before this success. That is more than the twelve requests after which a busy read is given
    // up.
    device.answers[16].push_back({});
    CHECK(Write(serial) == "ok");
}

TEST_CASE_FIXTURE(Model, "only a complete response is taken")
{
    struct Case
    {
        std::string data;
        bool isSuccess;
    };
    // The identity needs seven bytes. Eight will do, as the surplus is ignored, but six or none
    // will not, nor will an odd number of digits.
    const Case cases[] = {
        {"FE1D1234414243", true}, {"FE1D123441424344", true}, {"FE1D12344142", false}, {"", false}, {"FE1", false},
    };
    for (const Case& c : cases)
    {
        CAPTURE(c.data);
        Set(serial, "1");
        Get(serial).GetValueWrapper().CommitValue();
        device.answers[10] = {{c.data}};
        CHECK((Read(serial) == "ok") == c.isSuccess);
        // An incomplete answer must leave the store as it was, even where the serial number itself
        // had arrived, as in the third case.
        CHECK(GetText(serial) == (c.isSuccess ? "4660" : "1"));
    }
    // Without ownership of the device there is no exchange, and the value loses its validity all
    // the same.
    device.isFree = false;
    CHECK(Read(serial) == "Serial number not read; Timeout on Device Access object occured.");
    CHECK_FALSE(Get(serial).IsValueValid());
}

TEST_CASE_FIXTURE(Model, "an extended command travels inside command 31")
{
    CHECK(Read(extended) == "ok");
    // The number 1025 goes ahead as 0401, followed by the command's own data, here the value 0.
    CHECK(device.requests == Lines{"31:040100"});
    CHECK(GetText(extended) == "9");

    // Begins with 0402 and so belongs to another command; its 7 must not reach the store.
    device.answers[31] = {{"040207"}};
    CHECK(Read(extended) != "ok");
    CHECK(GetText(extended) == "9");
}

TEST_CASE_FIXTURE(Model, "a value of one of several channels goes to that channel")
{
    // The route sets the channel to 1 before the request is built. The reference in the response
    // then leads to `offset1`, and `offset0` keeps its 0.
    CHECK(Read(offset1) == "ok");
    CHECK(device.requests == Lines{"13:01"});
    CHECK(GetText(offset1) == "4660");
    CHECK(GetText(offset0) == "0");

    Set(offset0, "258");
    Get(offset0).GetValueWrapper().CommitValue();
    // The default answer names channel 1, but the write was for channel 0, so it must not be taken
    // as a confirmation.
    CHECK(Write(offset0).ends_with("The answer is for another index."));
    // Channel 0 with 0x0102, which is the 258 just entered, and serial number 5.
    device.answers[14] = {{"0001020005"}};
    CHECK(Write(offset0) == "ok");
    CHECK(device.requests.back() == "14:0001021234"); // the serial number is as just read
}

TEST_CASE_FIXTURE(Model, "a value that cannot be found is not sent, and passed over in a response")
{
    // There is no element 250, so the reference to the offset leads nowhere.
    Get(channel).SetRawValue(std::vector<std::uint8_t>{250});
    CExchange exchange{online};
    // Run by its number instead of through a route, so nothing puts the channel right beforehand.
    // A request with a gap must not go out.
    CHECK(Try([&] { hart.ExecuteCommand({14, 0}, exchange); }) != "ok");
    CHECK(device.requests.empty());

    // FA is the 250 again. The two bytes 1234 have no place to go and are stepped over, so the
    // serial number still gets the 0005 behind them.
    device.answers[13] = {{"FA12340005"}};
    CHECK(hart.ExecuteCommand({13, 0}, exchange).IsDone());
    CHECK(GetText(serial) == "5");
    CHECK(GetText(offset0) == "0");
    CHECK(GetText(offset1) == "0");
}

TEST_CASE_FIXTURE(Model, "a data set's id belongs to one store")
{
    // The id was taken by the other store in the fixture; the attempt fails and the store keeps
    // the id that it has.
    CHECK_FALSE(offline.JoinDataSets(sets, CParameters::online));
    CHECK(offline.GetObserverContext() == CParameters::offline);
    CHECK_THROWS(sets.GetVirtualMemory(3));
}

TEST_CASE_FIXTURE(Model, "further status is read when the device has some")
{
    device.answers[10] = {{"FE1D1234414243", Code(0, 0x10)}};
    // This answer announces further status too, and yet it must not lead to another command 48.
    device.answers[48] = {{"55", Code(0, 0x10)}};
    CHECK(Read(serial) == "ok");
    CHECK(device.requests == Lines{"10:", "48:"});
    CHECK(GetText(moreStatus) == "85");
    CHECK(GetText(deviceStatus) == "16");

    device.requests.clear();
    device.answers[11] = {{"41200000", Code(0, 0x10)}};
    const std::uint32_t ids[] = {serial, value};
    CHECK(communication.ReadParameters(ids, online));
    // The answers to 10 and 11 both announce further status, but within one list it is fetched
    // once, right after the first of them.
    CHECK(device.requests == Lines{"10:", "48:", "12:", "11:"});

    device.requests.clear();
    device.answers[15] = {{"", Code(0, 0x10)}};
    device.answers[16] = device.answers[15];
    const std::uint32_t written[] = {secret, serial};
    CHECK(communication.WriteParameters(written, online, {}, {}));
    // The list of writes keeps to the same rule. Command 16 sends the values from the reads above,
    // so no command 10 is needed in between.
    CHECK(device.requests == Lines{"15:00", "48:", "16:FE1D1234414243"});

    device.requests.clear();
    hart.SetAutoReadMoreStatus(false);
    CHECK(Read(serial) == "ok");
    CHECK(device.requests == Lines{"10:"});
}

TEST_CASE_FIXTURE(Model, "what cannot be read or written is passed over, what does not exist is an error")
{
    // The secret may only be written and `wide` has no route. Reading them is no error and causes
    // no traffic, whereas writing `wide` fails below.
    CHECK(Read(secret) == "ok");
    CHECK(Read(wide) == "ok");
    CHECK(device.requests.empty());
    CHECK(Read(4711).starts_with("no parameter 4711; "));
    CHECK(Write(wide).starts_with("wide not written; "));

    CHECK(Write(secret) == "ok");
    CHECK(device.requests == Lines{"15:00"});
}

TEST_CASE_FIXTURE(Model, "a list is read with no command sent twice")
{
    // Nine entries, five commands: 10 serves the serial number, the revision and the tag, and the
    // last but not least entries `secret` and `wide` need none. Command 13 is sent twice because
    // the two offsets need different channels.
    const std::uint32_t ids[] = {serial, unit, revision, value, tag, secret, offset1, offset0, wide};
    // In the order of the list, in which `offset1` comes before `offset0`; each answer has to name
    // the channel that was asked for.
    device.answers[13] = {{"0112340005"}, {"0012340005"}};
    std::vector<std::size_t> progress;
    const auto report = [&](std::size_t done, std::size_t total) {
        CHECK(total == std::size(ids));
        progress.push_back(done);
    };
    CHECK(communication.ReadParameters(ids, online, {}, report));
    CHECK(device.requests == Lines{"10:", "12:", "11:", "13:01", "13:00"});
    // Entries that are passed over or already served count as done, so the progress reaches the
    // full nine.
    CHECK(progress.back() == std::size(ids));

    device.requests.clear();
    // The stop comes from within the first progress report. The command already sent is finished,
    // no other follows, and the result is false.
    std::stop_source stop;
    CHECK_FALSE(communication.ReadParameters(ids, online, stop.get_token(),
                                             [&](std::size_t, std::size_t) { stop.request_stop(); }));
    CHECK(device.requests == Lines{"10:"});
}

TEST_CASE_FIXTURE(Model, "a list is written with each command once, and the user hears what the device has made of it")
{
    device.answers[14] = {{"0012340005"}, {"0112340006"}};
    const std::uint32_t ids[] = {secret, unit, offset0, offset1, extended};
    CHECK(communication.WriteParameters(ids, offline, {}, {}));
    // One command 15 covers both the secret and the unit. The serial number in the second command
    // 14 is 5, not 0, because the answer to the first has already changed it.
    CHECK(device.requests == Lines{"15:00", "14:0000000000", "14:0100000005", "31:040100"});
    // One dialog collects all the differences between what was sent and what came back. The serial
    // number appears twice, since each command 14 returned another value: 5 for 0, then 6 for 5.
    CHECK(host.dialogs == Lines{"offset0: 4660, not 0\nSerial number: 5, not 0\nSerial number: 6, not 5\n"
                                "offset1: 4660, not 0\nextended: 9, not 0"});
}

TEST_CASE_FIXTURE(Model, "values that depend on a written one are read again, each command once")
{
    for (const std::uint32_t dependent : {serial, revision, value, secret})
        Get(extended).AddDependentParameter(Get(dependent));
    CHECK(Write(extended, Dependents::Keep) == "ok");
    CHECK(device.requests.size() == 1);
    CHECK(Write(extended, Dependents::ReadAgain) == "ok");
    // The first entry stems from the write above, whose answer set the value to 9; the second
    // write therefore sends 09. The serial number and the revision share command 10, the value
    // needs 11, and the secret cannot be read.
    CHECK(device.requests == Lines{"31:040100", "31:040109", "10:", "11:"});

    host.modified = false;
    // Now the dependent value fails after a successful write. The error names that value and not
    // the one written.
    device.answers[10] = {{"", {.kind = Kind::CommunicationStatus, .code = 136}}};
    CHECK(Write(extended, Dependents::ReadAgain).starts_with("Serial number not read; "));
    CHECK(host.modified); // the value itself was written
}

TEST_CASE_FIXTURE(Model, "a dependent value that cannot be read keeps no other from being read")
{
    static constexpr ParameterDescription hidden{.id = revision, .name = "revision", .visible = false};
    Get(revision).SetDescription(hidden);
    Get(extended).AddDependentParameter(Get(revision));
    Get(extended).AddDependentParameter(Get(serial));
    CHECK(Write(extended, Dependents::ReadAgain) == "ok");
    // The hidden revision stands first in the list of dependents; the request shows that the
    // serial number behind it was still read.
    CHECK(device.requests.back() == "10:");
}

TEST_CASE_FIXTURE(Model, "methods run around a command and can prevent it")
{
    Get(serial).SetPreReadAction(1);
    Get(serial).SetPostReadAction(2);
    Get(serial).SetPreWriteAction(3);
    Get(serial).SetPostWriteAction(4);
    CHECK(Read(tag) == "ok");
    CHECK(Write(serial) == "ok");
    // Reading the tag runs the actions of the serial number, 1 and 2, because command 10 carries
    // both. The write reads with command 10 first, hence 1 and 2 again, and then runs 3 and 4
    // around its own command.
    CHECK(methods.run == std::vector<std::uint32_t>{1, 2, 1, 2, 3, 4});

    device.requests.clear();
    methods.result = [] { return false; };
    CHECK(Write(serial).starts_with("Serial number not written; "));
    methods.result = []() -> bool { throw std::runtime_error("broken"); };
    CHECK(Read(serial) == "Serial number not read; Error executing action");
    // Neither the refusal nor the exception may let a request through.
    CHECK(device.requests.empty());
}

TEST_CASE_FIXTURE(Model, "the connected device is compared with the expected one")
{
    identification.SetExpectedDeviceTypes({{.manufacturer = 38, .deviceType = 40, .revision = 3},
                                           {.manufacturer = 229, .deviceType = 103, .revision = 1}});
    struct Case
    {
        std::string identity;
        bool isExpected;
        std::string message;
    };
    // The second, third and sixth bytes are manufacturer, type and revision: 26, 28 and 03 are 38,
    // 40 and 3. The third case takes the manufacturer from one expected entry and the type from
    // the other, and must fail: an entry matches only as a whole. The message names the first
    // expected entry.
    const Case cases[] = {
        {"FE262805070399", true, "##ERROR_IDENTIFICATION"},
        {"FEE56705070199", true, "##ERROR_IDENTIFICATION"},
        {"FE266705070199", false, "38 40 3, not 38 103 1"},
        {"FE262805070499", false, "38 40 3, not 38 40 4"},
        {"FE2628", false, "Invalid communication data: 3 bytes of identity: FE2628"},
        {"", false, "##ERROR_IDENTIFICATION"},
    };
    for (const Case& c : cases)
    {
        CAPTURE(c.identity);
        device.answers[0] = {{c.identity}};
        CHECK(identification.IsExpectedDeviceTypeConnected() == c.isExpected);
        CHECK(identification.GetErrorMessage() == c.message);
    }
    device.isFree = false;
    CHECK_FALSE(identification.IsExpectedDeviceTypeConnected());
}

TEST_CASE_FIXTURE(Model, "after a lost connection, work goes on only with the device with which it began")
{
    // The two differ in the last byte alone: the same type, but another device.
    const std::string first = "FE262805070399010000000A";
    const std::string second = "FE262805070399010000000B";
    identification.SetExpectedDeviceTypes({{.manufacturer = 38, .deviceType = 40, .revision = 3}});
    device.answers[0] = {{first}};
    CHECK(identification.IsExpectedDeviceTypeConnected());
    // Cuts the connection and lets a device with the given identity answer the next command 0,
    // which comes before the read itself.
    const auto readAgain = [&](const std::string& identity) {
        device.isConnected = false;
        device.answers[0] = {{identity}};
        device.requests.clear();
        return Read(value) == "ok";
    };
    CHECK(readAgain(first));
    CHECK(device.requests == Lines{"0:", "12:", "11:"});
    // Another device of the type, another type, and no identity at all. None may receive more than
    // command 0, and the connection is closed again.
    for (const std::string& other : {second, std::string("FE262905070399010000000A"), std::string()})
    {
        CAPTURE(other);
        CHECK_FALSE(readAgain(other));
        CHECK(device.requests == Lines{"0:"});
        CHECK_FALSE(device.isConnected);
    }
    // The failed attempts have not changed which device is expected.
    CHECK(readAgain(first));

    // New work can begin with any of the expected type.
    device.answers[0] = {{second}};
    // An explicit check makes the device that answers the one to be found after a loss, so the
    // first is refused from here on.
    CHECK(identification.IsExpectedDeviceTypeConnected());
    CHECK(readAgain(second));
    CHECK_FALSE(readAgain(first));
}

TEST_CASE("a command can be named by a text")
{
    CHECK(ParseCommandIdentifier("<CommandIdentifier commandNumber='3' commandTransaction='0'/>") ==
          CCommandIdentifier{3, 0});
    // An empty text, a number that is too large and another element: each is refused by an
    // exception instead of yielding some command.
    for (const char* bad : {"", "<CommandIdentifier commandNumber='300' commandTransaction='0'/>", "<Other/>"})
        CHECK_THROWS(ParseCommandIdentifier(bad));
}
