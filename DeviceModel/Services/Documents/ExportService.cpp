#include "DeviceModel/Services/Documents/ExportService.h"

#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Parameters/NumericParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlUtilities.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>
#include <utility>

namespace
{
constexpr std::string_view enumeration = "fdt:EnumeratorVariable";
constexpr std::string_view bitEnumeration = "fdt:BitEnumeratorVariable";

// How the values of a type stand in a document.
struct Form
{
    DataType type;
    Fdt::DataType fdtType;
    std::string_view element;
    std::string_view attribute;
};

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
    AddEntry(value.AppendElement(form.element == enumeration ? "fdt:Variable" : "fdt:BitVariable"),
             parameter.GetEngineeringValue(), parameter.GetCurrentValueDescription());
    const Xml::Node entries = value.AppendElement("fdt:EnumeratorEntries");
    for (const EnumEntry& entry : parameter.GetPossibleValues())
        AddEntry(entries, fmt::to_string(entry.value), parameter.GetDescriptionKey(entry));
}

void WriteRanges(const Xml::Node& variable, const CNumericParameter& parameter)
{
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
        const bool isValid = !number || number->IsValueInRange();
        if (!isValid)
            variable.SetAttribute("statusFlag", "invalid");
        variant.AppendElement(form.element)
            .SetAttribute(form.attribute, isValid ? parameter.GetEngineeringValue() : "0");
    }

    if (const std::string unit = parameter.GetUnitText(); !unit.empty())
        AddEntry(variable.AppendElement("fdt:Unit").AppendElement(enumeration).AppendElement("fdt:Variable"), "1",
                 unit);
    if (number)
        WriteRanges(variable, *number);
    const Xml::Node status = variable.AppendElement("fdt:StatusInformation");
    status.SetAttribute("readAccess", "1");
    status.SetAttribute("writeAccess", "0");
    AddEntry(status, "0", {});
}

// What the user has entered in a store and not applied.
class PendingEdits
{
public:
    explicit PendingEdits(const CVirtualMemory& store)
    {
        for (const std::uint32_t id : store.GetModifiedParameterIds())
        {
            const auto value = store.GetPrimitiveParameter(id).GetValueWrapper().GetWorkingData();
            m_values.emplace_back(id, std::vector(value.begin(), value.end()));
        }
    }

    void EnterAgain(CVirtualMemory& store, const std::set<std::uint32_t>& except) const
    {
        for (const auto& [id, value] : m_values)
            if (!except.contains(id))
                store.GetPrimitiveParameter(id).GetValueWrapper().SetWorkingData(value);
    }

private:
    std::vector<std::pair<std::uint32_t, std::vector<std::uint8_t>>> m_values;
};

std::string ReadValue(const Xml::Node& variable, const Form& form)
{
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
    if (std::ranges::count(m_exportedIds, id) > 0)
        return false;
    m_exportedIds.push_back(id);
    return true;
}

void CExportService::WriteExportedVariables(const Xml::Document& document) const
try
{
    const Xml::Node device = document.Select("/FDT/DtmDevice");
    if (const Xml::Node old = device.Select("ExportedVariables"))
        old.Remove();
    if (m_exportedIds.empty())
        return;

    const CVirtualMemory& dataSet = m_context.stores.GetVirtualMemory(CParameters::offline);
    const auto lock = LockValues(dataSet);
    const Xml::Node variables = device.AppendElement("ExportedVariables").AppendElement("fdt:DtmVariables");
    variables.SetAttribute("name", "DTM Variables");
    for (const std::uint32_t id : m_exportedIds)
    {
        const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(dataSet.GetParameter(id));
        if (const Form* const form = parameter ? FindForm(parameter->GetDataType()) : nullptr)
            WriteVariable(variables, *parameter, *form);
    }
}
catch (...)
{
    m_context.GetLogger().Log("Error during export variables in parameter document.", CBaseException::FromCurrent());
}

bool CExportService::ReadExportedParameters(const Xml::Document& document)
{
    CVirtualMemory& dataSet = m_context.stores.GetVirtualMemory(CParameters::offline);
    const auto lock = LockValues(dataSet);
    const CVirtualMemory::Contents before = dataSet.GetContents();
    const PendingEdits pending(dataSet);
    dataSet.CancelEdit();

    std::set<std::uint32_t> imported;
    for (const Xml::Node& variable : document.SelectAll("//ExportedVariables//fdt:DtmVariable"))
    {
        const std::string name = CXMLUtilities::GetAttributeValue(variable, {}, "name");
        if (!m_context.services.GetLookupService().HasName(name))
        {
            dataSet.PutBack(before);
            throw CBaseException(fmt::format("{} {}", GetLanguageText("EXPORT_SERVICE_UNKNOWN_PARAM"), name));
        }
        try
        {
            if (ReadExportedVariable(variable, name, dataSet))
                imported.insert(m_context.services.GetLookupService().GetIDForName(name));
        }
        catch (...)
        {
            const CBaseException cause = CBaseException::FromCurrent();
            m_context.GetLogger().Log("Error setting parameter", cause);
            dataSet.PutBack(before);
            throw CBaseException(fmt::format("{} {} ({})", GetLanguageText("EXPORT_SERVICE_ERROR_SETTING_PARAM"), name,
                                             cause.GetErrorMessage()),
                                 cause.GetDescription());
        }
    }
    dataSet.ApplyEdit();
    const bool changed = dataSet.GetStoredBuffer() != before.stored;
    pending.EnterAgain(dataSet, imported);
    return changed;
}

bool CExportService::ReadExportedVariable(const Xml::Node& variable, const std::string& name,
                                          const CVirtualMemory& dataSet) const
{
    // A variable without a word about access may be written.
    const Xml::Node access = variable.Select("fdt:StatusInformation/@writeAccess");
    if (access && !CConversions::to_bool(access.Value()))
        return false;

    CPrimitiveParameter& parameter =
        dataSet.GetPrimitiveParameter(m_context.services.GetLookupService().GetIDForName(name));
    const Handling handling = parameter.GetDescription().handling;
    if (handling != Handling::WriteOnly && handling != Handling::ReadWrite)
        throw CBaseException(GetLanguageText("COMMAND_SELECTOR_NO_COMMAND_WRITE"));
    const Form* const form = FindForm(parameter.GetDataType());
    if (!form)
        throw CBaseException(GetLanguageText("DATATYPE_UNSUPPORTED_OPERATION"));
    std::string message;
    if (!parameter.SetFromEngineeringValue(ReadValue(variable, *form), message))
        throw CBaseException(message);
    return true;
}
