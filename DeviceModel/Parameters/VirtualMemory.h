#pragma once

#include "DeviceModel/Parameters/BinaryBuffer.h"
#include "DeviceModel/Parameters/Entries.h"
#include "DeviceModel/Parameters/ParameterBase.h"
#include "DeviceModel/Parameters/ValueUnit.h"
#include "Platform/Fdt/ControlProtocol.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class CCommonServices;
class CParameters;
class CPrimitiveParameter;
class CUnitChange;
class IParameterNotificationSink;

// A set of parameters and their values. Edits collect in a working copy of the values, from BeginEdit on, until they
// are applied or cancelled. The store takes no lock of its own: callers hold the data set's (GetDataSetLock).
class CVirtualMemory
{
public:
    enum class Mirrors : std::uint8_t
    {
        Device,  // the online store
        DataSet, // everything else
    };

    CVirtualMemory(const CCommonServices& services, std::string name, Mirrors mirrors);
    virtual ~CVirtualMemory();
    CVirtualMemory(const CVirtualMemory&) = delete;
    CVirtualMemory& operator=(const CVirtualMemory&) = delete;

    const std::string& GetName() const { return m_name; }
    bool IsOnline() const { return m_mirrors == Mirrors::Device; }

    // An id that is taken already is logged, and the new parameter answers to it from then on.
    virtual void AddParameter(std::unique_ptr<CParameterBase> parameter);
    bool HasParameter(std::uint32_t id) const { return FindParameter(id) != nullptr; }
    // Null when there is none.
    CParameterBase* FindParameter(std::uint32_t id) const;
    // As FindParameter, and logs a missing parameter.
    CParameterBase* GetParameter(std::uint32_t id) const;
    // These two log and throw when there is none of this kind.
    CPrimitiveParameter& GetPrimitiveParameter(std::uint32_t id) const;
    CPrimitiveParameter& GetNumericParameter(std::uint32_t id) const;

    // Ids in the order of addition, the other lists in ascending order.
    const std::vector<std::uint32_t>& GetAllParameterIds() const { return m_ids; }
    std::vector<std::uint32_t> GetModifiedParameterIds() const;
    std::vector<std::uint32_t> GetDifferingParameterIds(const CVirtualMemory& other) const;
    std::vector<std::uint32_t> GetParametersWithUpdaters() const;
    std::vector<std::uint32_t> GetReadableParameterIds() const;

    // A raw value from the device, with its time, announced to the user interfaces.
    void SetParameterValue(std::uint32_t id, std::span<const std::uint8_t> bytes);
    // How many such values have come. From any thread, without the lock.
    std::uint32_t GetArrivalCount() const { return m_arrivals; }
    // After an edit: evaluates the parameter's relations and announces what they changed.
    void NotifyValueChanged(std::uint32_t id, const CUnitChange& units);
    void RunAllUpdaters();

    // Values lie in the order in which their parameters were created, so stores made from one table have one layout.
    const CBinaryBuffer& GetStoredBuffer() const { return m_stored; }
    // For documents: as GetStoredBuffer, with zeros in place of passwords.
    CBinaryBuffer GetValuesToStore() const;
    // The working copy while there is one, else the stored values.
    const CBinaryBuffer& GetWorkingBuffer() const { return m_working ? *m_working : m_stored; }

    // Opens an edit session, or begins it anew without its edits. It stays open after an apply or a cancel.
    void BeginEdit();
    // False when no session is open.
    bool CancelEdit();
    // True when there were edits; they mark the data set as modified.
    bool ApplyEdit();
    bool IsModified() const { return m_working && *m_working != m_stored; }
    // Replaces all working values at once; runs nothing. Values of another layout are refused.
    void SetValues(const CBinaryBuffer& values);
    // Marks what lives in the device as not valid, until it is read.
    void InvalidateDeviceValues();
    // Marks floating-point values that are no finite numbers as not valid: only the device itself may have them.
    void InvalidateNonNumbers();
    // Why the last entry for a parameter was refused: known until a good value comes or the session's edits end. An
    // empty message forgets the refusal.
    void SetRefusal(std::uint32_t id, const std::string& message);
    std::string GetRefusal(std::uint32_t id) const;

    // What a value was before it followed another parameter, and in which unit.
    struct Origin
    {
        double number;
        ValueUnit unit;
    };
    // Sets a value that follows another parameter. It goes on from its origin, so that the way back leads to the same
    // number. A value that was set for its own sake is its origin itself, in the given unit.
    void Follow(CPrimitiveParameter& parameter, double value, const Origin& origin);
    Origin GetOrigin(const CPrimitiveParameter& parameter, const ValueUnit& unit = {}) const;
    // True when it had a number, which no number in its present unit equals.
    bool HasLostMeaning(const CPrimitiveParameter& parameter) const;
    // The settings that have lost it: the user must enter them anew.
    std::vector<std::uint32_t> GetSettingsToEnter() const;

    // On their way to the device.
    CEntries& GetEntries() { return m_entries; }
    const CEntries& GetEntries() const { return m_entries; }

    struct FollowedValue
    {
        double value;
        Origin origin;
    };

    // All that edits and the device change, to be put back when an operation fails half-way.
    struct Contents
    {
        CBinaryBuffer stored;
        std::optional<CBinaryBuffer> working;
        std::unordered_map<std::uint32_t, std::string> refusals;
        std::unordered_map<std::uint32_t, FollowedValue> followed;
        bool dataSetModified;
        std::vector<std::uint32_t> invalidIds;
    };
    Contents GetContents() const;
    void PutBack(Contents contents);

    bool IsDataSetModified() const { return m_dataSetModified; }
    void ClearDataSetModified() { m_dataSetModified = false; }

    // Makes the store a data set of the device model: the id is the context of every observer, the device model's one
    // lock guards the values. False when the id is taken.
    bool JoinDataSets(CParameters& stores, std::int32_t id);
    std::int32_t GetObserverContext() const { return m_dataSet; }
    // Null for a store outside every data set.
    std::recursive_mutex* GetDataSetLock() const { return m_dataSetLock; }

    void SetNotificationSink(IParameterNotificationSink* sink) { m_sink = sink; }
    // A user interface, by its function id, that hears of this store.
    void AddNotificationTarget(std::string functionId) { m_targets.push_back(std::move(functionId)); }
    const std::vector<std::string>& GetNotificationTargets() const { return m_targets; }
    // Tells whether the user interface is to hear of the parameter; without one it hears of all.
    using NotificationFilter = bool (*)(std::uint32_t id, std::string_view target);
    void SetNotificationFilter(NotificationFilter filter) { m_filter = filter; }
    void Notify(Fdt::Notification event, std::uint32_t id) const;

protected:
    const CCommonServices& GetServices() const { return m_services; }

private:
    friend class CValueWrapper;

    struct Slot
    {
        std::uint32_t id;
        std::unique_ptr<CParameterBase> parameter;
    };

    const FollowedValue* FindFollowed(const CPrimitiveParameter& parameter) const;
    CBinaryBuffer& ChangeWorkingBuffer() { return m_working ? *m_working : m_stored; }
    template <class Condition>
    std::vector<std::uint32_t> GetIdsWhere(Condition condition) const;
    template <class Action>
    void ForEachPrimitive(Action action) const;

    const CCommonServices& m_services;
    std::string m_name;
    Mirrors m_mirrors;
    std::vector<Slot> m_parameters; // by ascending id
    std::vector<std::unique_ptr<CParameterBase>> m_displaced;
    std::vector<std::uint32_t> m_ids;

    CBinaryBuffer m_stored;
    std::optional<CBinaryBuffer> m_working;
    std::unordered_map<std::uint32_t, std::string> m_refusals;
    std::unordered_map<std::uint32_t, FollowedValue> m_followed; // as far as they still have that value
    CEntries m_entries{*this};
    bool m_dataSetModified = false;
    std::atomic<std::uint32_t> m_arrivals = 0;

    std::int32_t m_dataSet = 0;
    std::recursive_mutex* m_dataSetLock = nullptr;
    IParameterNotificationSink* m_sink = nullptr;
    std::vector<std::string> m_targets;
    NotificationFilter m_filter = nullptr;
};

// The values of a store, for as long as the lock is held. A store outside every data set has none.
std::unique_lock<std::recursive_mutex> LockValues(const CVirtualMemory& store);

// The local variables of one run of a device method, found by name.
class CMethodVariableVM : public CVirtualMemory
{
public:
    explicit CMethodVariableVM(const CCommonServices& services);

    // A second variable of one name is refused.
    void AddParameter(std::unique_ptr<CParameterBase> parameter) override;
    // Null, and logged, when there is none.
    CPrimitiveParameter* GetLocalVariable(std::string_view name) const;

private:
    CPrimitiveParameter* FindLocalVariable(std::string_view name) const;
};
