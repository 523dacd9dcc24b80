/*
 * Builds the transmitter's part of the device model in the store from constant tables. Initialize
 * works in two parts that are logged separately: the parameters with all that hangs on them, then
 * the model selector. Within the first part the relations and actions look parameters up by
 * identifier, so InitializeParameters has to run before them. An exception skips the remaining
 * steps of its part, and nothing here takes back what earlier steps have put in the store.
 * EnableChangeNotification is a call of its own, for a store that is already filled.
 */
#include "DtmSpecific/ParameterInitializer.h"

#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DeviceModel/Parameters/StandardHartParameters.h"
#include "DtmSpecific/Methods/MethodIds.h"
#include "DtmSpecific/Parameters/ParameterTable.h"
#include "DtmSpecific/Relations/Dependences.h"
#include "DtmSpecific/Relations/Updaters.h"
#include "Infrastructure/BaseException.h"

namespace
{
using namespace ParameterTable;

constexpr EnumEntry models[] = {{4927, "4927"}, {3719, "3719"}};
constexpr ParameterDescription modelSelector{
    .id = var_DTMDeviceType,
    .name = "var_DTMDeviceType",
    .type = DataType::Enum32,
    .entries = models,
};

// LogCurrentException gets no argument, so it has to be called inside the handler, while the
// exception is still current. The exception goes no further than this.
template <class Step>
void RunLogged(Step step)
{
    try
    {
        step();
    }
    catch (...)
    {
        LogCurrentException();
    }
}
}

void CParameterInitializer::Initialize()
{
    RunLogged([this] {
        InitializeParameters();
        InitializeUnitRelations();
        InitializeDependencies();
        InitializeCollections();
        InitializeIndexArrays();
        InitializeActions();
    });
    // A call of its own, so that the selector is still tried when an exception has cut the first
    // part short.
    RunLogged([this] { InitializeModelSelector(); });
}

void CParameterInitializer::EnableChangeNotification()
{
    // The standard HART parameters are not created by this class, yet they are looked up here, so
    // they must be in the store too.
    for (const auto& table : {standardHartParameters, transmitterParameters})
        for (const ParameterDescription& description : table)
            m_store.GetPrimitiveParameter(description.id).SetNotifyChanges(true);
}

void CParameterInitializer::InitializeParameters()
{
    CParameterFactory factory(m_store, m_names);
    for (const ParameterDescription& description : transmitterParameters)
        factory.Create(description);
    CPrimitiveParameter& probeType = m_store.GetPrimitiveParameter(dv0ProbeType);
    probeType.AddUpdater(Updater_dv0ProbeType);
    probeType.AddCorrector(Corrector_dv0ProbeType);
}

void CParameterInitializer::InitializeUnitRelations()
{
    // The link goes both ways: the value points to the parameter that holds its unit, and the unit
    // has the value as a dependent. The value keeps only an address, so the unit must stay where
    // it is in the store.
    for (const UnitRelation& relation : unitRelations)
    {
        CPrimitiveParameter& unit = m_store.GetPrimitiveParameter(relation.unit);
        CPrimitiveParameter& value = m_store.GetPrimitiveParameter(relation.value);
        value.SetUnitParameter(&unit);
        value.SetDifferenceTest(relation.isDifference);
        unit.AddDependentParameter(value);
    }
}

void CParameterInitializer::InitializeDependencies()
{
    for (const Relation& relation : dependences)
    {
        CPrimitiveParameter& dependent = m_store.GetPrimitiveParameter(relation.dependent);
        m_store.GetPrimitiveParameter(relation.driver).AddDependentParameter(dependent);
    }
    // Each of these units can be the range's.
    for (const Id unit : {dv1Units, dv2Units, dv3Units, dv4Units})
        for (const Id value : {upperRange_value, lowerRange_value})
            m_store.GetPrimitiveParameter(unit).AddDependentParameter(m_store.GetPrimitiveParameter(value));
    // InitializeUnitRelations sets difference tests as well and has run before, so for these two
    // values this test is the one set last.
    for (const Id value : {upperRange_value, lowerRange_value})
        m_store.GetPrimitiveParameter(value).SetDifferenceTest(IsRangeDifference);
    m_store.GetPrimitiveParameter(primary_variable_code).AddUpdater(Updater_primary_variable_code);
}

void CParameterInitializer::InitializeCollections()
{
    CParameterFactory factory(m_store, m_names);
    for (const GroupDescription& collection : transmitterCollections)
        factory.CreateStandardCollection(collection);
}

void CParameterInitializer::InitializeIndexArrays()
{
    CParameterFactory factory(m_store, m_names);
    for (const GroupDescription& array : transmitterIndexArrays)
        factory.CreateHARTIndexArray(array);
}

void CParameterInitializer::InitializeActions()
{
    m_store.GetPrimitiveParameter(dv0ProbeType).SetPreWriteAction(Method::Method_Post_Edit_Action_dv0ProbeType);
}

void CParameterInitializer::InitializeModelSelector()
{
    CParameterFactory factory(m_store, m_names);
    CPrimitiveParameter& selector = factory.Create(modelSelector);
    selector.AddUpdater(Updater_DTMDeviceType);
    selector.AddCorrector(Corrector_DTMDeviceType);
}
