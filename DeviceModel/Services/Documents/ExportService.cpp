/*
 * Writes chosen parameters of the offline store into a document and takes values from one back.
 * Both directions use the same table of forms, so a value is looked for where it would be written.
 * An import finds the parameters by name, sets first what others follow from, and is taken whole
 * or not at all: a failure puts the former contents back. After success the values are applied,
 * and the user's open entries are entered again on top, except where the document brought a value.
 */
#include "DeviceModel/Services/Documents/ExportService.h"

#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Parameters/NumericParameter.h"
#include "DeviceModel/Parameters/UnitChange.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace
{
constexpr std::string_view enumeration = "fdt:EnumeratorVariable";
constexpr std::string_view bitEnumeration = "fdt:BitEnumeratorVariable";
constexpr std::string_view unitPath = "fdt:Unit/fdt:EnumeratorVariable/fdt:Variable/fdt:EnumeratorEntry/@name";

// How the values of a type stand in a document.
struct Form
{
    DataType type;
    Fdt::DataType fdtType;
    std::string_view element;
    std::string_view attribute;
};

// One row for each type that can stand in a document. For a type without a row FindForm gives
// null: the export leaves the parameter out, and the import refuses it.
constexpr Form forms[] = {
    {DataType::UInt8, Fdt::DataType::Int, "fdt:NumberData", "number"},
    {DataType::UInt16, Fdt::DataType::Int, "fdt:NumberData", "number"},
    {DataType::UInt24, Fdt::DataType::Int, "fdt:NumberData", "number"},
    {DataType::UInt32, Fdt::DataType::Int, "fdt:NumberData", "number"},
    {DataType::Int8, Fdt::DataType::Int, "fdt:NumberData", "number"},
    {DataType::Int16, Fdt::DataType::Int, "fdt:NumberData", "number"},
    {DataType::Int24, Fdt::DataType::Int, "fdt:NumberData", "number"},
    {DataType::Int32, Fdt::DataType::Int, "fdt:NumberData", "number"},
    {DataType::Float, Fdt::DataType::Float, "fdt:NumberData", "number"},
    {DataType::Double, Fdt::DataType::Double, "fdt:NumberData", "number"},
    {DataType::Enum8, Fdt::DataType::Enumerator, enumeration, "index"},
    {DataType::BitEnum8, Fdt::DataType::BitEnumerator, bitEnumeration, "index"},
    {DataType::BitEnum16, Fdt::DataType::BitEnumerator, bitEnumeration, "index"},
    {DataType::BitEnum32, Fdt::DataType::BitEnumerator, bitEnumeration, "index"},
    {DataType::PackedAscii, Fdt::DataType::PackedAscii, "fdt:StringData", "string"},
    {DataType::Ascii, Fdt::DataType::Ascii, "fdt:StringData", "string"},
    {DataType::Date, Fdt::DataType::Date, "fdt:TimeData", "time"},
};

const Form* FindForm(DataType type)
{
    const auto* const found = std::ranges::find(forms, type, &Form::type);
    return found == std::end(forms) ? nullptr : found;
}

void AddEntry(const Xml::Node& parent, std::string_view index, std::string_view name)
{
    const Xml::Node entry = parent.AppendElement("fdt:EnumeratorEntry");
    entry.SetAttribute("index", index);
    entry.SetAttribute("name", name);
}

void WriteEnumeration(const Xml::Node& variant, const CEnumParameter& parameter, const Form& form)
{
    const Xml::Node value = variant.AppendElement(form.element);
    // This entry holds the current value, and ReadValue takes its index from here. The list of
    // choices below is not read back.
    AddEntry(value.AppendElement(form.element == enumeration ? "fdt:Variable" : "fdt:BitVariable"),
             parameter.GetEngineeringValue(), parameter.GetCurrentValueName());
    const Xml::Node entries = value.AppendElement("fdt:EnumeratorEntries");
    for (const EnumEntry& entry : parameter.GetPossibleValues())
        AddEntry(entries, fmt::to_string(entry.value), parameter.GetDescriptionKey(entry));
}

void WriteRanges(const Xml::Node& variable, const CNumericParameter& parameter)
{
    // Created at the first range that differs from a default one, so a parameter without bounds
    // gets no empty element.
    Xml::Node ranges;
    for (const NumericRange& range : parameter.GetDescription().ranges)
    {
        if (range == NumericRange())
            continue;
        if (!ranges)
            ranges = variable.AppendElement("fdt:Ranges");
        const Xml::Node bounds = ranges.AppendElement("fdt:Range");
        const auto write = [&](std::string_view side, std::string_view number) {
            bounds.AppendElement(side).AppendElement("fdt:NumberData").SetAttribute("number", number);
        };
        write("fdt:LowerRange", parameter.GetMinimumText());
        write("fdt:UpperRange", parameter.GetMaximumText());
    }
}

void WriteVariable(const Xml::Node& variables, const CPrimitiveParameter& parameter, const Form& form)
{
    const Xml::Node variable = variables.AppendElement("fdt:DtmVariable");
    variable.SetAttribute("name", parameter.GetName());
    const Xml::Node variant = variable.AppendElement("fdt:Value").AppendElement("fdt:Variant");
    variant.SetAttribute("dataType", Fdt::DataTypeToString(form.fdtType));
    variant.SetAttribute("byteLength", fmt::to_string(parameter.GetValueWrapper().GetSize()));

    const auto* const number = dynamic_cast<const CNumericParameter*>(&parameter);
    if (const auto* const choice = dynamic_cast<const CEnumParameter*>(&parameter))
        WriteEnumeration(variant, *choice, form);
    else
    {
        // With limits 0 to 100, a value of 120 is written as "0" and flagged as invalid. What is
        // not a number counts as valid.
        const bool isValid = !number || number->IsValueInRange();
        if (!isValid)
            variable.SetAttribute("statusFlag", "invalid");
        variant.AppendElement(form.element)
            .SetAttribute(form.attribute, isValid ? parameter.GetEngineeringValue() : "0");
    }

    // The unit stands as an enumeration with a single entry. Its index is "1" whatever the unit
    // is; the import goes by the name, through unitPath.
    if (const std::string unit = parameter.GetUnitText(); !unit.empty())
        AddEntry(variable.AppendElement("fdt:Unit").AppendElement(enumeration).AppendElement("fdt:Variable"), "1",
                 unit);
    if (number)
        WriteRanges(variable, *number);
    const Xml::Node status = variable.AppendElement("fdt:StatusInformation");
    status.SetAttribute("readAccess", "1");
    // ReadExportedVariable looks at this attribute before it sets anything.
    status.SetAttribute("writeAccess", "0");
    AddEntry(status, "0", {});
}

// What others follow from goes first.
int GetPlaceInOrder(const CPrimitiveParameter& parameter)
{
    // Updaters count first, so a parameter that has both updaters and dependents gets 0. One with
    // dependents alone, such as a unit, gets 1, and a plain value 2.
    if (parameter.HasUpdaters())
        return 0;
    return parameter.GetDependentParameters().empty() ? 2 : 1;
}

// What the user has entered in a store and not applied.
class PendingEdits
{
public:
    // Must be built before the edit is cancelled, while the store still has the entries. Bytes,
    // text and unit are copied, so they outlast that.
    explicit PendingEdits(const CVirtualMemory& store)
    {
        for (const std::uint32_t id : store.GetModifiedParameterIds())
        {
            CPrimitiveParameter& parameter = store.GetPrimitiveParameter(id);
            const auto value = parameter.GetValueWrapper().GetWorkingData();
            if (!store.HasLostMeaning(parameter))
                m_edits.push_back(
                    {&parameter, {value.begin(), value.end()}, parameter.GetEngineeringValue(), parameter.GetUnit()});
        }
        // Stable, so entries with the same place keep the order in which the store listed them.
        std::ranges::stable_sort(m_edits, {}, [](const Edit& edit) { return GetPlaceInOrder(*edit.parameter); });
    }

    void EnterAgain(const std::set<std::uint32_t>& except) const
    {
        for (const auto& [parameter, value, text, unit] : m_edits)
        {
            // An imported value wins over what the user had entered for the same parameter.
            if (except.contains(parameter->GetId()))
                continue;
            // What was imported may have taken the value out of the list.
            if (std::string message; dynamic_cast<CEnumParameter*>(parameter))
                parameter->SetFromEngineeringValue(text, message);
            else
                parameter->GetValueWrapper().SetWorkingData(value);
            // The import may have brought another unit, so the one in which the number was entered
            // is handed on with it.
            if (IsFloatingPoint(parameter->GetDataType()))
                KeepMeaning(*parameter, unit);
        }
    }

private:
    struct Edit
    {
        // Not owned: the object must not outlive the store it was built from.
        CPrimitiveParameter* parameter;
        std::vector<std::uint8_t> value;
        std::string text;
        ValueUnit unit;
    };
    std::vector<Edit> m_edits;
};

// Other software writes some units in words.
constexpr std::pair<std::string_view, std::string_view> unitWords[] = {
    {"degC", "°C"}, {"deg C", "°C"}, {"Celsius", "°C"},    {"degF", "°F"},    {"deg F", "°F"},
    {"degR", "°R"}, {"deg R", "°R"}, {"Fahrenheit", "°F"}, {"Rankine", "°R"}, {"Kelvin", "K"},
    {"Ohm", "Ω"},   {"Ohms", "Ω"},   {"\u2126", "Ω"},      {"kOhm", "kΩ"},    {"k\u2126", "kΩ"},
    {"sec", "s"},   {"second", "s"}, {"seconds", "s"},     {"Percent", "%"},
};

// Upper and lower case do not matter: "DEGC" gives "°C". A unit that is not in the table comes
// back unchanged, as a view of the caller's text, which must therefore live as long as the result.
std::string_view GetUnitSign(std::string_view unit)
{
    const auto* const found =
        std::ranges::find_if(unitWords, [&](const auto& word) { return Text::EqualsIgnoringCase(word.first, unit); });
    return found == std::end(unitWords) ? unit : found->second;
}

// The value as it stands in the parameter's own unit, when the document has it in another one.
std::string ToOwnUnit(const CPrimitiveParameter& parameter, const std::string& value, const std::string& unit)
{
    const std::string ownUnit = parameter.GetUnitText();
    const std::string_view sign = GetUnitSign(unit);
    // Without a unit the number is taken to be in the parameter's own. In both cases the text is
    // returned as it is, so no digit changes on the way through a double.
    if (unit.empty() || Text::EqualsIgnoringCase(sign, ownUnit))
        return value;
    const auto* const units = dynamic_cast<const CEnumParameter*>(parameter.GetUnitParameter());
    const std::optional<double> number = Text::ParseDouble(value);
    // Finds the document's unit among the choices of the unit parameter by its shown text. For a
    // parameter in °C, "212" with "degF" is converted from °F to 100.
    if (units && number)
        for (const EnumEntry& entry : units->GetPossibleValues())
            if (Text::EqualsIgnoringCase(sign, GetLanguageText(units->GetDescriptionKey(entry))))
                if (const std::optional<double> converted = Convert(*number, entry.value, parameter.GetUnit()))
                    return fmt::to_string(*converted);
    // Reached when the parameter has no list of units, the text is not a number, or no listed unit
    // matches and converts. Taking the number unconverted would set a wrong value.
    throw CBaseException(Text::Format(GetLanguageText("EXPORT_SERVICE_WRONG_UNIT"), value, unit, ownUnit));
}

std::string ReadValue(const Xml::Node& variable, const Form& form)
{
    // For a Float this gives "fdt:Value/fdt:Variant/fdt:NumberData" and the attribute "number".
    // Enumerations keep the value one level deeper, in the entry that WriteEnumeration writes
    // first.
    std::string path = fmt::format("fdt:Value/fdt:Variant/{}", form.element);
    if (form.element == enumeration)
        path += "/fdt:Variable/fdt:EnumeratorEntry";
    else if (form.element == bitEnumeration)
        path += "/fdt:BitVariable/fdt:EnumeratorEntry";
    return CXMLUtilities::GetAttributeValue(variable, path, form.attribute, Presence::Required);
}
}

bool CExportService::AddExportedParameter(std::uint32_t id)
{
    // Each id is kept once, in the order of adding, which is also the order in the document.
    if (std::ranges::count(m_exportedIds, id) > 0)
        return false;
    m_exportedIds.push_back(id);
    return true;
}

void CExportService::WriteExportedVariables(const Xml::Document& document) const
try
{
    const Xml::Node device = document.Select("/FDT/DtmDevice");
    // Removed even when there is nothing to export now, so that no values of an earlier export
    // stay behind.
    if (const Xml::Node old = device.Select("ExportedVariables"))
        old.Remove();
    if (m_exportedIds.empty())
        return;

    const CVirtualMemory& dataSet = m_context.stores.GetVirtualMemory(CParameters::offline);
    // Held until the last variable is written, so that the values belong to the same state of the
    // store.
    const auto lock = LockValues(dataSet);
    const Xml::Node variables = device.AppendElement("ExportedVariables").AppendElement("fdt:DtmVariables");
    variables.SetAttribute("name", "DTM Variables");
    for (const std::uint32_t id : m_exportedIds)
    {
        // An id that is no primitive parameter, or whose type has no form, is passed over, and the
        // others are still written.
        const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(dataSet.GetParameter(id));
        if (const Form* const form = parameter ? FindForm(parameter->GetDataType()) : nullptr)
            WriteVariable(variables, *parameter, *form);
    }
}
catch (...)
{
    // The failure ends here, in the log: the caller is not told, and the document keeps what was
    // written before it.
    m_context.GetLogger().Log("Error during export variables in parameter document.", CBaseException::FromCurrent());
}

bool CExportService::ReadExportedParameters(const Xml::Document& document)
{
    CVirtualMemory& dataSet = m_context.stores.GetVirtualMemory(CParameters::offline);
    const auto lock = LockValues(dataSet);
    // This copy and the pending edits must both be taken before CancelEdit: the first undoes a
    // failed import, the second brings the user's entries back after a good one.
    const CVirtualMemory::Contents before = dataSet.GetContents();
    const PendingEdits pending(dataSet);
    std::set<std::uint32_t> imported;
    try
    {
        dataSet.CancelEdit();
        // The list is complete before the loop starts, so an unknown name fails before any value
        // is set. Variables passed over stay out of imported, and the user's entries for them
        // return.
        for (const auto& [parameter, variable] : FindVariables(document, dataSet))
            if (ReadExportedVariable(variable, *parameter))
                imported.insert(parameter->GetId());
        const auto getName = [](const CParameterBase& parameter) { return std::string(parameter.GetName()); };
        // Looked at after the last variable, when all the document has to give is in the store. A
        // text that is not empty refuses the whole import.
        if (const std::string missing = DescribeSettingsToEnter(dataSet, getName); !missing.empty())
            throw CBaseException(missing);
    }
    catch (...)
    {
        dataSet.PutBack(before);
        throw;
    }
    dataSet.ApplyEdit();
    // Compared before the user's entries return, so it tells of the import alone. A document with
    // the values already stored gives false.
    const bool changed = dataSet.GetStoredBuffer() != before.stored;
    // Must follow ApplyEdit: entered earlier, the user's open entries would be applied together
    // with the import.
    pending.EnterAgain(imported);
    return changed;
}

std::vector<CExportService::Variable> CExportService::FindVariables(const Xml::Document& document,
                                                                    const CVirtualMemory& dataSet) const
{
    const CLookupService& names = m_context.services.GetLookupService();
    std::vector<Variable> variables;
    for (const Xml::Node& variable : document.SelectAll("//ExportedVariables//fdt:DtmVariable"))
    {
        const std::string name = CXMLUtilities::GetAttributeValue(variable, {}, "name");
        // One unknown name refuses the whole document.
        if (!names.HasName(name))
            throw CBaseException(fmt::format("{} {}", GetLanguageText("EXPORT_SERVICE_UNKNOWN_PARAM"), name));
        variables.emplace_back(&dataSet.GetPrimitiveParameter(names.GetIDForName(name)), variable);
    }
    // The order in the document does not matter: a unit listed after its value is still set before
    // it. ToOwnUnit relies on this, as it converts to the unit that the parameter has at that
    // moment.
    std::ranges::stable_sort(variables, {}, [](const Variable& variable) { return GetPlaceInOrder(*variable.first); });
    return variables;
}

// False for a variable that may not be written.
bool CExportService::ReadExportedVariable(const Xml::Node& variable, CPrimitiveParameter& parameter) const
try
{
    // A variable without a word about access may be written.
    const Xml::Node access = variable.Select("fdt:StatusInformation/@writeAccess");
    // Comes before the other checks, so a variable marked as not writable is passed over even
    // where its parameter could not be written. Without that mark, such a parameter fails the
    // import.
    if (access && !CConversions::to_bool(access.Value()))
        return false;

    const Handling handling = parameter.GetDescription().handling;
    if (handling != Handling::WriteOnly && handling != Handling::ReadWrite)
        throw CBaseException(GetLanguageText("COMMAND_SELECTOR_NO_COMMAND_WRITE"));
    const Form* const form = FindForm(parameter.GetDataType());
    if (!form)
        throw CBaseException(GetLanguageText("DATATYPE_UNSUPPORTED_OPERATION"));
    std::string value = ReadValue(variable, *form);
    if (dynamic_cast<const CNumericParameter*>(&parameter))
        value = ToOwnUnit(parameter, value, CXMLUtilities::GetNodeValue(variable, unitPath));
    std::string message;
    if (!parameter.SetFromEngineeringValue(value, message))
        throw CBaseException(message);
    return true;
}
catch (...)
{
    // Adds the parameter's name to the cause, so that the message tells where the import failed.
    // ReadExportedParameters then restores the store and passes the exception on.
    const CBaseException cause = CBaseException::FromCurrent();
    m_context.GetLogger().Log("Error setting parameter", cause);
    throw CBaseException(fmt::format("{} {} ({})", GetLanguageText("EXPORT_SERVICE_ERROR_SETTING_PARAM"),
                                     parameter.GetName(), cause.GetErrorMessage()),
                         cause.GetDescription());
}
