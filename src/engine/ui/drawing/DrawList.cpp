#include "engine/ui/drawing/DrawList.h"

#include "engine/base/Contains.h"
#include "engine/render/Canvas.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/BatchList.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/text/GlyphAtlas.h"
#include "engine/ui/widgets/Widget.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

namespace {

constexpr size_t none = SIZE_MAX;

/// A widget or draw group, in the order of the tree, with the alpha that it gets from the nodes above it.
struct Node
{
    Widget* widget = nullptr;
    DrawGroup* group = nullptr;
    const SceneObject* object = nullptr;
    size_t above = none; // index of the nearest node above this one in the tree
    size_t layer = 0;    // index in State::layers
    float alpha = 0.0f;
    int canvasLayer = 0;
};

/// The widgets of one draw group; the first layer is the screen itself.
struct Layer
{
    DrawGroup* group = nullptr;
    size_t above = none;
    std::vector<size_t> widgets; // the widgets' indexes among the nodes, from back to front
    ClipArea clip;
    bool hasChanged = true;
    BatchList batches;

    int Depth() const { return group ? group->Depth() : 0; }
};

struct State
{
    std::vector<Widget*> widgets;
    bool isOrderStale = true;
    uint32_t treeMoves = 0;

    std::vector<Node> nodes;
    std::vector<Layer> layers; // in the order of the tree; layers from layerCount on are unused
    size_t layerCount = 0;
    std::vector<size_t> drawOrder; // indexes of the layers, from back to front
};
State& Get()
{
    static State* state = new State;
    return *state;
}

// --- The order of drawing

/// Adds a layer for a draw group, and returns the layer's index.
size_t OpenLayer(DrawGroup* group, size_t above)
{
    State& state = Get();
    if (state.layerCount == state.layers.size()) state.layers.emplace_back();
    Layer& layer = state.layers[state.layerCount];
    layer.group = group;
    layer.above = above;
    layer.widgets.clear();
    layer.hasChanged = true;
    return state.layerCount++;
}

void Collect(const SceneObject& object, size_t above, size_t layer)
{
    State& state = Get();
    auto add = [&](Widget* widget, DrawGroup* group) {
        state.nodes.push_back({widget, group, &object, above, layer});
        return state.nodes.size() - 1;
    };
    if (DrawGroup* group = object.Get<DrawGroup>(); group && group->IsActive()) {
        layer = OpenLayer(group, layer);
        above = add(nullptr, group);
    }
    size_t first = none; // index of the object's first widget, whose alpha also applies to the object's children
    for (const auto& component : object.Components()) {
        auto* widget = dynamic_cast<Widget*>(component.get());
        if (!widget || !widget->IsActive()) continue;
        size_t node = add(widget, nullptr);
        state.layers[layer].widgets.push_back(node);
        if (first == none) first = node;
    }
    if (first != none) above = first;
    for (int i = 0; i < object.ChildCount(); ++i)
        if (object.Child(i).IsActive()) Collect(object.Child(i), above, layer);
}

/// The roots of all trees with widgets: nearly always just the UI's own.
std::vector<const SceneObject*> FindRoots()
{
    std::vector<const SceneObject*> roots;
    for (const Widget* widget : Get().widgets) {
        const SceneObject* root = &widget->Object();
        while (root->Parent()) root = root->Parent();
        if (!Contains(roots, root)) roots.push_back(root);
    }
    std::sort(roots.begin(), roots.end(), [](auto* a, auto* b) { return a->Serial() < b->Serial(); });
    return roots;
}

void CollectAll()
{
    State& state = Get();
    state.isOrderStale = false;
    state.treeMoves = SceneObject::MoveCount();
    state.nodes.clear();
    state.layerCount = 0;
    size_t screen = OpenLayer(nullptr, none);
    for (const SceneObject* root : FindRoots()) Collect(*root, none, screen);

    state.drawOrder.clear();
    for (size_t i = 0; i < state.layerCount; ++i) {
        state.drawOrder.push_back(i);
        auto depthOf = [&](size_t node) { return state.nodes[node].widget->Depth(); };
        auto& widgets = state.layers[i].widgets;
        std::stable_sort(widgets.begin(), widgets.end(), [&](auto a, auto b) { return depthOf(a) < depthOf(b); });
    }
    std::stable_sort(state.drawOrder.begin(), state.drawOrder.end(),
                     [&](size_t a, size_t b) { return state.layers[a].Depth() < state.layers[b].Depth(); });
}

/// Sizes widgets by their content, then places them by their anchors. A widget may move others that come before it in
/// the tree, so this runs several times.
void ArrangeWidgets()
{
    State& state = Get();
    for (const Node& node : state.nodes)
        if (node.widget) node.widget->Width();
    for (int round = 0; round < 4; ++round) {
        bool hasMoved = false;
        for (const Node& node : state.nodes)
            if (node.widget && node.widget->FollowAnchors()) hasMoved = true;
        if (!hasMoved) return;
    }
}

/// Works out what each layer shows. One pass is enough, since a layer comes after those around it.
void UpdateClips()
{
    State& state = Get();
    for (size_t i = 1; i < state.layerCount; ++i) {
        Layer& layer = state.layers[i];
        const DrawGroup& group = *layer.group;
        ClipArea clip;
        if (group.IsClipping()) clip = {true, group.Object().WorldToLocal(), group.ClipBounds(), group.ClipSoftness()};
        clip = ClipArea::Intersect(state.layers[layer.above].clip, clip);
        if (clip == layer.clip) continue;
        layer.clip = clip;
        layer.hasChanged = true;
    }
}

}

// --- What changed

void DrawList::Add(Widget& widget)
{
    widget.m_listIndex = Get().widgets.size();
    Get().widgets.push_back(&widget);
    MarkOrderChanged();
}

void DrawList::Remove(Widget& widget)
{
    auto& widgets = Get().widgets;
    widgets[widget.m_listIndex] = widgets.back();
    widgets[widget.m_listIndex]->m_listIndex = widget.m_listIndex;
    widgets.pop_back();
    MarkOrderChanged();
}

void DrawList::MarkOrderChanged() { Get().isOrderStale = true; }
/// Marks all widgets as changed, even hidden ones, since they may be shown again later.
void DrawList::MarkAllChanged()
{
    for (const SceneObject* root : FindRoots())
        for (Widget* widget : root->GetAllInChildren<Widget>(true)) widget->m_hasChanged = true;
}

/// Fills the widget's quads anew if needed. Returns whether it looks different from the last frame, apart from its
/// alpha.
bool DrawList::Refresh(Widget& widget)
{
    WidgetQuads& quads = widget.m_quads;
    const Mat4& place = widget.Object().LocalToWorld();
    bool isNew = quads.m_place == Mat4(0.0f);
    bool hasMoved = std::memcmp(&place, &quads.m_place, sizeof(Mat4)) != 0;
    bool wasMoving = std::exchange(quads.m_isMoving, hasMoved && !isNew);
    quads.m_place = place;

    float scale = glm::length(Vec3(place[1]));
    // While its size changes, text is drawn at whole scales only, or a growing counter would fill the glyph atlas.
    if (hasMoved) scale = std::max(std::ceil(scale - 0.01f), 1.0f);
    float pixelsPerUnit = UiRoot::PixelsPerUnit() * std::clamp(scale, 0.25f, 8.0f);
    // While text grows, the old drawing is only stretched. It is drawn anew once it has less than this part of the
    // needed resolution, since nobody could read it then.
    constexpr float stillReadable = 0.5f;
    bool isBlurred = quads.m_isOnPixels && (hasMoved ? quads.m_pixelsPerUnit < stillReadable * pixelsPerUnit
                                                     : quads.m_pixelsPerUnit != pixelsPerUnit);
    if (!widget.m_hasChanged && !isBlurred) return hasMoved || wasMoving;
    widget.m_hasChanged = false;
    quads.Clear();
    quads.m_pixelsPerUnit = pixelsPerUnit;
    widget.Fill(quads);
    return true;
}

/// True if anything visible has changed. Marks the layers that must be drawn anew.
bool DrawList::FindChanges()
{
    State& state = Get();
    for (Node& node : state.nodes) {
        float above = node.above == none ? 1.0f : state.nodes[node.above].alpha;
        float alpha = above * (node.widget ? node.widget->Alpha() : node.group->Alpha());
        bool hasChanged = alpha != node.alpha || node.canvasLayer != node.object->Layer();
        node.alpha = alpha;
        node.canvasLayer = node.object->Layer();
        if (node.widget && alpha > 0.0f && Refresh(*node.widget)) hasChanged = true;
        if (hasChanged) state.layers[node.layer].hasChanged = true;
    }
    UpdateClips();
    auto end = state.layers.begin() + static_cast<long>(state.layerCount);
    return std::any_of(state.layers.begin(), end, [](const Layer& layer) { return layer.hasChanged; });
}

void DrawList::MakeBatches()
{
    State& state = Get();
    for (size_t i = 0; i < state.layerCount; ++i) {
        Layer& layer = state.layers[i];
        if (!std::exchange(layer.hasChanged, false)) continue;
        layer.batches.Begin(layer.clip, layer.Depth());
        for (size_t index : layer.widgets) {
            const Node& node = state.nodes[index];
            const WidgetQuads& quads = node.widget->m_quads;
            if (node.alpha > 0.0f && !quads.Runs().empty()) layer.batches.Add(quads, node.alpha, node.canvasLayer);
        }
    }
}

void DrawList::Update(bool isDrawn)
{
    State& state = Get();
    if (state.isOrderStale || state.treeMoves != SceneObject::MoveCount()) CollectAll();
    if (isDrawn && GlyphAtlas::Recycle()) MarkAllChanged();
    ArrangeWidgets();
    if (!isDrawn || !FindChanges()) return;
    MakeBatches();
    Canvas::Clear();
    for (size_t layer : state.drawOrder) state.layers[layer].batches.Submit();
}

void DrawList::Clear()
{
    State& state = Get();
    state.nodes.clear();
    state.layers.clear();
    state.layerCount = 0;
    state.isOrderStale = true;
    Canvas::Clear();
}
