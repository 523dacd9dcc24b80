/*
 * A store keeps its parameters sorted by id and their values in one stored buffer, with a second,
 * working buffer while an edit session is open. Edits arrive through the value wrappers, which
 * call NotifyValueChanged to evaluate relations, and ApplyEdit or CancelEdit then settles the two
 * buffers. Device values arrive through SetParameterValue, which also converts them if their unit
 * is about to change. For values that follow another parameter the store remembers the original
 * number and unit, so that repeated conversions start from there and do not add up rounding
 * errors.
 */
#include "DeviceModel/Parameters/VirtualMemory.h"

#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Context/IDeviceModelHost.h"
#include "DeviceModel/Context/ParameterStores.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/UnitChange.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

CVirtualMemory::CVirtualMemory(const CCommonServices& services, std::string name, Mirrors mirrors)
    : m_services(services), m_name(std::move(name)), m_mirrors(mirrors)
{
}

CVirtualMemory::~CVirtualMemory() = default;

void CVirtualMemory::AddParameter(std::unique_ptr<CParameterBase> parameter)
{
    const std::uint32_t id = parameter->GetId();
    // Inserting at the lower bound keeps the slots sorted and each id in them once. The binary
    // searches here and the ascending id lists depend on it.
    const auto place = std::ranges::lower_bound(m_parameters, id, {}, &Slot::id);
    if (place != m_parameters.end() && place->id == id)
    {
        m_services.GetLogger().Log(LogLevel::Error, Text::Format(GetLanguageText("PARAMETER_ID_DUPLICATE"), id),
                                   "Access violation!");
        // Others may refer to the old one.
        m_displaced.push_back(std::exchange(place->parameter, std::move(parameter)));
    }
    else
        m_parameters.insert(place, Slot{id, std::move(parameter)});
    m_ids.push_back(id);
}

CParameterBase* CVirtualMemory::FindParameter(std::uint32_t id) const
{
    const auto place = std::ranges::lower_bound(m_parameters, id, {}, &Slot::id);
    return place != m_parameters.end() && place->id == id ? place->parameter.get() : nullptr;
}

CParameterBase* CVirtualMemory::GetParameter(std::uint32_t id) const
{
    CParameterBase* const parameter = FindParameter(id);
    if (!parameter)
        m_services.GetLogger().Log(LogLevel::Error, Text::Format(GetLanguageText("PARAMETER_ID_NOT_FOUND"), id),
                                   "Access violation!");
    return parameter;
}

CPrimitiveParameter& CVirtualMemory::GetPrimitiveParameter(std::uint32_t id) const
{
    CParameterBase* const parameter = GetParameter(id);
    if (!parameter)
        throw CBaseException("Parameter is unknown");
    // The kind has to be checked first, since the static_cast below checks nothing.
    if (parameter->GetKind() != CParameterBase::Kind::Primitive)
    {
        m_services.GetLogger().Log(LogLevel::Error, Text::Format(GetLanguageText("PARAMETER_ID_NOT_FOUND"), id),
                                   "Type violation!");
        throw CBaseException("Parameter is not of type primitive");
    }
    return static_cast<CPrimitiveParameter&>(*parameter);
}

CPrimitiveParameter& CVirtualMemory::GetNumericParameter(std::uint32_t id) const
{
    CPrimitiveParameter& parameter = GetPrimitiveParameter(id);
    if (!IsNumber(parameter.GetDataType()))
        throw CBaseException("Parameter is not a number");
    return parameter;
}

template <class Action>
void CVirtualMemory::ForEachPrimitive(Action action) const
{
    for (const Slot& slot : m_parameters)
        if (slot.parameter->GetKind() == CParameterBase::Kind::Primitive)
            action(static_cast<CPrimitiveParameter&>(*slot.parameter));
}

template <class Condition>
std::vector<std::uint32_t> CVirtualMemory::GetIdsWhere(Condition condition) const
{
    std::vector<std::uint32_t> ids;
    ForEachPrimitive([&](const CPrimitiveParameter& parameter) {
        if (condition(parameter))
            ids.push_back(parameter.GetId());
    });
    return ids;
}

std::vector<std::uint32_t> CVirtualMemory::GetModifiedParameterIds() const
{
    return GetIdsWhere([](const auto& parameter) { return !parameter.GetValueWrapper().IsUnmodified(); });
}

std::vector<std::uint32_t> CVirtualMemory::GetDifferingParameterIds(const CVirtualMemory& other) const
{
    return GetIdsWhere([&](const auto& parameter) {
        // The other store must have a primitive parameter for each primitive id of this one,
        // otherwise the lookup throws.
        return !parameter.GetValueWrapper().IsEqual(other.GetPrimitiveParameter(parameter.GetId()).GetValueWrapper());
    });
}

std::vector<std::uint32_t> CVirtualMemory::GetParametersWithUpdaters() const
{
    return GetIdsWhere([](const auto& parameter) { return parameter.HasUpdaters(); });
}

std::vector<std::uint32_t> CVirtualMemory::GetReadableParameterIds() const
{
    return GetIdsWhere([](const auto& parameter) {
        const Handling handling = parameter.GetDescription().handling;
        return handling == Handling::ReadOnly || handling == Handling::ReadWrite;
    });
}

void CVirtualMemory::SetParameterValue(std::uint32_t id, std::span<const std::uint8_t> bytes)
{
    // Who waits for the value need not wait any longer.
    if (m_entries.HoldBack(id, bytes))
        return Notify(Fdt::Notification::ValueSet, id);
    CPrimitiveParameter& parameter = GetPrimitiveParameter(id);
    // Compared before the new bytes are written, as afterwards no difference would be left to see.
    const bool changed = !std::ranges::equal(bytes, parameter.GetRawValue());
    parameter.SetRawValue(bytes);
    // The device gives it in its own unit, while the one that was entered is still on its way.
    const CPrimitiveParameter* const unit = parameter.GetUnitParameter();
    // Applies only while the unit parameter has an entry for which the device's own unit is known.
    // If that is code 32 and the parameter now shows code 33, a 20 from the device becomes 68.
    if (const std::optional<std::uint32_t> code = unit ? m_entries.GetUnitOfDevice(unit->GetId()) : std::nullopt)
    {
        // An older origin must go first. If the new number happened to equal the followed one,
        // KeepMeaning would convert from that origin instead of from what the device sent.
        m_followed.erase(id);
        KeepMeaning(parameter, {.code = *code, .isDifference = parameter.GetUnit().isDifference});
    }
    parameter.RenewTimestamp();
    parameter.SetArrival(++m_arrivals);

    Notify(Fdt::Notification::ValueSet, id);
    if (!changed)
        return;
    // Dependent parameters are announced only after a real change, while the parameter itself is
    // announced on every arrival.
    for (const CPrimitiveParameter* dependent : parameter.GetDependentParameters())
        Notify(Fdt::Notification::ValueSet, dependent->GetId());
}

void CVirtualMemory::NotifyValueChanged(std::uint32_t id, const CUnitChange& units)
{
    // The units must come from before the edit, since by now the buffer holds the new value.
    if (GetPrimitiveParameter(id).EvaluateRelations(units))
        Notify(Fdt::Notification::RelationsEvaluated, id);
}

void CVirtualMemory::RunAllUpdaters()
{
    ForEachPrimitive([](CPrimitiveParameter& parameter) { parameter.RunUpdaters(); });
}

CBinaryBuffer CVirtualMemory::GetValuesToStore() const
{
    // Works on a copy, so the secrets stay in the store itself.
    CBinaryBuffer values = m_stored;
    ForEachPrimitive([&](const CPrimitiveParameter& parameter) {
        if (parameter.GetDescription().secret)
            parameter.GetValueWrapper().Erase(values);
    });
    return values;
}

void CVirtualMemory::BeginEdit()
{
    // Makes the working copy equal to the stored values, which both opens a session and throws
    // away the edits of one already open. Refusals and origins belonged to those edits and go with
    // them.
    m_working = m_stored;
    m_refusals.clear();
    m_followed.clear();
}

bool CVirtualMemory::CancelEdit()
{
    if (!m_working)
        return false;
    BeginEdit();
    // The working values have just gone back to the stored ones, so whatever the updaters derive
    // from them has to be worked out again.
    RunAllUpdaters();
    return true;
}

bool CVirtualMemory::ApplyEdit()
{
    // Refusals and origins are cleared even when nothing was modified and the result is false.
    m_refusals.clear();
    m_followed.clear();
    if (!IsModified())
        return false;
    // The working copy stays, now equal to the stored values, so IsModified is false until the
    // next edit.
    m_stored = *m_working;
    m_dataSetModified = true;
    return true;
}

void CVirtualMemory::SetValues(const CBinaryBuffer& values)
{
    // Only the size can be checked here. The caller must see to it that the values come from a
    // store with the same order of parameters.
    if (values.GetSize() != m_stored.GetSize())
        throw CBaseException(ErrorCode::InvalidArgument, fmt::format("{}: {} bytes of values instead of {}", m_name,
                                                                     values.GetSize(), m_stored.GetSize()));
    // Without an open session this replaces the stored values themselves.
    ChangeWorkingBuffer() = values;
    m_entries.ShowAgain();
}

void CVirtualMemory::InvalidateDeviceValues()
{
    ForEachPrimitive([](CPrimitiveParameter& parameter) {
        if (parameter.IsTransmittable())
            parameter.SetValueValid(false);
    });
}

void CVirtualMemory::InvalidateNonNumbers()
{
    ForEachPrimitive([](CPrimitiveParameter& parameter) {
        // Integers are skipped, as they have no NaN or infinity.
        if (IsFloatingPoint(parameter.GetDataType()) && !std::isfinite(parameter.GetValueWrapper().GetDouble()))
            parameter.SetValueValid(false);
    });
}

CVirtualMemory::Contents CVirtualMemory::GetContents() const
{
    // Validity is kept as the list of invalid ids, because it lives in the parameters and not in
    // the buffers.
    return {m_stored,          m_working,
            m_refusals,        m_followed,
            m_dataSetModified, GetIdsWhere([](const auto& parameter) { return !parameter.IsValueValid(); })};
}

void CVirtualMemory::PutBack(Contents contents)
{
    m_stored = std::move(contents.stored);
    m_working = std::move(contents.working);
    // The updaters run on the restored buffers but before the rest is put back: one that sets a
    // value would erase its refusal and its origin through SetBits and could mark the data set or
    // the validity anew.
    RunAllUpdaters();
    m_refusals = std::move(contents.refusals);
    m_followed = std::move(contents.followed);
    m_dataSetModified = contents.dataSetModified;
    ForEachPrimitive([&](CPrimitiveParameter& parameter) {
        // The binary search needs ascending ids, which GetIdsWhere delivers because the slots are
        // sorted.
        parameter.SetValueValid(!std::ranges::binary_search(contents.invalidIds, parameter.GetId()));
    });
}

void CVirtualMemory::SetRefusal(std::uint32_t id, const std::string& message)
{
    if (message.empty())
        m_refusals.erase(id);
    else
        m_refusals[id] = message;
}

std::string CVirtualMemory::GetRefusal(std::uint32_t id) const
{
    const auto found = m_refusals.find(id);
    return found == m_refusals.end() ? std::string() : found->second;
}

void CVirtualMemory::Follow(CPrimitiveParameter& parameter, double value, const Origin& origin)
{
    if (IsFloatingPoint(parameter.GetDataType()))
        parameter.GetValueWrapper().SetDouble(value);
    else
        parameter.GetValueWrapper().SetInteger(static_cast<std::int64_t>(value));
    // Recorded after the setter, which erases any entry for this id. The value is read back
    // instead of taken from the argument, because a Float rounds it and an integer type cuts off
    // its fraction, and FindFollowed compares it with what is really stored.
    m_followed[parameter.GetId()] = {parameter.GetValueWrapper().GetDouble(), origin};
}

const CVirtualMemory::FollowedValue* CVirtualMemory::FindFollowed(const CPrimitiveParameter& parameter) const
{
    const auto found = m_followed.find(parameter.GetId());
    if (found == m_followed.end())
        return nullptr;
    const double value = parameter.GetValueWrapper().GetDouble();
    const double followed = found->second.value;
    // An entry counts only while the value is still the one it was made for, since raw writes and
    // RevertValue change the bytes without erasing it. NaN never equals itself, so it needs its
    // own test.
    return value == followed || (std::isnan(value) && std::isnan(followed)) ? &found->second : nullptr;
}

// Gives the number from which a conversion should start. If 20 under code 32 has become 68 under
// code 33, the origin is still 20 under code 32, so switching back yields exactly 20. A value that
// has turned into NaN keeps its origin as well, and gets its number back once a unit that fits
// returns.
CVirtualMemory::Origin CVirtualMemory::GetOrigin(const CPrimitiveParameter& parameter, const ValueUnit& unit) const
{
    const FollowedValue* const followed = FindFollowed(parameter);
    // One that became a difference and kept its number is its own origin now.
    const bool isOver =
        followed && std::isfinite(followed->value) && followed->origin.unit.isDifference != unit.isDifference;
    return followed && !isOver ? followed->origin : Origin{parameter.GetValueWrapper().GetDouble(), unit};
}

bool CVirtualMemory::HasLostMeaning(const CPrimitiveParameter& parameter) const
{
    const FollowedValue* const followed = FindFollowed(parameter);
    // A NaN that did not come from following another parameter is not counted as lost.
    return followed && std::isnan(followed->value);
}

std::vector<std::uint32_t> CVirtualMemory::GetSettingsToEnter() const
{
    return GetIdsWhere([&](const auto& parameter) {
        const ParameterDescription& description = parameter.GetDescription();
        // Values that cannot be written, or that are dynamic, are left out, as entering them would
        // make no sense.
        return description.handling == Handling::ReadWrite && !description.dynamic && HasLostMeaning(parameter);
    });
}

bool CVirtualMemory::JoinDataSets(CParameters& stores, std::int32_t id)
{
    // Nothing in this store changes when the id is refused. On success the lock still belongs to
    // the stores object, which must outlive its use here.
    if (!stores.AddVirtualMemory(*this, id))
        return false;
    m_dataSet = id;
    m_dataSetLock = &stores.GetLock();
    return true;
}

std::unique_lock<std::recursive_mutex> LockValues(const CVirtualMemory& store)
{
    std::recursive_mutex* const lock = store.GetDataSetLock();
    // The caller has to keep the result in a variable, because the lock is released when it is
    // destroyed. As the mutex is recursive, a thread that already holds it may take it again.
    return lock ? std::unique_lock(*lock) : std::unique_lock<std::recursive_mutex>();
}

void CVirtualMemory::Notify(Fdt::Notification event, std::uint32_t id) const
{
    if (!m_sink)
        return;
    // Each target is asked about separately, so one event may reach some user interfaces and not
    // others.
    for (const std::string& target : m_targets)
        if (!m_filter || m_filter(id, target))
            m_sink->NotifyByFunctionId(target, event, std::to_string(id));
}

CMethodVariableVM::CMethodVariableVM(const CCommonServices& services)
    : CVirtualMemory(services, "MethodLocalVariables", Mirrors::DataSet)
{
}

void CMethodVariableVM::AddParameter(std::unique_ptr<CParameterBase> parameter)
{
    // Checked before the variable is added, since the base class looks only at ids and would
    // accept a second variable of the same name under another id.
    if (FindLocalVariable(parameter->GetName()))
        throw CBaseException(fmt::format("Local variable {} exists already", parameter->GetName()));
    CVirtualMemory::AddParameter(std::move(parameter));
}

CPrimitiveParameter* CMethodVariableVM::GetLocalVariable(std::string_view name) const
{
    CPrimitiveParameter* const variable = FindLocalVariable(name);
    if (!variable)
        GetServices().GetLogger().Log(LogLevel::Error, "Access violation!",
                                      fmt::format("Local variable {} does not exist", name));
    return variable;
}

CPrimitiveParameter* CMethodVariableVM::FindLocalVariable(std::string_view name) const
{
    for (const std::uint32_t id : GetAllParameterIds())
    {
        // Goes through the variables one by one in order of addition, comparing names exactly. All
        // of them must be primitive, as this lookup throws for any other kind.
        CPrimitiveParameter& variable = GetPrimitiveParameter(id);
        if (variable.GetName() == name)
            return &variable;
    }
    return nullptr;
}
