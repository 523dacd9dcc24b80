/*
 * Turns both parameter stores and the registered further objects into one XML document and back.
 * Reading goes in two phases under the stores' lock: the values of both stores are decoded and
 * checked for size, and after that they are put into the stores. Errors from reading and writing
 * end in Fail, which logs them, signals the host and throws a new exception with a translated
 * text.
 */
#include "DeviceModel/Services/Documents/PersistenceService.h"

#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
// Written as an attribute of the root and compared for equality on reading, so a document with
// another number is refused.
constexpr std::uint32_t version = 1;

CBinaryBuffer ReadValues(const Xml::Node& element, const CVirtualMemory& store)
{
    CBinaryBuffer values;
    values.FromHexString(element.Text());
    const std::uint32_t expected = store.GetStoredBuffer().GetSize();
    // The values are one block of bytes without ids, so the size is what shows that the block fits
    // this store. If the store keeps 4 bytes and the text yields 3, this throws with "3 bytes of
    // values instead of 4".
    if (values.GetSize() != expected)
    {
        throw CBaseException(ErrorCode::InvalidXml, fmt::format("{}: {} bytes of values instead of {}", element.Name(),
                                                                values.GetSize(), expected));
    }
    return values;
}

void TakeValues(CVirtualMemory& store, const CBinaryBuffer& values)
{
    // The updaters need the new values in place, and ApplyEdit follows them so that what they set
    // is applied too. The modified flag is cleared last, so that loading does not itself count as
    // a change.
    store.SetValues(values);
    store.InvalidateNonNumbers();
    store.RunAllUpdaters();
    store.ApplyEdit();
    store.ClearDataSetModified();
}
}

void CPersistenceService::ReadFromXML(const std::string& xml)
{
    // The key of the text for the user. It is changed just before the version error is thrown, so
    // that the one catch clause can tell both cases apart.
    std::string_view failure = "PERSISTENCE_SERVICE_ERROR_LOADING_DATA";
    try
    {
        const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed);
        const std::string found = CXMLUtilities::GetAttributeValue(document, "/DeviceModel", "version");
        if (CConversions::to_unsigned_long(found) != version)
        {
            failure = "PERSISTENCE_SERVICE_ERROR_DATA_VERSION_MISMATCH";
            throw CBaseException(ErrorCode::InvalidXml, "Version " + found);
        }
        Read(document.Root());
    }
    catch (...)
    {
        Fail("Error during loading Device Model data.", failure);
    }
}

void CPersistenceService::Read(const Xml::Node& root)
{
    const std::scoped_lock lock(m_context.stores.GetLock());
    CVirtualMemory& online = m_context.stores.GetVirtualMemory(CParameters::online);
    CVirtualMemory& offline = m_context.stores.GetVirtualMemory(CParameters::offline);
    // Both blocks are decoded before either store is touched. If the offline block has the wrong
    // size, the online store still has its old values.
    const CBinaryBuffer onlineValues = ReadValues(root.Select("OnlineData"), online);
    const CBinaryBuffer offlineValues = ReadValues(root.Select("OfflineData"), offline);
    // An object without an element in the document is not called and keeps its state. An element
    // that lacks the attribute hands it an empty text.
    for (const auto& [name, object] : m_additionalData)
        if (const Xml::Node element = root.Select("AdditionalData/" + name))
            object->ReadFromXML(element.Attribute(name).value_or(""));
    TakeValues(online, onlineValues);
    TakeValues(offline, offlineValues);
}

std::string CPersistenceService::WriteToXML() const
try
{
    const Xml::Document document = Xml::Document::Create();
    const Xml::Node root = document.AppendElement("DeviceModel");
    root.SetAttribute("version", fmt::to_string(version));
    {
        // Both stores are written under one lock, so that their values come from the same moment.
        // It is released before the further objects are asked for their text.
        const std::scoped_lock lock(m_context.stores.GetLock());
        const auto write = [&](std::string_view element, std::int32_t store) {
            root.AppendElement(element).SetText(
                m_context.stores.GetVirtualMemory(store).GetValuesToStore().ToHexString());
        };
        write("OnlineData", CParameters::online);
        write("OfflineData", CParameters::offline);
    }
    root.AppendElement("TestData"); // always empty
    const Xml::Node additionalData = root.AppendElement("AdditionalData");
    // The name serves as both element and attribute, which is how Read looks it up. It therefore
    // has to be a valid XML name.
    for (const auto& [name, object] : m_additionalData)
        additionalData.AppendElement(name).SetAttribute(name, object->WriteToXML());
    return document.ToXmlWithDeclaration();
}
catch (...)
{
    Fail("Error during saving Device Model data.", "PERSISTENCE_SERVICE_ERROR_SAVING_DATA");
}

void CPersistenceService::Fail(std::string_view logMessage, std::string_view textKey) const
{
    // Takes the exception that is being handled, so a call from outside a catch clause would have
    // none to report.
    const CBaseException cause = CBaseException::FromCurrent();
    m_context.GetLogger().Log(logMessage, cause);
    const std::string message = GetLanguageText(textKey);
    m_context.host.SignalError(message);
    throw CBaseException(message, cause.what());
}

bool CPersistenceService::IsModified() const
{
    const std::scoped_lock lock(m_context.stores.GetLock());
    return m_context.stores.GetVirtualMemory(CParameters::offline).IsDataSetModified() ||
           std::ranges::any_of(m_additionalData, [](const auto& entry) { return entry.second->IsModified(); });
}

void CPersistenceService::ResetModified()
{
    const std::scoped_lock lock(m_context.stores.GetLock());
    m_context.stores.GetVirtualMemory(CParameters::offline).ClearDataSetModified();
    for (const auto& [name, object] : m_additionalData)
        object->ResetModified();
}
