/*
 * Holds one text and a mark for unsaved changes, both under a mutex of its own, so that publishing
 * on one thread can go along with setting on another.
 */
#pragma once

#include "Infrastructure/Persistence.h"

#include <mutex>

// A text of the data set, such as the DTM's tag. Any thread may use it.
class CStringObject final : public IPersistence
{
public:
    std::string GetValue() const { return WriteToXML(); }
    void SetValue(const std::string& text)
    {
        const std::scoped_lock lock(m_lock);
        // Setting never takes the mark off: from A to B and back to A leaves it up.
        m_isModified = m_isModified || text != m_text;
        m_text = text;
    }

    void ReadFromXML(const std::string& text) override
    {
        const std::scoped_lock lock(m_lock);
        m_text = text;
        m_isModified = false;
    }
    std::string WriteToXML() const override
    {
        const std::scoped_lock lock(m_lock);
        return m_text;
    }
    bool IsModified() const override
    {
        const std::scoped_lock lock(m_lock);
        return m_isModified;
    }
    void ResetModified() override
    {
        const std::scoped_lock lock(m_lock);
        m_isModified = false;
    }

private:
    mutable std::mutex m_lock;
    std::string m_text;
    // A new text counts as unsaved until it is loaded or written.
    bool m_isModified = true;
};
