#pragma once

#include <functional>
#include <utility>

namespace System
{
// Does something when it goes out of scope, whatever the reason.
class AtEnd
{
public:
    explicit AtEnd(std::function<void()> action) : m_action(std::move(action)) {}
    ~AtEnd() { m_action(); }
    AtEnd(const AtEnd&) = delete;
    AtEnd& operator=(const AtEnd&) = delete;

private:
    const std::function<void()> m_action;
};
}
