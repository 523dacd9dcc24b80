/*
 * Keeps schemas by namespace and checks documents against them. Validate makes one Validation walk
 * from the root: an element whose namespace has a schema gets its attributes checked and completed
 * with defaults, then its content matched, and its child elements follow. ModelMatch does the
 * matching on sets of positions among the children. The first violation is thrown as a Violation,
 * which leaves the recursion at once and becomes a ParseError in Validate. The schemas are shared
 * state behind a lock: Add holds it alone to store, while a walk holds it shared to its end.
 */
#include "Platform/Xml/SchemaCache.h"

#include "Platform/Xml/Name.h"
#include "Platform/Xml/Schema.h"

#include <algorithm>
#include <fmt/format.h>
#include <iterator>
#include <mutex>
#include <set>
#include <shared_mutex>

namespace Xml
{
namespace
{
using Schemas = std::map<std::string, Schema>;
using Positions = std::set<std::size_t>;

constexpr std::int32_t ViolationCode = static_cast<std::int32_t>(0xC00CE014u);

struct Violation
{
    int line;
    std::string reason;
};

FullName NameOf(const Node& element)
{
    return {element.NamespaceUri(), element.LocalName()};
}

// Finds every place in a list of children at which a part of a content model can end, all at once: no choice is ever
// taken back, whatever the model.
class ModelMatch
{
public:
    explicit ModelMatch(std::vector<FullName> children) : m_children(std::move(children)) {}

    // A position is the number of children taken so far, so matching starts at 0 and the model
    // fits when the position behind the last child is among its ends. For [b] and the model `a?,
    // b`, `a?` turns {0} into {0} and `b` turns that into {1}, the size.
    bool Fits(const Particle& model) { return Ends(model, {0}).contains(m_children.size()); }
    // The first child that the model could not take; behind the last one when something is missing.
    std::size_t Furthest() const { return m_furthest; }

private:
    Positions Ends(const Particle& part, const Positions& starts)
    {
        Positions ends = Once(part, starts);
        // Once has already made the first round, so a repeated part needs at least one match
        // unless it is optional too, which adds the starts themselves as ends.
        if (part.isRepeated)
            ends = Repeat(std::move(ends), [&](const Positions& places) { return Once(part, places); });
        if (part.isOptional)
            ends.insert(starts.begin(), starts.end());
        return ends;
    }

    Positions Once(const Particle& part, const Positions& starts)
    {
        // Optional and repeated are left to Ends. Many admits zero rounds, since Repeat keeps the
        // places it was given.
        switch (part.kind)
        {
        case Particle::Kind::Element:
            return AfterElement(part.element, starts);
        case Particle::Kind::Choice:
            return AfterAny(part, starts);
        case Particle::Kind::Many:
            return Repeat(starts, [&](const Positions& places) { return AfterAny(part, places); });
        case Particle::Kind::Sequence:
            break;
        }
        Positions places = starts;
        // Each part starts wherever the one before it could end. Once the set is empty it stays
        // empty, and a sequence without parts gives back its starts.
        for (const Particle& next : part.parts)
            places = Ends(next, places);
        return places;
    }

    // Takes the step again from the places that are new until none turn up. Places lie between 0
    // and the number of children and each is followed once, so this ends even if a step consumes
    // nothing. For `a+` over [a, a, b] it gets {1}, adds 2, finds nothing more and returns {1, 2}.
    template <class Step>
    static Positions Repeat(Positions places, const Step& step)
    {
        for (Positions latest = places; !latest.empty();)
        {
            Positions added;
            for (const std::size_t place : step(latest))
                if (places.insert(place).second)
                    added.insert(place);
            latest = std::move(added);
        }
        return places;
    }

    Positions AfterAny(const Particle& group, const Positions& starts)
    {
        Positions ends;
        for (const Particle& part : group.parts)
            ends.merge(Ends(part, starts));
        // A group without parts consumes nothing instead of failing.
        return group.parts.empty() ? starts : ends;
    }

    Positions AfterElement(const FullName& name, const Positions& starts)
    {
        Positions ends;
        for (const std::size_t start : starts)
            if (start < m_children.size() && m_children[start] == name)
                ends.insert(ends.end(), start + 1);
        // Progress counts even on a branch that fails later; for `a, b, c` over [a, b, x] it ends
        // at 2, the index of x.
        if (!ends.empty())
            m_furthest = std::max(m_furthest, *ends.rbegin());
        return ends;
    }

    std::vector<FullName> m_children;
    std::size_t m_furthest = 0;
};

bool Mentions(const Particle& model, const FullName& name)
{
    return (model.kind == Particle::Kind::Element && model.element == name) ||
           std::ranges::any_of(model.parts, [&](const Particle& part) { return Mentions(part, name); });
}

// How an attribute of some namespace is written at an element; nothing when the namespace has no prefix there.
std::optional<std::string> WrittenName(const Node& element, const FullName& name)
{
    if (name.namespaceUri == element.NamespaceUri())
        return name.name;
    for (Node scope = element; scope; scope = scope.Parent())
        for (const Node& attribute : scope.Attributes())
            if (PrefixOf(attribute.Name()) == "xmlns" && attribute.Value() == name.namespaceUri)
                return fmt::format("{}:{}", attribute.LocalName(), name.name);
    return std::nullopt;
}

// One walk through a document; the first violation ends it.
class Validation
{
public:
    explicit Validation(const Schemas& schemas) : m_schemas(schemas) {}

    void Check(const Node& element)
    {
        const FullName name = NameOf(element);
        // An element without a schema is passed over, but its children are still checked, as they
        // may be in a namespace that has one.
        if (const auto schema = m_schemas.find(name.namespaceUri); schema != m_schemas.end())
        {
            const auto type = schema->second.elements.find(name.name);
            if (type == schema->second.elements.end())
                Refuse(element, "The element '{}' isn't declared in the schema.", element.Name());
            CheckAttributes(element, type->second);
            CheckContent(element, type->second);
        }
        for (const Node& child : element.Children())
            if (child.Type() == NodeType::Element)
                Check(child);
    }

private:
    template <class... Arguments>
    [[noreturn]] static void Refuse(const Node& node, fmt::format_string<Arguments...> reason, Arguments&&... arguments)
    {
        throw Violation{node.Line(), fmt::format(reason, std::forward<Arguments>(arguments)...)};
    }

    // Null when the schema that declares the attribute is not known.
    const AttributeType* FindType(const AttributeUse& use) const
    {
        // The pointer leads into the cached schemas, which the lock in Validate keeps unchanged
        // during the walk. A type given at the use itself comes before one declared for the whole
        // schema.
        if (use.ownType)
            return &*use.ownType;
        const auto schema = m_schemas.find(use.name.namespaceUri);
        if (schema == m_schemas.end())
            return nullptr;
        const auto type = schema->second.attributes.find(use.name.name);
        return type == schema->second.attributes.end() ? nullptr : &type->second;
    }

    void CheckAttributes(const Node& element, const ElementType& type)
    {
        // Holds names with their namespace, so an attribute counts as present whatever prefix it
        // was written with.
        std::set<FullName> present;
        for (const Node& attribute : element.Attributes())
        {
            if (IsNamespaceDeclaration(attribute.Name()) || PrefixOf(attribute.Name()) == "xml")
                continue;
            // Without a prefix an attribute belongs to its element's schema.
            const bool isPrefixed = !PrefixOf(attribute.Name()).empty();
            const FullName name{isPrefixed ? attribute.NamespaceUri() : element.NamespaceUri(), attribute.LocalName()};
            const auto use = std::ranges::find(type.attributes, name, &AttributeUse::name);
            if (use != type.attributes.end())
                CheckValue(element, attribute, FindType(*use));
            else if (!type.isOpen)
                Refuse(element, "The attribute '{}' isn't allowed in the element '{}'.", attribute.Name(),
                       element.Name());
            present.insert(name);
        }
        for (const AttributeUse& use : type.attributes)
            if (!present.contains(use.name))
                Complete(element, use);
    }

    void CheckValue(const Node& element, const Node& attribute, const AttributeType* type)
    {
        if (!type)
            return;
        const std::string value = attribute.Value();
        if (!Fits(value, type->type))
            Refuse(element, "The value '{}' of the attribute '{}' doesn't fit its type '{}'.", value, attribute.Name(),
                   type->type.name);
        // References may lead to other documents, so only the identities are compared.
        if (type->type.name == "id" && !m_ids.insert(value).second)
            Refuse(element, "The identity '{}' occurs twice.", value);
    }

    void Complete(const Node& element, const AttributeUse& use) const
    {
        const AttributeType* type = FindType(use);
        const auto& value = use.defaultValue || !type ? use.defaultValue : type->defaultValue;
        const auto written = WrittenName(element, use.name);
        // A default can only be written if its namespace can be named here; otherwise the
        // attribute is refused as missing if it is required. The use decides on that before the
        // type, and silence from both means optional.
        if (value && written)
            element.SetAttribute(*written, *value);
        else if (use.isRequired.value_or(type && type->isRequired.value_or(false)))
            Refuse(element, "The element '{}' needs the attribute '{}'.", element.Name(),
                   written.value_or(use.name.name));
    }

    static void CheckContent(const Node& element, const ElementType& type)
    {
        using enum ElementType::Content;
        std::vector<Node> children;
        for (const Node& child : element.Children())
        {
            if (child.Type() == NodeType::Text && (type.content == Empty || type.content == Elements))
                Refuse(element, "The element '{}' may not hold text.", element.Name());
            // An open model lets in what it does not speak of.
            if (child.Type() == NodeType::Element && (!type.isOpen || Mentions(type.model, NameOf(child))))
                children.push_back(child);
        }
        if (type.content == Text && !Fits(element.Text(), type.type))
            Refuse(element, "The text of the element '{}' doesn't fit its type '{}'.", element.Name(), type.type.name);

        std::vector<FullName> names;
        std::ranges::transform(children, std::back_inserter(names), NameOf);
        ModelMatch match(std::move(names));
        if (match.Fits(type.model))
            return;
        // For the model `a, b`, [a] gives 1, which is the size, so something is missing; [a, c]
        // gives 1 as well, but there c is the child to blame.
        if (match.Furthest() == children.size())
            Refuse(element, "The content of the element '{}' isn't complete.", element.Name());
        const Node& unexpected = children[match.Furthest()];
        Refuse(unexpected, "The element '{}' isn't expected here in the element '{}'.", unexpected.Name(),
               element.Name());
    }

    const Schemas& m_schemas;
    // Lives as long as the walk, so an identity has to be unique in the document, not just in one
    // element.
    std::set<std::string> m_ids;
};
}

struct SchemaCache::Data
{
    mutable std::shared_mutex lock;
    Schemas schemas;
};

SchemaCache::SchemaCache() : m_data(std::make_unique<Data>()) {}

SchemaCache::~SchemaCache() = default;

bool SchemaCache::Add(const std::string& namespaceUri, const std::string& file, ParseError* error)
{
    // Reading comes before the lock, so a slow file holds up no validation. A failure leaves the
    // stored schemas as they were, while success replaces one under the same namespace.
    ParseError problem;
    const Document document = Document::Load(file, &problem);
    std::optional<Schema> schema = document ? ReadSchema(document, namespaceUri, problem) : std::nullopt;
    if (!schema)
    {
        problem.url = file;
        if (error)
            *error = std::move(problem);
        return false;
    }
    const std::unique_lock guard(m_data->lock);
    m_data->schemas.insert_or_assign(namespaceUri, std::move(*schema));
    return true;
}

bool SchemaCache::Has(const std::string& namespaceUri) const
{
    const std::shared_lock guard(m_data->lock);
    return m_data->schemas.contains(namespaceUri);
}

std::optional<ParseError> SchemaCache::Validate(const Document& document) const
{
    // Validation refers to the schemas without copying them, so the lock has to last until the
    // walk ends.
    const std::shared_lock guard(m_data->lock);
    try
    {
        // Defaults written before a violation stay in the document. A ComError, such as for a
        // document without a root, isn't caught here.
        Validation(m_data->schemas).Check(document.Root());
        return std::nullopt;
    }
    catch (const Violation& violation)
    {
        ParseError error;
        error.code = ViolationCode;
        error.line = violation.line;
        error.reason = violation.reason;
        return error;
    }
}
}
