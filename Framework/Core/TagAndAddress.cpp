/*
 * Carries a change of the tag or the bus address to all places that need it: the DTM's own record,
 * the data set, the open windows and the parameters of the next connection. SetTag and SetAddress
 * take a change from a caller, TakeTagOfDataSet one from the data set, and FollowDevice one from
 * the online store, be it through the observer or after a write. They share CallDtm and
 * TakeAddress for the common steps. A change ends with UpdateConnectionParameters, because the
 * connection has its own copy of both values.
 */
#include "Framework/Core/TagAndAddress.h"

#include "DeviceModel/Parameters/StandardHartParameters.h"
#include "Framework/Core/DTMCoreImpl.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "Infrastructure/Conversions.h"
#include "Platform/Text/Text.h"

#include <algorithm>

namespace
{
// Writes one value into the stored data, and leaves all other edits as they are.
void SetStoredValue(CVirtualMemory& store, std::uint32_t id, const std::string& text)
{
    const auto lock = LockValues(store);
    CPrimitiveParameter& parameter = store.GetPrimitiveParameter(id);
    std::string message;
    // Both conditions are needed: an equal text that is still an open edit has to be committed all
    // the same. Otherwise nothing changes, and nobody is notified.
    if (parameter.GetEngineeringValue() == text && parameter.GetValueWrapper().IsUnmodified())
        return;
    if (!parameter.SetFromEngineeringValue(text, message))
        throw CBaseException(message, text);
    // Commits this one parameter, so that it counts as stored while open edits of others stay
    // open.
    parameter.GetValueWrapper().CommitValue();
    store.Notify(Fdt::Notification::ValueSet, id);
}
}

// A tag must fit into the device: eight characters of six bits, where small letters become capitals.
void CTagAndAddress::CheckTag(const std::string& tag)
{
    constexpr std::size_t longestTag = 8;
    const auto isAllowed = [](unsigned char character) {
        // From the space to the underscore there are 64 characters, just what six bits hold. The
        // sign 0x60 between '_' and 'a' is refused, as is everything above 'z', such as the bytes
        // of an umlaut. An empty tag passes.
        return (character >= ' ' && character <= '_') || (character >= 'a' && character <= 'z');
    };
    if (Text::Length(tag) > longestTag)
        throw CBaseException("The length of tag should not exceed 8 characters.");
    if (!std::ranges::all_of(tag, isAllowed))
        throw CBaseException("The tag should only contain Packed ASCII characters.");
}

std::uint8_t CTagAndAddress::ReadAddress(const CDTMParameterDocument& document) const
{
    constexpr std::uint8_t highestAddress = 63;
    try
    {
        CSlaveAddressInfo information;
        document.AssignTo(information);
        const std::uint8_t address = information.IsEmpty() ? GetAddress() : information.GetSlaveAddress();
        // An address of 64 or more leaves the try block without a result and meets the same
        // exception as one that can't be read. That exception is thrown outside, so the handler
        // here does not swallow it.
        if (address <= highestAddress)
            return address;
    }
    catch (const CBaseException&)
    {
        // It is no number at all.
    }
    throw CBaseException("The bus address should be from 0 to 63.", document.GetXML());
}

std::string CTagAndAddress::GetTagOfDataSet() const
{
    const CVirtualMemory& dataSet = m_dtm.GetStore(CParameters::offline);
    const auto lock = LockValues(dataSet);
    return dataSet.GetPrimitiveParameter(StandardParameter::tag).GetEngineeringValue();
}

// A difference in case alone keeps the DTM's spelling: with "PUMP1" in the data set, a DTM called
// "Pump1" stays "Pump1".
void CTagAndAddress::TakeTagOfDataSet()
{
    // The device knows no small letters.
    if (const std::string tag = GetTagOfDataSet(); !Text::EqualsIgnoringCase(tag, m_tag.GetValue()))
        CallDtm(tag);
    UpdateConnectionParameters();
}

void CTagAndAddress::CallDtm(const std::string& tag)
{
    // Set before the windows are told, so that one that asks back gets the new name. The data set
    // and the connection are left to the caller.
    m_tag.SetValue(tag);
    const Xml::Document news = Xml::Document::Create();
    news.AppendElement("DTMInfo").SetAttribute("tag", tag);
    m_dtm.GetUIManager().NotifyAll(Fdt::Notification::DtmInformation, news.ToXml());
}

void CTagAndAddress::SetTag(const std::string& tag)
{
    // The data set gets capitals, the DTM keeps the spelling it was given. This step comes first
    // because it can throw, and then the old name remains everywhere.
    SetStoredValue(m_dtm.GetStore(CParameters::offline), StandardParameter::tag, Text::ToUpper(tag));
    CallDtm(tag);
    UpdateConnectionParameters();
}

void CTagAndAddress::SetAddress(std::uint8_t address)
{
    // The online store is set only here. FollowDevice calls TakeAddress directly, as its value
    // comes from there.
    SetStoredValue(m_dtm.GetStore(CParameters::online), StandardParameter::polling_address, std::to_string(address));
    TakeAddress(address);
}

void CTagAndAddress::TakeAddress(std::uint8_t address)
{
    SetStoredValue(m_dtm.GetStore(CParameters::offline), StandardParameter::polling_address, std::to_string(address));
    m_address.Set(address);
    UpdateConnectionParameters();
}

void CTagAndAddress::UpdateConnectionParameters()
{
    // Both values are passed each time, even if only one has changed, since the whole set is
    // replaced.
    m_dtm.GetCommunication().GetAccess().SetConnectionParameters(
        {.tag = m_tag.GetValue(), .shortAddress = m_address.Get(), .systemTag = {}, .version = {}});
}

void CTagAndAddress::FollowDevice(std::uint32_t parameterId)
{
    if (parameterId != StandardParameter::tag && parameterId != StandardParameter::polling_address)
        return;
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto lock = LockValues(online);
    // Asks for the value of the device, because the parameter itself may already show an entry
    // that has not been sent.
    const std::string value = online.GetEntries().GetValueOfDevice(parameterId);
    if (parameterId == StandardParameter::tag)
    {
        // An unchanged value ends here, so the frame is not asked to save for nothing.
        if (Text::EqualsIgnoringCase(value, m_tag.GetValue()))
            return;
        CallDtm(value);
        UpdateConnectionParameters();
    }
    else
    {
        const std::uint8_t address = CConversions::to_unsigned_char(value);
        if (address == m_address.Get())
            return;
        // Locks the data set while the online values are still locked. Code that needs both should
        // keep this order.
        TakeAddress(address);
    }
    // The frame can read it from now on, whenever it saves. Not under the lock of the values.
    m_dtm.Post([this] { m_dtm.GetNotification().SignalParameterChanged(); });
    m_dtm.PublishLater();
}

void CTagAndAddress::Observe(CVirtualMemory& online)
{
    // From now on each value set for these two ids reaches FollowDevice through
    // OnParameterValueSet. The store keeps a reference to this object, which must therefore live
    // as long as it is called.
    for (const std::uint32_t id : {StandardParameter::polling_address, StandardParameter::tag})
        online.GetPrimitiveParameter(id).AddParameterObserver(*this);
}

void CTagAndAddress::AddTo(CPersistenceManager& persistence)
{
    // The connection parameters are not saved, as UpdateConnectionParameters can build them again
    // from these two.
    persistence.AddPersistentObject(m_tag);
    persistence.AddPersistentObject(m_address);
}
