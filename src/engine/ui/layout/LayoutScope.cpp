/*
 * Works out which elements of a layout tree the members of a component class can refer to. Class
 * names come from an element's attribute, and a sample component supplies the field table of each.
 * The search by name uses these tables to decide where to stop descending, while the search by
 * model looks through the whole subtree.
 */
#include "engine/ui/layout/LayoutScope.h"

#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/render/models/Model.h"
#include "engine/scene/ComponentTypes.h"

#include <map>

const FieldTable* LayoutScope::MembersOf(const std::string& className)
{
    // Null results are kept too, so a class must be registered before it is first asked for.
    static auto& known = *new std::map<std::string, const FieldTable*>;
    auto found = known.find(className);
    if (found != known.end()) return found->second;
    std::unique_ptr<Component> sample = ComponentTypes::Make(className);
    // The pointer outlives the sample, so the table must not belong to the single component.
    return known[className] = sample ? &FieldsOf(*sample) : nullptr;
}

std::vector<std::string> LayoutScope::ClassesOf(const LayoutNode& node)
{
    const std::string* classes = node.Find("class");
    return classes ? Text::SplitWithoutEmpty(*classes, " ") : std::vector<std::string>();
}

static bool Claims(const LayoutNode& node, std::string_view name)
{
    for (const std::string& className : LayoutScope::ClassesOf(node)) {
        const FieldTable* members = LayoutScope::MembersOf(className);
        if (members && members->Find(name)) return true;
    }
    return false;
}

static void Collect(const LayoutNode& node, std::string_view name, std::vector<const LayoutNode*>& found)
{
    for (const LayoutNode& child : node.children) {
        if (const std::string* own = child.Find("name"); own && *own == name) found.push_back(&child);
        // A child that claims the name can still be found itself; only what lies below it is left
        // out.
        if (!child.children.empty() && !Claims(child, name)) Collect(child, name, found);
    }
}

std::vector<const LayoutNode*> LayoutScope::FindAll(const LayoutNode& node, std::string_view name)
{
    std::vector<const LayoutNode*> found;
    // Starts with the children, so the claim of the node's own class doesn't block its own search.
    Collect(node, name, found);
    if (const std::string* own = node.Find("name"); own && *own == name && found.empty()) found.push_back(&node);
    return found;
}

const LayoutNode* LayoutScope::FindByModel(const LayoutNode& node, std::string_view name)
{
    const std::string* path = node.Find("model");
    auto model = path ? Resources::Load<Model>(*path) : nullptr;
    if (model && model->Find(name)) return &node;
    for (const LayoutNode& child : node.children)
        if (const LayoutNode* found = FindByModel(child, name)) return found;
    return nullptr;
}
