/*
 * Fills the plant's settings from an XML file and hands the logger's part of them to the process's
 * logger. Read begins with the defaults and overwrites them entry by entry; ConfigureLogger later
 * turns the logger's texts into a configuration document. What goes wrong while loading or
 * configuring is logged and goes no further.
 */
#include "Framework/Core/DTMSettings.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/System/Files.h"

namespace
{
void ReadInto(DTMSettings& settings, const Xml::Document& document)
{
    if (const Xml::Node entry = document.Select("//add[@key='Logger']"))
    {
        // Gives the attribute's text, or the fallback when the attribute is missing. The entries
        // below demand theirs instead, and a missing one ends the reading.
        const auto read = [&](std::string_view name, std::string otherwise) {
            return entry.Attribute(name).value_or(std::move(otherwise));
        };
        // The new value is complete before it is assigned, so the folder still holds the caller's
        // log folder when it is used as the fallback.
        settings.logger = {.level = read("LogLevel", "1"),
                           .fileName = read("LogFilename", ""),
                           .truncate = read("Truncate", "1"),
                           .folder = read("AppBaseRelativePath", settings.logger.folder),
                           .maxSizeInBytes = read("maxSizeInBytes", ""),
                           .numberOfMaxLogFiles = read("numberOfMaxLogFiles", "")};
    }
    // The number is taken as milliseconds: "5000" gives a reading every five seconds.
    if (const Xml::Node entry = document.Select("//add[@key='CyclicParameterReading']"))
        settings.cyclicReadingInterval = System::Milliseconds(CConversions::to_unsigned_long(
            CXMLUtilities::GetAttributeValue(entry, ".", "TimeInterval", Presence::Required)));
    if (const Xml::Node entry = document.Select("//add[@key='DispatchMessageOnWaitForResponse']"))
        settings.dispatchWhileWaiting =
            CConversions::to_bool(CXMLUtilities::GetAttributeValue(entry, ".", "TurnedOn", Presence::Required));
}
}

DTMSettings DTMSettings::Read(const std::filesystem::path& file, std::string_view logFolder)
{
    DTMSettings settings;
    settings.logger.folder = logFolder;
    try
    {
        // Filled in place, so what was read before an exception stays. A bad TimeInterval keeps
        // the logger's entry but leaves dispatchWhileWaiting at false.
        ReadInto(settings, GetXMLLoader().LoadDataFile(file));
    }
    catch (...)
    {
        LogCurrentException();
    }
    return settings;
}

void DTMSettings::ConfigureLogger() const
try
{
    if (logger.level == "0" || logger.fileName.empty())
        return;
    // The first folder of the name is in the place of the log folder.
    const std::string name = System::ToPath(logger.fileName).generic_string();
    // "A/B/x.log" becomes "B/x.log" below the log folder. Without a slash, find gives npos, adding
    // 1 wraps to 0, and the whole name is kept.
    const std::filesystem::path file =
        System::ApplicationDataFolder() / System::ToPath(logger.folder) / name.substr(name.find('/') + 1);
    std::filesystem::create_directories(file.parent_path());
    GetLogger().Configure(Xml::Document::Create()
                              .AppendElement("Configuration")
                              .SetAttribute("outFile", file.string())
                              .SetAttribute("truncate", logger.truncate)
                              .SetAttribute("logLevel", logger.level)
                              .SetAttribute("maxSizeInBytes", logger.maxSizeInBytes)
                              .SetAttribute("numberOfMaxLogFiles", logger.numberOfMaxLogFiles)
                              .ToXml());
}
catch (...)
{
    LogCurrentException();
}
