#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

// The views in the order of their last use, so that only so many stay open.
class CViewHistory
{
public:
    explicit CViewHistory(std::size_t limit) : m_limit(limit) {}

    // Gives back the views to close: when the limit is reached, all but the five used last.
    std::vector<std::uint32_t> Activate(std::uint32_t viewId)
    {
        std::erase(m_views, viewId);
        m_views.insert(m_views.begin(), viewId);
        if (m_views.size() < m_limit)
            return {};
        const auto firstToClose = m_views.begin() + std::min<std::ptrdiff_t>(5, std::ssize(m_views));
        std::vector<std::uint32_t> toClose(firstToClose, m_views.end());
        m_views.erase(firstToClose, m_views.end());
        return toClose;
    }

private:
    std::size_t m_limit;
    std::vector<std::uint32_t> m_views;
};
