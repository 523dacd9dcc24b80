/*
 * Fills the test store with the parameters of the simulation control, and turns what is entered
 * there into values of the online store. The constructor creates a selection list and a text field
 * for each List. SetValue then receives every entry of the control and passes it by its id to
 * SelectParameter or SetTestValue. The two are linked by m_selected, so a selection has to come
 * before its value.
 */
#include "Framework/Core/TestSimulateSetValueFromCommunication.h"

#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DeviceModel/Views/SimulationMenu.h"
#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"

namespace
{
constexpr std::uint32_t valueLength = 128;

// Indexed by List, as are the values below, m_entries and m_selected, so the order must be that of
// the enumeration.
constexpr std::array lists{
    ParameterDescription{.id = SimulationMenu::allParameters,
                         .name = "PARAMETER_AllOnlineParameters",
                         .type = DataType::Enum32,
                         .label = "allOnlineParameters_LABEL"},
    ParameterDescription{.id = SimulationMenu::parametersWithUpdaters,
                         .name = "PARAMETER_AllOnlineParametersWithUpdates",
                         .type = DataType::Enum32,
                         .label = "allOnlineParametersWithUpdaters_LABEL"},
};
// Plain text whatever the type of the selected parameter, because the conversion happens only in
// SetTestValue.
constexpr std::array values{
    ParameterDescription{.id = SimulationMenu::valueOfParameter,
                         .name = "PARAMETER_onlineParameterValue",
                         .type = DataType::Ascii,
                         .length = valueLength,
                         .label = "TEST_VALUE_LABEL"},
    ParameterDescription{.id = SimulationMenu::valueWithUpdaters,
                         .name = "PARAMETER_onlineParametersWithUpdateValue",
                         .type = DataType::Ascii,
                         .length = valueLength,
                         .label = "TEST_VALUE_LABEL"},
};
}

CTestSimulateSetValueFromCommunication::CTestSimulateSetValueFromCommunication(CDTMCoreImpl& dtm)
    : m_dtm(dtm), m_store(dtm.Device().GetTestStore())
{
    const CVirtualMemory& online = dtm.GetStore(CParameters::online);
    CreateParameters(AllParameters, online.GetAllParameterIds());
    CreateParameters(WithUpdaters, online.GetParametersWithUpdaters());
}

void CTestSimulateSetValueFromCommunication::CreateParameters(List list, const std::vector<std::uint32_t>& parameterIds)
{
    // Ids without a primitive parameter are left out of the list, as they have no single value to
    // set.
    for (const std::uint32_t id : parameterIds)
        if (const auto* const parameter =
                dynamic_cast<const CPrimitiveParameter*>(m_dtm.GetStore(CParameters::online).FindParameter(id)))
            m_entries[list].push_back({.value = id, .description = parameter->GetDescription().label});
    const auto lock = LockValues(m_store);
    CParameterFactory factory(m_store);
    // The list must be complete by now: the parameter refers to the vector, and a later push_back
    // could move its memory.
    dynamic_cast<CEnumParameter&>(factory.Create(lists[list])).SetPossibleValues(m_entries[list]);
    factory.Create(values[list]);
}

std::string CTestSimulateSetValueFromCommunication::SetValue(std::uint32_t parameterId, const std::string& text)
{
    // The entry goes into the test store first. If that refuses it, neither the selection nor the
    // online store changes.
    std::string refusal = m_dtm.Device().GetUIService().SetEngineeringValue(CParameters::test, parameterId, text);
    if (!refusal.empty())
        return refusal;
    for (const List list : {AllParameters, WithUpdaters})
    {
        // The text of a selection is the id of the chosen parameter as a number.
        if (parameterId == lists[list].id)
            SelectParameter(list, CConversions::to_unsigned_long(text));
        else if (parameterId == values[list].id)
            SetTestValue(list, text);
    }
    return {};
}

void CTestSimulateSetValueFromCommunication::SelectParameter(List list, std::uint32_t parameterId)
{
    const auto lock = LockValues(m_store);
    // Needed when this is called directly; after SetValue the store already has the selection.
    m_store.GetPrimitiveParameter(lists[list].id).GetValueWrapper().SetUInt32(parameterId);
    m_selected[list] = parameterId;
}

void CTestSimulateSetValueFromCommunication::SetTestValue(List list, const std::string& text)
{
    // Zero stands for no selection, the state after construction.
    if (m_selected[list] == 0)
        return;
    std::string refusal;
    {
        const auto lock = LockValues(m_store);
        CPrimitiveParameter& parameter = m_store.GetPrimitiveParameter(m_selected[list]);
        // The parameter of the same id in the test store converts the text, and its raw bytes go
        // to the online store. With parameter 7 selected and "12.5" entered, the test store's
        // parameter 7 is set first, then the online one gets its bytes. A refused text never
        // reaches the online store.
        if (parameter.SetFromEngineeringValue(text, refusal))
            m_dtm.GetStore(CParameters::online).SetParameterValue(m_selected[list], parameter.GetRawValue());
    }
    // Shown after the lock is released, since the dialog may wait for the user.
    if (!refusal.empty())
        m_dtm.GetDialog().ShowMessage(Fdt::MessageType::Exclamation, GetLanguageText("ERROR_SETTING_TEST_VALUE"),
                                      refusal);
}
