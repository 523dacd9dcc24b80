#include "Infrastructure/Storage/Repository.h"

#include <stdexcept>

void CRepository::SetItem(const std::string& key, const Com::Variant& value)
{
    m_items.insert_or_assign(key, value);
    m_isModified = true;
}

const Com::Variant& CRepository::GetItem(const std::string& key) const
{
    const auto found = m_items.find(key);
    if (found == m_items.end())
        throw std::runtime_error("CRepository: Item not found");
    return found->second;
}

void CRepository::SaveToStream(const CStreamWrapper& stream) const
{
    stream.WriteDWORD(static_cast<std::uint32_t>(m_items.size()));
    for (const auto& [key, value] : m_items)
    {
        stream.WriteString(key);
        stream.WriteVariant(value);
    }
}

void CRepository::LoadFromStream(const CStreamWrapper& stream)
{
    for (std::uint32_t left = stream.ReadDWORD(); left > 0; --left)
    {
        const std::string key = stream.ReadString();
        SetItem(key, stream.ReadVariant());
    }
    ResetModified();
}
