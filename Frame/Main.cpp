#include "DeviceModel/HartDeviceModel.h"
#include "DeviceModel/Services/ValueText.h"
#include "Frame/Connection.h"
#include "Frame/ConsoleHost.h"
#include "Frame/Options.h"
#include "Frame/ParameterText.h"
#include "Framework/Infrastructure/BaseException.h"
#include "Framework/Infrastructure/LanguageSupport.h"
#include "Framework/Infrastructure/Paths.h"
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
    explicit CJob(const Options& options)
        : m_options(options), m_connection(options.transmitter),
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
        Print();
        if (m_options.save && !System::WriteFile(*m_options.save, m_device.GetPersistenceService().WriteToXML()))
            throw std::runtime_error("cannot write " + *m_options.save);
    }

private:
    void Load(const std::string& file)
    {
        const std::optional<std::string> document = System::ReadFile(file);
        if (!document)
            throw std::runtime_error("cannot read " + file);
        m_device.GetPersistenceService().ReadFromXML(*document);
    }

    void Upload()
    {
        if (m_device.GetUploadService().PerformUploadFromDevice() != TransferResult::Success)
            throw JobFailed();
    }

    // Nothing is sent unless all settings are accepted.
    void Change()
    {
        bool accepted = true;
        for (const auto& [name, value] : m_options.settings)
            accepted = Set(name, value) && accepted;
        if (!accepted)
            throw JobFailed();
        m_dataSet.ApplyEdit();

        const std::vector<std::string> wanted = GetSetValues();
        if (m_device.GetDownloadService().PerformDownloadToDevice() != TransferResult::Success)
            throw JobFailed();
        Upload();
        if (GetSetValues() != wanted)
            throw std::runtime_error("the device did not keep every value that was set");
    }

    bool Set(const std::string& name, const std::string& value)
    {
        std::string message;
        if (CPrimitiveParameter* const parameter = FindDownloaded(name); !parameter)
            message = "there is no such parameter that can be written";
        else if (SetValueText(*parameter, value, message) && parameter->ValidateValue(message))
            m_dataSet.NotifyValueChanged(parameter->GetId());
        if (!message.empty())
            std::cerr << fmt::format("{}={}: {}\n", name, value, message);
        return message.empty();
    }

    CPrimitiveParameter* FindDownloaded(const std::string& name)
    {
        for (const std::uint32_t id : m_device.GetDownloadService().GetParameterIds())
        {
            CPrimitiveParameter& parameter = m_dataSet.GetPrimitiveParameter(id);
            if (parameter.GetName() == name)
                return &parameter;
        }
        return nullptr;
    }

    std::vector<std::string> GetSetValues()
    {
        std::vector<std::string> values;
        for (const auto& [name, value] : m_options.settings)
            values.push_back(FindDownloaded(name)->GetEngineeringValue());
        return values;
    }

    void Print()
    {
        for (const std::uint32_t id : m_device.GetUploadService().GetParameterIds())
        {
            const CPrimitiveParameter& parameter = m_dataSet.GetPrimitiveParameter(id);
            std::cout << fmt::format("{:5}  {:38} {} {}\n", id, parameter.GetName(), GetValueText(parameter),
                                     parameter.GetUnitText());
        }
    }

    const Options& m_options;
    CConnection m_connection;
    CConsoleHost m_host;
    CHARTDeviceModel m_device;
    CVirtualMemory& m_dataSet;
};

int Run(const std::vector<std::string>& arguments)
{
    const Options options = Options::Parse(arguments);
    if (options.help)
    {
        std::cout << usage;
        return 0;
    }
    GetLanguageSupport().SetLanguage(MakeAbsolutePath("NLS/Language.xml"), "1033", CLanguageSupport::Load::Replace);
    CJob(options).Run();
    return 0;
}
}

int main(int count, char** arguments)
{
    try
    {
        return Run({arguments + 1, arguments + count});
    }
    catch (const JobFailed&)
    {
    }
    catch (const std::invalid_argument& error)
    {
        std::cerr << error.what() << "\n\n" << usage;
        return 2;
    }
    catch (const CBaseException& error)
    {
        std::cerr << error.GetErrorMessage() << ' ' << error.GetDescription() << '\n';
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << '\n';
    }
    return 1;
}
