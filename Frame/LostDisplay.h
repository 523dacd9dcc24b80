#pragma once

#include <functional>

// Qt ends the process on the spot when its display goes: after a logout, or with the program that draws the windows.
// While this lives, `finish` is called before that, on the thread that has made it and wherever that stands; the
// windows can't be used any more. Then the process ends with 1, at the latest when `finish` has had its time.
class CLostDisplay
{
public:
    explicit CLostDisplay(std::function<void()> finish);
    ~CLostDisplay();
    CLostDisplay(const CLostDisplay&) = delete;
    CLostDisplay& operator=(const CLostDisplay&) = delete;

private:
    const std::function<void()> m_finish;
};
