#pragma once

#include "Platform/Xml/Xml.h"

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

// As they stand below a control element or control data, in document order. A value that cannot be read throws.
CChoiceCollection ReadChoices(const Xml::Node& element);
CBitEnumeratorList ReadBitEnumerators(const Xml::Node& element);
