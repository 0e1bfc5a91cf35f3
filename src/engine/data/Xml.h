// A parsed XML text, to be read node by node. The document owns the nodes; a node is a light handle to be copied.
//
//     Result<Xml> layout = Xml::Parse(text);
//     for (XmlNode child : layout->Root().Children()) Build(child.Name(), child["size"], child.Line());
#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct XmlDocument;

class XmlNode
{
public:
    XmlNode() = default; // an absent element: no name, no attributes, no children
    explicit operator bool() const { return m_node != nullptr; }

    std::string_view Name() const;
    /// The text directly inside the element.
    std::string_view Text() const;
    /// Returns the attribute's value. Empty when there is no such attribute; Has tells the difference.
    std::string_view operator[](const char* attribute) const;
    bool Has(const char* attribute) const;
    std::vector<std::pair<std::string_view, std::string_view>> Attributes() const;

    /// The elements inside, in order; with a name, only those of that name.
    std::vector<XmlNode> Children(const char* name = nullptr) const;
    /// The first element of that name; absent if there is none.
    XmlNode Child(const char* name) const;

    /// The element's line in the file, for messages.
    int Line() const;

private:
    friend class Xml;
    XmlNode(void* node, const XmlDocument* document) : m_node(node), m_document(document) {}

    void* m_node = nullptr;
    const XmlDocument* m_document = nullptr;
};

class Xml
{
public:
    Xml(Xml&&) noexcept;
    Xml& operator=(Xml&&) noexcept;
    ~Xml();

    /// Parses a text. If it is wrong, the error names the line.
    static Result<Xml> Parse(std::string_view text, size_t maxBytes = size_t{64} << 20);
    XmlNode Root() const;

private:
    explicit Xml(std::unique_ptr<XmlDocument> document);

    std::unique_ptr<XmlDocument> m_document;
};
