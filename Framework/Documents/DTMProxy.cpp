#include "Framework/Documents/DTMProxy.h"

#include "Infrastructure/BaseException.h"
#include "Platform/Fdt/Dtm.h"

CDTMProxy::~CDTMProxy()
{
    if (!m_dtm)
        return;
    m_dtm.Reset();
    try
    {
        m_frame.ReleaseDTMForSystemTag(m_systemTag);
    }
    catch (...)
    {
        LogCurrentException();
    }
}

const Com::Ptr<Com::IUnknown>& CDTMProxy::LoadDTM()
{
    if (!m_dtm)
        m_dtm = m_frame.GetDTMForSystemTag(m_systemTag);
    if (!m_dtm)
        throw CBaseException(ErrorCode::DtmNotInTopology);
    return m_dtm;
}

std::string CDTMProxy::GetParameters()
{
    const auto parameter = LoadDTM().As<Fdt::IDtmParameter>();
    if (!parameter)
        throw CBaseException(ErrorCode::InterfaceNotSupported, "IDtmParameter");
    Com::Bstr document;
    Com::Check(parameter->GetParameters(Com::Bstr("FDT").Get(), document.Receive()));
    return document.Text();
}
