/*
 * Checks the two ways in which the device model's data leaves it and comes back. The persistence
 * service writes everything into one XML text, which is read into a second model or back into the
 * same one. The export service exchanges single variables with an FDT document. The tests edit the
 * data set, apply the edits where they are to count as stored, move the data and compare texts or
 * whole buffers. Both ways also get input that must be refused, and the data set is compared
 * afterwards.
 */
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "tests/DeviceModel/TransmitterModel.h"

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
using namespace Parameter;

// IsModified stays false here, so a true from the persistence service has to come from the device
// model's own data.
struct Note : IPersistence
{
    std::string text;
    void ReadFromXML(const std::string& xml) override { text = xml; }
    std::string WriteToXML() const override { return text; }
    bool IsModified() const override { return false; }
    void ResetModified() override {}
};

// The text to replace has to be present: find would otherwise give npos, for which replace throws
// std::out_of_range. So a damaged document can't end up equal to the intact one.
std::string Replace(std::string text, std::string_view from, std::string_view to)
{
    return text.replace(text.find(from), from.size(), to);
}
}

TEST_CASE("a stored device model comes back with all its applied values")
{
    CTransmitterModel model;
    Note note;
    model.device.GetPersistenceService().AddAdditionalData(note, "Note");
    // Quotes, an ampersand and tag brackets show that the text is escaped when it is written and
    // restored when it is read.
    note.text = "<a b='\"&'/>";
    model.Edit(tag, "STORED");
    model.dataSet.ApplyEdit();
    CHECK(model.device.GetPersistenceService().IsModified());
    // This edit is not applied, so the stored text has to carry STORED.
    model.Edit(tag, "EDITED");
    const std::string stored = model.device.GetPersistenceService().WriteToXML();

    CTransmitterModel other;
    Note otherNote;
    CPersistenceService& persistence = other.device.GetPersistenceService();
    persistence.AddAdditionalData(otherNote, "Note");
    persistence.ReadFromXML(stored);
    CHECK(other.GetText(tag) == "STORED");
    CHECK(other.dataSet.GetStoredBuffer() == model.dataSet.GetStoredBuffer());
    CHECK(otherNote.text == note.text);
    CHECK_FALSE(persistence.IsModified());
    CHECK(persistence.WriteToXML() == stored);
}

TEST_CASE("a password is not stored")
{
    CTransmitterModel model;
    const CHARTCommunicationService& hart = model.device.GetHartCommunicationService();
    // Both memories get the answer, so the password would show up whichever of them a stored value
    // is taken from.
    for (const std::int32_t store : {CParameters::online, CParameters::offline})
    {
        hart.GetCommandAssembler({152, 0}, model.device.GetParameters().GetVirtualMemory(store))
            .SetResponseData(CConversions::to_byte_array("014F50454E31323334535542524F534121"));
    }
    const std::string stored = model.device.GetPersistenceService().WriteToXML();
    CHECK(stored.find("4F50454E") == std::string::npos);
    CHECK(stored.find("535542524F534121") == std::string::npos);
}

TEST_CASE("a stored device model that cannot be read changes nothing")
{
    CTransmitterModel model;
    CPersistenceService& persistence = model.device.GetPersistenceService();
    model.Edit(tag, "KEPT");
    model.dataSet.ApplyEdit();
    const std::string stored = persistence.WriteToXML();
    // In order: no document, broken markup, a root without content, another version, an empty
    // version, a byte too many, half a byte, and characters that are no hex digits.
    const std::string damaged[] = {
        "",
        "<DeviceModel",
        "<DeviceModel version='1'/>",
        Replace(stored, "version=\"1\"", "version=\"2\""),
        Replace(stored, "version=\"1\"", "version=\"\""),
        Replace(stored, "<OfflineData>", "<OfflineData>00"),
        Replace(stored, "<OfflineData>", "<OfflineData>0"),
        Replace(stored, "<OnlineData>", "<OnlineData>XY"),
    };
    for (const std::string& document : damaged)
    {
        CAPTURE(document.substr(0, 100));
        // Cleared in each round, so that the count below stands for one report per refused
        // document.
        model.host.errors.clear();
        CHECK_THROWS_AS(persistence.ReadFromXML(document), CBaseException);
        CHECK(model.host.errors.size() == 1);
        CHECK(persistence.WriteToXML() == stored);
    }
}

namespace
{
Xml::Document ParameterDocument(std::string_view variables)
{
    return GetXMLLoader().LoadFromString(
        fmt::format("<FDT xmlns='x-schema:DTMParameterSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
                    "<DtmDevice><ExportedVariables><fdt:DtmVariables name='a'>{}</fdt:DtmVariables></ExportedVariables>"
                    "</DtmDevice></FDT>",
                    variables),
        XmlCheck::WellFormed);
}

std::string Number(std::string_view name, std::string_view value)
{
    return fmt::format(
        "<fdt:DtmVariable name='{}'><fdt:Value><fdt:Variant dataType='float'><fdt:NumberData number='{}'/>"
        "</fdt:Variant></fdt:Value></fdt:DtmVariable>",
        name, value);
}
}

TEST_CASE("imported variables reach the data set, all or none")
{
    CTransmitterModel model;
    CExportService& service = model.device.GetExportService();
    CHECK(service.ReadExportedParameters(ParameterDocument(Number("dv0DampingValue", "3.5"))));
    CHECK(model.GetText(dv0DampingValue) == "3.50");
    // The import goes past the pending edits: nothing waits to be applied, yet the data set counts
    // as changed.
    CHECK_FALSE(model.dataSet.IsModified());
    CHECK(model.dataSet.IsDataSetModified());
    // The same value again changes nothing, which the service reports with false.
    CHECK_FALSE(service.ReadExportedParameters(ParameterDocument(Number("dv0DampingValue", "3.5"))));

    for (const std::string& bad : {Number("nobody", "1"), Number("device_status", "1"), Number("dv1DampingValue", "x")})
    {
        CAPTURE(bad);
        // The valid 7 stands before the bad variable. If variables were set one by one it would
        // remain; 3.50 shows that a document is taken whole or not at all.
        CHECK_THROWS_AS(service.ReadExportedParameters(ParameterDocument(Number("dv0DampingValue", "7") + bad)),
                        CBaseException);
        CHECK(model.GetText(dv0DampingValue) == "3.50");
    }
    try
    {
        service.ReadExportedParameters(ParameterDocument(Number("nobody", "1")));
    }
    catch (const CBaseException& error)
    {
        CHECK(error.GetErrorMessage() == "Unknown parameter: nobody");
    }
}

TEST_CASE("imported values are kept when the user cancels other edits")
{
    CTransmitterModel model;
    model.Edit(dv1DampingValue, "9");
    // The import sets this same parameter, so its 3.5 replaces the pending 8, and dv1DampingValue
    // is left as the one modified parameter.
    model.Edit(dv0DampingValue, "8");
    CHECK(model.device.GetExportService().ReadExportedParameters(ParameterDocument(Number("dv0DampingValue", "3.5"))));
    CHECK(model.GetText(dv1DampingValue) == "9.00");
    CHECK(model.GetText(dv0DampingValue) == "3.50");
    CHECK(model.dataSet.GetModifiedParameterIds() == std::vector<std::uint32_t>{dv1DampingValue});
    model.dataSet.CancelEdit();
    CHECK(model.GetText(dv0DampingValue) == "3.50");
}

TEST_CASE("an export judges the value, not what the user could not enter")
{
    CTransmitterModel model;
    CExportService& service = model.device.GetExportService();
    std::string message;
    // The entry is refused. The export must still write the parameter, and without a statusFlag,
    // because the refused text is not its value.
    CHECK_FALSE(model.dataSet.GetPrimitiveParameter(dv0DampingValue).SetFromEngineeringValue("x", message));
    const Xml::Document document = ParameterDocument({});
    service.WriteExportedVariables(document);
    CHECK(document.Select("//fdt:DtmVariable[@name='dv0DampingValue']"));
    CHECK_FALSE(document.Select("//fdt:DtmVariable[@name='dv0DampingValue']/@statusFlag"));
}

TEST_CASE("a stored value that is no number is not sent to the device")
{
    CTransmitterModel model;
    REQUIRE(model.device.GetUploadService().PerformUploadFromDevice() == TransferResult::Success);
    // The memory keeps a float with its low byte first, so these bytes are 0x7FC00000, a NaN. They
    // are set raw because an entry as text would be checked.
    const std::uint8_t noNumber[] = {0, 0, 0xC0, 0x7F};
    model.dataSet.SetParameterValue(upperRange_value, noNumber);
    const std::string stored = model.device.GetPersistenceService().WriteToXML();
    CDownloadService& download = model.device.GetDownloadService();

    model.device.GetPersistenceService().ReadFromXML(stored);
    // Cleared so that the count below covers the download alone. It shows that the value is found
    // before a write command goes out.
    model.access.requests.clear();
    CHECK(download.PerformDownloadToDevice() == TransferResult::Failure);
    CHECK(model.access.requests.size() == 1); // which device it is
    CHECK(model.host.errors.back().find("could not be written") != std::string::npos);

    model.Edit(upperRange_value, "120");
    model.dataSet.ApplyEdit();
    CHECK(download.PerformDownloadToDevice() == TransferResult::Success);
}

TEST_CASE("exported parameters stand in the frame's document, and are not taken back from it")
{
    CTransmitterModel model;
    CExportService& service = model.device.GetExportService();
    const Xml::Document document = ParameterDocument(Number("old", "1"));
    CHECK_FALSE(service.AddExportedParameter(dv0DampingValue)); // as all that is uploaded
    CHECK(service.AddExportedParameter(dv0Value));
    model.Edit(dv0DampingValue, "3.5");
    model.Edit(tag, "TT-1");
    model.dataSet.ApplyEdit();
    service.WriteExportedVariables(document);

    const auto read = [&](std::string_view path) {
        const Xml::Node node = document.Select(path);
        return node ? node.Value() : "none";
    };
    // Writing replaces the variables that the document had before, also those that the device
    // model doesn't know.
    CHECK_FALSE(document.Select("//fdt:DtmVariable[@name='old']"));
    CHECK(read("//fdt:DtmVariable[@name='dv0Value']/@name") == "dv0Value");
    CHECK(read("//fdt:DtmVariable[@name='dv0DampingValue']//fdt:Variant/fdt:NumberData/@number") == "3.50");
    CHECK(read("//fdt:DtmVariable[@name='dv0DampingValue']//fdt:Variant/@byteLength") == "4");
    CHECK(read("//fdt:DtmVariable[@name='dv0DampingValue']/fdt:Unit//fdt:EnumeratorEntry/@name") == "s");
    CHECK(read("//fdt:DtmVariable[@name='dv0ProbeType']//fdt:Variant/@dataType") == "enumerator");
    CHECK(read("//fdt:DtmVariable[@name='tag']//fdt:StringData/@string") == "TT-1");
    // The document now holds the data set's own values, so reading it back finds no change.
    CHECK_FALSE(service.ReadExportedParameters(document));
}
