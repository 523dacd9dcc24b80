#pragma once

#include <string>
#include <vector>

class CPrimitiveParameter;

// The settings that one entry changes beside its own: sensor 2 goes with sensor 1, a range with its unit.
class CConsequences
{
public:
    struct Change
    {
        std::string label;
        std::string before;
        std::string after;
    };

    // Made before the entry.
    explicit CConsequences(const CPrimitiveParameter& entered);

    std::vector<Change> GetChanges() const;
    // What the user must hear at once: not of a value that is the same in another unit. Else empty.
    std::string GetWarning() const;

private:
    struct Setting
    {
        const CPrimitiveParameter* parameter;
        std::string text;
        bool hasLostMeaning;
    };
    std::vector<Setting> m_before;
};
