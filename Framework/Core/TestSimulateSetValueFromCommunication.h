#pragma once

#include "DeviceModel/Parameters/EnumEntry.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class CDTMCoreImpl;
class CVirtualMemory;

// Lets a tester give a parameter a value as if the device had just sent it, to see what follows from it without a
// device. The simulation control shows two lists of parameters, all of them and those on which others depend, each with
// a field for the value. They live in the test store.
class CTestSimulateSetValueFromCommunication
{
public:
    enum List : std::uint8_t
    {
        AllParameters,
        WithUpdaters
    };

    // The device type must be known. One for each device model.
    explicit CTestSimulateSetValueFromCommunication(CDTMCoreImpl& dtm);
    CTestSimulateSetValueFromCommunication(const CTestSimulateSetValueFromCommunication&) = delete;
    CTestSimulateSetValueFromCommunication& operator=(const CTestSimulateSetValueFromCommunication&) = delete;

    // What is entered in the control: a selection, or the value for it. Gives the reason for a refusal.
    std::string SetValue(std::uint32_t parameterId, const std::string& text);
    void SelectParameter(List list, std::uint32_t parameterId);
    // For the selected parameter; without one nothing happens. A text that it can't take is told to the user.
    void SetTestValue(List list, const std::string& text);

private:
    void CreateParameters(List list, const std::vector<std::uint32_t>& parameterIds);

    CDTMCoreImpl& m_dtm;
    CVirtualMemory& m_store;
    std::array<std::uint32_t, 2> m_selected{};
    // What the two lists offer; the parameters refer to it.
    std::array<std::vector<EnumEntry>, 2> m_entries;
};
