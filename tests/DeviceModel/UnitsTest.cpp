/*
 * Checks that a value means the same after its unit, its sensor or the primary variable changes,
 * and that a value with no equal in the new unit stays open until it is entered anew. Apart from
 * the last test, which works on the online memory, the tests start from Uploaded, whose data set
 * is filled by the transmitter. Read gives a number with its unit and Import sends variables
 * through the export service, so that results can be compared as plain text.
 */
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "tests/DeviceModel/TransmitterModel.h"

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
using namespace Parameter;

// Units and probe types are entered by their number as text, the form that Edit takes and GetText
// gives back.
constexpr std::string_view celsius = "32";
constexpr std::string_view fahrenheit = "33";
constexpr std::string_view kelvin = "35";
constexpr std::string_view kiloohm = "163";
constexpr std::string_view resistance = "1"; // a probe type

struct Edit
{
    std::uint32_t id;
    std::string_view value;
};

// The data set of a transmitter that measures from 0 to 150 °C.
struct Uploaded : CTransmitterModel
{
    Uploaded() { REQUIRE(device.GetUploadService().PerformUploadFromDevice() == TransferResult::Success); }

    std::string Read(std::uint32_t id)
    {
        const CPrimitiveParameter& parameter = dataSet.GetPrimitiveParameter(id);
        return parameter.GetEngineeringValue() + ' ' + parameter.GetUnitText();
    }

    // Empty when they are taken, else why not.
    std::string Import(const std::vector<std::array<std::string_view, 4>>& variables)
    {
        std::string text;
        for (const auto& [name, element, value, unit] : variables)
        {
            // The texts go in unescaped, so they must be free of markup. dataType is x for numbers
            // and lists alike; the element inside tells them apart.
            text += fmt::format("<fdt:DtmVariable name='{}'><fdt:Value><fdt:Variant dataType='x'>", name);
            text += element == "number" ? fmt::format("<fdt:NumberData number='{}'/>", value)
                                        : fmt::format("<fdt:EnumeratorVariable><fdt:Variable><fdt:EnumeratorEntry "
                                                      "index='{}'/></fdt:Variable></fdt:EnumeratorVariable>",
                                                      value);
            text += "</fdt:Variant></fdt:Value>";
            // The index is 1 whatever the unit, so the name has to decide which unit is meant.
            if (!unit.empty())
                text += fmt::format("<fdt:Unit><fdt:EnumeratorVariable><fdt:Variable><fdt:EnumeratorEntry index='1' "
                                    "name='{}'/></fdt:Variable></fdt:EnumeratorVariable></fdt:Unit>",
                                    unit);
            text += "</fdt:DtmVariable>";
        }
        try
        {
            device.GetExportService().ReadExportedParameters(GetXMLLoader().LoadFromString(
                "<FDT xmlns='x-schema:DTMParameterSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
                "<ExportedVariables>" +
                    text + "</ExportedVariables></FDT>",
                XmlCheck::WellFormed));
            return {};
        }
        catch (const CBaseException& error)
        {
            return error.GetErrorMessage();
        }
    }
};
}

TEST_CASE("a value keeps its meaning when its unit changes")
{
    struct Case
    {
        std::vector<Edit> edits;
        std::uint32_t id;
        std::string value;
    };
    // A temperature converts with the offset, 150 °C to 150 x 1.8 + 32 = 302 °F; a difference
    // converts without it, 50 °C to 90 °F. Making the difference primary leaves the range without
    // a value, shown as -/-, and going back to variable 0 restores 150 °C. For the trigger level,
    // 25 °C becomes 77 °F. Mode 1 keeps the 77 but makes it a difference, so a change to °C gives
    // 77 / 1.8 = 42.78.
    const Case cases[] = {
        {{{dv0Units, fahrenheit}}, upperRange_value, "302.000 °F"},
        {{{dv2Units, kelvin}, {primary_variable_code, "2"}}, upperRange_value, "423.150 K"},
        {{{primary_variable_code, "2"}, {dv2Units, kelvin}}, upperRange_value, "423.150 K"},
        {{{dv4Units, fahrenheit}}, dif_measure_max_value, "90.00 °F"},
        {{{primary_variable_code, "4"}, {upperRange_value, "150"}, {dv4Units, fahrenheit}},
         upperRange_value,
         "270.000 °F"},
        // No temperature equals a difference of two.
        {{{primary_variable_code, "4"}}, upperRange_value, "-/- °C"},
        {{{dv4Units, fahrenheit}, {primary_variable_code, "4"}, {primary_variable_code, "0"}},
         upperRange_value,
         "150.000 °C"},
        {{{dv0ManualCjcTempUnit, fahrenheit}}, dv0ManualCjcTemperature, "68.00 °F"},
        {{{burst_trigger_units_0, celsius}, {trigger_level_0, "25"}, {burst_trigger_units_0, fahrenheit}},
         trigger_level_0,
         "77.00 °F"},
        {{{burst_trigger_units_0, celsius},
          {trigger_level_0, "25"},
          {burst_trigger_units_0, fahrenheit},
          {burst_message_trigger_mode_0, "1"}}, // within a window; the device keeps the number, too
         trigger_level_0,
         "77.00 °F"},
        {{{trigger_level_0, "25"},
          {burst_trigger_units_0, fahrenheit},
          {burst_message_trigger_mode_0, "1"},
          {burst_trigger_units_0, celsius}},
         trigger_level_0,
         "42.78 °C"},
        {{{dv0Units, fahrenheit}, {upperRange_value, "100"}, {dv0Units, celsius}}, upperRange_value, "37.778 °C"},
    };
    for (const Case& c : cases)
    {
        CAPTURE(c.value);
        Uploaded model;
        for (const auto& [id, value] : c.edits)
            model.Edit(id, value);
        CHECK(model.Read(c.id) == c.value);
    }
}

TEST_CASE("the way back leads to what was there, whatever lies between")
{
    Uploaded model;
    // 123.4 has no exact float, so converting from step to step could leave it slightly off. The
    // equal buffers show that it comes back byte for byte.
    model.Edit(upperRange_value, "123.4");
    const CBinaryBuffer before = model.dataSet.GetWorkingBuffer();
    for (const std::string_view unit : {fahrenheit, kelvin, celsius})
        model.Edit(dv0Units, unit);
    // Type 1 is a resistance, in which the temperatures have no equal. Type 12 is the one that was
    // uploaded, and with it the values have to return.
    for (const std::string_view probeType : {"137", "1", "12"})
        model.Edit(dv0ProbeType, probeType);
    CHECK(model.dataSet.GetWorkingBuffer() == before);
}

TEST_CASE("a value that has no equal in its new unit must be entered anew before anything is written")
{
    Uploaded model;
    model.Edit(dv0ProbeType, resistance);
    CHECK(DescribeSettingsToEnter(model.dataSet) ==
          "These values can't be converted. Enter them anew: Maximum difference (Ω), "
          "Upper range value (Ω), Lower range value (Ω)");
    std::string message;
    CHECK_FALSE(model.dataSet.GetPrimitiveParameter(upperRange_value).ValidateValue(message));
    CHECK(message == "The value can't be converted. Enter it anew, in Ω.");

    // Applying is possible while values are still open. It is the download that fails, after it
    // has asked for the identity and before it writes.
    model.dataSet.ApplyEdit();
    model.access.requests.clear();
    CHECK(model.device.GetDownloadService().PerformDownloadToDevice() == TransferResult::Failure);
    CHECK(model.access.requests.size() == 1); // which device it is

    model.Edit(upperRange_value, "400");
    model.Edit(lowerRange_value, "0");
    model.Edit(dif_measure_max_value, "10");
    CHECK(DescribeSettingsToEnter(model.dataSet) == "");
}

TEST_CASE("a new sensor measures in a unit of its own")
{
    Uploaded model;
    // Unlike Edit, this returns the verdict, because some of these units have to be refused. An
    // accepted unit stays in the data set.
    const auto tryUnit = [&](std::string_view unit) {
        std::string message;
        return model.dataSet.GetPrimitiveParameter(dv0Units).SetFromEngineeringValue(unit, message);
    };
    CHECK_FALSE(tryUnit(kiloohm));
    // The new type alone moves four units to 37, the ohm, while dv2Units stays in degC. From then
    // on resistance units are accepted and temperatures are not.
    model.Edit(dv0ProbeType, resistance);
    for (const std::uint32_t unit : {dv0Units, dv1Units, dv3Units, dv4Units})
        CHECK(model.GetText(unit) == "37");
    CHECK(model.GetText(dv2Units) == celsius);
    CHECK(tryUnit(kiloohm));
    CHECK_FALSE(tryUnit(celsius));

    model.Edit(upperRange_value, "0.4");
    model.Edit(lowerRange_value, "0");
    model.Edit(dif_measure_max_value, "0.1");
    model.dataSet.ApplyEdit();
    CHECK(model.device.GetDownloadService().PerformDownloadToDevice() == TransferResult::Success);
}

TEST_CASE("what was read is not corrected")
{
    Uploaded model;
    // A raw byte, which hides the text constant of the same name. SetParameterValue takes it
    // without the checks of an entry.
    const std::uint8_t resistance[] = {1};
    const std::uint8_t unknownJunction[] = {0};
    model.dataSet.SetParameterValue(dv1ProbeType, resistance); // beside a thermometer
    model.dataSet.SetParameterValue(dv0CjcType, unknownJunction);
    // Even a full run of the updaters has to leave the unlike sensors and the unknown junction as
    // they were read.
    model.dataSet.RunAllUpdaters();
    CHECK(model.GetText(dv1ProbeType) == "1");
    CHECK(model.GetText(dv0CjcType) == "0");
}

TEST_CASE("a range that the device keeps in another unit than its variable means the same in the data set")
{
    Uploaded model;
    // Feeds an answer to command 15 straight into the data set. 21 is hex for 33 (degF), 43540000
    // is 212 and 42000000 is 32; they arrive as 100 and 0 in the data set's own degC, and dv0Units
    // is not touched.
    model.device.GetHartCommunicationService()
        .GetCommandAssembler({15, 0}, model.dataSet)
        .SetResponseData(CConversions::to_byte_array("0000214354000042000000" // 212 and 32 °F
                                                     "3F80000000FA00"));
    CHECK(model.Read(upperRange_value) == "100.000 °C");
    CHECK(model.Read(lowerRange_value) == "0.000 °C");
    CHECK(model.GetText(dv0Units) == celsius);

    // Nothing can be said of ohms in degrees, so nothing is written back.
    model.device.GetHartCommunicationService()
        .GetCommandAssembler({15, 0}, model.dataSet)
        .SetResponseData(CConversions::to_byte_array("00002543540000420000003F80000000FA00"));
    // The unit byte was 25 this time, hex for 37, the ohm. The range therefore has no value in
    // degC, and the download stops after the identity request.
    model.access.requests.clear();
    CHECK(model.device.GetDownloadService().PerformDownloadToDevice() == TransferResult::Failure);
    CHECK(model.access.requests.size() == 1);
}

TEST_CASE("an imported value is taken in the unit that it comes with, or refused by name")
{
    Uploaded model;
    CHECK(model.Import({{"upperRange_value", "number", "212", "°F"}}) == "");
    CHECK(model.Read(upperRange_value) == "100.000 °C");

    // Other software has other names for them.
    CHECK(model.Import({{"upperRange_value", "number", "248", "degF"}, {"dv0DampingValue", "number", "3", "sec"}}) ==
          "");
    CHECK(model.Read(upperRange_value) == "120.000 °C");

    // The order of the document does not matter.
    CHECK(model.Import({{"upperRange_value", "number", "300", ""}, {"dv0Units", "list", "33", ""}}) == "");
    CHECK(model.Read(upperRange_value) == "300.000 °F");
    CHECK(model.Read(lowerRange_value) == "32.000 °F");

    const CBinaryBuffer before = model.dataSet.GetStoredBuffer();
    CHECK(model.Import({{"upperRange_value", "number", "212", "Ω"}}) ==
          "The parameter could not be set: upperRange_value (212 Ω can't be converted to °F.)");
    CHECK(model.Import({{"dv0DampingValue", "number", "1", "min"}}).ends_with("(1 min can't be converted to s.)"));
    // The new sensor leaves three settings open and the document brings one of them, so the
    // message lists the other two.
    CHECK(model.Import({{"dv0ProbeType", "list", "1", ""}, {"upperRange_value", "number", "300", ""}})
              .ends_with("Enter them anew: dif_measure_max_value (Ω), lowerRange_value (Ω)"));
    CHECK(model.dataSet.GetStoredBuffer() == before);
}

TEST_CASE("edits that wait during an import keep their meaning")
{
    Uploaded model;
    model.Edit(upperRange_value, "100");
    // The pending 100 was entered in °C, so it has to read 212 once the import makes °F the unit.
    CHECK(model.Import({{"dv0Units", "list", "33", ""}}) == "");
    CHECK(model.Read(upperRange_value) == "212.000 °F");

    model.Edit(dv0Units, kelvin);
    CHECK(model.Import({{"dv0DampingValue", "number", "7", "s"}}) == "");
    CHECK(model.Read(upperRange_value) == "373.150 K");
    // This drops the edited range and the kelvin. What remains is the applied 150 °C in the
    // imported unit, 302 °F.
    model.dataSet.CancelEdit();
    CHECK(model.Read(upperRange_value) == "302.000 °F");

    // An edit that the imported sensor leaves no room for is over.
    model.Edit(dv0Units, kelvin);
    CHECK(model.Import({{"dv0ProbeType", "list", "1", ""},
                        {"upperRange_value", "number", "300", ""},
                        {"lowerRange_value", "number", "0", ""},
                        {"dif_measure_max_value", "number", "10", ""}}) == "");
    CHECK(model.Read(upperRange_value) == "300.000 Ω");
}

TEST_CASE("one click on a unit in the device's window changes no temperature")
{
    CTransmitterModel model;
    CCommunicationService& communication = model.device.GetCommunicationService();
    CVirtualMemory& online = model.device.GetParameters().GetVirtualMemory(CParameters::online);
    communication.ReadParameter(dv0ManualCjcTempUnit, online);
    std::string message;
    REQUIRE(online.GetPrimitiveParameter(dv0ManualCjcTempUnit).SetFromEngineeringValue(fahrenheit, message));
    // The new unit and the converted value go out in one command: 21 is hex for 33 (degF) and
    // 42880000 is the float 68.
    communication.WriteParameter(dv0ManualCjcTempUnit, online, CCommunicationService::Dependents::Keep);
    CHECK(model.access.requests.back() == "31 0484002142880000"); // 68 °F, which are 20 °C

    // A value that is read while the unit is still on its way.
    const CBinaryBuffer before = online.GetStoredBuffer();
    // With 32 (degC) kept as the unit before the change, the 20 that arrives next counts as 20 °C.
    // It is stored as 68 °F, which the buffer held already, so nothing changes.
    online.GetEntries().Keep(dv0ManualCjcTempUnit, {32}, {});
    const std::uint8_t twenty[] = {0, 0, 0xA0, 0x41};
    online.SetParameterValue(dv0ManualCjcTemperature, twenty);
    CHECK(online.GetStoredBuffer() == before);
}
