#pragma once

#include "Infrastructure/Storage/StreamWrapper.h"

#include <map>
#include <string>

// Named values that are stored with the DTM's data set.
class CRepository
{
public:
    void SetItem(const std::string& key, const Com::Variant& value);
    // Throws std::runtime_error for an unknown key.
    const Com::Variant& GetItem(const std::string& key) const;

    void SaveToStream(const CStreamWrapper& stream) const;
    // Keeps entries whose keys the stream does not have.
    void LoadFromStream(const CStreamWrapper& stream);

    bool IsModified() const { return m_isModified; }
    void ResetModified() { m_isModified = false; }

private:
    std::map<std::string, Com::Variant> m_items;
    bool m_isModified = true;
};
