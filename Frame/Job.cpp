/*
 * Carries out one run of the program on one device, as the options ask. The constructor of CJob
 * checks the output files and creates or loads the device; Run then connects it if needed, runs a
 * method, opens a window or reads and changes values, and saves at the end. The data set lives in
 * the DTM, and the steps take snapshots of it to compare before and after. Errors that the DTM
 * reports along the way are counted by its site, and the count decides about success after the
 * device has been released.
 */
#include "Frame/Job.h"

#include "Frame/Console.h"
#include "Frame/Device.h"
#include "Frame/DocumentationPage.h"
#include "Frame/Listener.h"
#include "Frame/MethodTerminal.h"
#include "Frame/Options.h"
#include "Frame/ParentChannel.h"
#include "Frame/Variables.h"
#include "Platform/System/AtEnd.h"
#include "Platform/System/Files.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <cerrno>
#include <fmt/format.h>
#include <iostream>
#include <map>
#include <memory>
#include <stdexcept>
#include <system_error>

using Com::VARIANT_BOOL;

namespace
{
// What the device is and measures, by the ids of the DTM's parameters, which never change their meaning.
constexpr std::int32_t deviceValues[] = {
    204, // deviceSerialNumber
    550, // device_id
    547, // transmitter_revision
    548, // software_revision
    68,  // dv0Value
};

// The user has been told already why the job ended.
struct JobFailed
{
};

// Good for one run, since Run releases the device at its end. The options are only referred to and
// must outlive the job.
class CJob
{
public:
    explicit CJob(const Options& options) : m_options(options)
    {
        // All output files are tried before there is a device, so that a bad path is found before
        // a long upload or a change to the device.
        for (const std::optional<std::string>& file : {options.save, options.print, options.picture})
            if (file && !System::IsWritable(*file))
                throw std::system_error(errno, std::generic_category(), "cannot write " + *file);
        m_device = options.load ? Load(*options.load)
                                : std::make_unique<CDevice>(m_console, "device-1", GetDeviceType(options.model));
    }

    void Run()
    try
    {
        // A window decides by its kind alone: only the online one needs the device. Otherwise the
        // device is left out only for a loaded data set with neither settings nor a method, which
        // is then just shown from the file.
        const bool needsDevice = m_options.open ? *m_options.open == ControlKind::Online
                                                : !m_options.load || !m_options.settings.empty() || m_options.method;
        // A method may hold the loop current.
        if (m_options.method || m_options.open)
            AlwaysFinish();
        if (needsDevice)
        {
            m_channel = std::make_unique<CParentChannel>(m_options.transmitter);
            m_device->SetCommunication(m_channel->GetCommunication());
        }
        if (m_options.method)
            RunMethod(*m_options.method);
        else if (m_options.open)
            Show(*m_options.open);
        else
            ReadAndChange(needsDevice);
        if (m_options.save)
            Save(*m_options.save);
        // Output is buffered, so a full disk may show only here. Without the flush the job could
        // end well with its result lost.
        if (!std::cout.flush())
            throw std::runtime_error("cannot write the result");
        // Some come only with the end of the work. The user has read them.
        const Com::Ptr<CDtmSite> site(&m_device->GetSite());
        // The reference taken above keeps the site alive beyond its device, so that the count
        // includes what the release brings.
        m_device.reset();
        if (site->GetErrorCount() != 0)
            throw JobFailed();
    }
    catch (...)
    {
        // Also said when a later step fails, such as saving: the device keeps its new values all
        // the same.
        if (m_isChanged)
            m_console.Say("What was set has been written to the device.");
        throw;
    }

private:
    // Every model but 3719 gives "KV90". Load compares with the same mapping.
    static std::string_view GetDeviceType(std::uint32_t model) { return model == 3719 ? "3719HART" : "KV90"; }

    void ReadAndChange(bool needsDevice)
    {
        // A new device has only its initial data, so the real values are read first. A loaded one
        // keeps the values of its file, and the settings are applied on top of them.
        if (!m_options.load)
            Check(m_device->Upload(), {});
        if (!m_options.settings.empty())
            Change();
        // Comes after the change, so that the page shows what the device has accepted and kept.
        if (m_options.print)
            Print(*m_options.print, needsDevice);
        if (needsDevice)
            PrintDevice();
        const CVariables variables = ReadVariables();
        for (const Variable& variable : variables.GetAll())
            Print(variable);
    }

    std::unique_ptr<CDevice> Load(const std::string& file)
    try
    {
        const std::optional<std::string> content = System::ReadFile(file);
        if (!content)
            throw std::system_error(errno, std::generic_category(), "cannot read " + file);
        const auto bytes = std::as_bytes(std::span(*content));
        auto device = std::make_unique<CDevice>(m_console, "device-1", CDtmSite::Data(bytes.begin(), bytes.end()));
        // The data set decides the type, and the hint names a model that fits: a KV90 file with
        // model 3719 leads to "add --model 4927", the reverse to 3719.
        if (const std::string type = device->GetDeviceType(); type != GetDeviceType(m_options.model))
            throw std::runtime_error(
                fmt::format("{} belongs to a {}; add --model {}", file, type, m_options.model == 3719 ? 4927 : 3719));
        return device;
    }
    catch (const std::invalid_argument& error)
    {
        // CDevice throws this kind for an incomplete data set, without knowing the file, so the
        // name is added here. The errors thrown above are of other kinds, name the file already
        // and pass by.
        throw std::runtime_error(fmt::format("{}: {}", file, error.what()));
    }

    void Save(const std::string& file) const
    {
        const CDtmSite::Data& data = m_device->Save();
        WriteResult(file, {reinterpret_cast<const char*>(data.data()), data.size()});
    }

    void Print(const std::string& file, bool isOnline) const
    {
        // The DTM offers different functions with and without a connection, so the purpose has to
        // match what Run has set up. FindFunction throws if the DTM does not offer it at the
        // moment.
        const std::string document = m_device->GetDocumentation(m_device->FindFunction(
            isOnline ? Fdt::ApplicationId::OnlineParameterize : Fdt::ApplicationId::OfflineParameterize));
        WriteResult(file, MakeDocumentationPage(document));
    }

    void Show(ControlKind kind)
    {
        // Taken before the window opens, as the state that TellWhatIsNotKept compares with.
        m_shown = m_device->Save();
        // After a loop test that ends with its window.
        m_device->GetSite().SetAdvice(m_device->GetText("loop_may_be_returned_to_auto"));
        // An offline window has no channel, and the first callback then reports no activity. The
        // second one may be the last code of the job to run, so it does the saving and releasing
        // itself.
        const bool isRead = ShowControl(
            *m_device, kind, m_options.picture, [this] { return m_channel && m_channel->TakeActivity(); },
            [this] { EndWithoutDisplay(); });
        if (!isRead)
            Fail("The device was not read.\n");
        TellWhatIsNotKept();
    }

    void TellWhatIsNotKept()
    {
        // Calling Save on the device fetches the present data set from the DTM, so that the
        // comparison sees what was changed in the window.
        if (!m_options.save && m_options.open == ControlKind::Offline && m_device->Save() != m_shown)
            m_console.Say("The changes of the data set were not kept: only --save FILE stores them.");
    }

    // All that is left to do: nobody comes back to `Run`.
    void EndWithoutDisplay()
    {
        // Both answers are ignored, as there may be nothing to stop. The method and the pending
        // writes end before the data set is saved and the device goes.
        VARIANT_BOOL ignored = Com::VARIANT_FALSE;
        m_device->As<Fdt::IMethodInteraction>()->AbortMethod(Com::Bstr("").Get(), &ignored);
        m_device->As<Fdt::IParameterAccess>()->CancelParameterWrites(Com::Bstr("").Get(), Com::VARIANT_TRUE, &ignored);
        // Runs when the scope is left, even if saving throws. The device goes first, because it
        // still uses the channel.
        const System::AtEnd end([this] {
            m_device.reset();
            m_channel.reset();
        });
        if (m_options.save)
            Save(*m_options.save);
        TellWhatIsNotKept();
    }

    void RunMethod(const std::string& name)
    {
        CMethodTerminal terminal(*m_device, m_console);
        // An empty name asks for the list of methods and runs none.
        if (name.empty())
            std::cout << terminal.ListMethods();
        else if (!terminal.Run(name))
            throw JobFailed();
    }

    // Which device it is, and what it measures now.
    void PrintDevice()
    {
        constexpr auto onlineKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Online);
        // Has to exist before the first request: the values are picked up from its news, and what
        // came earlier would be missed.
        CListener listener(*m_device, Fdt::onlineUserInterface);
        const auto access = m_device->As<Fdt::IParameterAccess>();
        const auto describe = [&](std::int32_t id) {
            std::int32_t type = 0;
            Com::Bstr data;
            Com::Check(access->GetParameterDescription(onlineKind, id, &type, data.Receive()));
            return data.Text();
        };
        // All are asked for at once: one command brings several of them.
        std::map<std::int32_t, std::string> values;
        bool areComing = true;
        for (const std::int32_t id : deviceValues)
        {
            VARIANT_BOOL isComing = Com::VARIANT_FALSE;
            Com::Check(
                access->RequestParameterRead(onlineKind, Com::Bstr("frame").Get(), id, Com::VARIANT_FALSE, &isComing));
            // One refused read is enough to make the wait below pointless, as it needs all the
            // values.
            areComing = areComing && isComing == Com::VARIANT_TRUE;
            // Creates an empty text for the id, which marks the value as still awaited.
            values[id];
        }
        // WaitUntil calls this again and again, and each call uses up the news so far. News about
        // other ids or of other kinds is dropped. A value is complete once its description is no
        // longer empty, and a wish to stop ends the wait as well.
        const auto haveCome = [&] {
            while (listener.HasNews())
            {
                const CListener::News news = listener.Take();
                const auto id = Text::ParseInt32(news.text);
                if (news.notification == Fdt::Notification::ValueSet && id && values.contains(*id))
                    values[*id] = describe(*id);
            }
            return IsStopRequested() ||
                   std::ranges::none_of(values, [](const auto& value) { return value.second.empty(); });
        };
        if (!areComing || !m_device->GetSite().WaitUntil(haveCome, std::chrono::seconds(30)))
            Fail("The device's values could not be read.\n");
        // The wait also succeeds on a stop, when some texts may still be empty. They must not
        // reach the parser below.
        if (IsStopRequested())
            Fail("Stopped.\n");
        // Goes by the list and not by the map, which is sorted by id: 68 would come first there,
        // but is printed last.
        for (const std::int32_t id : deviceValues)
        {
            const Xml::Node value = Xml::Document::Parse(values[id]).Root();
            // A device that refuses has told why.
            if (value.Attribute("available") == "0")
                continue;
            Print({.name = value.Attribute("name").value_or(""),
                   .value = value.Attribute("value").value_or(""),
                   .unit = value.Attribute("unit").value_or(""),
                   .rule = {}});
        }
    }

    // "20" and "mA" give "20 mA", and without a unit no space is left at the end. TellWhatFollows
    // compares these texts, so a new unit alone counts as a change.
    static std::string Describe(const Variable& variable)
    {
        return variable.value + (variable.unit.empty() ? "" : " ") + variable.unit;
    }

    static void Print(const Variable& variable)
    {
        // Names are padded to 38 columns to line up the values. A longer name is not cut but
        // pushes its value to the right.
        std::cout << fmt::format("{:38} {}\n", variable.name, Describe(variable));
    }

    // Does not return. The text goes to the error stream and so stays out of a redirected result.
    static void Fail(std::string_view message)
    {
        std::cerr << message;
        throw JobFailed();
    }

    static void Check(CDevice::Transfer result, std::string_view consequence)
    {
        // A stop prints "Stopped." and then the consequence, a failure only the consequence. With
        // an empty one a failed transfer adds no text here.
        if (result != CDevice::Transfer::Done)
            Fail(fmt::format("{}{}", result == CDevice::Transfer::Stopped ? "Stopped.\n" : "", consequence));
    }

    // Each call asks the DTM anew, so the result is a snapshot that later changes leave alone.
    // Change and CheckIsKept depend on that.
    CVariables ReadVariables() const
    {
        return {m_device->GetParameters(), [this](const std::string& key) { return m_device->GetText(key); }};
    }

    // Nothing is sent unless all settings are accepted.
    void Change()
    {
        const CVariables before = ReadVariables();
        if (!Enter(m_options.settings))
            throw JobFailed();
        // Read back from the DTM after the settings went in, so that it also holds what they
        // changed besides.
        const CVariables sent = ReadVariables();
        TellWhatFollows(before, sent);

        // The upload replaces the data set with what the device really has, otherwise CheckIsKept
        // would compare what was sent with itself. If only the upload fails, the device has been
        // written already, and the message says so.
        Check(m_device->Download(), {});
        Check(m_device->Upload(), "The device has been written, but its values were not read again.\n");
        CheckIsKept(sent);
        // Reached only when CheckIsKept has found everything wanted in place. From here on Run
        // mentions the written device if a later step fails.
        m_isChanged = true;
    }

    // A setting may change others in the data set: sensor 2 takes only the probe type of sensor 1, or none, and a range
    // follows its unit.
    void TellWhatFollows(const CVariables& before, const CVariables& sent)
    {
        for (const Variable& variable : sent.GetAll())
        {
            const Variable* const old = before.Find(variable.name);
            // Settings of the user are left out, as their change is no surprise, and so are
            // variables that were not there before.
            if (old && Describe(*old) != Describe(variable) && !IsSet(variable.name))
                m_console.Say(fmt::format("{}: changes from {} to {} with it", variable.name, Describe(*old),
                                          Describe(variable)));
        }
    }

    bool Enter(const CVariables::Settings& settings)
    {
        CVariables::Settings impossible = settings;
        bool isAccepted = true;
        // A list may have the value only after another setting. Then all are entered again: a number is meant in the
        // unit that the others lead to.
        while (isAccepted && !impossible.empty())
        {
            CVariables::Change change = ReadVariables().MakeChange(settings);
            // Stops when a pass gets no further. Take two settings where A needs B: the first pass
            // enters B and leaves A, one instead of two, so a second pass follows and enters both.
            // If A is still impossible then, one equals one, and the loop ends with A left over.
            if (change.impossible.size() == impossible.size())
                break;
            isAccepted = m_device->SetParameters(change.document);
            impossible = std::move(change.impossible);
        }
        // Read again after the loop, because the rule told for a setting may depend on what has
        // been accepted by now.
        const CVariables variables = ReadVariables();
        for (const auto& [name, value] : impossible)
        {
            const Variable* const variable = variables.Find(name);
            // What is possible for it may depend on what was refused.
            if (variable && !isAccepted)
                continue;
            m_console.Say(fmt::format("{}={}: {}", name, value,
                                      variable ? variable->rule : "there is no such parameter that can be written"));
        }
        return isAccepted && impossible.empty();
    }

    // All that was sent is compared with what the device has now. What the user did not ask for may follow from a new
    // setting, as the number of wires follows the sensor.
    void CheckIsKept(const CVariables& sent)
    {
        const CVariables kept = ReadVariables();
        bool isKept = true;
        for (const Variable& variable : sent.GetAll())
        {
            const Variable* const now = kept.Find(variable.name);
            // A variable that the device no longer has counts as different, and its new value is
            // told as "nothing".
            if (now && now->value == variable.value)
                continue;
            // With a loaded file the whole data set is what the user wants, so any difference
            // fails the job. Otherwise only the given settings do, and other differences are
            // merely told.
            const bool isWanted = m_options.load || IsSet(variable.name);
            const std::string newValue = now ? now->value : "nothing";
            m_console.Say(
                isWanted
                    ? fmt::format("{}: the device did not keep {}, it has {}", variable.name, variable.value, newValue)
                    : fmt::format("{}: the device changed {} to {}", variable.name, variable.value, newValue));
            // The loop goes on after a loss, so that the user sees all the differences before the
            // job fails.
            isKept = isKept && !isWanted;
        }
        if (!isKept)
            throw JobFailed();
    }

    bool IsSet(const std::string& name) const
    {
        return std::ranges::count(m_options.settings, name, [](const auto& setting) { return setting.first; }) > 0;
    }

    const Options& m_options;
    CConsole m_console;
    // Members are destroyed in reverse order, so the device below goes while its channel and the
    // console still exist. Keep it after them.
    std::unique_ptr<CParentChannel> m_channel;
    // Uses the others.
    std::unique_ptr<CDevice> m_device;
    bool m_isChanged = false; // the device, as the user wanted it
    CDtmSite::Data m_shown;   // the data set when its window was opened
};
}

bool RunJob(const Options& options)
try
{
    // The job is a temporary: its device and channel are gone before this function returns or the
    // handler runs. Exceptions other than JobFailed go on to the caller, as their text has not
    // been shown yet.
    CJob(options).Run();
    return true;
}
catch (const JobFailed&)
{
    return false;
}
