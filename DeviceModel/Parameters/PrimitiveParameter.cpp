/*
 * Holds one value with its description and carries a change of it to whatever depends on it.
 * SetRawValue takes bytes from the device, and EvaluateRelations follows an edit. Both run the
 * updaters first, then convert units, then tell the observers; correctors and the marking of
 * dependents belong to the edit alone. Updaters, observers and method ids live in a Relations
 * object that is created when something is first attached.
 */
#include "DeviceModel/Parameters/PrimitiveParameter.h"

#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Parameters/UnitChange.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>

CPrimitiveParameter::CPrimitiveParameter(CVirtualMemory& store, const ParameterDescription& description)
    : CParameterBase(store, Kind::Primitive, description.id, description.name), m_description(&description),
      m_value(store, description)
{
}

void CPrimitiveParameter::SetDescription(const ParameterDescription& description)
{
    m_description = &description;
    NotifyAttributeChanged();
}

std::string CPrimitiveParameter::GetLabel() const
{
    return CompleteKey(GetDescription().label);
}

std::string CPrimitiveParameter::GetHelp() const
{
    return CompleteKey(GetDescription().help);
}

std::string CPrimitiveParameter::CompleteKey(std::string_view key) const
{
    // With the name "tag", the key "_label" becomes "tag_label".
    return key.starts_with('_') ? std::string(GetName()).append(key) : std::string(key);
}

void CPrimitiveParameter::SetRawValue(std::span<const std::uint8_t> bytes)
{
    // Compared before the bytes are stored, as the old value is gone afterwards. A different
    // number of bytes counts as a change and so reaches SetRawData.
    const bool changed = !std::ranges::equal(bytes, GetRawValue());
    // Made while the old value still stands; the conversion waits for the updaters, which may give
    // other parameters new units.
    const CUnitChange units(*this);
    if (changed)
        m_value.SetRawData(bytes);
    GetStore().SetRefusal(GetId(), {});

    // An unchanged value that was marked invalid still goes on, so updaters and observers learn
    // that it has been read again. Only the repeat of a valid value stops here.
    const bool wasValid = std::exchange(m_valueValid, true);
    if (!changed && wasValid)
        return;
    RunUpdaters();
    units.ConvertStoredValues();
    for (IParameterObserver* observer : GetRelations().observers)
        observer->OnParameterValueSet(GetId(), GetStore().GetObserverContext());
    if (changed && HasUpdaters())
        GetStore().Notify(Fdt::Notification::RelationsEvaluated, GetId());
}

bool CPrimitiveParameter::ValidateValue(std::string& message) const
{
    message = GetEntryProblem();
    return message.empty() && PassesCheck(message);
}

std::string CPrimitiveParameter::GetEntryProblem() const
{
    std::string refusal = GetStore().GetRefusal(GetId());
    if (refusal.empty() && GetStore().HasLostMeaning(*this))
        return Text::Format(GetLanguageText("EDMERROR_NO_NUMBER_IN_UNIT"), GetUnitText());
    return refusal;
}

bool CPrimitiveParameter::PassesCheck(std::string& message) const
{
    // Without a check the message stays as it came, so a text left in it would count as a failure.
    if (const auto check = GetDescription().check)
        message = GetOptionalText(check(GetStore()));
    return message.empty();
}

std::string CPrimitiveParameter::GetUnitText() const
{
    // The first source that applies wins: the description's unit, then "hex" for octet strings,
    // then the current value of the unit parameter.
    if (const std::string unit = CompleteKey(GetDescription().unit); !unit.empty())
        return GetLanguageText(unit);
    if (GetDescription().type == DataType::OctetString)
        return GetLanguageText("hex");
    // Read once from the atomic, so the null test and the later use see the same pointer even if
    // the unit parameter is changed meanwhile.
    const CPrimitiveParameter* const parameter = m_unitParameter;
    if (!parameter)
        return {};
    if (const auto* enumeration = dynamic_cast<const CEnumParameter*>(parameter))
        return GetLanguageText(enumeration->GetCurrentValueName());
    return parameter->GetEngineeringValue();
}

void CPrimitiveParameter::SetUnitParameter(CPrimitiveParameter* parameter)
{
    m_unitParameter = parameter;
    NotifyAttributeChanged();
}

void CPrimitiveParameter::SetDifferenceTest(DifferenceTest test)
{
    if (test || m_relations)
        ChangeRelations().isDifference = test;
}

ValueUnit CPrimitiveParameter::GetUnit() const
{
    const CPrimitiveParameter* const parameter = m_unitParameter;
    const DifferenceTest isDifference = GetRelations().isDifference;
    return {.code = parameter ? parameter->GetValueWrapper().GetUInt32() : 0,
            .isDifference = isDifference && isDifference(GetStore())};
}

void CPrimitiveParameter::RunUpdaters()
{
    // An updater must not attach another one to this parameter, as growing the vector would
    // invalidate the loop.
    for (const Updater update : GetRelations().updaters)
        update(GetStore());
}

bool CPrimitiveParameter::EvaluateRelations(const CUnitChange& units)
{
    bool changed = HasUpdaters();
    RunUpdaters();
    for (const Corrector correct : GetRelations().correctors)
        correct(GetStore());
    units.ConvertValues();
    for (CPrimitiveParameter* dependent : GetRelations().dependents)
    {
        // A dependent that is not transmittable keeps its validity, since the mark asks for a new
        // read from the device.
        if (!dependent->IsTransmittable())
            continue;
        dependent->SetValueValid(false);
        changed = true;
    }
    for (IParameterObserver* observer : GetRelations().observers)
        observer->OnParameterEvaluated(GetId(), GetStore().GetObserverContext());
    return changed;
}

const CPrimitiveParameter::Relations& CPrimitiveParameter::GetRelations() const
{
    // Shared by all parameters without relations, so readers need no null test and nothing is
    // allocated for them.
    static const Relations none;
    return m_relations ? *m_relations : none;
}

CPrimitiveParameter::Relations& CPrimitiveParameter::ChangeRelations()
{
    if (!m_relations)
        m_relations = std::make_unique<Relations>();
    return *m_relations;
}

std::uint32_t CPrimitiveParameter::GetPostEditAction() const
{
    const std::vector<std::uint32_t>& methods = GetPostEditActions();
    return methods.empty() ? 0 : methods.back();
}

void CPrimitiveParameter::SetPreEditAction(std::uint32_t method)
{
    ChangeRelations().preEdit = method;
    NotifyAttributeChanged();
}

void CPrimitiveParameter::AddPostEditAction(std::uint32_t method)
{
    ChangeRelations().postEdit.push_back(method);
    NotifyAttributeChanged();
}
