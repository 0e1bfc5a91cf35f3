/*
 * Wraps a pugixml tree behind handles that don't expose the library. Parse checks the size, notes
 * where the lines end, loads the tree and refuses deep nesting, so a document that gets out has
 * passed all of these. Handles hold a raw pointer to their node and one to the document, and the
 * texts they return lie in the document's memory. Both are therefore usable just as long as the
 * Xml that they came from.
 */
#include "engine/data/Xml.h"

#include <algorithm>
#include <pugixml.hpp>

struct XmlDocument
{
    pugi::xml_document tree;
    // Offsets of the line feeds in ascending order, which the binary search in LineAt relies on.
    std::vector<ptrdiff_t> lineEnds;

    int LineAt(ptrdiff_t offset) const
    {
        return static_cast<int>(std::lower_bound(lineEnds.begin(), lineEnds.end(), offset) - lineEnds.begin()) + 1;
    }
};

static pugi::xml_node NodeOf(void* node) { return pugi::xml_node(static_cast<pugi::xml_node_struct*>(node)); }

std::string_view XmlNode::Name() const { return NodeOf(m_node).name(); }
std::string_view XmlNode::Text() const { return NodeOf(m_node).text().get(); }
std::string_view XmlNode::operator[](const char* attribute) const
{
    return NodeOf(m_node).attribute(attribute).value();
}
// This asks whether the attribute handle is null, not whether the value is empty: size="" counts
// as present.
bool XmlNode::Has(const char* attribute) const { return !NodeOf(m_node).attribute(attribute).empty(); }

std::vector<std::pair<std::string_view, std::string_view>> XmlNode::Attributes() const
{
    std::vector<std::pair<std::string_view, std::string_view>> attributes;
    for (pugi::xml_attribute attribute : NodeOf(m_node).attributes())
        attributes.emplace_back(attribute.name(), attribute.value());
    return attributes;
}

std::vector<XmlNode> XmlNode::Children(const char* name) const
{
    std::vector<XmlNode> children;
    for (pugi::xml_node child : NodeOf(m_node).children()) {
        // Text between the elements is a node of its own in pugixml and is left out here.
        bool isWanted = child.type() == pugi::node_element && (!name || std::string_view(child.name()) == name);
        if (isWanted) children.push_back(XmlNode(child.internal_object(), m_document));
    }
    return children;
}

XmlNode XmlNode::Child(const char* name) const
{
    pugi::xml_node child = NodeOf(m_node).child(name);
    // An absent node gives absent children, so lookups can be chained and tested once at the end.
    return child ? XmlNode(child.internal_object(), m_document) : XmlNode();
}

int XmlNode::Line() const { return m_node ? m_document->LineAt(NodeOf(m_node).offset_debug()) : 0; }

Xml::Xml(std::unique_ptr<XmlDocument> document) : m_document(std::move(document)) {}
// A move hands over the pointer and leaves the XmlDocument where it is, so existing nodes stay
// valid. These members are defined here because the header knows XmlDocument just by name.
Xml::Xml(Xml&&) noexcept = default;
Xml& Xml::operator=(Xml&&) noexcept = default;
Xml::~Xml() = default;

/// Whether the document is nested too deeply for the code that reads it recursively.
static bool IsTooDeep(pugi::xml_node root)
{
    constexpr int deepest = 200;
    int depth = 0;
    // Walks depth-first without recursion, as recursion could itself exhaust the stack. The
    // document has depth 0 and its outermost element 1; text counts as a level too.
    for (pugi::xml_node node = root; node;) {
        if (depth > deepest) return true;
        if (node.first_child()) {
            node = node.first_child();
            ++depth;
            continue;
        }
        // Climbs until a node has a sibling to go on with. Arriving at the root means that
        // everything was visited.
        while (node && node != root && !node.next_sibling()) {
            node = node.parent();
            --depth;
        }
        if (node == root) break;
        node = node.next_sibling();
    }
    return false;
}

Result<Xml> Xml::Parse(std::string_view text, size_t maxBytes)
{
    if (text.size() > maxBytes) return Failure{"more than " + std::to_string(maxBytes) + " bytes of XML"};
    auto document = std::make_unique<XmlDocument>();
    for (size_t end = text.find('\n'); end != std::string_view::npos; end = text.find('\n', end + 1))
        document->lineEnds.push_back(static_cast<ptrdiff_t>(end));

    constexpr unsigned flags = pugi::parse_default | pugi::parse_trim_pcdata;
    // The encoding is fixed so that pugixml's offsets count the same bytes as lineEnds; converting
    // from a detected encoding would shift them.
    pugi::xml_parse_result result = document->tree.load_buffer(text.data(), text.size(), flags, pugi::encoding_utf8);
    if (!result)
        return Failure{"line " + std::to_string(document->LineAt(result.offset)) + ": " + result.description()};
    if (IsTooDeep(document->tree)) return Failure{"the XML is nested too deeply"};
    return Xml(std::move(document));
}

XmlNode Xml::Root() const { return XmlNode(m_document->tree.document_element().internal_object(), m_document.get()); }
