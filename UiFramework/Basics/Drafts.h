#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>

// What a user has entered for a parameter and the core has not taken: typed and not confirmed, or refused.
struct Draft
{
    std::string input;        // as the field shows it
    std::string problem = {}; // what is wrong with it; empty when nothing is known
    std::uint32_t viewId = 0; // where it was entered
    bool isRefused = false;   // the core has refused this very entry
    bool hasRefusal = false;  // it keeps a refusal of this parameter until it hears of a good value
};

// The drafts of a window. They outlive the controls, which come and go with their views.
class CDrafts
{
public:
    // The parameter's tag, and whether it is the data set's value that the user changes.
    using Key = std::pair<std::string, bool>;

    // Null when there is none.
    const Draft* Find(const Key& key) const
    {
        const auto found = m_drafts.find(key);
        return found == m_drafts.end() ? nullptr : &found->second;
    }
    void Set(const Key& key, Draft draft) { m_drafts.insert_or_assign(key, std::move(draft)); }
    void Erase(const Key& key) { m_drafts.erase(key); }
    void Clear() { m_drafts.clear(); }
    bool IsEmpty() const { return m_drafts.empty(); }

    // The views in which something was entered that is no value.
    std::set<std::uint32_t> GetViewsWithProblems() const
    {
        std::set<std::uint32_t> views;
        for (const auto& [key, draft] : m_drafts)
            if (!draft.problem.empty())
                views.insert(draft.viewId);
        return views;
    }

private:
    std::map<Key, Draft> m_drafts;
};
