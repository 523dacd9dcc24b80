#include "Framework/Documents/DTMProxy.h"

#include "Framework/Documents/DTMParameterDocument.h"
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
    Com::Bstr document;
    Com::Check(GetParameterInterface()->GetParameters(Com::Bstr("FDT").Get(), document.Receive()));
    return document.Text();
}

void CDTMProxy::SetParameterDocument(const CDTMParameterDocument& document)
{
    Com::VARIANT_BOOL isAccepted = Com::VARIANT_FALSE;
    const Com::HRESULT result =
        GetParameterInterface()->SetParameters(Com::Bstr("FDT").Get(), Com::Bstr(document.GetXML()).Get(), &isAccepted);
    if (Com::Failed(result) || isAccepted == Com::VARIANT_FALSE)
        throw CBaseException(ErrorCode::ParameterDocumentRejected);
}

void CDTMProxy::SetBusInformation(const CBusInformation& busInformation)
{
    CDTMParameterDocument document(GetParameters());
    document.SetBusInformation(busInformation);
    SetParameterDocument(document);

    const std::unique_ptr<CBusInformation> accepted = busInformation.Clone();
    accepted->Parse(GetParameters());
    if (!accepted->IsEqual(busInformation))
        throw CBaseException(ErrorCode::ParameterDocumentRejected);
}

Com::Ptr<Fdt::IDtmParameter> CDTMProxy::GetParameterInterface()
{
    auto parameter = LoadDTM().As<Fdt::IDtmParameter>();
    if (!parameter)
        throw CBaseException(ErrorCode::InterfaceNotSupported, "IDtmParameter");
    return parameter;
}
