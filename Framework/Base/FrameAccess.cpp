/*
 * Keeps the frame's container and communication interfaces in global pointers and hands them out
 * on request. The event and scan interfaces aren't stored: each request asks the container that is
 * set at that moment.
 */
#include "Framework/Base/FrameAccess.h"

#include "Platform/Com/Bstr.h"

void CFrameAccess::SetContainer(const Com::Ptr<Fdt::IFdtContainer>& container)
{
    m_container.Set(container);
    if (!container)
        return;
    Com::Bstr path;
    // The path is fetched once and kept as text, so later readers need no call to the frame. The
    // lock is taken only afterwards and isn't held while the frame's code runs.
    container->GetXMLSchemaPath(path.Receive());
    const std::scoped_lock lock(m_lock);
    m_schemaPath = path.Text();
}

void CFrameAccess::SetCommunication(const Com::Ptr<Fdt::IFdtCommunication>& communication)
{
    m_communication.Set(communication);
}

std::string CFrameAccess::GetXMLSchemaPath() const
{
    const std::scoped_lock lock(m_lock);
    return m_schemaPath;
}

Com::Ptr<Fdt::IFdtCommunication> CFrameAccess::GetFdtCommunication()
{
    return m_communication.Get();
}

Com::Ptr<Fdt::IFdtContainer> CFrameAccess::GetContainerInterface()
{
    return m_container.Get();
}

Com::Ptr<Fdt::IDtmEvents> CFrameAccess::GetDtmEvents()
{
    return Get<Fdt::IDtmEvents>();
}

Com::Ptr<Fdt::IDtmEvents2> CFrameAccess::GetDtmEvents2()
{
    return Get<Fdt::IDtmEvents2>();
}

Com::Ptr<Fdt::IScanResponse> CFrameAccess::GetScanResponseInterface()
{
    return Get<Fdt::IScanResponse>();
}

Com::Ptr<Fdt::IDtmAuditTrailEvents> CFrameAccess::GetAuditTrailEvents()
{
    return Get<Fdt::IDtmAuditTrailEvents>();
}
