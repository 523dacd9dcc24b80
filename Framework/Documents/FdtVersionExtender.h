#pragma once

#include "Framework/Context/FdtState.h"
#include "Framework/Documents/XmlTagFilter.h"
#include "Infrastructure/FdtEnumerations.h"

#include <string_view>

// What differs between the FDT versions in what the DTM sends: constant, one object for each version.
class CFdtVersionExtender
{
public:
    virtual ~CFdtVersionExtender() = default;

    virtual Fdt::FdtVersion GetFdtVersion() const = 0;
    virtual const CXMLTagFilter& GetTagFilter() const = 0;
    // Whether the frame takes the call while the DTM is in this state.
    virtual bool IsCallAllowed(FrameCall call, FdtState state) const = 0;

    bool IsFdt121() const { return GetFdtVersion() == Fdt::FdtVersion::Fdt121; }
    // "IFdtContainer::LockDataSet"
    static std::string_view GetConditionName(FrameCall call);
};

const CFdtVersionExtender& GetFdtVersionExtender(Fdt::FdtVersion version);
