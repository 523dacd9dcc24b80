#include "Framework/Documents/FdtVersionExtender.h"

#include <array>

namespace
{
struct Call
{
    std::string_view name;
    // For each state, in the order of FdtState, whether an FDT 1.2.1 frame takes the call.
    std::string_view states;
};

// In the order of FrameCall.
constexpr std::array<Call, 30> calls{{
    {"IFdtContainer::GetXMLSchemaPath", "001111111010"},
    {"IFdtContainer::LockDataSet", "000011111010"},
    {"IFdtContainer::SaveRequest", "000011111010"},
    {"IFdtContainer::UnlockDataSet", "000011111010"},
    {"IDtmEvents::OnApplicationClosed", "000011111010"},
    {"IDtmEvents::OnDownloadFinished", "000000010000"},
    {"IDtmEvents::OnErrorMessage", "001111111010"},
    {"IDtmEvents::OnFunctionChanged", "000011111010"},
    {"IDtmEvents::OnChannelFunctionChanged", "000011111010"},
    {"IDtmEvents::OnInvokedFunctionFinished", "000011111010"},
    {"IDtmEvents::OnNavigation", "000001111010"},
    {"IDtmEvents::OnOnlineStateChanged", "000000111010"},
    {"IDtmEvents::OnParameterChanged", "000011111010"},
    {"IDtmEvents::OnPreparedToRelease", "000000000001"},
    {"IDtmEvents::OnPreparedToReleaseCommunication", "000000111010"},
    {"IDtmEvents::OnPrint", "000011111010"},
    {"IDtmEvents::OnProgress", "000001111010"},
    {"IDtmEvents::OnScanResponse", "000000010000"},
    {"IDtmEvents::OnUploadFinished", "000000010000"},
    {"IDtmAuditTrailEvents", "000001111010"},
    {"IFdtActiveX", "000011111010"},
    {"IFdtActiveX2", "000011111010"},
    {"IFdtBulkData", "001011111010"},
    {"IFdtDialog", "000011111010"},
    {"IFdtTopology", "000001111010"},
    {"IDtmSingleDeviceDataAccessEvents::OnItemListResponse", "000001111010"},
    {"IDtmSingleDeviceDataAccessEvents::OnDeviceItemListChanged", "000001111010"},
    {"IDtmSingleDeviceDataAccessEvents::OnReadResponse", "000000011010"},
    {"IDtmSingleDeviceDataAccessEvents::OnWriteResponse", "000000011010"},
    {"IDtmSingleInstanceDataAccessEvents", "000001111010"},
}};

class CFdtVersionExtender_1_2 final : public CFdtVersionExtender
{
public:
    Fdt::FdtVersion GetFdtVersion() const override { return Fdt::FdtVersion::Fdt12; }
    const CXMLTagFilter& GetTagFilter() const override { return m_filter; }
    bool IsCallAllowed(FrameCall, FdtState) const override { return true; }

private:
    CXMLTagFilter_1_2 m_filter;
};

class CFdtVersionExtender_1_2_1 final : public CFdtVersionExtender
{
public:
    Fdt::FdtVersion GetFdtVersion() const override { return Fdt::FdtVersion::Fdt121; }
    const CXMLTagFilter& GetTagFilter() const override { return m_filter; }
    bool IsCallAllowed(FrameCall call, FdtState state) const override
    {
        return calls.at(static_cast<std::size_t>(call)).states.at(static_cast<std::size_t>(state)) == '1';
    }

private:
    CXMLTagFilter m_filter;
};
}

std::string_view CFdtVersionExtender::GetConditionName(FrameCall call)
{
    const auto index = static_cast<std::size_t>(call);
    return index < calls.size() ? calls[index].name : "? Unknown Condition ?";
}

const CFdtVersionExtender& GetFdtVersionExtender(Fdt::FdtVersion version)
{
    static const CFdtVersionExtender_1_2 fdt12;
    static const CFdtVersionExtender_1_2_1 fdt121;
    if (version == Fdt::FdtVersion::Fdt121)
        return fdt121;
    return fdt12;
}
