#pragma once

#include "DeviceModel/Parameters/ParameterBase.h"
#include "DeviceModel/Parameters/ParameterDescription.h"

#include <set>

// Names other parameters of its store, each under a selector. Has no value of its own.
class CParameterGroup : public CParameterBase
{
public:
    std::span<const GroupMember> GetMembers() const { return m_members; }
    // Never null; throws "COLLECTION_PARAMETER_NOT_FOUND" when nothing is found under the selector.
    CParameterBase& Select(std::int32_t selector, std::set<std::uint32_t>* deciding = nullptr) const;

protected:
    // Throws "COLLECTION_DUPLICATE_PARAMETER" when two members have one selector.
    CParameterGroup(CVirtualMemory& store, Kind kind, const GroupDescription& description);

private:
    std::span<const GroupMember> m_members;
};

// Members selected by a member id.
class CStandardCollectionParameter : public CParameterGroup
{
public:
    CStandardCollectionParameter(CVirtualMemory& store, const GroupDescription& description)
        : CParameterGroup(store, Kind::Collection, description)
    {
    }
};

// Elements selected by an index, usually the value of an index parameter.
class CHARTIndexArray : public CParameterGroup
{
public:
    CHARTIndexArray(CVirtualMemory& store, const GroupDescription& description)
        : CParameterGroup(store, Kind::IndexArray, description)
    {
    }
};

// Follows the steps through collections and index arrays; a parameter with a value ends the way, whatever steps are
// left. Null when the store has no parameter with the start id; throws as CParameterGroup::Select does.
// The parameters whose values decided the way are added to the last argument.
CParameterBase* ResolveParameterReference(const CVirtualMemory& store, std::uint32_t startId,
                                          std::span<const CReferenceStep> path,
                                          std::set<std::uint32_t>* deciding = nullptr);
