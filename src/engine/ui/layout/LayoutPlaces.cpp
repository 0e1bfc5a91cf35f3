#include "engine/ui/layout/LayoutPlaces.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/layout/LayoutValues.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/PictureWidget.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Table.h"

#include <algorithm>
#include <cmath>
#include <optional>

using LayoutValues::ReadNumber;
using LayoutValues::ReadSize;

static int Rounded(float value) { return static_cast<int>(std::lround(value)); }

namespace {

/// How a widget is anchored: to a point of the rectangle around it, or along one or both of its axes.
struct Hold
{
    const char* name;
    Vec2 low, high; // lower left and upper right corner of the anchored part, as fractions of the rectangle
};
constexpr Hold holds[] = {
    {"top-left", {0.0f, 1.0f}, {0.0f, 1.0f}},     {"top", {0.5f, 1.0f}, {0.5f, 1.0f}},
    {"top-right", {1.0f, 1.0f}, {1.0f, 1.0f}},    {"left", {0.0f, 0.5f}, {0.0f, 0.5f}},
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}},       {"right", {1.0f, 0.5f}, {1.0f, 0.5f}},
    {"bottom-left", {0.0f, 0.0f}, {0.0f, 0.0f}},  {"bottom", {0.5f, 0.0f}, {0.5f, 0.0f}},
    {"bottom-right", {1.0f, 0.0f}, {1.0f, 0.0f}}, {"fill", {0.0f, 0.0f}, {1.0f, 1.0f}},
    {"top-edge", {0.0f, 1.0f}, {1.0f, 1.0f}},     {"bottom-edge", {0.0f, 0.0f}, {1.0f, 0.0f}},
    {"left-edge", {0.0f, 0.0f}, {0.0f, 1.0f}},    {"right-edge", {1.0f, 0.0f}, {1.0f, 1.0f}},
    {"cover", {0.0f, 0.0f}, {1.0f, 1.0f}}, // like "fill", but a layout may also move it
};

/// The nearest ancestor with a rectangle. Null for the outermost element of a template: it only gets a rectangle around
/// it when a copy of the template is put into a screen.
SceneObject* RectangleAround(const SceneObject& object)
{
    for (SceneObject* at = object.Parent(); at; at = at->Parent())
        if (at->Get<Widget>()) return at;
    return nullptr;
}

void Attach(Widget& widget, const Hold& hold, Vec2 offset, Vec4 margin)
{
    SceneObject* around = RectangleAround(widget.Object());
    Vec2 pivot = PivotOffset(widget.GetPivot()), size(widget.Width(), widget.Height());
    Anchor* anchors[2][2] = {{&widget.leftAnchor, &widget.rightAnchor}, {&widget.bottomAnchor, &widget.topAnchor}};
    for (int axis = 0; axis < 2; ++axis) {
        bool isStretched = hold.low[axis] != hold.high[axis];
        // A widget that stretches along an edge lies inside that edge, not across it.
        bool isStrip = !isStretched && hold.low[1 - axis] != hold.high[1 - axis];
        float low = isStretched ? margin[axis] : offset[axis] - pivot[axis] * size[axis];
        if (isStrip) low = hold.low[axis] > 0.5f ? offset[axis] - size[axis] : offset[axis];
        float high = isStretched ? -margin[axis + 2] : low + size[axis];
        *anchors[axis][0] = {around, hold.low[axis], Rounded(low)};
        *anchors[axis][1] = {around, hold.high[axis], Rounded(high)};
    }
}

}

namespace {

/// A grid's members for the width and the height of its cells, and for the number of cells in a line. Any component
/// that has all three members is treated as a grid.
struct Cells
{
    float* width = nullptr;
    float* height = nullptr;
    int perLine = 1;
};

template <class T> T* FieldNamed(Component& component, std::string_view name)
{
    const Field* field = FieldsOf(component).Find(name);
    bool isOfType = field && field->type == &FieldTypeOf<T>();
    return isOfType ? static_cast<T*>(field->In(static_cast<Described*>(&component))) : nullptr;
}

std::optional<Cells> CellsOf(const SceneObject& object)
{
    for (const auto& component : object.Components()) {
        auto* width = FieldNamed<float>(*component, "cellWidth");
        auto* height = FieldNamed<float>(*component, "cellHeight");
        auto* perLine = FieldNamed<int>(*component, "maxPerLine");
        if (width && height && perLine) return Cells{width, height, std::max(*perLine, 1)};
    }
    return std::nullopt;
}

}

/// A list without a position of its own begins where the visible part of its scroll view begins.
static void PlaceInScrollView(const LayoutNode& node, SceneObject& list)
{
    auto* scroll = list.Parent() ? list.Parent()->Get<ScrollView>() : nullptr;
    auto* widget = list.Get<Widget>();
    auto* table = list.Get<Table>();
    std::optional<Cells> cells = CellsOf(list);
    if (!scroll || !widget || (!cells && !table)) return;
    bool isSideways = scroll->movement == ScrollMovement::Horizontal;
    // `soft`: width of the window's soft edges; `start`: where the list begins, seen from the middle of the window's
    // left or top side
    Vec2 soft = scroll->Panel().ClipSoftness(), start(0.0f);
    if (table) {
        if (!node.Find("pivot")) table->pivot = isSideways ? Pivot::Left : Pivot::Top;
    } else {
        float further = static_cast<float>(cells->perLine - 1); // how many cells follow the first one in a line
        start = isSideways ? Vec2(*cells->width, further * *cells->height) * 0.5f
                           : Vec2(-further * *cells->width, -*cells->height) * 0.5f;
    }
    start += isSideways ? Vec2(soft.x, 0.0f) : Vec2(0.0f, -soft.y);
    Vec2 side = isSideways ? Vec2(0.0f, 0.5f) : Vec2(0.5f, 1.0f);
    Attach(*widget, {"", side, side}, start, Vec4(0.0f));
}

static Vec2 ReadPlace(const LayoutNode& node, LayoutProblems& problems)
{
    Vec2 place(0.0f);
    if (const std::string* rectangle = node.Find("rect")) { // position and size, written as "x,y,WxH"
        std::vector<std::string> parts = Text::Split(*rectangle, ",");
        if (parts.size() != 3 || !ReadNumber(parts[0], place.x) || !ReadNumber(parts[1], place.y))
            node.Report(problems, "needs a rect like \"0,-30,1000x560\"");
    }
    for (int axis = 0; axis < 2; ++axis)
        if (const std::string* text = node.Find(axis == 0 ? "x" : "y"); text && !ReadNumber(*text, place[axis]))
            node.Report(problems, "needs a number for x and y");
    return place;
}

static void SetSize(const LayoutNode& node, SceneObject& object, LayoutProblems& problems)
{
    std::string text = node.Find("rect") ? Text::Split(node.Get("rect"), ",").back() : node.Get("size");
    if (!text.empty()) {
        Vec2 size(0.0f);
        if (!ReadSize(text, size)) node.Report(problems, "needs a size like \"300x90\"");
        object.Get<Widget>()->SetSize(Rounded(size.x), Rounded(size.y));
        return;
    }
    // Without a size in the file, texts and pictures are as large as their content.
    auto* label = object.Get<Label>();
    auto* picture = object.Get<PictureWidget>();
    if (label && !node.Find("overflow")) label->SetOverflow(Overflow::Grow);
    if (picture && !node.Find("width")) picture->MakeNaturalSize();
}

static void SetCell(const LayoutNode& node, SceneObject& object, LayoutProblems& problems)
{
    const std::string* text = node.Find("cell");
    if (!text) return;
    std::optional<Cells> cells = CellsOf(object);
    Vec2 size(0.0f);
    if (!cells || !ReadSize(*text, size)) return node.Report(problems, "needs a grid and a cell like \"1000x110\"");
    *cells->width = size.x;
    *cells->height = size.y;
}

/// Reads a margin: "8" for all sides, or four numbers for left, bottom, right and top.
static Vec4 ReadMargin(const LayoutNode& node, LayoutProblems& problems)
{
    Vec4 margin(0.0f);
    const std::string* text = node.Find("margin");
    if (!text) return margin;
    std::vector<std::string> parts = Text::Split(*text, ",");
    for (int side = 0; side < 4; ++side)
        if (!ReadNumber(parts.size() == 4 ? parts[static_cast<size_t>(side)] : parts[0], margin[side]))
            node.Report(problems, "needs a margin like \"8\" or \"8,8,8,60\"");
    return margin;
}

/// Reads an anchor: its name, or "0,0,0.5,1", which are left, bottom, right and top as fractions of the rectangle
/// around.
static std::optional<Hold> ReadHold(const std::string& text)
{
    auto named = std::find_if(std::begin(holds), std::end(holds), [&](const Hold& one) { return one.name == text; });
    if (named != std::end(holds)) return *named;
    Vec4 sides(0.0f);
    if (!LayoutValues::Read(FieldTypeOf<Vec4>(), &sides, text)) return std::nullopt;
    return Hold{"", Vec2(sides), Vec2(sides.z, sides.w)};
}

static void PlaceOnScreen(const LayoutNode& node, SceneObject& object, LayoutProblems& problems)
{
    SetSize(node, object, problems);
    SetCell(node, object, problems);
    Vec2 place = ReadPlace(node, problems);
    const std::string* anchor = node.Find("anchor");
    if (!anchor) {
        object.SetLocalPosition(Vec3(place, 0.0f));
        if (!node.Find("x") && !node.Find("y") && !node.Find("rect")) PlaceInScrollView(node, object);
        return;
    }
    std::optional<Hold> hold = ReadHold(*anchor);
    if (!hold) return node.Report(problems, "has no such anchor: " + *anchor);
    auto& widget = *object.Get<Widget>();
    Attach(widget, *hold, place, ReadMargin(node, problems));
    widget.anchorsOnlySize = *anchor == "cover";
    if (widget.anchorsOnlySize) object.SetLocalPosition(Vec3(place, 0.0f));
}

static void PlaceInWorld(const LayoutNode& node, SceneObject& object, LayoutProblems& problems)
{
    auto read = [&](const char* attribute, Vec3 otherwise) {
        const std::string* text = node.Find(attribute);
        if (!text) return otherwise;
        if (float all = 0.0f; ReadNumber(*text, all)) return Vec3(all);
        Vec3 parts(0.0f);
        if (!LayoutValues::Read(FieldTypeOf<Vec3>(), &parts, *text))
            node.Report(problems, std::string("needs three numbers for its ") + attribute + ", like \"0,1.2,-3\"");
        return parts;
    };
    object.SetLocalPosition(read("position", object.LocalPosition()));
    object.SetLocalRotation(FromEuler(read("rotation", Vec3(0.0f))));
    object.SetLocalScale(read("scale", Vec3(1.0f)));
}

void LayoutPlaces::Place(const LayoutNode& node, SceneObject& object, LayoutProblems& problems)
{
    PlaceOnScreen(node, object, problems);
    PlaceInWorld(node, object, problems);
}
