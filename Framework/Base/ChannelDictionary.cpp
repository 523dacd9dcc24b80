/*
 * Keeps channels in the order in which they were added and hands them out by id or by position.
 * Each entry holds a counted reference until the list is cleared or destroyed. Adding searches the
 * same list first, so an id occurs only once.
 */
#include "Framework/Base/ChannelDictionary.h"

#include <algorithm>

using Com::HRESULT;

Com::Ptr<Fdt::IFdtChannel> CChannelDictionary::Find(std::string_view id) const
{
    const auto found = std::ranges::find(m_channels, id, [](const auto& entry) { return entry.first; });
    return found == m_channels.end() ? nullptr : found->second;
}

HRESULT CChannelDictionary::GetItem(Com::VARIANT index, Fdt::IFdtChannel** channel)
{
    if (!channel)
        return Com::E_POINTER;
    *channel = nullptr;
    // Detach passes a reference on to the caller, who has to release it.
    if (index.vt == Com::VT_BSTR)
        *channel = Find(Com::ToText(index.bstrVal)).Detach();
    else
    {
        Com::Variant number;
        if (const HRESULT result = Com::VariantChangeType(*number.Receive(), index, Com::VT_I4); Com::Failed(result))
            return result;
        const std::int32_t position = number.Get().lVal;
        // Positions count from 1: position 1 is m_channels[0], while 0, negative numbers and those
        // beyond the size leave null and end as E_INVALIDARG.
        if (position >= 1 && static_cast<std::size_t>(position) <= m_channels.size())
            *channel = Com::Ptr<Fdt::IFdtChannel>(m_channels[static_cast<std::size_t>(position) - 1].second).Detach();
    }
    return *channel ? Com::S_OK : Com::E_INVALIDARG;
}

HRESULT CChannelDictionary::GetCount(std::int32_t* count)
{
    if (!count)
        return Com::E_POINTER;
    *count = static_cast<std::int32_t>(m_channels.size());
    return Com::S_OK;
}

HRESULT CChannelDictionary::Add(Com::BSTR id, Com::IUnknown* channel)
{
    // Becomes null when the object has no channel interface, which is refused below like a
    // duplicate id.
    const auto added = Com::Ptr<Com::IUnknown>(channel).As<Fdt::IFdtChannel>();
    const std::string key = Com::ToText(id);
    if (!added || Find(key))
        return Com::E_INVALIDARG;
    m_channels.emplace_back(key, added);
    return Com::S_OK;
}

HRESULT CChannelDictionary::Reset()
{
    m_channels.clear();
    return Com::S_OK;
}
