#pragma once

#include "Platform/Xml/Xml.h"

// Puts the loaded language's texts into documents that leave the core.
class CTranslator
{
public:
    // Each attribute value "{key}" of the node's whole document becomes the text of the key.
    static void TranslateAttributeValues(const Xml::Node& node);
};
