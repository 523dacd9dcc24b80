#pragma once

#include "Framework/Context/IContainerServices.h"

namespace Fdt
{
struct IDtmParameter;
}
class CBusInformation;
class CDTMParameterDocument;

// Another DTM of the project, borrowed from the frame when it is first needed and given back at the end.
class CDTMProxy
{
public:
    CDTMProxy(IContainerServices& frame, std::string systemTag) : m_frame(frame), m_systemTag(std::move(systemTag)) {}
    ~CDTMProxy();
    CDTMProxy(const CDTMProxy&) = delete;
    CDTMProxy& operator=(const CDTMProxy&) = delete;

    // Raises ErrorCode::DtmNotInTopology when the frame doesn't know it.
    const Com::Ptr<Com::IUnknown>& LoadDTM();
    // The DTM's parameter document.
    std::string GetParameters();
    // Raises ErrorCode::ParameterDocumentRejected when the DTM doesn't take it.
    void SetParameterDocument(const CDTMParameterDocument& document);
    // Gives the DTM a new address, and reads it back to see that it was taken.
    void SetBusInformation(const CBusInformation& busInformation);

private:
    Com::Ptr<Fdt::IDtmParameter> GetParameterInterface();

    IContainerServices& m_frame;
    const std::string m_systemTag;
    Com::Ptr<Com::IUnknown> m_dtm;
};
