#pragma once

#include "Framework/Context/IFdtInterfaceAccess.h"
#include "Infrastructure/Threading/GlobalPointer.h"
#include "Platform/Fdt/Communication.h"
#include "Platform/Fdt/Frame.h"

#include <mutex>
#include <string>

// Holds what the frame has handed to the DTM, for the use of all its threads.
class CFrameAccess final : public IFdtInterfaceAccess
{
public:
    // These come from the frame's thread. Empty: the frame takes its interface back.
    void SetContainer(const Com::Ptr<Fdt::IFdtContainer>& container);
    void SetCommunication(const Com::Ptr<Fdt::IFdtCommunication>& communication);

    // Any interface that the frame offers beside the container.
    template <class Interface>
    Com::Ptr<Interface> Get() const
    {
        return m_container.Get().template As<Interface>();
    }
    // The folder of the frame's FDT schemas; empty when it has none.
    std::string GetXMLSchemaPath() const;

    Com::Ptr<Fdt::IFdtCommunication> GetFdtCommunication() override;
    Com::Ptr<Fdt::IFdtContainer> GetContainerInterface() override;
    Com::Ptr<Fdt::IDtmEvents> GetDtmEvents() override;
    Com::Ptr<Fdt::IDtmEvents2> GetDtmEvents2() override;
    Com::Ptr<Fdt::IScanResponse> GetScanResponseInterface() override;
    Com::Ptr<Fdt::IDtmAuditTrailEvents> GetAuditTrailEvents() override;

private:
    CGlobalPointer<Fdt::IFdtContainer> m_container;
    CGlobalPointer<Fdt::IFdtCommunication> m_communication;
    mutable std::mutex m_lock;
    std::string m_schemaPath;
};
