/*
 * Searches an element's attributes and the tree below it by plain scans in stored order, so the
 * first match wins. Lookups return pointers into the element's own vectors, which hold only until
 * those vectors change.
 */
#include "engine/ui/layout/LayoutNode.h"

#include <algorithm>

const std::string* LayoutNode::Find(std::string_view attribute) const
{
    for (const auto& [name, value] : attributes)
        if (name == attribute) return &value;
    return nullptr;
}

std::string LayoutNode::Get(std::string_view attribute, std::string_view otherwise) const
{
    const std::string* found = Find(attribute);
    return found ? *found : std::string(otherwise);
}

void LayoutNode::Set(std::string_view attribute, std::string value)
{
    // Overwriting in place keeps the attribute's position and avoids a second entry, which Find
    // would never reach.
    for (auto& [name, old] : attributes)
        if (name == attribute) {
            old = std::move(value);
            return;
        }
    attributes.emplace_back(attribute, std::move(value));
}

LayoutNode* LayoutNode::FindNamed(std::string_view name)
{
    if (const std::string* own = Find("name"); own && *own == name) return this;
    for (LayoutNode& child : children)
        if (LayoutNode* found = child.FindNamed(name)) return found;
    return nullptr;
}

static LayoutNode* FindMarked(LayoutNode& node)
{
    // Children come before the node itself, so a mark deeper down wins over one on an element
    // around it.
    for (LayoutNode& child : node.children)
        if (LayoutNode* found = FindMarked(child)) return found;
    return node.takesContent ? &node : nullptr;
}

LayoutNode& LayoutNode::ContentPlace()
{
    LayoutNode* marked = FindMarked(*this);
    return marked ? *marked : *this;
}

bool LayoutNode::IsListed(std::string_view names, std::string_view name)
{
    while (!names.empty()) {
        size_t end = std::min(names.find(' '), names.size());
        // Two spaces in a row yield an empty entry; without the first check, it would match every
        // element that has no name.
        if (!name.empty() && names.substr(0, end) == name) return true;
        // Skips the space too. For the last entry, end + 1 is past the end, and remove_prefix must
        // not get more than the size.
        names.remove_prefix(std::min(end + 1, names.size()));
    }
    return false;
}

void LayoutNode::Report(LayoutProblems& problems, std::string_view what) const
{
    std::string named = Name().empty() ? "<" + tag + ">" : "<" + tag + " name=\"" + Name() + "\">";
    problems.push_back(place + ": " + named + " " + std::string(what));
}
