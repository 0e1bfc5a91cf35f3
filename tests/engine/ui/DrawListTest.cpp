/*
 * Checks in which order, with which clips and in how many batches the draw list hands widgets to
 * the canvas. Tests build small trees beneath the UI root, call DrawList::Update and read the
 * result from Canvas::Batches. Patch writes its number into the colour of its quad, and Drawn
 * turns the vertices back into numbers from back to front. An update builds on the one before, so
 * in several tests the number of updates matters as much as the changes between them.
 */
#include "engine/ui/drawing/DrawList.h"
#include "engine/base/Fields.h"

#include "engine/render/Canvas.h"
#include "engine/render/Texture.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// A widget that draws one quad, whose red value tells which widget it is. Counts how often it is asked to draw.
struct Patch : Widget
{
    // Must stay within 0 to 255, because Drawn reads back only the lowest byte of the colour.
    int number = 0;
    int fills = 0;
    void Describe(Fields& f) override { SKIPPED(f, *this); }
    void Fill(WidgetQuads& quads) override
    {
        ++fills;
        Vec4 bounds = LocalBounds();
        // Red is the lowest byte and alpha the highest, so number 9 becomes 0xFF000009, an opaque
        // quad.
        quads.Add(bounds, Vec4(0.0f), static_cast<uint32_t>(number) | 0xFF000000);
    }
};

struct DrawListTest : testing::Test
{
    Patch& Add(int number, int depth = 0, SceneObject* parent = nullptr)
    {
        Patch& patch = SceneObject::Create("Patch", parent ? parent : root).Add<Patch>();
        patch.number = number;
        patch.SetDepth(depth);
        return patch;
    }
    DrawGroup& AddGroup(int depth, SceneObject* parent = nullptr)
    {
        DrawGroup& group = SceneObject::Create("Group", parent ? parent : root).Add<DrawGroup>();
        group.SetDepth(depth);
        return group;
    }
    /// Returns the widgets from back to front.
    static std::vector<int> Drawn()
    {
        DrawList::Update(true);
        std::vector<int> numbers;
        for (const CanvasBatch& batch : Canvas::Batches())
            for (size_t i = 0; i < batch.vertices.size(); i += 4)
                numbers.push_back(static_cast<int>(batch.vertices[i].rgba & 0xFF));
        return numbers;
    }
    SceneObject* root = &UiRoot::Get().Object();
};

}

TEST_F(DrawListTest, GroupsThenDepthsThenTheTreeDecideWhatLiesInFront)
{
    DrawGroup& front = AddGroup(5);
    Add(9, -3, &front.Object());
    Patch& parent = Add(2);
    Add(3, 0, &parent.Object());
    Patch& last = Add(4);
    Patch& low = Add(1, -1);
    DrawGroup& back = AddGroup(-1);
    Add(0, 50, &back.Object());
    // The back group's 0 comes first despite its depth of 50, and the front group's 9 last despite
    // its -3, since depths count only within a group. Between them, depth -1 puts 1 first, and 2,
    // 3 and 4 follow the tree, a parent before its child.
    EXPECT_THAT(Drawn(), ElementsAre(0, 1, 2, 3, 4, 9));

    low.SetDepth(7);
    EXPECT_THAT(Drawn(), ElementsAre(0, 2, 3, 4, 1, 9));
    last.Object().SetSiblingIndex(0);
    EXPECT_THAT(Drawn(), ElementsAre(0, 4, 2, 3, 1, 9));
    back.SetDepth(6);
    EXPECT_THAT(Drawn(), ElementsAre(4, 2, 3, 1, 9, 0));
    parent.Object().SetParent(&front.Object());
    // The 3 moves along with its parent. Inside the front group their depth of 0 lies before the
    // -3 of 9, so 9 is now behind them.
    EXPECT_THAT(Drawn(), ElementsAre(4, 1, 9, 2, 3, 0));
    parent.Object().SetActive(false);
    EXPECT_THAT(Drawn(), ElementsAre(4, 1, 9, 0));
}

TEST_F(DrawListTest, OnlyWhatChangedIsFilledAgain)
{
    Patch& one = Add(1);
    Patch& two = Add(2);
    // Updates once, then returns both counters and resets them, so a result covers a single
    // update.
    auto fills = [&] {
        Drawn();
        return std::pair(std::exchange(one.fills, 0), std::exchange(two.fills, 0));
    };
    EXPECT_EQ(fills(), std::pair(1, 1));
    EXPECT_EQ(fills(), std::pair(0, 0));
    one.SetAlpha(0.5f);
    one.Object().SetLocalPosition({100, 0, 0});
    EXPECT_EQ(fills(), std::pair(0, 0)) << "fading and moving only touch finished quads";
    const CanvasVertex& vertex = Canvas::Batches()[0].vertices[0];
    // The quad is 100 wide and centred, so its left edge goes from -50 to 50. Half of 255 is cut
    // down to 127 in the alpha byte.
    EXPECT_EQ(vertex.position.x, 50.0f);
    EXPECT_EQ(vertex.rgba >> 24, 127u);
    two.SetSize(20, 20);
    EXPECT_EQ(fills(), std::pair(0, 1));

    // Empties the canvas behind the draw list's back, so quads could only reappear if the update
    // handed them over again.
    Canvas::Clear();
    EXPECT_THAT(Drawn(), IsEmpty()) << "with nothing changed, nothing is handed over again";
}

TEST_F(DrawListTest, SpritesWearTheLookThatWasChosenWhileTheyWereHidden)
{
    // Both versions of the plate share one texture. The plain one begins at its left edge, the one
    // for "Gala" at 100, so the first vertex's u tells which is in use.
    SpriteAtlas::Add(SpriteAtlas::Load(
        "ui/sprites/Theme",
        R"({"sprites": {"Plate": {"rect": [0, 0, 30, 20]}, "Plate.Gala": {"rect": [100, 0, 30, 20]}}})"));
    Sprite& sprite = SceneObject::Create("Plate", root).Add<Sprite>();
    sprite.SetSpriteName("Plate");
    Add(1); // a quad that is always visible
    // Changes the look between an update without the sprite and one with it. The sprite was
    // created before the patch, so it lies behind it and its quad is the first one.
    const auto leftEdgeIn = [&](const char* look) {
        sprite.Object().SetActive(false);
        Drawn();
        SpriteAtlas::SetLook(look);
        sprite.Object().SetActive(true);
        Drawn();
        return Canvas::Batches()[0].vertices[0].uv.x;
    };
    EXPECT_EQ(leftEdgeIn(""), 0.0f);
    EXPECT_GT(leftEdgeIn("Gala"), 0.0f);
    EXPECT_EQ(leftEdgeIn(""), 0.0f);
}

TEST_F(DrawListTest, HiddenWidgetsAreNotDrawn)
{
    Patch& parent = Add(1);
    Add(2, 0, &parent.Object());
    // Alpha passes on to children, so both vanish, whereas disabling the parent further down hides
    // only its own quad.
    parent.SetAlpha(0.0f);
    EXPECT_THAT(Drawn(), IsEmpty());
    parent.SetAlpha(1.0f);
    EXPECT_THAT(Drawn(), ElementsAre(1, 2));
    parent.SetEnabled(false);
    EXPECT_THAT(Drawn(), ElementsAre(2));
}

TEST_F(DrawListTest, NestedClipsShowWhatBothShow)
{
    DrawGroup& outer = AddGroup(1);
    outer.SetBaseClip({0, 0, 400, 400});
    outer.SetClipping(true);
    DrawGroup& inner = AddGroup(2, &outer.Object());
    inner.Object().SetLocalPosition({150, 0, 0});
    inner.SetBaseClip({0, 0, 200, 100});
    inner.SetClipping(true);
    Add(1, 0, &inner.Object()).SetSize(100, 800);
    Add(2, 0, &inner.Object()).Object().SetLocalPosition({500, 0, 0});

    EXPECT_THAT(Drawn(), ElementsAre(1)) << "what lies outside altogether is left out";
    const CanvasBatch* batch = &Canvas::Batches()[0];
    EXPECT_TRUE(batch->isClipped);
    // The batch's clip holds a centre and half sizes. Seen from the inner group, which is shifted
    // by 150, the outer clip spans -350 to 50 and the inner one -100 to 100. They share -100 to
    // 50, hence centre -25 and half width 75; the height stays that of the inner clip.
    EXPECT_EQ(batch->clip, Vec4(-25, 0, 75, 50)) << "from -100 to 50 in the inner group's space";

    // Here points are in the root's space, where the inner clip spans 50 to 250 across and -50 to
    // 50 upwards, while the outer one ends at 200.
    EXPECT_TRUE(inner.Shows({190, 0, 0}));
    EXPECT_FALSE(inner.Shows({210, 0, 0})) << "the outer one hides it";
    EXPECT_FALSE(inner.Shows({190, 60, 0}));

    // Scrolling moves the group's object one way, and its clip the other way.
    inner.Object().SetLocalPosition({150, 300, 0});
    inner.SetClipOffset({0, -300});
    Drawn();
    batch = &Canvas::Batches()[0];
    EXPECT_EQ(batch->clip, Vec4(-25, -300, 75, 50));
}

TEST_F(DrawListTest, PlatesAndCaptionsShareBatchesUnlessTheyCoverEachOther)
{
    for (int i = 0; i < 10; ++i) {
        Sprite& plate = SceneObject::Create("Row", root).Add<Sprite>();
        plate.SetSpriteName("Row");
        plate.Object().SetLocalPosition({0, static_cast<float>(i) * 100.0f, 0});
        SceneObject::Create("Caption", &plate.Object()).Add<Label>().SetText("Caption");
    }
    DrawList::Update(true);
    // Plates and captions alternate in the tree, but the rows lie 100 apart and don't touch. So
    // the plates can go into one batch and the captions into another.
    EXPECT_EQ(Canvas::Batches().size(), 2u);

    Sprite& cover = SceneObject::Create("Cover", root).Add<Sprite>();
    cover.SetSpriteName("Row");
    DrawList::Update(true);
    ASSERT_EQ(Canvas::Batches().size(), 3u);
    // The cover lies over the first row and its caption. Joining the plates' batch would put it
    // beneath that caption, so it needs a batch of its own with one quad.
    EXPECT_EQ(Canvas::Batches()[2].vertices.size(), 4u);
}

TEST_F(DrawListTest, TextLiesOnWholePixelsOnceItRests)
{
    Label& label = SceneObject::Create("Label", root).Add<Label>();
    label.SetText("Sharp");
    // Updates once per call and measures how far the worst vertex is from a whole pixel, so
    // calling it twice without a change means the label has rested for an update.
    auto isOnPixels = [] {
        DrawList::Update(true);
        float farthest = 0.0f;
        for (const CanvasVertex& vertex : Canvas::Batches()[0].vertices) {
            Vec2 pixel = UiRoot::WorldToScreen(vertex.position);
            farthest = std::max(farthest, glm::distance(pixel, glm::round(pixel)));
        }
        return farthest < 0.01f;
    };
    label.Object().SetLocalPosition({10.37f, -3.21f, 0});
    EXPECT_TRUE(isOnPixels());
    label.Object().SetLocalPosition({11.37f, -3.21f, 0});
    EXPECT_FALSE(isOnPixels()) << "it glides together with its plate";
    EXPECT_TRUE(isOnPixels());

    label.Object().SetLocalScale(Vec3(0.8f));
    EXPECT_FALSE(isOnPixels());
    EXPECT_TRUE(isOnPixels()) << "drawn anew for its new scale";
}

/// A text may grow from size 0, such as the numbers of rewards that pop up.
TEST_F(DrawListTest, TextThatGrowsFromNothingCanBeRead)
{
    Label& label = SceneObject::Create("Label", root).Add<Label>();
    label.SetText("300");
    // The two updates at 0 let the label rest at no size, so text prepared for that scale would be
    // kept if growing didn't renew it.
    for (const float scale : {0.0f, 0.0f, 0.8f, 0.9f}) {
        label.Object().SetLocalScale(Vec3(scale));
        DrawList::Update(true);
    }
    const CanvasBatch& batch = Canvas::Batches()[0];
    const CanvasVertex &low = batch.vertices[0], &high = batch.vertices[2];
    // Vertices 0 and 2 are opposite corners of the first quad. This is its height in rows of the
    // texture, compared below with its height in screen pixels; too few rows would mean blurred
    // text.
    const float drawn = std::abs(low.uv.y - high.uv.y) * static_cast<float>(batch.texture->Height());
    const float shown = std::abs(UiRoot::WorldToScreen(low.position).y - UiRoot::WorldToScreen(high.position).y);
    EXPECT_GT(drawn, 0.9f * shown);
}
