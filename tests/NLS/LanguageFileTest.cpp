#include "DtmSpecific/Commands/CommandTable.h"
#include "DtmSpecific/Parameters/ParameterTable.h"
#include "Platform/Text/Text.h"

#include <doctest/doctest.h>
#include <pugixml.hpp>

#include <map>
#include <regex>

TEST_SUITE_BEGIN("NLS");

namespace
{
const std::string languageFile = SOURCE_DIR "/NLS/Language.xml";

// A key that begins with "_" continues the parameter's name; "#" stands for the value.
std::string FullKey(const ParameterDescription& parameter, std::string_view key, std::uint32_t value = 0)
{
    std::string full = key.starts_with("_") ? std::string(parameter.name).append(key) : std::string(key);
    if (const std::size_t place = full.find('#'); place != std::string::npos)
        full.replace(place, 1, std::to_string(value));
    return full;
}

using Texts = std::map<std::string, std::string, std::less<>>;

void CheckText(const Texts& texts, std::string_view key)
{
    if (key.empty())
        return;
    INFO("no text for ", std::string(key));
    CHECK(texts.contains(key));
}
}

TEST_CASE("every key of the device's tables has a text")
{
    pugi::xml_document document;
    REQUIRE(document.load_file(languageFile.c_str()));
    Texts texts;
    for (const pugi::xpath_node& found : document.select_nodes("//locale[@code='en']"))
    {
        texts.emplace(found.parent().attribute("key").value(), found.node().child_value());
    }

    for (const ParameterDescription& parameter : transmitterParameters)
    {
        for (const std::string_view key : {parameter.label, parameter.help, parameter.unit})
        {
            CheckText(texts, FullKey(parameter, key));
        }
        for (const EnumEntry& entry : parameter.entries)
        {
            CheckText(texts, FullKey(parameter, entry.description, entry.value));
            CheckText(texts, FullKey(parameter, entry.help, entry.value));
        }
    }
    for (const CHARTCommand& command : transmitterCommands.commands)
    {
        for (const CHARTResponseCode& code : command.responseCodes)
        {
            CheckText(texts, code.descriptionKey);
        }
    }
    for (int code = 512; code <= 585; ++code)
    {
        CheckText(texts, "ERROR_TEXT_" + std::to_string(code));
    }
}

TEST_CASE("a text with placeholders shows the arguments that its callers pass, in every language")
{
    // What the callers pass, with values that are easy to find again.
    const std::map<std::string, std::vector<Text::Argument>> arguments{
        {"COMMUNICATION_HART_RETRIES_EXCEEDED", {701, 702}},
        {"COMMUNICATION_SERVICE_ERROR_READING_PARAM", {"Name"}},
        {"COMMUNICATION_SERVICE_PARAM_NOT_EXIST", {701}},
        {"DOWNLOAD_SERVICE_ERROR_WRITING_PARAM", {"Name"}},
        {"EDMERROR_ENGINEERING_VALUE_OUT_OF_RANGE", {0.5, 701.5}},
        {"EDMERROR_ENGINEERING_VALUE_STRING_LENGTH_EXCEEDED", {701}},
        {"ERROR_MISMATCH_COMMAND_0", {701, 702, 703, 704, 705, 706}},
        {"ERROR_WRITING_PARAM", {"Name"}},
        {"HART_COMMUNICATION_SERVICE_RESPONSE_CODE_MESSAGE", {701, 702, 703, "Name"}},
        {"PARAMETER_ID_DUPLICATE", {701}},
        {"PARAMETER_ID_NOT_FOUND", {701}},
        {"UPLOAD_SERVICE_ERROR_READING_PARAM", {"Name"}},
    };
    const std::regex placeholder("%[-+#0-9.]*[a-zA-Z]");

    pugi::xml_document document;
    REQUIRE(document.load_file(languageFile.c_str()));
    for (const pugi::xpath_node& found : document.select_nodes("//locale"))
    {
        const std::string key = found.node().parent().attribute("key").value();
        const std::string text = found.node().child_value();
        CAPTURE(key);
        const auto passed = arguments.find(key);
        if (passed == arguments.end())
        {
            CHECK_FALSE(std::regex_search(text, placeholder));
            continue;
        }
        const std::string shown = Text::FormatWith(text, passed->second);
        CHECK_FALSE(std::regex_search(shown, placeholder));
        std::size_t place = 0;
        for (const Text::Argument& argument : passed->second)
        {
            place = shown.find(Text::Format("%s", argument), place);
            CHECK(place != std::string::npos);
        }
    }
}
