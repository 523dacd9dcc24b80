/*
 * Replaces an enumeration's list in one thread while another reads it, and checks that each list
 * read is complete.
 */
#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Parameters/ParameterFactory.h"

#include <doctest/doctest.h>

#include <thread>

TEST_SUITE_BEGIN("threads");

TEST_CASE("a reader never sees a list half replaced")
{
    static constexpr EnumEntry one[]{{1, "one"}};
    // In both lists every value equals the list's length, so a mixture of the two gives itself
    // away.
    static constexpr EnumEntry three[]{{3, "a"}, {3, "b"}, {3, "c"}};
    static constexpr ParameterDescription row{.type = DataType::Enum8, .entries = one};
    const CCommonServices services;
    CVirtualMemory store(services, "Test", CVirtualMemory::Mirrors::DataSet);
    auto& parameter = dynamic_cast<CEnumParameter&>(CParameterFactory(store).Create(row));

    constexpr int rounds = 10000;
    // The thread is joined on leaving the scope, before the parameter it refers to is destroyed.
    std::jthread updater([&] {
        for (int round = 0; round < rounds; ++round)
            parameter.SetPossibleValues(round % 2 == 0 ? EnumEntries(three) : EnumEntries(one));
    });
    bool whole = true;
    for (int round = 0; round < rounds; ++round)
    {
        // Length and first value must come from one call, since the list may be replaced between
        // two.
        const EnumEntries entries = parameter.GetPossibleValues();
        whole = whole && entries.size() == entries.front().value;
    }
    CHECK(whole);
}
