/*
 * Makes a tree of scene objects from a tree of layout nodes. BuildElement goes from the top down
 * and gives an object its components, fields and place before it makes the children. References
 * wait until the whole tree stands, since they may point to elements that come later: first those
 * the file names, then those matched by field name, and last the buttons get their handlers.
 * m_objects and m_components lead from a node to what was made for it. A mistake in the file is
 * reported to m_problems, and building goes on.
 */
#include "engine/ui/LayoutBuilder.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/render/Texture.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/ui/Button.h"
#include "engine/ui/DrawGroup.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutScope.h"
#include "engine/ui/MethodCall.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/TextKey.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UiRoot.h"

#include <algorithm>
#include <charconv>
#include <cmath>

// --- Reading values

static std::vector<std::string> Split(const std::string& text, char separator)
{
    // Empty parts are kept: "a,,b" gives three, "a," two and an empty text one empty part. So the
    // result always has a first and a last element, which Place relies on.
    std::vector<std::string> parts;
    for (size_t at = 0; at <= text.size();) {
        size_t end = std::min(text.find(separator, at), text.size());
        parts.push_back(text.substr(at, end - at));
        at = end + 1;
    }
    return parts;
}

static bool ReadNumber(std::string_view text, float& value)
{
    // The whole text must be a number. "12px" fails, though value then already holds 12.
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

/// "300x90"
static bool ReadSize(const std::string& text, Vec2& size)
{
    size_t cross = text.find('x');
    return cross != std::string::npos && ReadNumber(std::string_view(text).substr(0, cross), size.x) &&
           ReadNumber(std::string_view(text).substr(cross + 1), size.y);
}

/// Lists too: "FF0000|00FF00" for plain values, "0,0 0.5,1.2 1,1" for records.
static bool ReadValue(const FieldType& type, void* value, const std::string& text)
{
    if (type.kind == FieldKind::List) {
        const FieldType& element = type.element();
        std::vector<std::string> parts;
        // Records are separated by spaces because commas already part their members. An empty text
        // means an empty list, where Split would give one empty element.
        if (!text.empty()) parts = Split(text, element.kind == FieldKind::Record ? ' ' : '|');
        if (!type.resize(value, parts.size())) return false;
        for (size_t i = 0; i < parts.size(); ++i)
            if (!ReadValue(element, type.at(value, i), parts[i])) return false;
        return true;
    }
    if (type.kind == FieldKind::Record) {
        const auto& members = type.record().All();
        // A record with a single member takes the text whole, commas included.
        if (members.size() == 1) return ReadValue(*members[0].type, members[0].In(value), text);
        std::vector<std::string> parts = Split(text, ',');
        // Too many parts are an error, but too few are not: "1,2" for three members leaves the
        // third as it was.
        if (parts.size() > members.size()) return false;
        for (size_t i = 0; i < parts.size(); ++i)
            if (!ReadValue(*members[i].type, members[i].In(value), parts[i])) return false;
        return true;
    }
    return SetFromText(type, value, text);
}

static int Rounded(float value) { return static_cast<int>(std::lround(value)); }

// --- Components

namespace {

struct Element
{
    const char* tag;
    std::vector<const char*> components;
};

const std::vector<Element>& PlainElements()
{
    static const auto& elements = *new std::vector<Element>{
        {"object", {}},         {"widget", {"Widget"}},   {"label", {"Label"}},
        {"sprite", {"Sprite"}}, {"picture", {"Picture"}}, {"group", {"DrawGroup", "Widget"}},
    };
    return elements;
}

/// Attributes that the builder itself reads.
bool IsReserved(std::string_view attribute)
{
    // SetFields passes these over, so a field of the same name can't be set on the element itself.
    // A component written as a child element can still set it, except for "name" and "enabled".
    static constexpr std::string_view reserved[] = {"name",  "class",  "enabled", "absent", "active", "tag",
                                                    "layer", "rect",   "x",       "y",      "anchor", "margin",
                                                    "size",  "pixels", "touch",   "cell"};
    return std::find(std::begin(reserved), std::end(reserved), attribute) != std::end(reserved);
}

/// Short names for fields that nearly every file sets.
std::string FieldName(const std::string& attribute)
{
    static constexpr std::pair<std::string_view, const char*> shortNames[] = {
        {"font", "fontSize"}, {"sprite", "spriteName"}, {"lines", "maxLines"}, {"perLine", "maxPerLine"}};
    for (auto [shortName, name] : shortNames)
        if (attribute == shortName) return name;
    return attribute;
}

}

Component* LayoutBuilder::AddComponent(const LayoutNode& node, SceneObject& object, const std::string& className)
{
    // A class that is already there is used again, so a Label child inside a label element sets
    // the fields of that same Label. The exact class counts, not one derived from it.
    for (const auto& component : object.Components())
        if (ComponentTypes::NameOf(*component) == className) return component.get();
    std::unique_ptr<Component> made = ComponentTypes::Make(className);
    if (made) return &object.AddComponent(std::move(made));
    node.Report(m_problems, "has a class that nobody registered: " + className);
    return nullptr;
}

void LayoutBuilder::AddComponents(const LayoutNode& node, SceneObject& object)
{
    auto plain = std::find_if(PlainElements().begin(), PlainElements().end(),
                              [&](const Element& element) { return node.tag == element.tag; });
    if (plain == PlainElements().end())
        node.Report(m_problems, "is neither a plain element nor an archetype");
    else
        for (const char* className : plain->components) AddComponent(node, object, className);
    // Place uses the widget without a check when there is a size, rect or anchor, so one has to
    // exist by then.
    bool hasRectangle = node.Find("size") || node.Find("rect") || node.Find("anchor") || node.Find("touch");
    if (hasRectangle && !object.Get<Widget>()) AddComponent(node, object, "Widget");

    for (const std::string& className : LayoutScope::ClassesOf(node)) AddComponent(node, object, className);
    for (const LayoutNode& child : node.children)
        if (child.IsComponent()) m_components[&child] = AddComponent(child, object, child.tag);
    if (node.Get("touch") == "true" || node.Find("click")) {
        AddComponent(node, object, "TouchArea");
        if (auto* widget = object.Get<Widget>()) widget->resizesTouchArea = true;
    }
    // If a component has a click field of its own, SetFields will fill that one. Otherwise a
    // Button is added to take the call, as the attribute would find no field.
    bool isClickTaken = std::any_of(object.Components().begin(), object.Components().end(),
                                    [](const auto& component) { return FieldsOf(*component).Find("click"); });
    if (node.Find("click") && !isClickTaken) AddComponent(node, object, "Button");
}

// --- Fields

/// "OnButton_Close" or "OnTab(3)", of the nearest object from there upwards that has such a method.
static bool SetCall(SceneObject& object, MethodCall& call, const std::string& text)
{
    // "OnTab(3)" becomes the method "OnTab" with the argument "3". The method's name is written
    // even if no object has it, so after a false the call is half filled; WireButton resets it for
    // that reason.
    size_t bracket = text.find('(');
    call.method = text.substr(0, bracket);
    if (bracket != std::string::npos) call.argument = text.substr(bracket + 1, text.rfind(')') - bracket - 1);
    for (SceneObject* at = &object; at; at = at->Parent())
        for (const auto& component : at->Components())
            if (FieldsOf(*component).FindMethod(call.method)) {
                call.target = at;
                return true;
            }
    return false;
}

bool LayoutBuilder::SetField(const LayoutNode& node, Component& component, const std::string& name,
                             const std::string& text)
{
    // False means that the component has no such field, and the caller tries the next one. A value
    // that can't be read is reported here and counts as taken, so that it doesn't land in another
    // component.
    const Field* field = FieldsOf(component).Find(FieldName(name));
    if (!field || field->isSkipped) return false;
    void* value = field->In(static_cast<Described*>(&component));
    bool isRead = true;
    // A call can be resolved at once, because the parents already have their components. A
    // reference is just noted, since its target may not have been made yet.
    if (field->type == &FieldTypeOf<MethodCall>())
        isRead = SetCall(component.Object(), *static_cast<MethodCall*>(value), text);
    else if (field->type->kind == FieldKind::Ref)
        m_references.push_back({&node, &component, field, text});
    else
        isRead = ReadValue(*field->type, value, text);
    if (!isRead) node.Report(m_problems, "can't have " + name + "=\"" + text + "\"");
    return true;
}

/// enabled="false" means what makes the element more than a picture, if there is such a thing: the button, the input.
static void Disable(SceneObject& object)
{
    auto isDrawn = [](const Component& component) {
        return dynamic_cast<const Widget*>(&component) || dynamic_cast<const DrawGroup*>(&component) ||
               dynamic_cast<const TouchArea*>(&component);
    };
    // One component that isn't a widget, group or touch area makes it a control. A sprite with a
    // Button loses just the Button and stays visible; a sprite alone is switched off itself.
    bool isControl = !std::all_of(object.Components().begin(), object.Components().end(),
                                  [&](const auto& component) { return isDrawn(*component); });
    for (const auto& component : object.Components())
        if (!isControl || !isDrawn(*component)) component->SetEnabled(false);
}

void LayoutBuilder::SetFields(const LayoutNode& node, SceneObject& object)
{
    // A screen's own members come before those of the widgets on the same object.
    std::vector<Component*> components;
    for (const auto& component : object.Components()) components.push_back(component.get());
    std::vector<std::string> classes = LayoutScope::ClassesOf(node);
    // The first component that knows an attribute takes it, so the order decides when two have a
    // field of the same name. Stable, to keep the order within both halves.
    std::stable_partition(components.begin(), components.end(), [&](Component* component) {
        return std::find(classes.begin(), classes.end(), ComponentTypes::NameOf(*component)) != classes.end();
    });
    for (const auto& [name, text] : node.attributes) {
        if (IsReserved(name)) continue;
        auto* picture = object.Get<Picture>();
        // A key goes to a TextKey and not into the label's text field. The list of components was
        // copied above, so adding one here doesn't disturb it.
        if (name == "text" && text.starts_with("k_") && object.Get<Label>()) {
            object.GetOrAdd<TextKey>().key = text;
            if (Texts::GetPlain(text).empty()) node.Report(m_problems, "has a text that no language knows: " + text);
        } else if (name == "texture" && picture) {
            picture->SetTexture(Resources::Load<Texture>(text));
            if (!picture->GetTexture()) node.Report(m_problems, "shows a texture that doesn't exist: " + text);
        } else if (std::none_of(components.begin(), components.end(),
                                [&](Component* component) { return SetField(node, *component, name, text); })) {
            node.Report(m_problems, "has nothing called " + name);
        }
    }
    for (const LayoutNode& child : node.children) {
        // Null if the class was unknown, which AddComponent has already reported.
        Component* component = child.IsComponent() ? m_components[&child] : nullptr;
        if (!component) continue;
        for (const auto& [name, text] : child.attributes) {
            if (name == "enabled")
                component->SetEnabled(text != "false");
            else if (name != "name" && !SetField(child, *component, name, text))
                child.Report(m_problems, "has nothing called " + name);
        }
    }
    // The fields were written directly, past the setters, so the widget has to be told that it
    // changed.
    if (auto* widget = object.Get<Widget>()) widget->MarkChanged();
    // Comes after the child elements, so it overrules an enabled="true" on a component that it
    // switches off.
    if (node.Get("enabled") == "false") Disable(object);
    auto* sprite = object.Get<Sprite>();
    if (sprite && !sprite->SpriteName().empty() && !sprite->IsFound())
        node.Report(m_problems, "shows a sprite that doesn't exist: " + sprite->SpriteName());
}

// --- Places

namespace {

/// Where a widget is held: a point of the rectangle around it, or along one or both of its axes.
struct Hold
{
    const char* name;
    // Where low and high are equal on an axis, the widget is held at a point and keeps its size;
    // where they differ, it stretches between the two. "top-edge" stretches in x and is held at
    // the top in y.
    Vec2 low, high; // fractions of the rectangle
};
constexpr Hold holds[] = {
    {"top-left", {0.0f, 1.0f}, {0.0f, 1.0f}},     {"top", {0.5f, 1.0f}, {0.5f, 1.0f}},
    {"top-right", {1.0f, 1.0f}, {1.0f, 1.0f}},    {"left", {0.0f, 0.5f}, {0.0f, 0.5f}},
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}},       {"right", {1.0f, 0.5f}, {1.0f, 0.5f}},
    {"bottom-left", {0.0f, 0.0f}, {0.0f, 0.0f}},  {"bottom", {0.5f, 0.0f}, {0.5f, 0.0f}},
    {"bottom-right", {1.0f, 0.0f}, {1.0f, 0.0f}}, {"fill", {0.0f, 0.0f}, {1.0f, 1.0f}},
    {"top-edge", {0.0f, 1.0f}, {1.0f, 1.0f}},     {"bottom-edge", {0.0f, 0.0f}, {1.0f, 0.0f}},
    {"left-edge", {0.0f, 0.0f}, {0.0f, 1.0f}},    {"right-edge", {1.0f, 0.0f}, {1.0f, 1.0f}},
};

/// The next object up that has a rectangle. Absent for the outermost: the template finds it when it is used.
SceneObject* RectangleAround(const SceneObject& object)
{
    for (SceneObject* at = object.Parent(); at; at = at->Parent())
        if (at->Get<Widget>()) return at;
    return nullptr;
}

// Ties each side to a fraction of the rectangle around plus whole units. Held at "center" with a
// size of 300x90, no offset and a pivot of 0.5, 0.5, the sides lie at -150, 150, -45 and 45. With
// "fill" and a margin of 8 they lie at 8 and -8 from the edges. A stretched axis ignores the
// offset and the size, and a held one the margin.
void Attach(Widget& widget, const Hold& hold, Vec2 offset, Vec4 margin)
{
    SceneObject* around = RectangleAround(widget.Object());
    Vec2 pivot = PivotOffset(widget.GetPivot()), size(widget.Width(), widget.Height());
    Anchor* anchors[2][2] = {{&widget.leftAnchor, &widget.rightAnchor}, {&widget.bottomAnchor, &widget.topAnchor}};
    for (int axis = 0; axis < 2; ++axis) {
        bool isStretched = hold.low[axis] != hold.high[axis];
        // A strip along an edge lies inside, not across it.
        bool isStrip = !isStretched && hold.low[1 - axis] != hold.high[1 - axis];
        float low = isStretched ? margin[axis] : offset[axis] - pivot[axis] * size[axis];
        // The pivot has no say here. A "top-edge" strip 60 high reaches from -60 to 0 below the
        // top, a "bottom-edge" one from 0 to 60 above the bottom.
        if (isStrip) low = hold.low[axis] > 0.5f ? offset[axis] - size[axis] : offset[axis];
        float high = isStretched ? -margin[axis + 2] : low + size[axis];
        *anchors[axis][0] = {around, hold.low[axis], Rounded(low)};
        *anchors[axis][1] = {around, hold.high[axis], Rounded(high)};
    }
}

}

/// Lists that their file doesn't place begin where the window of the scroll view around them begins.
static void PlaceInScrollView(Widget& list)
{
    SceneObject* parent = list.Object().Parent();
    auto* scroll = parent ? parent->Get<ScrollView>() : nullptr;
    auto* grid = list.Get<Grid>();
    auto* table = list.Get<Table>();
    if (!scroll || (!grid && !table)) return;
    bool isSideways = scroll->movement == ScrollMovement::Horizontal;
    Vec2 soft = scroll->Panel().ClipSoftness(), start(0.0f); // from the middle of the window's first side
    if (table) {
        table->pivot = isSideways ? Pivot::Left : Pivot::Top;
    } else {
        // A grid starts at the middle of its first cell, with the first line centred in the
        // window. Three cells of 100x80 per line, scrolled vertically, start at -100, -40 from the
        // middle of the top side. A maxPerLine of 0 counts as one.
        float inLine = static_cast<float>(std::max(grid->maxPerLine, 1) - 1);
        start = isSideways ? Vec2(grid->cellWidth, inLine * grid->cellHeight) * 0.5f
                           : Vec2(-inLine * grid->cellWidth, -grid->cellHeight) * 0.5f;
    }
    // Moves the start past the soft edge, where the first row would be faded.
    start += isSideways ? Vec2(soft.x, 0.0f) : Vec2(0.0f, -soft.y);
    Vec2 side = isSideways ? Vec2(0.0f, 0.5f) : Vec2(0.5f, 1.0f);
    Attach(list, {"", side, side}, start, Vec4(0.0f));
}

static void SetCell(SceneObject& object, Vec2 size)
{
    auto* grid = object.Get<Grid>();
    if (!grid) return;
    grid->cellWidth = size.x;
    grid->cellHeight = size.y;
}

void LayoutBuilder::Place(const LayoutNode& node, SceneObject& object)
{
    auto* widget = object.Get<Widget>();
    Vec2 place(0.0f), size(0.0f);
    std::string sizeText = node.Get("size");
    // The size in a rect replaces a size attribute, while x and y, read below, replace the place
    // in the rect. Sizes are set before the anchors, since Attach reads the widget's width and
    // height.
    if (const std::string* rectangle = node.Find("rect")) { // "x,y,WxH"
        std::vector<std::string> parts = Split(*rectangle, ',');
        if (parts.size() != 3 || !ReadNumber(parts[0], place.x) || !ReadNumber(parts[1], place.y))
            node.Report(m_problems, "needs a rect like \"0,-30,1000x560\"");
        sizeText = parts.back();
    }
    for (int axis = 0; axis < 2; ++axis)
        if (const std::string* text = node.Find(axis == 0 ? "x" : "y"); text && !ReadNumber(*text, place[axis]))
            node.Report(m_problems, "needs a number for x and y");

    auto* label = object.Get<Label>();
    auto* picture = object.Get<PictureWidget>();
    if (!sizeText.empty()) {
        if (!ReadSize(sizeText, size)) node.Report(m_problems, "needs a size like \"300x90\"");
        widget->SetSize(Rounded(size.x), Rounded(size.y));
    } else if (label && !node.Find("overflow")) {
        // Without a size the label follows its text, unless the file chooses an overflow itself.
        label->SetOverflow(Overflow::Grow);
    } else if (picture && !node.Find("width")) {
        picture->MakeNaturalSize();
    }

    // Has to be done before PlaceInScrollView, which works out the start from the size of the
    // cells.
    if (const std::string* cell = node.Find("cell")) {
        if (!ReadSize(*cell, size)) node.Report(m_problems, "needs a cell like \"1000x110\"");
        SetCell(object, size);
    }
    const std::string* anchor = node.Find("anchor");
    // Without an anchor the place is a position relative to the parent; with one it is the offset
    // from the point where the widget is held. A list moves to the start of its scroll view just
    // when the file gives no place at all.
    if (!anchor) {
        bool isPlaced = node.Find("x") || node.Find("y") || node.Find("rect");
        object.SetLocalPosition(Vec3(place, 0.0f));
        if (!isPlaced && widget) PlaceInScrollView(*widget);
        return;
    }
    Vec4 margin(0.0f);
    // With any count of parts but four, the first one serves for all sides.
    if (const std::string* text = node.Find("margin")) { // "8", or left, bottom, right, top
        std::vector<std::string> parts = Split(*text, ',');
        for (int side = 0; side < 4; ++side)
            if (!ReadNumber(parts.size() == 4 ? parts[static_cast<size_t>(side)] : parts[0], margin[side]))
                node.Report(m_problems, "needs a margin like \"8\" or \"8,8,8,60\"");
    }
    auto hold = std::find_if(std::begin(holds), std::end(holds), [&](const Hold& one) { return one.name == *anchor; });
    if (hold == std::end(holds))
        node.Report(m_problems, "has no such anchor: " + *anchor);
    else
        Attach(*widget, *hold, place, margin);
}

// --- References and handlers

/// The object or component that a reference may hold: on the element itself, else the first one below it.
static const Tracked* Acceptable(const FieldType& type, const SceneObject& object)
{
    // The object comes before its components, and both before the children, which are searched
    // depth first.
    if (type.accepts(&object)) return &object;
    for (const auto& component : object.Components())
        if (type.accepts(component.get())) return component.get();
    for (int i = 0; i < object.ChildCount(); ++i)
        if (const Tracked* found = Acceptable(type, object.Child(i))) return found;
    return nullptr;
}

void LayoutBuilder::FillReference(const LayoutNode& node, Component& component, const Field& field)
{
    void* value = field.In(static_cast<Described*>(&component));
    std::vector<const LayoutNode*> named = LayoutScope::FindAll(node, field.name);
    // An element that stands for a component offers that component alone; any other offers its
    // object and what lies below.
    auto targetOf = [&](const LayoutNode& element, const FieldType& type) -> const Tracked* {
        if (Component* own = element.IsComponent() ? m_components[&element] : nullptr)
            return type.accepts(own) ? own : nullptr;
        return Acceptable(type, *m_objects.at(&element));
    };
    // A reference that is already set stays. Otherwise the first element of the field's name that
    // fits is taken, and a problem is reported if there are such elements but none fits.
    if (field.type->kind == FieldKind::Ref && !*static_cast<AnyRef*>(value)) {
        for (const LayoutNode* element : named)
            if (const Tracked* target = targetOf(*element, *field.type)) {
                *static_cast<AnyRef*>(value) = AnyRef(target);
                return;
            }
        if (!named.empty()) named[0]->Report(m_problems, "is another kind of element than its class expects");
    }
    // A list takes every element of its name.
    if (field.type->kind == FieldKind::List && field.type->element().kind == FieldKind::Ref && !named.empty()) {
        // A list of fixed length may not grow, so its real count is the limit. An element of
        // another kind still uses up an entry, which then refers to nothing, so the positions
        // match those of the elements.
        field.type->resize(value, named.size());
        size_t count = std::min(named.size(), field.type->count(value));
        for (size_t i = 0; i < count; ++i)
            *static_cast<AnyRef*>(field.type->at(value, i)) = AnyRef(targetOf(*named[i], field.type->element()));
    }
}

void LayoutBuilder::FillReferences(const LayoutNode& node)
{
    auto object = m_objects.find(&node);
    // Component elements have no object of their own and end here.
    if (object == m_objects.end()) return;
    // A reference that the file sets on the element is left alone even if its target wasn't found,
    // so that a mistyped name isn't quietly replaced by an element named like the field. Lists are
    // filled in either case.
    for (const auto& component : object->second->Components())
        for (const Field& field : FieldsOf(*component).All())
            if (!field.isSkipped && !(node.Find(field.name) && field.type->kind == FieldKind::Ref))
                FillReference(node, *component, field);
    for (const LayoutNode& child : node.children) FillReferences(child);
}

/// "buttonClose" calls OnButton_Close, unless the file says something else.
void LayoutBuilder::WireButton(const LayoutNode& node)
{
    constexpr std::string_view prefix = "button";
    auto object = m_objects.find(&node);
    if (object == m_objects.end()) return;
    auto* button = object->second->Get<Button>();
    std::string name = node.Name();
    // For "buttonClose" the prefix is cut off and OnButton_Close is sought from the button
    // upwards. A missing method is no problem here, but the call is emptied, because SetCall has
    // already written the name into it.
    if (button && !button->click.IsSet() && name.starts_with(prefix))
        if (!SetCall(*object->second, button->click, "OnButton_" + name.substr(prefix.size()))) button->click = {};
    for (const LayoutNode& child : node.children) WireButton(child);
}

// --- The whole

void LayoutBuilder::BuildElement(const LayoutNode& node, SceneObject& object)
{
    m_objects[&node] = &object;
    object.SetTag(node.Get("tag"));
    // The order matters: fields need their components, and Place reads what the fields set, such
    // as a grid's maxPerLine.
    AddComponents(node, object);
    SetFields(node, object);
    // Depths count from the group around, so that what lies in a popup lies in front of its frame.
    auto* group = object.Get<DrawGroup>();
    auto* around = object.Parent() ? object.Parent()->GetInParents<DrawGroup>() : nullptr;
    // The group around was finished first, so its depth already holds those further up: 10 outside
    // and 5 in the file give 15, and a 2 inside that gives 17.
    if (group && around) group->SetDepth(around->Depth() + group->Depth());
    Place(node, object);
    for (const LayoutNode& child : node.children) {
        if (child.IsComponent()) continue;
        std::string name = child.Name().empty() ? child.tag : child.Name();
        SceneObject& made = SceneObject::Create(std::move(name), &object);
        BuildElement(child, made);
        // Done when the child and all below it are built. The root isn't covered by this; Build
        // switches it off itself.
        if (child.Get("active") == "false") made.SetActive(false);
    }
}

/// The element of that name which is nearest in the tree.
void LayoutBuilder::FillReferencesNamedInFile()
{
    // Looks below the component's own object first, then below each parent in turn. A name that
    // leads to the wrong kind of thing doesn't end the search. If nothing fits, the reference is
    // emptied and reported.
    for (const Reference& reference : m_references) {
        const Tracked* target = nullptr;
        for (SceneObject* at = &reference.component->Object(); at && !target; at = at->Parent()) {
            SceneObject* named = at->FindDeep(reference.name);
            if (!named && at->Name() == reference.name) named = at;
            if (named) target = Acceptable(*reference.field->type, *named);
        }
        if (!target) reference.node->Report(m_problems, "refers to something that isn't there: " + reference.name);
        *static_cast<AnyRef*>(reference.field->In(static_cast<Described*>(reference.component))) = AnyRef(target);
    }
}

SceneObject& LayoutBuilder::Build(const LayoutNode& root)
{
    SceneObject& object = SceneObject::Create(root.Name());
    // Switched off before it gets its first component and returned that way, so the screen stays
    // off until someone activates it.
    object.SetActive(false);
    object.SetLayer(UiRoot::Layer);
    BuildElement(root, object);
    // Names given in the file come first, since FillReference leaves alone what is already set;
    // the match by field name then fills the rest.
    FillReferencesNamedInFile();
    FillReferences(root);
    WireButton(root);
    return object;
}
