#pragma once

#include "Infrastructure/Storage/StreamWrapper.h"

#include <map>
#include <mutex>
#include <string>

// Named values that are stored with the DTM's data set. Any thread may use them.
class CRepository
{
public:
    void SetItem(const std::string& key, const Com::Variant& value);
    // Throws std::runtime_error for an unknown key.
    Com::Variant GetItem(const std::string& key) const;

    void SaveToStream(const CStreamWrapper& stream) const;
    // Keeps entries whose keys the stream does not have.
    void LoadFromStream(const CStreamWrapper& stream);
    // Has then the other's values alone, as loaded.
    void Replace(const CRepository& other);

    bool IsModified() const;
    void ResetModified();

private:
    using Items = std::map<std::string, Com::Variant>;

    Items GetItems() const;

    mutable std::mutex m_lock;
    Items m_items;
    bool m_isModified = true;
};
