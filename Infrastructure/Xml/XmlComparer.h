#pragma once

#include "Platform/Xml/Xml.h"

// Compares what two elements and their descendants say in attributes; order, texts and namespace declarations don't
// count.
class CXMLComparer
{
public:
    static bool Compare(const Xml::Node& first, const Xml::Node& second);
};
