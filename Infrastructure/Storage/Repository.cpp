#include "Infrastructure/Storage/Repository.h"

#include <stdexcept>

void CRepository::SetItem(const std::string& key, const Com::Variant& value)
{
    const std::scoped_lock lock(m_lock);
    m_items.insert_or_assign(key, value);
    m_isModified = true;
}

Com::Variant CRepository::GetItem(const std::string& key) const
{
    const std::scoped_lock lock(m_lock);
    const auto found = m_items.find(key);
    if (found == m_items.end())
        throw std::runtime_error("CRepository: Item not found");
    return found->second;
}

void CRepository::SaveToStream(const CStreamWrapper& stream) const
{
    const Items items = GetItems();
    stream.WriteDWORD(static_cast<std::uint32_t>(items.size()));
    for (const auto& [key, value] : items)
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

void CRepository::Replace(const CRepository& other)
{
    Items items = other.GetItems();
    const std::scoped_lock lock(m_lock);
    m_items = std::move(items);
    m_isModified = false;
}

bool CRepository::IsModified() const
{
    const std::scoped_lock lock(m_lock);
    return m_isModified;
}

void CRepository::ResetModified()
{
    const std::scoped_lock lock(m_lock);
    m_isModified = false;
}

CRepository::Items CRepository::GetItems() const
{
    const std::scoped_lock lock(m_lock);
    return m_items;
}
