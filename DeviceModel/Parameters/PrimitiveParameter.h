#pragma once

#include "DeviceModel/Parameters/ParameterBase.h"
#include "DeviceModel/Parameters/ParameterDescription.h"
#include "DeviceModel/Parameters/ValueUnit.h"
#include "DeviceModel/Parameters/ValueWrapper.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class CUnitChange;

// Renews what depends on the parameter it is attached to, in that store: the lists of choices and the units of others.
using Updater = void (*)(CVirtualMemory& store);
// Gives other parameters values that go with the new one of the parameter it is attached to.
using Corrector = void (*)(CVirtualMemory& store);
// Whether a value is the difference of two others, as things stand in its store.
using DifferenceTest = bool (*)(const CVirtualMemory& store);

// Hears of value changes. The context is the id of the data set to which the parameter's store belongs.
class IParameterObserver
{
public:
    virtual ~IParameterObserver() = default;
    // After an edit.
    virtual void OnParameterEvaluated(std::uint32_t parameterId, std::int32_t context) = 0;
    // After a value from the device.
    virtual void OnParameterValueSet(std::uint32_t parameterId, std::int32_t context) = 0;
};

// A parameter with one value. What never changes stands in its description; the object holds the rest.
class CPrimitiveParameter : public CParameterBase
{
public:
    const ParameterDescription& GetDescription() const { return *m_description; }
    // For a change of attributes while the system runs: the new row replaces the whole old one. Name, type, length
    // and entries stay as they are.
    void SetDescription(const ParameterDescription& description);

    DataType GetDataType() const { return GetDescription().type; }
    std::string GetLabel() const override;
    std::string GetHelp() const override;
    bool IsTransmittable() const override { return GetDescription().transmittable; }

    CValueWrapper& GetValueWrapper() { return m_value; }
    const CValueWrapper& GetValueWrapper() const { return m_value; }

    // The bytes of the stored value.
    std::span<const std::uint8_t> GetRawValue() const { return m_value.GetRawData(); }
    // A value from the device. Any other number of bytes than the value has is refused.
    void SetRawValue(std::span<const std::uint8_t> bytes);

    // The value as the user sees it.
    virtual std::string GetEngineeringValue() const = 0;
    // False, with a message for the user, when the text is refused; the value is then as it was.
    virtual bool SetFromEngineeringValue(std::string_view text, std::string& message) = 0;
    // False, with a message for the user, when the value or what the user last entered for it is not acceptable.
    virtual bool ValidateValue(std::string& message) const;
    virtual void ApplyDefaultValue() = 0;

    // In the user's language.
    std::string GetUnitText() const;
    CPrimitiveParameter* GetUnitParameter() const { return m_unitParameter; }
    void SetUnitParameter(CPrimitiveParameter* parameter);
    // Without a test the value is none.
    void SetDifferenceTest(DifferenceTest test);
    ValueUnit GetUnit() const;

    // False: the value must be read from the device before it is used.
    bool IsValueValid() const { return m_valueValid; }
    void SetValueValid(bool valid) { m_valueValid = valid; }
    // Where the value's last arrival from the device stands in the store's count of arrivals.
    std::uint32_t GetArrival() const { return m_arrival; }
    void SetArrival(std::uint32_t arrival) { m_arrival = arrival; }

    // Updaters run in the order of their attachment; attaching runs nothing.
    void AddUpdater(Updater updater) { ChangeRelations().updaters.push_back(updater); }
    bool HasUpdaters() const { return !GetRelations().updaters.empty(); }
    void RunUpdaters();
    // They run after an edit alone: what was read stays as it was read.
    void AddCorrector(Corrector corrector) { ChangeRelations().correctors.push_back(corrector); }
    // Parameters whose values must be read again when this one changes.
    void AddDependentParameter(CPrimitiveParameter& parameter) { ChangeRelations().dependents.push_back(&parameter); }
    const std::vector<CPrimitiveParameter*>& GetDependentParameters() const { return GetRelations().dependents; }
    void AddParameterObserver(IParameterObserver& observer) { ChangeRelations().observers.push_back(&observer); }

    // After an edit: runs updaters and correctors, converts values, marks dependents invalid, tells observers. True
    // when something may have changed.
    bool EvaluateRelations(const CUnitChange& units);

    // Device methods, by id, that run around editing, reading and writing; 0: none.
    std::uint32_t GetPreEditAction() const { return GetRelations().preEdit; }
    // The last of them.
    std::uint32_t GetPostEditAction() const;
    const std::vector<std::uint32_t>& GetPostEditActions() const { return GetRelations().postEdit; }
    std::uint32_t GetPreReadAction() const { return GetRelations().preRead; }
    std::uint32_t GetPostReadAction() const { return GetRelations().postRead; }
    std::uint32_t GetPreWriteAction() const { return GetRelations().preWrite; }
    std::uint32_t GetPostWriteAction() const { return GetRelations().postWrite; }
    void SetPreEditAction(std::uint32_t method);
    void AddPostEditAction(std::uint32_t method);
    void SetPreReadAction(std::uint32_t method) { ChangeRelations().preRead = method; }
    void SetPostReadAction(std::uint32_t method) { ChangeRelations().postRead = method; }
    void SetPreWriteAction(std::uint32_t method) { ChangeRelations().preWrite = method; }
    void SetPostWriteAction(std::uint32_t method) { ChangeRelations().postWrite = method; }

protected:
    // Why the user must enter the value anew; empty when he need not.
    std::string GetEntryProblem() const;

    CPrimitiveParameter(CVirtualMemory& store, const ParameterDescription& description);

    // The description's check; there is no other message yet.
    bool PassesCheck(std::string& message) const;

    // A key that begins with "_" continues the parameter's name.
    std::string CompleteKey(std::string_view key) const;

private:
    struct Relations
    {
        std::vector<Updater> updaters;
        std::vector<Corrector> correctors;
        std::vector<CPrimitiveParameter*> dependents;
        std::vector<IParameterObserver*> observers;
        DifferenceTest isDifference = nullptr;
        std::uint32_t preEdit = 0;
        std::uint32_t preRead = 0;
        std::uint32_t postRead = 0;
        std::uint32_t preWrite = 0;
        std::uint32_t postWrite = 0;
        std::vector<std::uint32_t> postEdit;
    };

    const Relations& GetRelations() const;
    Relations& ChangeRelations();

    std::atomic<const ParameterDescription*> m_description;
    CValueWrapper m_value;
    std::atomic<CPrimitiveParameter*> m_unitParameter = nullptr; // can follow another value
    std::unique_ptr<Relations> m_relations;                      // few parameters have any
    std::uint32_t m_arrival = 0;
    bool m_valueValid = true;
};
