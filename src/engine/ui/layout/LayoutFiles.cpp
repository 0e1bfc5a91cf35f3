#include "engine/ui/layout/LayoutFiles.h"

#include "engine/base/Contains.h"
#include "engine/data/OfPackages.h"
#include "engine/data/ResourceCopies.h"
#include "engine/data/Xml.h"
#include "engine/scene/ComponentTypes.h"

#include <algorithm>
#include <map>

namespace {

// most templates inside each other: without a limit, a template that uses itself would never end
constexpr int deepestNesting = 24;

// --- Files as they stand

LayoutNode Convert(const XmlNode& element, const std::string& file)
{
    LayoutNode node{.tag = std::string(element.Name()), .place = file + ":" + std::to_string(element.Line())};
    const auto attributes = element.Attributes();
    node.attributes.assign(attributes.begin(), attributes.end());
    for (const XmlNode& child : element.Children()) node.children.push_back(Convert(child, file));
    return node;
}

/// Files stay in memory, since many of them use the same archetypes.
auto& KnownFiles()
{
    static auto& files = *new OfPackages<std::map<std::string, std::optional<LayoutNode>, std::less<>>>;
    return files.GetOrMake();
}

/// Whether only the game's own layouts are used, since those of the packages don't fit it.
bool& UsesOwn()
{
    static auto& usesOwn = *new OfPackages<bool>;
    return usesOwn.GetOrMake();
}

/// Reads "ui/<path>.xml", or "<path>.xml" for things in the world.
const std::optional<LayoutNode>& ReadFile(std::string_view path, LayoutProblems& problems)
{
    auto& files = KnownFiles();
    auto known = files.find(path);
    if (known != files.end()) return known->second;
    std::optional<LayoutNode> root;
    for (const char* folder : {"ui/", ""}) {
        std::string file = folder + std::string(path) + ".xml";
        const auto isRead = [&](const std::string& bytes) {
            const Result<Xml> xml = Xml::Parse(bytes);
            if (xml)
                root = Convert(xml->Root(), file);
            else
                problems.push_back(file + ": " + xml.Error());
            return xml && !UsesOwn(); // the game's own is the last one
        };
        if (Resources::AnyCopy(file, isRead) || root) break;
    }
    return files[std::string(path)] = std::move(root);
}

/// Copies the attributes of `by` to `node`, except those named in `except`. They replace attributes with the same
/// names. Only "absent", a list of widgets to leave out, is added to the node's own list.
void Override(LayoutNode& node, const LayoutNode& by, const std::vector<std::string>& except = {})
{
    for (const auto& [name, value] : by.attributes) {
        if (Contains(except, name)) continue;
        const std::string* own = node.Find(name);
        node.Set(name, name == "absent" && own ? *own + " " + value : value);
    }
    node.place = by.place;
}

// --- base="...": another template, of which the elements named here differ

/// Reports elements that were meant to change one of the varied template's: the element around them is new, since the
/// template doesn't have it any more, so there would be two of each.
void ReportDoubles(LayoutNode& root, const LayoutNode& added, LayoutProblems& problems)
{
    for (const LayoutNode& child : added.children) {
        if (!child.Name().empty() && root.FindNamed(child.Name()))
            child.Report(problems, "is there twice, since the template has it outside of " + added.Name());
        ReportDoubles(root, child, problems);
    }
}

void Merge(LayoutNode& root, LayoutNode& around, const LayoutNode& changes, LayoutProblems& problems)
{
    for (const LayoutNode& change : changes.children) {
        LayoutNode* same = change.Name().empty() ? nullptr : root.FindNamed(change.Name());
        if (!same) {
            ReportDoubles(root, change, problems);
            around.children.push_back(change);
            continue;
        }
        same->tag = change.tag;
        Override(*same, change);
        Merge(root, *same, change, problems);
    }
}

std::optional<LayoutNode> ReadVaried(std::string_view path, LayoutProblems& problems, int depth = 0)
{
    std::optional<LayoutNode> root = ReadFile(path, problems);
    if (!root) return root;
    std::string name(path.substr(path.rfind('/') + 1));
    if (!root->Find("name")) root->Set("name", name);
    if (!root->Find("class") && ComponentTypes::Make(name)) root->Set("class", name);
    const std::string* basePath = root->Find("base");
    if (!basePath) return root;
    std::optional<LayoutNode> base;
    if (depth < deepestNesting) base = ReadVaried(*basePath, problems, depth + 1);
    if (!base) {
        root->Report(problems, "varies a template that doesn't exist: " + *basePath);
        return root;
    }
    Override(*base, *root, {"base"});
    Merge(*base, *base, *root, problems);
    return base;
}

// --- Archetypes and nested templates

/// Fills in an archetype's attribute, which may contain values of the element that uses the archetype: "{text}", or
/// "{font:36}" with a default. Returns false if the whole attribute is one placeholder without a value; it is then left
/// out.
bool FillIn(std::string& value, const LayoutNode& user, std::vector<std::string>& used, bool& isGivenByUser)
{
    size_t at = 0;
    while ((at = value.find('{', at)) != std::string::npos) {
        size_t end = value.find('}', at);
        if (end == std::string::npos) break;
        std::string inner = value.substr(at + 1, end - at - 1);
        size_t colon = inner.find(':');
        std::string name = inner.substr(0, colon);
        const std::string* given = user.Find(name);
        if (!given && colon == std::string::npos && at == 0 && end + 1 == value.size()) return false;
        isGivenByUser |= given != nullptr;
        std::string filled = given ? *given : colon == std::string::npos ? "" : inner.substr(colon + 1);
        used.push_back(name);
        value.replace(at, end + 1 - at, filled);
        at += filled.size();
    }
    return true;
}

/// Whether an archetype's element exists: with when="text icon", it only does if the archetype is used with one of
/// these attributes.
bool IsWanted(const LayoutNode& node, const LayoutNode& user)
{
    const std::string* names = node.Find("when");
    return !names || std::any_of(user.attributes.begin(), user.attributes.end(),
                                 [&](const auto& given) { return LayoutNode::IsListed(*names, given.first); });
}

void FillIn(LayoutNode& node, const LayoutNode& user, std::vector<std::string>& used)
{
    std::erase_if(node.children, [&](const LayoutNode& child) { return !IsWanted(child, user); });
    std::erase_if(node.attributes, [](const auto& attribute) { return attribute.first == "when"; });
    bool isGivenByUser = false;
    std::erase_if(node.attributes,
                  [&](auto& attribute) { return !FillIn(attribute.second, user, used, isGivenByUser); });
    if (isGivenByUser) node.place = user.place; // if the value is wrong, the report names the element that has set it
    for (LayoutNode& child : node.children) FillIn(child, user, used);
}

void CloseContent(LayoutNode& node)
{
    node.takesContent = false;
    for (LayoutNode& child : node.children) CloseContent(child);
}

/// Removes content="true" from the element, and returns whether it was there. It marks the element to which the
/// children are added that a user of the template writes.
bool RemoveContentMark(LayoutNode& node)
{
    return std::erase_if(node.attributes, [](const auto& attribute) { return attribute.first == "content"; }) > 0;
}

void RemoveAbsent(LayoutNode& node, const std::string& names)
{
    std::erase_if(node.children, [&](const LayoutNode& child) { return LayoutNode::IsListed(names, child.Name()); });
    for (LayoutNode& child : node.children) RemoveAbsent(child, names);
}

class Expander
{
public:
    explicit Expander(LayoutProblems& problems) : m_problems(problems) {}

    std::optional<LayoutNode> ExpandFile(std::string_view path)
    {
        std::optional<LayoutNode> root = ReadVaried(path, m_problems);
        if (root) Expand(*root, true);
        return root;
    }

    void Expand(LayoutNode& node, bool staysOpen)
    {
        if (node.IsComponent()) return;
        staysOpen |= RemoveContentMark(node);
        if (++m_depth > deepestNesting) {
            node.Report(m_problems, "contains itself");
            node.children.clear();
        } else if (node.tag == "use") {
            Use(node, staysOpen);
        } else if (const auto& archetype = ReadFile("archetypes/" + node.tag, m_problems)) {
            Apply(node, *archetype, staysOpen);
        } else {
            ExpandPlain(node, staysOpen);
        }
        --m_depth;
        if (node.Find("absent")) RemoveAbsent(node, node.Get("absent"));
    }

private:
    void ExpandPlain(LayoutNode& node, bool staysOpen)
    {
        for (LayoutNode& child : node.children) Expand(child, false);
        node.takesContent = staysOpen;
    }

    /// Replaces an element that names an archetype (a ready-made element) by a copy of that archetype.
    void Apply(LayoutNode& node, LayoutNode archetype, bool staysOpen)
    {
        LayoutNode user = std::move(node);
        std::vector<std::string> used;
        FillIn(archetype, user, used);
        node = std::move(archetype);
        Override(node, user, used);
        // An archetype may have the name of an element that exists without archetypes. Then it only gives this element
        // other default attributes, and must not be applied again to the result.
        if (node.tag == user.tag)
            ExpandPlain(node, true);
        else
            Expand(node, true);
        Fill(node, std::move(user.children), staysOpen);
    }

    /// For <use template="..."/>: inserts another template.
    void Use(LayoutNode& node, bool staysOpen)
    {
        LayoutNode user = std::move(node);
        std::string path = user.Get("template");
        std::optional<LayoutNode> used = ReadVaried(path, m_problems);
        if (!used) user.Report(m_problems, "uses a template that doesn't exist: " + path);
        node = used ? std::move(*used) : LayoutNode{.tag = "object"};
        Override(node, user, {"template"});
        Expand(node, true);
        Fill(node, std::move(user.children), staysOpen);
    }

    /// Adds the children to the node. A child with the name of an existing element replaces that element. `staysOpen`:
    /// whether further children may be added at the same place later.
    void Fill(LayoutNode& node, std::vector<LayoutNode> children, bool staysOpen)
    {
        std::vector<LayoutNode> added;
        for (LayoutNode& child : children) {
            Expand(child, false);
            LayoutNode* same =
                child.Name().empty() || child.Name() == node.Name() ? nullptr : node.FindNamed(child.Name());
            (same ? *same : added.emplace_back()) = std::move(child);
        }
        LayoutNode& place = node.ContentPlace();
        CloseContent(node);
        place.takesContent = staysOpen;
        std::move(added.begin(), added.end(), std::back_inserter(place.children));
    }

    LayoutProblems& m_problems;
    int m_depth = 0;
};

}

std::optional<LayoutNode> LayoutFiles::Read(std::string_view path, LayoutProblems& problems)
{
    return Expander(problems).ExpandFile(path);
}

void LayoutFiles::Expand(LayoutNode& node, LayoutProblems& problems) { Expander(problems).Expand(node, false); }

void LayoutFiles::Clear() { KnownFiles().clear(); }

bool LayoutFiles::UseOwnOnly(bool isSet)
{
    if (std::exchange(UsesOwn(), isSet) == isSet) return false;
    Clear();
    return true;
}
