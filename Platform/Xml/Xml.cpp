/*
 * Wraps pugixml trees as nodes that know about namespaces, which pugixml treats as plain
 * attributes. A tree has two top elements, `document` with the content and `removed` with what was
 * taken out; TakeContent sets them up and has to run before a node is handed out. Access goes
 * through Tree, Element or LiveAttribute, which throw for an empty node, a wrong kind or a removed
 * attribute. Moving or copying a node is followed by KeepNamespaces, so that its prefixes keep
 * their meaning. Selections pass through ToXPath, which fits them to this layout.
 */
#include "Platform/Xml/Xml.h"

#include "Platform/Xml/Name.h"
#include "Platform/Xml/Parser.h"
#include "Platform/Xml/Selection.h"

#include <algorithm>
#include <fmt/format.h>
#include <sstream>

using Com::ComError;

namespace Xml
{
namespace
{
constexpr std::string_view XmlNamespace = "http://www.w3.org/XML/1998/namespace";

std::string DeclarationOf(std::string_view prefix)
{
    return prefix.empty() ? "xmlns" : fmt::format("xmlns:{}", prefix);
}

// The namespace that a prefix has at an element; empty when there is none.
std::string FindNamespace(pugi::xml_node element, std::string_view prefix)
{
    if (prefix == "xml")
        return std::string(XmlNamespace);
    const std::string declaration = DeclarationOf(prefix);
    // The nearest declaration wins. An empty one, `xmlns=""`, ends the search too and gives no
    // namespace.
    for (; element; element = element.parent())
        if (const pugi::xml_attribute found = element.attribute(declaration.c_str()))
            return found.value();
    return {};
}

// Finds the next node in document order without recursion: down first, else to the next sibling,
// climbing until there is one. Climbing stops at `top`, so a walk stays in its subtree and ends
// with an empty node.
pugi::xml_node NextInTree(pugi::xml_node node, pugi::xml_node top)
{
    if (node.first_child())
        return node.first_child();
    while (node != top && !node.next_sibling())
        node = node.parent();
    return node == top ? pugi::xml_node() : node.next_sibling();
}

bool UsesPrefix(pugi::xml_node top, std::string_view prefix)
{
    const auto isUser = [&](pugi::xml_attribute attribute) {
        return !prefix.empty() && PrefixOf(attribute.name()) == prefix;
    };
    for (pugi::xml_node node = top; node; node = NextInTree(node, top))
        if (node.type() == pugi::node_element &&
            (PrefixOf(node.name()) == prefix || std::ranges::any_of(node.attributes(), isUser)))
            return true;
    return false;
}

// Declares at a node that left `formerParent` the namespaces it was given there and has no longer.
void KeepNamespaces(pugi::xml_node node, pugi::xml_node formerParent)
{
    if (node.type() != pugi::node_element)
        return;
    // The node already stands in its new place, so FindNamespace sees the new scope from the node
    // and the old one from `formerParent`. When `p:b` leaves `<a xmlns:p="u">` for a place without
    // p, it gets its own `xmlns:p="u"`; a prefix that means the same there or isn't used adds
    // nothing.
    for (pugi::xml_node scope = formerParent; scope; scope = scope.parent())
        for (const pugi::xml_attribute declaration : scope.attributes())
        {
            const std::string_view name = declaration.name();
            if (!IsNamespaceDeclaration(name) || node.attribute(declaration.name()))
                continue;
            const std::string_view prefix = name == "xmlns" ? std::string_view() : LocalPartOf(name);
            const std::string kept = FindNamespace(formerParent, prefix); // an inner declaration hides this one
            if (FindNamespace(node, prefix) != kept && UsesPrefix(node, prefix))
                node.append_attribute(declaration.name()) = kept.c_str();
        }
}

void CheckName(std::string_view name)
{
    if (!IsName(name))
        throw ComError(Com::E_INVALIDARG, {fmt::format("\"{}\" is no XML name.", name), {}});
}
}

std::string Escape(std::string_view value)
{
    std::string text;
    // Tabs and line ends are written as references too, since a parser turns them into spaces when
    // they stand plainly in an attribute. `<` becomes `&#60;`.
    for (const char c : WithoutForbidden(value))
        if (std::string_view("&<>'\"\t\r\n").find(c) == std::string_view::npos)
            text += c;
        else
            text += fmt::format("&#{};", static_cast<int>(c));
    return text;
}

// A removed node moves to a place beside the document, since others may still hold it.
struct Node::Data
{
    pugi::xml_document tree;
    pugi::xml_node document;
    pugi::xml_node removed;
    // Offsets of the line ends in the parsed text, ascending as the binary search in Line needs;
    // empty unless Parse filled it.
    std::vector<std::ptrdiff_t> lineEnds;

    void TakeContent()
    {
        // Taken before the two elements are appended, so that the loop meets the content first and
        // stops at `document`. `next` is read before the move, which gives the node other
        // siblings.
        const pugi::xml_node first = tree.first_child();
        document = tree.append_child("document");
        removed = tree.append_child("removed");
        for (pugi::xml_node node = first, next; node && node != document; node = next)
        {
            next = node.next_sibling();
            document.append_move(node);
        }
    }
};

Node::Node(std::shared_ptr<Data> data, pugi::xml_node node, pugi::xml_attribute attribute)
    : m_data(std::move(data)), m_node(node), m_attribute(attribute)
{
}

void Node::CheckNewChild(pugi::xml_node_type type, const Node& before) const
{
    Tree();
    const bool hasRoot = bool(Owner().Root());
    // The document takes comments and a single element, but no text; elsewhere only an element can
    // have children.
    const bool fitsDocument = type == pugi::node_comment || (type == pugi::node_element && !hasRoot);
    if (Type() == NodeType::Document ? !fitsDocument : Type() != NodeType::Element)
        throw ComError(Com::E_FAIL, {"The node may not stand here.", {}});
    if (before && before.Parent() != *this)
        throw ComError(Com::E_INVALIDARG);
}

pugi::xpath_query Node::Query(std::string_view path) const
{
    Tree();
    try
    {
        return pugi::xpath_query(ToXPath(path).c_str());
    }
    catch (const pugi::xpath_exception& problem)
    {
        throw ComError(Com::E_FAIL, {fmt::format("{}: {}", path, problem.what()), {}});
    }
}

pugi::xpath_node Node::Context() const
{
    // pugixml wants the element along with the attribute, since an attribute handle doesn't know
    // its owner.
    return m_attribute ? pugi::xpath_node(LiveAttribute(), m_node) : pugi::xpath_node(Tree());
}

Node Node::FromResult(const pugi::xpath_node& found) const
{
    return found.attribute() ? Node(m_data, found.parent(), found.attribute()) : With(found.node());
}

Node Node::With(pugi::xml_node node) const
{
    return node && node != m_data->tree ? Node(m_data, node) : Node();
}

pugi::xml_node Node::Tree() const
{
    if (!m_node)
        throw ComError(Com::E_POINTER);
    return m_node;
}

pugi::xml_node Node::Element() const
{
    if (Type() != NodeType::Element)
        throw ComError(Com::E_NOINTERFACE);
    return m_node;
}

pugi::xml_attribute Node::LiveAttribute() const
{
    // Looks for the handle among the attributes that the element has now, since a removed one must
    // not be read. The element itself is still there, as Remove moves nodes instead of freeing
    // them.
    for (const pugi::xml_attribute attribute : Tree().attributes())
        if (attribute == m_attribute)
            return attribute;
    throw ComError(Com::E_POINTER);
}

NodeType Node::Type() const
{
    if (!m_node)
        return NodeType::None;
    // The order matters: for an attribute m_node is its element, and the document is itself an
    // element in the tree, so both have to be told apart before the switch.
    if (m_attribute)
        return NodeType::Attribute;
    if (m_node == m_data->document)
        return NodeType::Document;
    switch (m_node.type())
    {
    case pugi::node_element:
        return NodeType::Element;
    case pugi::node_pcdata:
    case pugi::node_cdata:
        return NodeType::Text;
    case pugi::node_comment:
        return NodeType::Comment;
    default:
        return NodeType::Other;
    }
}

std::string Node::Name() const
{
    switch (Type())
    {
    case NodeType::Attribute:
        return LiveAttribute().name();
    case NodeType::Document:
        return "#document";
    case NodeType::Text:
        return "#text";
    case NodeType::Comment:
        return "#comment";
    default:
        return Tree().name();
    }
}

std::string Node::LocalName() const
{
    return std::string(LocalPartOf(Name()));
}

void Node::SetName(std::string_view name) const
{
    CheckName(name);
    Element().set_name(std::string(name).c_str());
}

std::string Node::NamespaceUri() const
{
    const std::string name = Name();
    const std::string_view prefix = PrefixOf(name);
    // An element without a prefix takes the default namespace, while an attribute without one has
    // none, and neither has a text or a comment.
    if (m_attribute ? prefix.empty() : Type() != NodeType::Element)
        return {};
    return FindNamespace(m_node, prefix);
}

std::string Node::Value() const
{
    if (m_attribute)
        return LiveAttribute().value();
    if (Tree().type() == pugi::node_element)
        throw ComError(Com::DISP_E_TYPEMISMATCH);
    return m_node.value();
}

void Node::SetValue(std::string_view value) const
{
    const std::string text = WithoutForbidden(value);
    if (m_attribute)
        LiveAttribute().set_value(text.c_str());
    else if (!Tree().set_value(text.c_str()))
        throw ComError(Com::DISP_E_TYPEMISMATCH);
}

std::string Node::Text() const
{
    if (m_attribute)
        return Value();
    std::string text;
    // The walk begins with the node itself, so a text gives its own value.
    for (pugi::xml_node node = Tree(); node; node = NextInTree(node, m_node))
        if (node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata)
            text += node.value();
    return text;
}

void Node::SetText(std::string_view text) const
{
    pugi::xml_node element = Element();
    // Children gives a list of its own, so removing them doesn't disturb the loop; they go to
    // `removed` and stay readable for whoever holds them.
    for (const Node& child : Children())
        child.Remove();
    if (!text.empty())
        element.append_child(pugi::node_pcdata).set_value(WithoutForbidden(text).c_str());
}

int Node::Line() const
{
    const std::ptrdiff_t position = Tree().offset_debug();
    if (position < 0)
        return 0;
    const auto line = std::ranges::lower_bound(m_data->lineEnds, position);
    return static_cast<int>(line - m_data->lineEnds.begin()) + 1;
}

Document Node::Owner() const
{
    Tree();
    return Document(m_data, m_data->document);
}

Node Node::Parent() const
{
    if (m_attribute)
        return With(m_node);
    const pugi::xml_node parent = Tree().parent();
    // What hangs directly below `removed` counts as having no parent, but nodes deeper in a
    // removed part keep theirs.
    return m_node == m_data->document || parent == m_data->removed ? Node() : With(parent);
}

Node Node::FirstChild() const
{
    return m_attribute ? Node() : With(Tree().first_child());
}

Node Node::NextSibling() const
{
    // Without the check for a parent the document would lead on to `removed`, and a removed node
    // to others that were removed.
    return m_attribute || !Parent() ? Node() : With(m_node.next_sibling());
}

std::vector<Node> Node::Children() const
{
    std::vector<Node> children;
    for (Node child = FirstChild(); child; child = child.NextSibling())
        children.push_back(child);
    return children;
}

std::vector<Node> Node::Attributes() const
{
    std::vector<Node> attributes;
    if (!m_attribute)
        for (const pugi::xml_attribute attribute : Tree().attributes())
            attributes.push_back(Node(m_data, m_node, attribute));
    return attributes;
}

std::optional<std::string> Node::Attribute(std::string_view name) const
{
    if (!m_attribute)
        for (const pugi::xml_attribute attribute : Tree().attributes())
            if (name == attribute.name())
                return attribute.value();
    return std::nullopt;
}

const Node& Node::SetAttribute(std::string_view name, std::string_view value) const
{
    CheckName(name);
    const std::string key(name);
    pugi::xml_node element = Element();
    pugi::xml_attribute attribute = element.attribute(key.c_str());
    if (!attribute)
        attribute = element.append_attribute(key.c_str());
    attribute.set_value(WithoutForbidden(value).c_str());
    return *this;
}

void Node::RemoveAttribute(std::string_view name) const
{
    Element().remove_attribute(std::string(name).c_str());
}

Node Node::Select(std::string_view path) const
{
    return FromResult(Query(path).evaluate_node(Context()));
}

std::vector<Node> Node::SelectAll(std::string_view path) const
{
    pugi::xpath_node_set found = Query(path).evaluate_node_set(Context());
    // A node set from pugixml isn't necessarily in document order.
    found.sort();
    std::vector<Node> nodes;
    for (const pugi::xpath_node& node : found)
        nodes.push_back(FromResult(node));
    return nodes;
}

Node Node::AppendElement(std::string_view name, std::string_view namespaceUri) const
{
    return InsertElement(name, Node(), namespaceUri);
}

Node Node::InsertElement(std::string_view name, const Node& before, std::string_view namespaceUri) const
{
    CheckName(name);
    CheckNewChild(pugi::node_element, before);
    const std::string key(name);
    pugi::xml_node element =
        before ? Tree().insert_child_before(key.c_str(), before.m_node) : Tree().append_child(key.c_str());
    const std::string_view prefix = PrefixOf(name);
    // Looked up from the new element after it was inserted, so declarations in scope are found and
    // not repeated. Below `xmlns="u"`, a `b` in u gets none, while `p:b` in v gets `xmlns:p="v"`
    // unless p already means v.
    if (!namespaceUri.empty() && FindNamespace(element, prefix) != namespaceUri)
        element.append_attribute(DeclarationOf(prefix).c_str()) = std::string(namespaceUri).c_str();
    return With(element);
}

Node Node::InsertBefore(const Node& node, const Node& before) const
{
    const pugi::xml_node source = node.Tree();
    CheckNewChild(source.type(), before);
    // For an attribute `source` is its element, which would be copied in its place without this
    // check.
    if (node.m_attribute || node.Type() == NodeType::Document)
        throw ComError(Com::E_INVALIDARG);
    const pugi::xml_node copy = before ? Tree().insert_copy_before(source, before.m_node) : Tree().append_copy(source);
    KeepNamespaces(copy, source.parent());
    return With(copy);
}

void Node::Remove() const
{
    if (m_attribute)
    {
        // An attribute is deleted for good, unlike a node, and LiveAttribute throws for it from
        // then on.
        pugi::xml_node(m_node).remove_attribute(LiveAttribute());
        return;
    }
    // Has to be asked before the move, because KeepNamespaces needs the former scope. It is empty
    // for the document and for a node removed before, and both are refused.
    const Node parent = Parent();
    if (!parent)
        throw ComError(Com::E_INVALIDARG);
    m_data->removed.append_move(m_node);
    KeepNamespaces(m_node, parent.m_node);
}

std::string Node::ToXml() const
{
    if (m_attribute)
        return Value();
    if (Type() != NodeType::Document)
    {
        // As a document of its own it gets the namespaces that it takes from its surroundings.
        const Document copy = Document::Create();
        // Copying straight into the tree passes by CheckNewChild, so a text can be written too.
        // The original is not changed, and the second call takes the path for documents.
        KeepNamespaces(copy.m_data->document.append_copy(Tree()), m_node.parent());
        return copy.ToXml();
    }
    std::ostringstream text;
    for (const pugi::xml_node child : m_node.children())
        child.print(text, "", pugi::format_raw | pugi::format_no_declaration, pugi::encoding_utf8);
    return std::move(text).str();
}

Document Document::Create()
{
    auto data = std::make_shared<Data>();
    data->TakeContent();
    return Document(data, data->document);
}

Document Document::Parse(std::string_view text, ParseError* error)
{
    const std::string content = WithoutForbidden(text);
    auto data = std::make_shared<Data>();
    if (!ParseInto(data->tree, content, error))
        return {};
    // Counted in the same text that ParseInto got, so these offsets agree with those of the nodes.
    for (std::size_t end = content.find('\n'); end != content.npos; end = content.find('\n', end + 1))
        data->lineEnds.push_back(static_cast<std::ptrdiff_t>(end));
    data->TakeContent();
    return Document(data, data->document);
}

Document Document::Load(const std::string& file, ParseError* error)
{
    ParseError problem;
    const std::optional<std::string> text = ReadText(file, problem);
    const Document document = text ? Parse(*text, &problem) : Document();
    problem.url = file;
    if (!document && error)
        *error = std::move(problem);
    return document;
}

Node Document::Root() const
{
    for (Node child = FirstChild(); child; child = child.NextSibling())
        if (child.Type() == NodeType::Element)
            return child;
    return {};
}

void Document::UsePrefixes(const Namespaces& namespaces) const
{
    struct Name
    {
        pugi::xml_node element;
        pugi::xml_attribute attribute; // empty for the element's own name
        std::string prefix;
        std::string namespaceUri;
    };
    const auto findPrefix = [&](const std::string& namespaceUri, const std::string& written) {
        const auto known = std::ranges::find(namespaces, namespaceUri, &Namespaces::value_type::second);
        return known == namespaces.end() ? written : known->first;
    };

    // All are looked up before the first is changed: a new declaration changes the meaning of what stands below it.
    std::vector<Name> names;
    for (pugi::xml_node node = Tree(); node; node = NextInTree(node, m_node))
    {
        if (node == m_node || node.type() != pugi::node_element)
            continue;
        const std::string written(PrefixOf(node.name()));
        const std::string own = FindNamespace(node, written);
        // A prefix that is bound to nothing is left alone. An element with neither prefix nor
        // namespace is noted, since a default namespace declared above it would otherwise take it
        // in; it then gets `xmlns=""`.
        if (!own.empty() || written.empty())
            names.push_back({node, {}, findPrefix(own, written), own});
        for (const pugi::xml_attribute attribute : node.attributes())
        {
            const std::string prefix(PrefixOf(attribute.name()));
            const std::string uri = prefix.empty() || prefix == "xmlns" ? std::string() : FindNamespace(node, prefix);
            if (!uri.empty())
                names.push_back({node, attribute, uri == own ? std::string() : findPrefix(uri, prefix), uri});
        }
    }
    // Runs in document order, so FindNamespace already sees the declarations added further up.
    // With u listed under the empty prefix, `<p:a xmlns:p="u" p:x="1">` becomes `<a xmlns:p="u"
    // x="1" xmlns="u">`: both names lose their prefix, and the element alone asks for a
    // declaration.
    for (auto& [element, attribute, prefix, namespaceUri] : names)
    {
        const std::string local(LocalPartOf(attribute ? attribute.name() : element.name()));
        const std::string name = prefix.empty() ? local : prefix + ':' + local;
        attribute ? attribute.set_name(name.c_str()) : element.set_name(name.c_str());
        if ((attribute && prefix.empty()) || FindNamespace(element, prefix) == namespaceUri)
            continue;
        const std::string declaration = DeclarationOf(prefix);
        // A prefix that is declared here for another namespace is redeclared in place, since an
        // attribute can't occur twice.
        pugi::xml_attribute declared = element.attribute(declaration.c_str());
        if (!declared)
            declared = element.append_attribute(declaration.c_str());
        declared = namespaceUri.c_str();
    }
}

std::vector<std::string> Document::UsedNamespaces() const
{
    std::vector<std::string> used;
    // A namespace is listed once, in the order of its first declaration.
    for (pugi::xml_node node = Tree(); node; node = NextInTree(node, m_node))
        for (const pugi::xml_attribute attribute : node.attributes())
            if (IsNamespaceDeclaration(attribute.name()) && std::ranges::find(used, attribute.value()) == used.end())
                used.emplace_back(attribute.value());
    return used;
}
}
