#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

class CVirtualMemory;

// Whatever a store keeps under an id.
class CParameterBase
{
public:
    enum class Kind : std::uint8_t
    {
        Primitive = 1,  // CPrimitiveParameter
        Collection = 4, // CStandardCollectionParameter
        IndexArray = 5, // CHARTIndexArray
        Image = 6,      // CImageParameter
    };

    virtual ~CParameterBase() = default;
    CParameterBase(const CParameterBase&) = delete;
    CParameterBase& operator=(const CParameterBase&) = delete;

    Kind GetKind() const { return m_kind; }
    std::uint32_t GetId() const { return m_id; }
    std::string_view GetName() const { return m_name; }
    CVirtualMemory& GetStore() const { return m_store; }

    // Keys of the language file, empty when there is none.
    virtual std::string GetLabel() const { return {}; }
    virtual std::string GetHelp() const { return {}; }
    // False when the value lives only in the DTM.
    virtual bool IsTransmittable() const { return true; }

    // When the value last came through the store.
    std::chrono::sys_seconds GetTimestamp() const { return m_timestamp; }
    void RenewTimestamp() { m_timestamp = Now(); }

    // While on, changes of attributes are announced to the user interfaces.
    void SetNotifyChanges(bool notify) { m_notifyChanges = notify; }

protected:
    // The name outlives the parameter.
    CParameterBase(CVirtualMemory& store, Kind kind, std::uint32_t id, std::string_view name)
        : m_store(store), m_name(name), m_id(id), m_kind(kind)
    {
    }

    void NotifyAttributeChanged() const;

private:
    static std::chrono::sys_seconds Now();

    CVirtualMemory& m_store;
    std::string_view m_name;
    std::chrono::sys_seconds m_timestamp = Now();
    std::uint32_t m_id;
    Kind m_kind;
    bool m_notifyChanges = false;
};
