#pragma once

#include "Platform/Xml/Xml.h"

// From bytes to a tree: the part of reading that pugixml leaves to its user.
namespace Xml
{
// Device texts may hold characters that no XML text can carry; without them a peer can read the document.
std::string WithoutForbidden(std::string_view text);

// A file's text in UTF-8, by its byte-order mark or declaration.
std::optional<std::string> ReadText(const std::string& file, ParseError& error);

// Fills the tree, or refuses what is not well formed. `error` may be null.
bool ParseInto(pugi::xml_document& tree, std::string_view text, ParseError* error);
}
