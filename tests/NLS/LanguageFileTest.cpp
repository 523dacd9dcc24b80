/*
 * Checks the language file against what the core asks of it. The first test goes through the
 * tables and the parameters of a filled store, the second through the literal keys in the sources;
 * both load language 1033 and end in CheckText. The third reads the XML itself, because it has to
 * see the texts of each language, and formats them with sample arguments.
 */
#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DtmSpecific/Commands/CommandTable.h"
#include "DtmSpecific/Methods/MethodTable.h"
#include "DtmSpecific/ParameterIds.h"
#include "DtmSpecific/ParameterInitializer.h"
#include "DtmSpecific/Parameters/ParameterTable.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/Files.h"
#include "Platform/Text/Text.h"

#include <doctest/doctest.h>
#include <pugixml.hpp>

#include <filesystem>
#include <map>
#include <regex>

TEST_SUITE_BEGIN("NLS");

namespace
{
const std::string languageFile = SOURCE_DIR "/NLS/Language.xml";

// An empty key passes, since it stands for an entry without a text. INFO adds the key to the
// message of a failed check, which would otherwise show only a false condition.
void CheckText(const CLanguageSupport& texts, const std::string& key)
{
    INFO("no text for ", key);
    CHECK((key.empty() || texts.FindText(key)));
}
}

TEST_CASE("every key of the device's tables has a text")
{
    CLanguageSupport texts;
    texts.SetLanguage(languageFile, "1033", CLanguageSupport::Load::Replace);
    CCommonServices services;
    CVirtualMemory store(services, "Test", CVirtualMemory::Mirrors::DataSet);
    CParameterInitializer(store).Initialize();

    for (const std::uint32_t model : {3719, 4927})
    {
        // The model is itself a parameter of the store. The updaters have to run after it is set,
        // so that what depends on it is checked once for each model.
        store.GetPrimitiveParameter(Parameter::var_DTMDeviceType).GetValueWrapper().SetUInt32(model);
        store.RunAllUpdaters();
        for (const std::uint32_t id : store.GetAllParameterIds())
        {
            const CParameterBase& parameter = *store.FindParameter(id);
            CheckText(texts, parameter.GetLabel());
            CheckText(texts, parameter.GetHelp());
            // The casts give null for a parameter of another kind, so a plain one is checked for
            // its label and help only.
            if (const auto* enumeration = dynamic_cast<const CEnumParameter*>(&parameter))
            {
                for (const EnumEntry& entry : enumeration->GetPossibleValues())
                {
                    CheckText(texts, enumeration->GetDescriptionKey(entry));
                    CheckText(texts, enumeration->GetHelpKey(entry));
                }
            }
            if (const auto* group = dynamic_cast<const CParameterGroup*>(&parameter))
                for (const GroupMember& member : group->GetMembers())
                    CheckText(texts, std::string(member.description));
        }
    }
    for (const ParameterDescription& parameter : transmitterParameters)
    {
        // A unit with a leading underscore is the end of a key that starts with the parameter's
        // name: RANGE with _UNIT looks up RANGE_UNIT, while a unit such as BAR is a key by itself.
        // An empty unit gives an empty key and passes.
        const bool isContinued = parameter.unit.starts_with('_');
        CheckText(texts, std::string(isContinued ? parameter.name : "").append(parameter.unit));
    }
    for (const CHARTCommand& command : transmitterCommands.commands)
        for (const CHARTResponseCode& code : command.responseCodes)
            CheckText(texts, std::string(code.descriptionKey));
    for (const MethodDescription& method : transmitterMethods)
    {
        CheckText(texts, std::string(method.label));
        CheckText(texts, std::string(method.help));
    }
    // Both ends count, which makes 74 codes. A code added above 585 is checked only if the bound
    // moves too.
    for (int code = 512; code <= 585; ++code)
        CheckText(texts, CLanguageSupport::GetErrorTextKey(static_cast<ErrorCode>(code)));
}

TEST_CASE("every key that the core's sources name has a text")
{
    CLanguageSupport texts;
    texts.SetLanguage(languageFile, "1033", CLanguageSupport::Load::Replace);
    // Finds only keys written as a literal directly in the call: GetLanguageText("METHOD_DELAY")
    // gives METHOD_DELAY in group 1. A key that is put together at run time is not seen here.
    const std::regex call(R"re(GetLanguageText\("(\w+)"\))re");
    for (const char* const folder : {"Framework", "DeviceModel", "DtmSpecific"})
    {
        const auto path = std::filesystem::path(SOURCE_DIR) / folder;
        for (const auto& file : std::filesystem::recursive_directory_iterator(path))
        {
            if (file.path().extension() != ".cpp")
                continue;
            // The text needs a variable that outlives the loop, because the regex iterators and
            // their matches point into it.
            const std::string source = System::ReadFile(file.path()).value();
            for (std::sregex_iterator found(source.begin(), source.end(), call); found != std::sregex_iterator();
                 ++found)
            {
                CheckText(texts, found->str(1));
            }
        }
    }
}

TEST_CASE("a text with placeholders shows the arguments that its callers pass, in every language")
{
    // What the callers pass, with values that are easy to find again.
    const std::map<std::string, std::vector<Text::Argument>> arguments{
        {"COMMAND_NOT_ENDED", {701, 702}},
        {"COMMUNICATION_HART_RETRIES_EXCEEDED", {701, 702}},
        {"COMMUNICATION_SERVICE_ERROR_READING_PARAM", {"Name"}},
        {"COMMUNICATION_SERVICE_PARAM_NOT_EXIST", {701}},
        {"DATA_SET_NOT_SAVED", {"Name"}},
        {"DEVICE_COMMUNICATION_ERROR", {701}},
        {"DOWNLOAD_SERVICE_ERROR_WRITING_PARAM", {"Name"}},
        {"EDMERROR_ENGINEERING_VALUE_OUT_OF_RANGE", {0.5, 701.5}},
        {"EDMERROR_ENGINEERING_VALUE_STRING_LENGTH_EXCEEDED", {701}},
        {"EDMERROR_NO_NUMBER_IN_UNIT", {"Name"}},
        {"ERROR_MISMATCH_COMMAND_0", {701, 702, 703, 704, 705, 706}},
        {"ENTRY_NEEDS_VALUE", {"Name", "Other", "Third"}},
        {"ENTRY_NOT_SENT", {"Name"}},
        {"ERROR_OTHER_DEVICE", {701}},
        {"ERROR_OTHER_MODEL", {"Name", "Other"}},
        {"ERROR_WRITING_PARAM", {"Name"}},
        {"EXPORT_SERVICE_WRONG_UNIT", {"Name", "Other", "Third"}},
        {"HART_COMMUNICATION_SERVICE_RESPONSE_CODE_MESSAGE", {"Name", 701, 702, 703}},
        {"METHOD_DELAY", {701}},
        {"METHOD_FAILED", {"Name"}},
        {"PARAMETER_ID_DUPLICATE", {701}},
        {"PARAMETER_ID_NOT_FOUND", {701}},
        {"STATUS_BIT", {"Name", 701}},
        {"UNIT_CHANGED_IN_DEVICE", {"Old", "New"}},
        {"UPLOAD_SERVICE_ERROR_READING_PARAM", {"Name"}},
        {"VALUE_ADJUSTED", {"Name", "New", "Old"}},
        {"WRITE_UNCERTAIN", {"Name"}},
    };
    // Matches a percent sign, optional flags, width and precision, and a letter: %s and %.2f are
    // found, but the percent sign in "50 % of" is not, because a blank follows.
    const std::regex placeholder("%[-+#0-9.]*[a-zA-Z]");

    pugi::xml_document document;
    REQUIRE(document.load_file(languageFile.c_str()));
    for (const pugi::xpath_node& found : document.select_nodes("//locale"))
    {
        // The key is at the parent of the locale elements, so the translations of one text are
        // looked up under the same key.
        const std::string key = found.node().parent().attribute("key").value();
        const std::string text = found.node().child_value();
        CAPTURE(key);
        const auto passed = arguments.find(key);
        if (passed == arguments.end())
        {
            // A key without an entry above must have no placeholder in its text. Whoever adds a
            // text with placeholders therefore has to enter its arguments in the map.
            CHECK_FALSE(std::regex_search(text, placeholder));
            continue;
        }
        const std::string shown = Text::FormatWith(text, passed->second);
        CHECK_FALSE(std::regex_search(shown, placeholder));
        // Each search starts where the argument before was found, which checks the order too: for
        // STATUS_BIT, "Name ... 701" passes and "701 ... Name" fails. Once one is missing, place
        // is npos and the searches after it fail as well.
        std::size_t place = 0;
        for (const Text::Argument& argument : passed->second)
        {
            place = shown.find(Text::Format("%s", argument), place);
            CHECK(place != std::string::npos);
        }
    }
}
