#include "Framework/Documents/DtmDeviceList.h"

#include "Infrastructure/Xml/XmlLoader.h"

CDtmDeviceList::CDtmDeviceList(std::string_view xml)
    : m_document(GetXMLLoader().LoadFromString(xml, XmlCheck::Schema)),
      m_devices(m_document.SelectAll("/FDT/DeviceList/Device"))
{
}
