/*
 * Checks how a slave address is read from XML, written, copied and compared, and when it counts as
 * modified. Bad input may throw while it is parsed or only when the address is asked for, and the
 * tests tell these cases apart.
 */
#include "Framework/Documents/SlaveAddressInfo.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Framework");

TEST_CASE("a slave address goes through a parameter document and back")
{
    const std::string element =
        "<BusInformation xmlns=\"x-schema:DTMParameterSchema.xml\" xmlns:fdt=\"x-schema:FDTDataTypesSchema.xml\">"
        "<SlaveAddress slaveAddress=\"63\" fdt:readAccess=\"a\"/></BusInformation>";
    CSlaveAddressInfo address;
    // The element is found inside a larger document, but only the element is written back.
    address.ReadFromXML("<FDT><DtmDevice>" + element + "</DtmDevice></FDT>");
    CHECK(address.GetSlaveAddress() == 63);
    CHECK(address.WriteToXML() == element);
    CHECK(address.GetNode().ToXml() == element);
    CHECK_FALSE(address.IsModified());

    // Setting 63 over 63 is no change; 5 is one.
    address.SetSlaveAddress(63);
    CHECK_FALSE(address.IsModified());
    const auto copy = address.Clone();
    CHECK(copy->IsEqual(address));
    address.SetSlaveAddress(5);
    CHECK(address.IsModified());
    CHECK_FALSE(copy->IsEqual(address));
}

TEST_CASE("a bad slave address is refused and the old one stays")
{
    CSlaveAddressInfo address;
    CHECK_THROWS(address.GetSlaveAddress());
    address.SetSlaveAddress(7);
    for (const char* const attributes : {"", "slaveAddress=''", "slaveAddress='x'"})
    {
        CAPTURE(attributes);
        CHECK_THROWS(address.Parse("<BusInformation><SlaveAddress " + std::string(attributes) + "/></BusInformation>"));
        CHECK(address.GetSlaveAddress() == 7);
    }
    // Unlike the texts above, 256 gets through Parse and replaces the 7. It is refused only when
    // it is read as a number.
    address.Parse("<BusInformation><SlaveAddress slaveAddress='256'/></BusInformation>");
    CHECK_THROWS(address.GetSlaveAddress());
}
