#include "Frame/Job.h"

#include "DeviceModel/HartDeviceModel.h"
#include "DeviceModel/Services/ValueText.h"
#include "DtmSpecific/ParameterIds.h"
#include "Frame/Connection.h"
#include "Frame/ConsoleHost.h"
#include "Frame/Options.h"
#include "Frame/ParameterText.h"
#include "Infrastructure/BaseException.h"
#include "Platform/System/Files.h"

#include <algorithm>
#include <fmt/format.h>
#include <iostream>

namespace
{
// The user has been told already why the job ended.
struct JobFailed
{
};

class CJob
{
public:
    CJob(const Options& options, const std::stop_token& stop)
        : m_options(options), m_stop(stop), m_connection(options.transmitter),
          m_device(transmitter, m_connection.GetAccess(), m_host),
          m_dataSet(m_device.GetParameters().GetVirtualMemory(CParameters::offline))
    {
        SelectTransmitterModel(m_device, options.model);
    }

    void Run()
    {
        if (m_options.load)
            Load(*m_options.load);
        else
            Upload();
        if (!m_options.settings.empty())
            Change();
        if (m_options.save && !System::WriteFile(*m_options.save, m_device.GetPersistenceService().WriteToXML()))
            throw std::runtime_error("cannot write " + *m_options.save);
        if (!m_options.load || !m_options.settings.empty())
            PrintDevice();
        for (const std::uint32_t id : m_device.GetUploadService().GetParameterIds())
            Print(m_dataSet.GetPrimitiveParameter(id));
        if (!std::cout.flush())
            throw std::runtime_error("cannot write the result");
    }

private:
    void Load(const std::string& file)
    {
        const std::optional<std::string> document = System::ReadFile(file);
        if (!document)
            throw std::runtime_error("cannot read " + file);
        try
        {
            m_device.GetPersistenceService().ReadFromXML(*document);
        }
        catch (const CBaseException&)
        {
            throw JobFailed();
        }
        const std::uint32_t model =
            m_dataSet.GetPrimitiveParameter(Parameter::var_DTMDeviceType).GetValueWrapper().GetUInt32();
        if (model != static_cast<std::uint32_t>(m_options.model))
            throw std::runtime_error(fmt::format("{} belongs to a model {}", file, model));
    }

    void Upload(std::string_view consequence = {})
    {
        Check(m_device.GetUploadService().PerformUploadFromDevice(m_stop), consequence);
    }

    static void Check(TransferResult result, std::string_view consequence)
    {
        if (result == TransferResult::Success)
            return;
        std::cerr << (result == TransferResult::Aborted ? "Stopped.\n" : "") << consequence;
        throw JobFailed();
    }

    // Nothing is sent unless all settings are accepted.
    void Change()
    {
        const std::vector<std::string> units = GetUnits();
        bool accepted = true;
        std::vector<std::string> wanted;
        for (const auto& [name, value] : m_options.settings)
        {
            accepted = Set(name, value) && accepted;
            wanted.push_back(GetText(name));
        }
        if (!accepted || !AreKept(wanted, "does not go with the other settings") || !HasNewNumbers(units))
            throw JobFailed();
        m_dataSet.ApplyEdit();

        Check(m_device.GetDownloadService().PerformDownloadToDevice(m_stop),
              "The device keeps what was written before that. Read it to see its values.\n");
        Upload("The device has been written, but its values were not read again.\n");
        if (!AreKept(wanted, "the device did not keep this value"))
            throw JobFailed();
    }

    // Null when the value has no unit that can change.
    const CPrimitiveParameter* FindUnit(std::uint32_t value) const
    {
        for (std::uint32_t message = 0; message < 3; ++message)
        {
            if (value == Parameter::trigger_level_0 + 3 * message)
                return &m_dataSet.GetPrimitiveParameter(Parameter::burst_trigger_units_0 + message);
        }
        return m_dataSet.GetPrimitiveParameter(value).GetUnitParameter();
    }

    // The codes of the units of all that is uploaded; empty where a value has none that can change.
    std::vector<std::string> GetUnits() const
    {
        std::vector<std::string> units;
        for (const std::uint32_t id : m_device.GetUploadService().GetParameterIds())
        {
            const CPrimitiveParameter* const unit = FindUnit(id);
            units.push_back(unit ? unit->GetEngineeringValue() : std::string());
        }
        return units;
    }

    // The device takes numbers as they stand: in another unit than before they are other values.
    bool HasNewNumbers(const std::vector<std::string>& unitsBefore) const
    {
        const std::vector<std::string> units = GetUnits();
        bool complete = true;
        for (std::size_t i = 0; i < units.size(); ++i)
        {
            const CPrimitiveParameter& value =
                m_dataSet.GetPrimitiveParameter(m_device.GetUploadService().GetParameterIds()[i]);
            const bool isSet = std::ranges::count(m_options.settings, value.GetName(), [](const auto& setting) {
                                   return std::string_view(setting.first);
                               }) > 0;
            if (units[i] == unitsBefore[i] || isSet)
                continue;
            std::cerr << fmt::format("{}: set {} too, in the new unit\n", FindUnit(value.GetId())->GetName(),
                                     value.GetName());
            complete = false;
        }
        return complete;
    }

    bool Set(const std::string& name, const std::string& value)
    {
        std::string message;
        if (CPrimitiveParameter* const parameter = Find(name); !parameter)
            message = "there is no such parameter that can be written";
        else if (SetValueText(*parameter, value, message) && parameter->ValidateValue(message))
            m_dataSet.NotifyValueChanged(parameter->GetId());
        if (!message.empty())
            std::cerr << fmt::format("{}={}: {}\n", name, value, message);
        return message.empty();
    }

    // All that is uploaded travels with what is downloaded.
    CPrimitiveParameter* Find(std::string_view name)
    {
        for (const std::uint32_t id : m_device.GetUploadService().GetParameterIds())
        {
            CPrimitiveParameter& parameter = m_dataSet.GetPrimitiveParameter(id);
            if (parameter.GetName() == name)
                return &parameter;
        }
        return nullptr;
    }

    std::string GetText(std::string_view name)
    {
        const CPrimitiveParameter* const parameter = Find(name);
        return parameter ? parameter->GetEngineeringValue() : std::string();
    }

    // Whether the parameters that were set still have the values wanted; says which have not.
    bool AreKept(const std::vector<std::string>& wanted, std::string_view complaint)
    {
        bool kept = true;
        for (std::size_t i = 0; i < wanted.size(); ++i)
        {
            const auto& [name, value] = m_options.settings[i];
            if (GetText(name) == wanted[i])
                continue;
            std::cerr << fmt::format("{}={}: {}\n", name, value, complaint);
            kept = false;
        }
        return kept;
    }

    // Which device it is, and what it measures now.
    void PrintDevice()
    {
        CVirtualMemory& device = m_device.GetParameters().GetVirtualMemory(CParameters::online);
        std::vector<std::uint32_t> ids = {Parameter::deviceSerialNumber, Parameter::device_id,
                                          Parameter::transmitter_revision, Parameter::software_revision};
        const CPrimitiveParameter& primary = m_dataSet.GetPrimitiveParameter(Parameter::primary_variable_code);
        if (const std::uint32_t variable = primary.GetValueWrapper().GetUInt32(); variable <= 4)
            ids.push_back(Parameter::dv0Value + variable);
        for (const std::uint32_t id : ids)
        {
            m_device.GetCommunicationService().ReadParameter(id, device);
            Print(device.GetPrimitiveParameter(id));
        }
    }

    static void Print(const CPrimitiveParameter& parameter)
    {
        std::string line =
            fmt::format("{:5}  {:38} {}", parameter.GetId(), parameter.GetName(), GetValueText(parameter));
        if (const std::string unit = parameter.GetUnitText(); !unit.empty())
            line += ' ' + unit;
        std::cout << line << '\n';
    }

    const Options& m_options;
    const std::stop_token m_stop;
    CConnection m_connection;
    CConsoleHost m_host;
    CHARTDeviceModel m_device;
    CVirtualMemory& m_dataSet;
};
}

bool RunJob(const Options& options, const std::stop_token& stop)
try
{
    CJob(options, stop).Run();
    return true;
}
catch (const JobFailed&)
{
    return false;
}
