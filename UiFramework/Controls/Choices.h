#pragma once

#include <cstdint>
#include <string>
#include <vector>

// One entry of a list to choose from.
struct CChoice
{
    std::string caption; // what the user reads
    std::string tag;     // what is written as the value

    bool operator==(const CChoice&) const = default;
};
using CChoiceCollection = std::vector<CChoice>;

// One meaning of a value whose bits stand for themselves.
struct CBitEnumerator
{
    std::string label;
    std::string tooltip;
    std::uint32_t value = 0; // the bit; it may be several
    std::string status;

    bool operator==(const CBitEnumerator&) const = default;
};
using CBitEnumeratorList = std::vector<CBitEnumerator>;
