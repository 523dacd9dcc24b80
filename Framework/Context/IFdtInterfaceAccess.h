#pragma once

#include "Platform/Com/Unknown.h"

namespace Fdt
{
struct IDtmAuditTrailEvents;
struct IDtmEvents;
struct IDtmEvents2;
struct IFdtCommunication;
struct IFdtContainer;
struct IScanResponse;
}

// The frame's interfaces, each fetched for the calling thread and to be released there. One that the frame does not
// offer is empty.
class IFdtInterfaceAccess
{
public:
    virtual ~IFdtInterfaceAccess() = default;

    // The parent channel.
    virtual Com::Ptr<Fdt::IFdtCommunication> GetFdtCommunication() = 0;
    virtual Com::Ptr<Fdt::IFdtContainer> GetContainerInterface() = 0;
    virtual Com::Ptr<Fdt::IDtmEvents> GetDtmEvents() = 0;
    virtual Com::Ptr<Fdt::IDtmEvents2> GetDtmEvents2() = 0;
    virtual Com::Ptr<Fdt::IScanResponse> GetScanResponseInterface() = 0;
    virtual Com::Ptr<Fdt::IDtmAuditTrailEvents> GetAuditTrailEvents() = 0;
};
