/*
 * Turns the widgets of the scene into batches for the Canvas, from back to front, and rebuilds
 * just the draw groups in which something changed. Widgets enter a shared list; Update flattens
 * their trees into nodes and batch groups when the order is stale, settles sizes and anchors,
 * compares the nodes with their last state and batches the marked groups anew. Depth sorts widgets
 * within their group and groups among each other, so a group is drawn as a whole.
 */
#include "engine/ui/DrawList.h"

#include "engine/render/Screen.h"
#include "engine/ui/DrawGroup.h"
#include "engine/ui/GlyphAtlas.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widget.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace {

constexpr int none = -1;

/// A widget or draw group where the tree's alpha passes through, in the order of the tree.
struct Node
{
    // One of widget and group is set, the other is null.
    Widget* widget = nullptr;
    DrawGroup* group = nullptr;
    const SceneObject* object = nullptr;
    int above = none; // the next node up the tree
    int layer = 0;    // of the canvas
    int batchGroup = 0;
    // Starts as zeros, which no usual placement equals, so a fresh node counts as moved at the
    // first comparison.
    Mat4 place{0.0f};
    float alpha = 0.0f;
};

struct Clip
{
    bool isOn = false;
    Mat4 worldToClip{1.0f};
    Vec4 bounds{0.0f}; // left, bottom, right, top
    Vec2 softness{0.0f};
};

struct BatchGroup
{
    int node = none; // none: the screen itself
    int above = none;
    std::vector<int> widgets; // nodes, from back to front
    Clip clip;
    bool hasChanged = true;
    std::vector<CanvasBatch> batches; // buffers stay for the next time
    size_t batchCount = 0;
};

struct State
{
    std::vector<Widget*> widgets;
    bool isOrderStale = true;
    uint32_t treeMoves = 0;

    std::vector<Node> nodes;
    std::vector<BatchGroup> batchGroups; // those behind groupCount are spare
    size_t groupCount = 0;
    std::vector<int> drawOrder; // batch groups, from back to front
};
State& Get()
{
    // Never destroyed, so a widget that goes while the program ends can still take itself off the
    // list.
    static State* state = new State;
    return *state;
}

// --- The order of drawing

BatchGroup& OpenGroup(int node, int above)
{
    State& state = Get();
    if (state.groupCount == state.batchGroups.size()) state.batchGroups.emplace_back();
    BatchGroup& opened = state.batchGroups[state.groupCount++];
    opened.node = node;
    opened.above = above;
    opened.widgets.clear();
    opened.hasChanged = true;
    return opened;
}

// Walks depth first, so a node stands behind the one its alpha comes from, and a group behind the
// one around it; FindChanges and UpdateClips rely on that to finish in one pass.
void Collect(const SceneObject& object, int above, int batchGroup)
{
    State& state = Get();
    auto add = [&](Widget* widget, DrawGroup* group) {
        state.nodes.push_back({widget, group, &object, above, object.Layer(), batchGroup});
        return static_cast<int>(state.nodes.size()) - 1;
    };
    // OpenGroup must still get the outer number, as the group above. Then the node moves into the
    // new group, so that a change of its alpha marks the batches it affects.
    if (DrawGroup* group = object.Get<DrawGroup>(); group && group->IsActive()) {
        above = add(nullptr, group);
        OpenGroup(above, batchGroup);
        batchGroup = state.nodes.back().batchGroup = static_cast<int>(state.groupCount) - 1;
    }
    int first = none; // an object's first widget is the one whose alpha reaches down
    for (const auto& component : object.Components()) {
        auto* widget = dynamic_cast<Widget*>(component.get());
        if (!widget || !widget->IsActive()) continue;
        int node = add(widget, nullptr);
        state.batchGroups[static_cast<size_t>(batchGroup)].widgets.push_back(node);
        if (first == none) first = node;
    }
    if (first != none) above = first;
    for (int i = 0; i < object.ChildCount(); ++i)
        if (object.Child(i).IsActive()) Collect(object.Child(i), above, batchGroup);
}

void CollectAll()
{
    State& state = Get();
    state.isOrderStale = false;
    state.treeMoves = SceneObject::MoveCount();
    state.nodes.clear();
    state.groupCount = 0;
    // Group 0 is the screen and takes what lies in no draw group. It is opened as changed, so
    // collecting leads to a redraw even when the last widget has gone.
    OpenGroup(none, none);

    std::vector<const SceneObject*> roots;
    for (const Widget* widget : state.widgets) {
        const SceneObject* root = &widget->Object();
        while (root->Parent()) root = root->Parent();
        if (std::find(roots.begin(), roots.end(), root) == roots.end()) roots.push_back(root);
    }
    // Remove shuffles the widget list, so its order can't be used; serial numbers give the same
    // order at each collection.
    std::sort(roots.begin(), roots.end(), [](auto* a, auto* b) { return a->Serial() < b->Serial(); });
    for (const SceneObject* root : roots) Collect(*root, none, 0);

    auto depthOf = [&](int batchGroup) {
        int node = state.batchGroups[static_cast<size_t>(batchGroup)].node;
        return node == none ? 0 : state.nodes[static_cast<size_t>(node)].group->Depth();
    };
    state.drawOrder.clear();
    for (size_t i = 0; i < state.groupCount; ++i) {
        state.drawOrder.push_back(static_cast<int>(i));
        auto& widgets = state.batchGroups[i].widgets;
        std::stable_sort(widgets.begin(), widgets.end(), [&](int a, int b) {
            return state.nodes[static_cast<size_t>(a)].widget->Depth() <
                   state.nodes[static_cast<size_t>(b)].widget->Depth();
        });
    }
    // The screen counts as depth 0. With groups 1, 2 and 3 at depths 5, -1 and 0 the order is 2,
    // 0, 3, 1: a negative depth lies behind the loose widgets.
    std::stable_sort(state.drawOrder.begin(), state.drawOrder.end(),
                     [&](int a, int b) { return depthOf(a) < depthOf(b); });
}

// --- Clips

/// What shows inside both, in the space of the inner one.
Clip Intersect(const Clip& outer, Clip inner)
{
    if (!outer.isOn) return inner;
    if (!inner.isOn) return outer;
    // Carries two opposite corners through the world into the inner space, which fits while the
    // two spaces aren't turned against each other. In a shared space, 0 to 100 outside and 50 to
    // 200 inside give 50 to 100.
    Mat4 outerToInner = inner.worldToClip * glm::inverse(outer.worldToClip);
    Vec2 a(outerToInner * Vec4(outer.bounds.x, outer.bounds.y, 0.0f, 1.0f));
    Vec2 b(outerToInner * Vec4(outer.bounds.z, outer.bounds.w, 0.0f, 1.0f));
    Vec2 low = glm::max(glm::min(a, b), Vec2(inner.bounds)), high(inner.bounds.z, inner.bounds.w);
    // Without an overlap, high is raised to low: 0 to 100 with 150 to 200 leaves an empty strip at
    // 150, not an inverted one.
    high = glm::max(low, glm::min(glm::max(a, b), high));
    inner.bounds = {low, high};
    return inner;
}

/// Groups stand behind those that hold them, so one pass brings all up to date.
void UpdateClips()
{
    State& state = Get();
    for (size_t i = 1; i < state.groupCount; ++i) {
        BatchGroup& batchGroup = state.batchGroups[i];
        const DrawGroup& group = *state.nodes[static_cast<size_t>(batchGroup.node)].group;
        const BatchGroup& above = state.batchGroups[static_cast<size_t>(batchGroup.above)];
        // The group's old clip is asked too: one that has just stopped clipping must pass once
        // more, to be switched off and marked.
        if (!group.IsClipping() && !above.clip.isOn && !batchGroup.clip.isOn) continue;
        Clip clip;
        if (group.IsClipping()) clip = {true, group.Object().WorldToLocal(), group.ClipBounds(), group.ClipSoftness()};
        clip = Intersect(above.clip, clip);
        if (std::memcmp(&clip.worldToClip, &batchGroup.clip.worldToClip, sizeof(Mat4)) != 0 ||
            clip.bounds != batchGroup.clip.bounds || clip.softness != batchGroup.clip.softness ||
            clip.isOn != batchGroup.clip.isOn)
            batchGroup.hasChanged = true;
        batchGroup.clip = clip;
    }
}

/// Sizes follow their content, then sides their anchors. A widget may move others that come before it in the tree, so
/// the chain is followed a few times.
void Settle()
{
    State& state = Get();
    for (const Node& node : state.nodes)
        if (node.widget) node.widget->Width();
    // A chain that runs down the tree settles in one round; steps that run backwards need further
    // rounds. After four the rest waits for the next Update, so anchors that chase each other
    // can't hang the loop.
    for (int round = 0; round < 4; ++round) {
        bool hasMoved = false;
        for (const Node& node : state.nodes)
            if (node.widget && node.widget->FollowAnchors()) hasMoved = true;
        if (!hasMoved) return;
    }
}

// --- Batches

/// Whether nothing of a widget can show: long lists hold many rows that don't.
bool IsOutside(const Clip& clip, const Mat4& place, const std::vector<CanvasVertex>& vertices)
{
    Mat4 toClip = clip.worldToClip * place;
    Vec2 low(INFINITY), high(-INFINITY);
    for (const CanvasVertex& vertex : vertices) {
        Vec2 at(toClip * Vec4(vertex.position, 1.0f));
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    return low.x > clip.bounds.z || low.y > clip.bounds.w || high.x < clip.bounds.x || high.y < clip.bounds.y;
}

/// Text is sharp only when its quads lie on whole pixels.
void MoveToPixels(Mat4& place)
{
    float pixelsPerUnit = UiRoot::PixelsPerUnit();
    Vec2 middle = Vec2(Screen::Width(), Screen::Height()) * 0.5f;
    // With 2 pixels per unit, a middle of 640.5 and x at 10.2, the pixel is 660.9; it rounds to
    // 661, so x moves by 0.05.
    Vec2 pixel = middle + Vec2(place[3]) * pixelsPerUnit;
    Vec2 shift = (glm::round(pixel) - pixel) / pixelsPerUnit;
    place[3] += Vec4(shift, 0.0f, 0.0f);
}

float ScaleOf(const Mat4& place) { return glm::length(Vec3(place[1])); }
bool IsUpright(const Mat4& place) { return std::abs(place[0][1]) < 1e-5f && std::abs(place[1][0]) < 1e-5f; }

// Joins the run to the last batch if it matches, and looks no further back: joining the outer two
// of A, B, A would change what covers what. The clip needs no comparison, as a group has a single
// one.
CanvasBatch& OpenBatch(BatchGroup& into, const WidgetQuads::Run& run, int layer)
{
    if (into.batchCount > 0) {
        CanvasBatch& last = into.batches[into.batchCount - 1];
        if (last.texture == run.texture && last.blend == run.blend && last.isGrey == run.isGrey && last.layer == layer)
            return last;
    }
    if (into.batchCount == into.batches.size()) into.batches.emplace_back();
    CanvasBatch& batch = into.batches[into.batchCount++];
    batch.texture = run.texture;
    batch.vertices.clear();
    batch.blend = run.blend;
    batch.isGrey = run.isGrey;
    batch.layer = layer;
    batch.isClipped = into.clip.isOn;
    batch.worldToClip = into.clip.worldToClip;
    Vec2 low(into.clip.bounds), high(into.clip.bounds.z, into.clip.bounds.w);
    batch.clip = {(low + high) * 0.5f, (high - low) * 0.5f};
    batch.clipSoftness = into.clip.softness;
    return batch;
}

void AddQuads(BatchGroup& into, const Node& node, const WidgetQuads& quads)
{
    // A copy: the node's own place must stay as FindChanges compares it, or the shift would look
    // like a movement in the next frame.
    Mat4 place = node.place;
    if (quads.IsOnPixels() && IsUpright(place)) MoveToPixels(place);
    // Out of 256, so that the shift by 8 below keeps full alpha: 255 * 256 >> 8 is 255. At 0.5 it
    // is 128, and 255 becomes 127.
    auto alpha = static_cast<uint32_t>(std::clamp(node.alpha, 0.0f, 1.0f) * 256.0f);
    const std::vector<CanvasVertex>& vertices = quads.Vertices();
    size_t next = 0;
    for (const WidgetQuads::Run& run : quads.Runs()) {
        if (run.end == next) continue;
        CanvasBatch& batch = OpenBatch(into, run, node.layer);
        for (; next < run.end; ++next) {
            CanvasVertex vertex = vertices[next];
            vertex.position = Vec3(place * Vec4(vertex.position, 1.0f));
            vertex.rgba = (vertex.rgba & 0xFFFFFF) | ((vertex.rgba >> 24) * alpha >> 8) << 24;
            batch.vertices.push_back(vertex);
        }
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
    // The last widget fills the gap and learns its new index. The nodes may still point to the
    // removed widget; the mark makes Update collect them again before it reads them.
    widgets[widget.m_listIndex] = widgets.back();
    widgets[widget.m_listIndex]->m_listIndex = widget.m_listIndex;
    widgets.pop_back();
    MarkOrderChanged();
}

void DrawList::MarkOrderChanged() { Get().isOrderStale = true; }
void DrawList::MarkAllChanged()
{
    for (Widget* widget : Get().widgets) widget->m_hasChanged = true;
}

/// Fills the widget again when it asks for it, or when its text was drawn for another scale than it has come to rest
/// at.
bool DrawList::Refill(Widget& widget, const Mat4& place, bool hasMoved)
{
    WidgetQuads& quads = widget.m_quads;
    // While it moves, a text is drawn for at least full size and isn't filled again for each new
    // scale; the first frame at rest puts that right. At 2 pixels per unit and scale 0.5 that
    // means 2, then 1.
    float scale = hasMoved ? std::max(ScaleOf(place), 1.0f) : ScaleOf(place);
    float pixelsPerUnit = UiRoot::PixelsPerUnit() * std::clamp(scale, 0.25f, 8.0f);
    bool isBlurred = quads.m_isOnPixels && !hasMoved && pixelsPerUnit != quads.m_pixelsPerUnit;
    if (!widget.m_hasChanged && !isBlurred) return false;
    // Cleared before Fill, so that a change marked during the fill isn't lost.
    widget.m_hasChanged = false;
    quads.Clear();
    quads.m_pixelsPerUnit = pixelsPerUnit;
    widget.Fill(quads);
    return true;
}

/// True when something that shows has changed; the groups concerned are marked.
bool DrawList::FindChanges()
{
    State& state = Get();
    bool hasAnyChanged = false;
    for (Node& node : state.nodes) {
        const Mat4& place = node.object->LocalToWorld();
        float above = node.above == none ? 1.0f : state.nodes[static_cast<size_t>(node.above)].alpha;
        float alpha = above * (node.widget ? node.widget->Alpha() : node.group->Alpha());
        bool hasMoved = std::memcmp(&place, &node.place, sizeof(Mat4)) != 0;
        bool hasChanged = hasMoved || alpha != node.alpha || node.layer != node.object->Layer();
        node.place = place;
        node.alpha = alpha;
        node.layer = node.object->Layer();
        // At alpha 0 the fill is put off and the widget stays marked; once it shows, its changed
        // alpha marks the group as well.
        if (node.widget && alpha > 0.0f && Refill(*node.widget, place, hasMoved)) hasChanged = true;
        if (hasChanged) state.batchGroups[static_cast<size_t>(node.batchGroup)].hasChanged = true;
    }
    UpdateClips();
    for (size_t i = 0; i < state.groupCount; ++i) hasAnyChanged |= state.batchGroups[i].hasChanged;
    return hasAnyChanged;
}

void DrawList::MakeBatches()
{
    State& state = Get();
    for (size_t i = 0; i < state.groupCount; ++i) {
        BatchGroup& group = state.batchGroups[i];
        if (!std::exchange(group.hasChanged, false)) continue;
        group.batchCount = 0;
        for (int index : group.widgets) {
            const Node& node = state.nodes[static_cast<size_t>(index)];
            const WidgetQuads& quads = node.widget->m_quads;
            if (node.alpha <= 0.0f || quads.Vertices().empty()) continue;
            if (group.clip.isOn && IsOutside(group.clip, node.place, quads.Vertices())) continue;
            AddQuads(group, node, quads);
        }
    }
}

void DrawList::Update(bool isDrawn)
{
    State& state = Get();
    auto isStale = [&] { return state.isOrderStale || state.treeMoves != SceneObject::MoveCount(); };
    if (isStale()) CollectAll();
    // When Recycle returns true the widgets are filled anew, so it must run before FindChanges
    // looks at their marks.
    if (isDrawn && GlyphAtlas::Recycle()) MarkAllChanged();
    Settle();
    // Sizes and anchors are kept up even when nothing is drawn. Without a change the Canvas keeps
    // what it was given last.
    if (!isDrawn || !FindChanges()) return;
    MakeBatches();
    Canvas::Clear();
    for (int index : state.drawOrder) {
        const BatchGroup& group = state.batchGroups[static_cast<size_t>(index)];
        for (size_t i = 0; i < group.batchCount; ++i) Canvas::Submit(group.batches[i]);
    }
}

void DrawList::Clear()
{
    // The widgets stay on the list, so the next Update builds everything again. The draw order may
    // stay as it is, since the stale mark has it remade first.
    State& state = Get();
    state.nodes.clear();
    state.batchGroups.clear();
    state.groupCount = 0;
    state.isOrderStale = true;
    Canvas::Clear();
}
