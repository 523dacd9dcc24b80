#pragma once

#include "Platform/Com/Error.h"

#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Xml
{
class Document;

enum class NodeType
{
    None,
    Element,
    Attribute,
    Text,
    Comment,
    Document,
    Other
};

// A node of a document, which it keeps alive. Copies name the same node. Using an empty node throws a ComError with
// E_POINTER, and so does an attribute that was removed.
class Node
{
public:
    Node() = default;

    explicit operator bool() const { return bool(m_node); }
    bool operator==(const Node& other) const { return m_node == other.m_node && m_attribute == other.m_attribute; }

    NodeType Type() const;
    // As written: "fdt:tag".
    std::string Name() const;
    std::string LocalName() const;
    void SetName(std::string_view name) const;
    std::string NamespaceUri() const;
    // Of an attribute, a text or a comment; an element has none and throws DISP_E_TYPEMISMATCH.
    std::string Value() const;
    void SetValue(std::string_view value) const;
    // All text below a node.
    std::string Text() const;
    void SetText(std::string_view text) const;

    // Where the node began in the parsed text; 0 for one that was made later.
    int Line() const;

    Document Owner() const;
    Node Parent() const;
    Node FirstChild() const;
    Node NextSibling() const;
    std::vector<Node> Children() const;
    // Namespace declarations are among them, in document order.
    std::vector<Node> Attributes() const;

    // By the name as written; empty when it is absent.
    std::optional<std::string> Attribute(std::string_view name) const;
    // Gives back this node, so that an element is written in one statement.
    const Node& SetAttribute(std::string_view name, std::string_view value) const;
    void RemoveAttribute(std::string_view name) const;

    // A path of steps such as "//a/p:b[@x='v']/@c". Names match as they are written, with or without prefix; `[n]`
    // counts from 0. "/" begins at the document, wherever this node stands.
    Node Select(std::string_view path) const;
    std::vector<Node> SelectAll(std::string_view path) const;

    // A new child element. Without a namespace the prefix, or its absence, binds to what is in scope here.
    Node AppendElement(std::string_view name, std::string_view namespaceUri = {}) const;
    // An empty `before` appends, here and below.
    Node InsertElement(std::string_view name, const Node& before, std::string_view namespaceUri = {}) const;
    // These insert a copy, also from another document, and give it back. The copy keeps its namespaces; a name that had
    // none takes what is in scope here.
    Node Append(const Node& node) const { return InsertBefore(node, Node()); }
    Node InsertBefore(const Node& node, const Node& before) const;
    // Takes the node out of its parent; it can still be read and inserted elsewhere.
    void Remove() const;

    // Always parses again to the same content: without declaration, with every namespace that is used.
    std::string ToXml() const;

private:
    friend class Document;
    struct Data;

    Node(std::shared_ptr<Data> data, pugi::xml_node node, pugi::xml_attribute attribute = {});
    Node With(pugi::xml_node node) const;
    pugi::xml_node Tree() const;
    pugi::xml_node Element() const;
    pugi::xml_attribute LiveAttribute() const;
    void CheckNewChild(pugi::xml_node_type type, const Node& before) const;
    pugi::xpath_query Query(std::string_view path) const;
    pugi::xpath_node Context() const;
    Node FromResult(const pugi::xpath_node& found) const;

    std::shared_ptr<Data> m_data;
    pugi::xml_node m_node;
    pugi::xml_attribute m_attribute;
};

struct ParseError
{
    std::int32_t code = 0;
    std::string reason;
    int line = 0;
    int column = 0;
    std::size_t position = 0;
    std::string sourceText;
    std::string url;
};

// A value as it may stand between quotes in a text that is written by hand.
std::string Escape(std::string_view value);

// The value of an attribute that says yes or no.
constexpr std::string_view FromBool(bool value)
{
    return value ? "1" : "0";
}

using Namespaces = std::vector<std::pair<std::string, std::string>>; // prefix, namespace

// A document is its root node. An empty one (a failed load) is an empty node.
class Document : public Node
{
public:
    // An empty document, ready for its root element.
    static Document Create();
    // Content from outside is hostile: no entity of its own is ever expanded, and nesting is bounded. Text that holds
    // only white space is dropped. A failure gives an empty document and fills the error.
    static Document Parse(std::string_view text, ParseError* error = nullptr);
    // The encoding is that of the byte-order mark or the declaration.
    static Document Load(const std::string& file, ParseError* error = nullptr);

    Node Root() const;
    // Writes the names of these namespaces with these prefixes, whatever they were written with; an empty prefix is for
    // elements alone. An attribute of its element's namespace needs none.
    void UsePrefixes(const Namespaces& namespaces) const;
    // As a document is sent or stored: behind an XML declaration.
    std::string ToXmlWithDeclaration() const { return "<?xml version=\"1.0\"?>" + ToXml(); }
    // Every namespace that the document declares.
    std::vector<std::string> UsedNamespaces() const;

private:
    friend class Node;
    using Node::Node;
};
}
