#include "support/Obscured.h"

#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"

#include <algorithm>
#include <set>

namespace {

constexpr float much = 0.3f, nearlyAll = 0.95f; // shares of something that another thing covers

struct Box
{
    Vec2 low, high;

    Vec2 Extent() const { return glm::max(high - low, Vec2(0.0f)); }
    float Size() const { return Extent().x * Extent().y; }
    Box And(const Box& other) const { return {glm::max(low, other.low), glm::min(high, other.high)}; }
    /// Which part of this box the other one covers.
    float ShareOf(const Box& other) const { return And(other).Size() / std::max(Size(), 1.0f); }

    static Box Screen()
    {
        const Vec2 corner = 0.5f * Vec2(UiRoot::Width(), UiRoot::Height);
        return {-corner, corner};
    }
    /// Where a rectangle of the object, given by its sides, lies on the screen.
    static Box Of(const SceneObject& object, Vec4 sides)
    {
        const SceneObject& root = UiRoot::Get().Object();
        const Vec2 a(root.ToLocal(object.ToWorld({sides.x, sides.y, 0.0f})));
        const Vec2 b(root.ToLocal(object.ToWorld({sides.z, sides.w, 0.0f})));
        return {glm::min(a, b), glm::max(a, b)};
    }
};

struct Sight
{
    enum class Kind
    {
        Text,
        Picture, // has a shape of its own, so what lies behind shows through at its edges
        Plate,   // nothing shows through
        Touch    // the invisible area that takes touches
    };
    const SceneObject* object;
    int depth;
    Box box; // its visible part
    Kind kind;
    const SceneObject* control = nullptr; // the control to which it belongs; null if there is none

    bool IsSmall() const { return std::max(box.Extent().x, box.Extent().y) < 200.0f; }
    std::string Text() const { return kind == Kind::Text ? object->Get<Label>()->Text() : ""; }
};
using enum Sight::Kind;

bool IsControl(const SceneObject& object)
{
    const Button* button = object.Get<Button>();
    return object.Get<TouchArea>() && ((button && button->IsEnabled()) || object.Get<Toggle>() ||
                                       object.Get<DropDown>() || object.Get<TextInput>() || object.Get<Slider>());
}

/// Whether the object soon disappears by itself, such as a banner that slides in over the player's name.
bool IsPassing(const SceneObject& object)
{
    for (int i = 0; i < object.ChildCount(); ++i)
        if (const TouchArea* area = object.Child(i).Get<TouchArea>(); area && area->isPassing) return true;
    return false;
}

/// Whether nothing is drawn in the middle.
bool IsFrame(const WidgetQuads& quads)
{
    const Vec4 bounds = quads.Bounds();
    const Vec2 middle(0.5f * (bounds.x + bounds.z), 0.5f * (bounds.y + bounds.w));
    const std::vector<CanvasVertex>& vertices = quads.Vertices();
    for (size_t i = 0; i + 3 < vertices.size(); i += 4) {
        const Vec2 a(vertices[i].position), b(vertices[i + 2].position);
        if (Box{glm::min(a, b), glm::max(a, b)}.ShareOf({middle - 0.5f, middle + 0.5f}) > 0.0f) return false;
    }
    return true;
}

/// Everything that is drawn or takes touches, from back to front.
class Scenery
{
public:
    Scenery()
    {
        m_layers.emplace_back();
        Collect(UiRoot::Get().Object(), {0, 1.0f, Box::Screen(), nullptr});
        std::ranges::stable_sort(m_layers, {}, &Layer::depth);
        for (Layer& layer : m_layers) {
            if (layer.depth >= overAll) break;
            std::ranges::stable_sort(layer.sights, {}, &Sight::depth);
            std::ranges::copy(layer.sights, std::back_inserter(m_sights));
        }
    }
    /// Returns what the player looks at now. Left out is all that lies behind something as large as the screen, such as
    /// the shade of a popup, and what a plate covers altogether, such as things behind an open drawer.
    std::vector<Sight> Foreground() const
    {
        const auto fills = [](const Sight& sight) { return Box::Screen().ShareOf(sight.box) > nearlyAll; };
        std::vector<Sight> seen(std::find_if(m_sights.rbegin(), m_sights.rend(), fills).base(), m_sights.end());
        for (auto below = seen.begin(); below != seen.end();) {
            const auto hides = [&](const Sight& above) {
                return above.kind == Plate && below->box.ShareOf(above.box) > nearlyAll;
            };
            below = std::any_of(below + 1, seen.end(), hides) ? seen.erase(below) : below + 1;
        }
        return seen;
    }

private:
    // the depth from which on messages and small menus lie, which disappear by themselves or at the next press
    static constexpr int overAll = 700;

    struct Layer
    {
        int depth = 0;
        std::vector<Sight> sights;
    };
    struct Around
    {
        size_t layer;
        float alpha;
        Box clip;
        const SceneObject* control;
    };

    void Collect(const SceneObject& object, Around around)
    {
        if (const DrawGroup* group = object.Get<DrawGroup>(); group && group->IsActive()) {
            around.layer = m_layers.size();
            m_layers.push_back({group->Depth(), {}});
            around.alpha *= group->Alpha();
            if (group->IsClipping()) around.clip = around.clip.And(Box::Of(object, group->ClipBounds()));
        }
        if (IsControl(object)) around.control = &object;
        Widget* widget = object.Get<Widget>();
        if (widget && widget->IsActive()) {
            around.alpha *= widget->Alpha();
            Add(*widget, around);
        }
        if (const TouchArea* area = object.Get<TouchArea>()) {
            const Box box = Box::Of(object, {area->center - 0.5f * area->size, area->center + 0.5f * area->size});
            Add({&object, widget ? widget->Depth() : 0, box, Touch}, around);
        }
        for (int i = 0; i < object.ChildCount(); ++i)
            if (object.Child(i).IsActive() && !IsPassing(object.Child(i))) Collect(object.Child(i), around);
    }
    void Add(Widget& widget, const Around& around)
    {
        constexpr float visible = 0.35f;
        WidgetQuads quads;
        widget.Fill(quads);
        if (around.alpha < visible || quads.Runs().empty()) return;
        const WidgetQuads::Run& first = quads.Runs().front();
        const SceneObject& object = widget.Object();
        const bool isGlow = first.blend != CanvasBlend::Normal;
        const bool isTurned = std::abs(object.LocalToWorld()[0].y) > 1e-4f; // such as the line through an old price
        const auto* picture = object.Get<PictureWidget>();
        const PictureType type = picture ? picture->Type() : PictureType::Simple;
        const bool isText = object.Get<Label>() != nullptr;
        if (isGlow || isTurned || type == PictureType::Tiled || (!isText && IsFrame(quads))) return;
        const bool isPlate = !first.texture || type == PictureType::Sliced;
        Add({&object, widget.Depth(), Box::Of(object, quads.Bounds()),
             isText    ? Text
             : isPlate ? Plate
                       : Picture},
            around);
    }
    void Add(Sight sight, const Around& around)
    {
        sight.box = sight.box.And(around.clip);
        sight.control = around.control;
        if (sight.box.Size() > 0.0f) m_layers[around.layer].sights.push_back(sight);
    }

    std::vector<Layer> m_layers;
    std::vector<Sight> m_sights;
};

std::string NameOf(const SceneObject& object)
{
    const auto* label = object.GetInChildren<Label>();
    return object.Path() + (label && !label->Text().empty() ? " (" + label->Text() + ")" : "");
}

/// Whether one is a part of the other, or both are the same.
bool AreRelated(const SceneObject* a, const SceneObject* b) { return a && b && (a->IsBelow(*b) || b->IsBelow(*a)); }

bool Spoils(const Sight& above, const Sight& below)
{
    if (below.box.ShareOf(above.box) < much || above.object->IsBelow(*below.object)) return false;
    if (below.kind == Text) {
        const bool isOtherText = above.kind == Text && above.Text() != below.Text();
        return isOtherText || above.kind == Plate || (above.kind == Picture && above.IsSmall());
    }
    // large pictures are there to have controls on them
    return above.kind == Plate && above.control && !AreRelated(above.control, below.control) &&
           (below.kind == Touch || below.IsSmall());
}

}

std::vector<std::string> Obscured::Find()
{
    std::vector<Sight> sights = Scenery().Foreground();
    std::set<const SceneObject*> drawn; // controls of which something is drawn; others may have buttons over them
    for (const Sight& sight : sights)
        if (sight.kind != Touch) drawn.insert(sight.control);
    std::erase_if(sights, [&](const Sight& sight) {
        return sight.kind == Touch && (sight.object != sight.control || !drawn.contains(sight.control));
    });
    std::vector<std::string> found;
    for (auto below = sights.begin(); below != sights.end(); ++below)
        for (auto above = below + 1; above != sights.end(); ++above)
            if (Spoils(*above, *below))
                found.push_back(NameOf(*above->object) + " covers " +
                                std::to_string(std::lround(100.0f * below->box.ShareOf(above->box))) + "% of " +
                                NameOf(*below->object));
    return found;
}
