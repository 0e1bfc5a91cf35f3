#include "engine/ui/layout/LayoutDefaults.h"

#include "engine/scene/ComponentTypes.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/layout/DidYouMean.h"
#include "engine/ui/layout/LayoutFiles.h"
#include "engine/ui/layout/LayoutScope.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/DropDown.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Sprite.h"
#include "engine/ui/widgets/Table.h"
#include "engine/ui/widgets/TextInput.h"
#include "engine/ui/widgets/Toggle.h"

#include <algorithm>
#include <cctype>

namespace {

/// How an element of a kind is laid out by default.
struct Kind
{
    const char* tag;
    int lines;  // how many rows of its column the element takes
    int height; // the element's own height in units
};

constexpr Kind label{"label", 1, 40}, button{"button", 2, 80}, plain{"object", 0, 0};

/// The kind of element for a member, by the widget class to which the member refers.
const Kind* KindOf(const FieldType& type)
{
    static const std::pair<const char*, Kind> kinds[] = {
        {typeid(Label).name(), label},
        {typeid(Sprite).name(), {"sprite", 2, 80}},
        {typeid(PictureWidget).name(), {"sprite", 2, 80}},
        {typeid(Picture).name(), {"picture", 3, 120}},
        {typeid(Widget).name(), {"widget", 1, 40}},
        {typeid(DrawGroup).name(), {"scroll", 8, 340}},
        {typeid(ScrollView).name(), {"scroll", 8, 340}},
        {typeid(Grid).name(), {"grid", 4, 160}},
        {typeid(Table).name(), {"table", 4, 160}},
        {typeid(Button).name(), button},
        {typeid(Toggle).name(), {"toggle", 2, 60}},
        {typeid(ProgressBar).name(), {"progress", 1, 24}},
        {typeid(Slider).name(), {"slider", 1, 36}},
        {typeid(DropDown).name(), {"dropdown", 2, 64}},
        {typeid(TextInput).name(), {"input", 2, 64}},
    };
    for (const auto& [name, kind] : kinds)
        if (std::string_view(type.typeName) == name) return &kind;
    return nullptr;
}

/// The kind of element for a reference to any object, by the member's name.
const Kind& KindOfObject(std::string_view name)
{
    if (name.starts_with("button")) return button;
    if (name.starts_with("label")) return label;
    return plain;
}

/// Makes a caption of a member's name: "buttonClaimAll" becomes "Claim All".
std::string Caption(std::string_view name)
{
    std::string caption;
    name.remove_prefix(std::string_view("button").size());
    for (char letter : name) {
        if (std::isupper(static_cast<unsigned char>(letter)) && !caption.empty()) caption += ' ';
        if (letter != '_') caption += letter;
    }
    return caption;
}

class Column
{
public:
    void Add(const std::string& name, const Kind& kind, const std::string& place)
    {
        LayoutNode node{.tag = kind.tag, .place = place};
        node.Set("name", name);
        if (node.tag == "grid") { // by default, a list has one row below the other
            node.Set("cell", "420x110");
            node.Set("perLine", "1");
        }
        // A list goes into the scroll view that comes just before it.
        bool isList = node.tag == "grid" || node.tag == "table";
        if (isList && !m_items.empty() && m_items.back().node.tag == "scroll") {
            m_items.back().node.children.push_back(std::move(node));
            return;
        }
        if (name.starts_with("button") && node.tag == "button") node.Set("text", Caption(name));
        m_lines += kind.lines;
        m_items.push_back({std::move(node), kind});
    }

    void MoveTo(LayoutNode& owner, LayoutProblems& problems)
    {
        constexpr int lineHeight = 44, linesPerColumn = 18, columnWidth = 440;
        int columns = (m_lines + linesPerColumn - 1) / linesPerColumn, line = 0;
        int linesShown = std::min(m_lines, linesPerColumn);
        for (Item& item : m_items) {
            if (item.kind.lines > 0) {
                int column = line / linesPerColumn,
                    top = linesShown * lineHeight / 2 - line % linesPerColumn * lineHeight;
                item.node.Set("x", std::to_string((2 * column - columns + 1) * columnWidth / 2));
                item.node.Set("y", std::to_string(top - item.kind.lines * lineHeight / 2));
                item.node.Set("size", std::to_string(columnWidth - 20) + "x" + std::to_string(item.kind.height));
            }
            line += item.kind.lines;
            LayoutFiles::Expand(item.node, problems);
            owner.children.push_back(std::move(item.node));
        }
    }

private:
    struct Item
    {
        LayoutNode node;
        Kind kind;
    };
    std::vector<Item> m_items;
    int m_lines = 0;
};

/// Returns how many elements a member needs: one, or as many as its array holds. For a list of any length, the file
/// decides.
size_t WantedBy(const Field& field, Component& sample)
{
    if (field.isSkipped || field.isSetByCode) return 0;
    if (field.type->kind == FieldKind::Ref) return 1;
    bool holdsRefs = field.type->kind == FieldKind::List && field.type->element().kind == FieldKind::Ref;
    return holdsRefs ? field.type->count(field.In(static_cast<Described*>(&sample))) : 0;
}

/// Collects the names of a layout's elements that aren't members of any class that the elements around them have.
void CollectUnclaimed(const LayoutNode& node, std::vector<const FieldTable*> classes, std::vector<std::string>& names)
{
    for (const std::string& className : LayoutScope::ClassesOf(node))
        if (const FieldTable* members = LayoutScope::MembersOf(className)) classes.push_back(members);
    for (const LayoutNode& child : node.children) {
        std::string name = child.Name();
        bool isClaimed = std::any_of(classes.begin(), classes.end(),
                                     [&](const FieldTable* members) { return members->Find(name) != nullptr; });
        if (!name.empty() && !isClaimed) names.push_back(name);
        CollectUnclaimed(child, classes, names);
    }
}

/// Reports an element whose name nearly is that of the member. Otherwise, it would stay unused, and another one would
/// be laid out beside it.
void ReportMisspelt(const LayoutNode& node, const std::string& member, LayoutProblems& problems)
{
    std::vector<std::string> unclaimed;
    CollectUnclaimed(node, {}, unclaimed);
    std::string nearest = NearestName(member, unclaimed);
    if (!nearest.empty())
        node.Report(problems, "has no " + member + ", which its class lists, but one called " + nearest);
}

void CompleteFor(LayoutNode& node, const std::string& className, LayoutProblems& problems)
{
    std::unique_ptr<Component> sample = ComponentTypes::Make(className);
    if (!sample) return node.Report(problems, "has a class that nobody registered: " + className);
    std::string absent = node.Get("absent");
    Column column;
    for (const Field& field : FieldsOf(*sample).All()) {
        size_t wanted = WantedBy(field, *sample);
        if (wanted == 0 || node.Find(field.name) || LayoutNode::IsListed(absent, field.name)) continue;
        size_t there = LayoutScope::FindAll(node, field.name).size();
        if (there == 0 && LayoutScope::FindByModel(node, field.name)) continue;
        const FieldType& type = field.type->kind == FieldKind::List ? field.type->element() : *field.type;
        bool isObject = std::string_view(type.typeName) == typeid(SceneObject).name();
        const Kind* kind = isObject ? &KindOfObject(field.name) : KindOf(type);
        if (there < wanted) ReportMisspelt(node, field.name, problems);
        if (!kind && there < wanted)
            node.Report(problems, "has no element for " + field.name + " of " + className +
                                      "; a reference that only code sets is listed with SetByCode()");
        for (; kind && there < wanted; ++there) column.Add(field.name, *kind, node.place);
    }
    column.MoveTo(node.ContentPlace(), problems);
}

}

void LayoutDefaults::Complete(LayoutNode& root, LayoutProblems& problems)
{
    for (const std::string& className : LayoutScope::ClassesOf(root)) CompleteFor(root, className, problems);
    for (LayoutNode& child : root.children) Complete(child, problems);
}
