#pragma once

#include "Platform/Xml/DataType.h"
#include "Platform/Xml/Xml.h"

#include <map>

// One XDR schema file in the shape in which documents are checked against it.
namespace Xml
{
// A name with its namespace.
struct FullName
{
    std::string namespaceUri;
    std::string name;

    auto operator<=>(const FullName&) const = default;
};

struct AttributeType
{
    DataType type;
    std::optional<bool> isRequired;
    std::optional<std::string> defaultValue;
};

// An attribute that an element type names; what it does not say itself, its type says.
struct AttributeUse
{
    FullName name;
    std::optional<bool> isRequired;
    std::optional<std::string> defaultValue;
    std::optional<AttributeType> ownType; // declared within the element type
};

// A part of a content model: one element, or a group of parts.
struct Particle
{
    enum class Kind
    {
        Element,
        Sequence,
        Choice,
        Many // any of the parts, in any order, any number of times
    };

    Kind kind = Kind::Sequence;
    FullName element;
    std::vector<Particle> parts;
    bool isOptional = false;
    bool isRepeated = false;
};

struct ElementType
{
    enum class Content
    {
        Empty,
        Text,
        Elements,
        Mixed
    };

    Content content = Content::Mixed;
    bool isOpen = true;
    DataType type;
    std::vector<AttributeUse> attributes;
    Particle model;
};

struct Schema
{
    std::map<std::string, ElementType> elements;
    std::map<std::string, AttributeType> attributes;
};

// Nothing, with the reason, when the document is no schema.
std::optional<Schema> ReadSchema(const Document& document, const std::string& namespaceUri, ParseError& error);
}
