#include "Platform/Xml/Schema.h"

#include "Platform/Text/Text.h"
#include "Platform/Xml/Name.h"

#include <fmt/format.h>

namespace Xml
{
namespace
{
// A construct that no schema may hold.
struct Refusal
{
    int line;
    std::string reason;
};

class Reader
{
public:
    explicit Reader(const std::string& namespaceUri) : m_namespaceUri(namespaceUri) {}

    Schema Read(const Node& root) const
    {
        if (!root || root.LocalName() != "Schema")
            throw Refusal{root ? root.Line() : 0, "The root element must be Schema."};
        Schema schema;
        for (const Node& child : root.Children())
            if (Is(child, "ElementType"))
                schema.elements[Required(child, "name")] = ReadElementType(child);
            else if (Is(child, "AttributeType"))
                schema.attributes[Required(child, "name")] = ReadAttributeType(child);
        return schema;
    }

private:
    static bool Is(const Node& node, std::string_view name)
    {
        return node.Type() == NodeType::Element && node.LocalName() == name;
    }

    static std::string Required(const Node& node, std::string_view attribute)
    {
        if (const auto value = node.Attribute(attribute); value && !value->empty())
            return *value;
        throw Refusal{node.Line(), fmt::format("The element '{}' needs the attribute '{}'.", node.Name(), attribute)};
    }

    // One of the words that an attribute may hold.
    template <class T>
    static T Choose(const Node& node, std::string_view attribute, T absent,
                    std::initializer_list<std::pair<std::string_view, T>> choices)
    {
        const auto value = node.Attribute(attribute);
        if (!value)
            return absent;
        for (const auto& [word, choice] : choices)
            if (*value == word)
                return choice;
        throw Refusal{node.Line(), fmt::format("'{}' is no value of the attribute '{}'.", *value, attribute)};
    }

    static std::optional<bool> ReadRequired(const Node& node)
    {
        return Choose<std::optional<bool>>(node, "required", std::nullopt, {{"yes", true}, {"no", false}});
    }

    // Types and their limits are prefixed attributes, of the declaration itself or of a `datatype` in it.
    static DataType ReadDataType(const Node& declaration)
    {
        DataType type;
        for (const Node& child : declaration.Children())
            if (Is(child, "datatype"))
                type = ReadDataType(child);
        for (const Node& attribute : declaration.Attributes())
        {
            const std::string name = attribute.LocalName();
            if (PrefixOf(attribute.Name()).empty())
                continue;
            if (name == "type")
                type.name = attribute.Value();
            else if (name == "values")
                type.values = Words(attribute.Value());
            else if (name == "minLength")
                type.minimumLength = Text::ParseUInt32(attribute.Value()).value_or(type.minimumLength);
            else if (name == "maxLength")
                type.maximumLength = Text::ParseUInt32(attribute.Value()).value_or(type.maximumLength);
        }
        return type;
    }

    static std::vector<std::string> Words(std::string_view text)
    {
        std::vector<std::string> words;
        while (!(text = Text::Trim(text)).empty())
        {
            words.emplace_back(text.substr(0, text.find_first_of(" \t\r\n")));
            text.remove_prefix(words.back().size());
        }
        return words;
    }

    static AttributeType ReadAttributeType(const Node& node)
    {
        return {ReadDataType(node), ReadRequired(node), node.Attribute("default")};
    }

    // A type is named with the prefix that its schema has in this file; without one it is this schema's own.
    FullName Reference(const Node& node) const
    {
        const std::string name = Required(node, "type");
        const std::string_view prefix = PrefixOf(name);
        const std::string local(LocalPartOf(name));
        if (prefix.empty())
            return {m_namespaceUri, local};
        for (Node scope = node; scope; scope = scope.Parent())
            if (const auto uri = scope.Attribute(fmt::format("xmlns:{}", prefix)))
                return {*uri, local};
        throw Refusal{node.Line(), fmt::format("The prefix '{}' isn't declared.", prefix)};
    }

    ElementType ReadElementType(const Node& node) const
    {
        using enum ElementType::Content;
        ElementType type;
        type.type = ReadDataType(node);
        type.content = Choose(node, "content", type.type.name.empty() ? Mixed : Text,
                              {{"empty", Empty}, {"textOnly", Text}, {"eltOnly", Elements}, {"mixed", Mixed}});
        type.isOpen = Choose(node, "model", true, {{"open", true}, {"closed", false}});
        type.model = ReadGroup(node, type.content == Mixed ? Particle::Kind::Many : Particle::Kind::Sequence);

        std::map<std::string, AttributeType> ownTypes;
        for (const Node& child : node.Children())
            if (Is(child, "AttributeType"))
                ownTypes[Required(child, "name")] = ReadAttributeType(child);
        for (const Node& child : node.Children())
            if (Is(child, "attribute"))
            {
                AttributeUse use{Reference(child), ReadRequired(child), child.Attribute("default"), {}};
                const auto ownType = ownTypes.find(Required(child, "type"));
                if (ownType != ownTypes.end())
                    use.ownType = ownType->second;
                type.attributes.push_back(std::move(use));
            }
        return type;
    }

    Particle ReadGroup(const Node& node, Particle::Kind kind) const
    {
        Particle group = ReadOccurrence(node);
        group.kind = Choose(
            node, "order", kind,
            {{"seq", Particle::Kind::Sequence}, {"one", Particle::Kind::Choice}, {"many", Particle::Kind::Many}});
        for (const Node& child : node.Children())
            if (Is(child, "element"))
            {
                Particle element = ReadOccurrence(child);
                element.kind = Particle::Kind::Element;
                element.element = Reference(child);
                group.parts.push_back(std::move(element));
            }
            else if (Is(child, "group"))
                group.parts.push_back(ReadGroup(child, Particle::Kind::Sequence));
        return group;
    }

    static Particle ReadOccurrence(const Node& node)
    {
        Particle particle;
        particle.isOptional = Choose(node, "minOccurs", false, {{"0", true}, {"1", false}});
        particle.isRepeated = Choose(node, "maxOccurs", false, {{"1", false}, {"*", true}});
        return particle;
    }

    const std::string& m_namespaceUri;
};
}

std::optional<Schema> ReadSchema(const Document& document, const std::string& namespaceUri, ParseError& error)
{
    try
    {
        return Reader(namespaceUri).Read(document.Root());
    }
    catch (const Refusal& refusal)
    {
        error.line = refusal.line;
        error.reason = refusal.reason;
        return std::nullopt;
    }
}
}
