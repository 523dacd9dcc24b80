#pragma once

#include "Frame/DtmSite.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Fdt/Controls.h"

#include <string>
#include <string_view>

// One device of the frame's project with its DTM, which is created, used and released as any engineering tool does it.
// Failures are thrown.
class CDevice
{
public:
    enum class Transfer
    {
        Done,
        Failed,
        Stopped
    };

    // A new device of this type, such as "KV90".
    CDevice(CConsole& console, std::string systemTag, std::string_view deviceType);
    // A device with a stored data set, which names its type. Throws std::invalid_argument when it is no complete one.
    CDevice(CConsole& console, std::string systemTag, const CDtmSite::Data& stored);
    ~CDevice();
    CDevice(const CDevice&) = delete;
    CDevice& operator=(const CDevice&) = delete;

    void SetCommunication(const Com::Ptr<Fdt::IFdtCommunication>& channel);
    // These end early when the user wants to stop.
    Transfer Upload() { return Run(&Fdt::IDtmOnlineParameter::UploadRequest, "upload"); }
    Transfer Download() { return Run(&Fdt::IDtmOnlineParameter::DownloadRequest, "download"); }

    // FDT documents.
    std::string GetParameters() const;
    bool SetParameters(const std::string& document) const;
    std::string GetDocumentation(const std::string& functionCall) const;
    std::string GetDeviceType() const;
    // What the plant calls the device, and its type: "TT-100 – KV90".
    std::string GetName() const;

    // The call of the function that the DTM offers for this purpose. Throws when it does not do so now.
    std::string FindFunction(Fdt::ApplicationId application) const;

    // A text of the DTM, in its language.
    std::string GetText(const std::string& key) const;
    // The data set as the DTM has published it.
    const CDtmSite::Data& Save() const;
    CDtmSite& GetSite() { return *m_site; }
    const std::string& GetSystemTag() const { return m_systemTag; }
    // Another interface of the DTM object.
    template <class Interface>
    Com::Ptr<Interface> As() const
    {
        return m_dtm.As<Interface>();
    }

private:
    using Request = Com::HRESULT (Fdt::IDtmOnlineParameter::*)(Com::BSTR, Com::BSTR, Com::VARIANT_BOOL*);

    CDevice(CConsole& console, std::string systemTag);
    void Open();
    Transfer Run(Request request, std::string_view name);

    const std::string m_systemTag;
    Com::Ptr<CDtmSite> m_site;
    Com::Ptr<Fdt::IDtm> m_dtm;
    bool m_hasCommunication = false;
    int m_requests = 0;
};

// Loads the DTM and its controls; once, before the first device.
void RegisterServers();
