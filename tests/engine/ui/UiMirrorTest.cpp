#include "engine/ui/UiMirror.h"

#include "engine/data/Texts.h"
#include "engine/input/Key.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/text/ShapedText.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Sprite.h"
#include "engine/ui/widgets/TextInput.h"

#include <gtest/gtest.h>

namespace {

class Mirror : public testing::Test
{
protected:
    void SetUp() override { ASSERT_TRUE(Texts::SetLanguage("Arabic")); }
    void TearDown() override
    {
        Texts::SetLanguage("English");
        panel.DestroyNow();
    }
    template <class T> T& Make(Vec3 place)
    {
        SceneObject& object = SceneObject::Create("Widget", &panel);
        object.SetLocalPosition(place);
        return object.Add<T>();
    }
    /// A text field in which the player is about to write.
    TextInput& MakeField()
    {
        auto& input = Make<TextInput>(Vec3(0.0f));
        auto& label = Make<Label>(Vec3(0.0f));
        label.SetSize(400, 50);
        label.SetAlign(TextAlign::Left);
        input.label = label;
        input.caret = Make<Sprite>(Vec3(0.0f));
        UiPointer::Select(&input.Object());
        return input;
    }
    /// A row that is longer than the window, and can be clicked.
    ScrollView& MakeRow()
    {
        auto& list = Make<ScrollView>({0.0f, 0.0f, 0.0f});
        list.movement = ScrollMovement::Horizontal;
        list.contentPivot = Pivot::Left;
        SceneObject& row = SceneObject::Create("Row", &list.Object());
        row.Add<Widget>().SetSize(4000, 1000);
        row.Add<TouchArea>().size = {4000.0f, 1000.0f};
        return list;
    }
    /// Whether the widget's content reads from left to right on the screen.
    static bool LooksAsAlways(Widget& widget)
    {
        WidgetQuads quads;
        widget.Fill(quads);
        const auto& corners = quads.Vertices(); // the first two corners of each quad are the lower ones
        const float across = UiRoot::WorldToScreen(widget.Object().ToWorld(corners[1].position)).x -
                             UiRoot::WorldToScreen(widget.Object().ToWorld(corners[0].position)).x;
        return across * (corners[1].uv.x - corners[0].uv.x) > 0.0f;
    }

    SceneObject& panel = SceneObject::Create("Panel", &UiRoot::Get().Object());
};

}

TEST_F(Mirror, ChangesPlacesButNoLettersAndFaces)
{
    auto& label = Make<Label>({-400.0f, 0.0f, 0.0f});
    label.SetText("R");
    label.SetAlign(TextAlign::Left);
    label.SetSize(300, 50);
    auto& portrait = Make<Picture>({-400.0f, 0.0f, 0.0f});
    portrait.SetTexture(Texture::Create(8, 8, TextureFormat::Rgba));
    auto& arrow = Make<Sprite>({-400.0f, 0.0f, 0.0f});
    arrow.SetSpriteName("IconArrow");
    const auto middle = static_cast<float>(Screen::Width()) / 2.0f;
    EXPECT_GT(UiRoot::WorldToScreen(label.Object().Position()).x, middle);
    EXPECT_TRUE(LooksAsAlways(label));
    EXPECT_TRUE(LooksAsAlways(portrait));
    EXPECT_FALSE(LooksAsAlways(arrow)) << "it shows the way on";

    WidgetQuads letters;
    label.Fill(letters);
    EXPECT_LT(letters.Vertices()[0].position.x, 0.0f) << "where the label begins";

    panel.SetLocalScale({0.0f, 1.0f, 1.0f}); // the panel is about to turn into view, so its width is 0
    EXPECT_TRUE(UiMirror::Turns(label.Object()));
    panel.SetLocalScale({1.0f, 1.0f, 1.0f});
    panel.Add<KeepsSides>();
    EXPECT_LT(UiRoot::WorldToScreen(label.Object().Position()).x, middle) << "as the ring behind it";
    label.MarkChanged();
    EXPECT_TRUE(LooksAsAlways(label));
    Texts::SetLanguage("English");
    EXPECT_LT(UiRoot::WorldToScreen(label.Object().Position()).x, middle)
        << "the label should stay on its side, whichever language the player reads from then on";
}

TEST_F(Mirror, WhatWasHiddenWhenTheLanguageChangedIsDrawnAnew)
{
    struct Tick : Widget
    {
        int fills = 0;
        void Describe(Fields&) override {}
        void Fill(WidgetQuads&) override { ++fills; }
    };
    auto& tick = Make<Tick>(Vec3(0.0f));
    DrawList::Update(true);
    EXPECT_EQ(tick.fills, 1);
    tick.Object().SetActive(false);
    Texts::SetLanguage("English");
    DrawList::Update(true);
    tick.Object().SetActive(true);
    DrawList::Update(true);
    EXPECT_EQ(tick.fills, 2);
}

TEST_F(Mirror, WhatIsSeenIsPressed)
{
    auto& area = Make<TouchArea>({-400.0f, 0.0f, 0.0f});
    const Vec2 screen(Screen::Width(), Screen::Height());
    const Vec2 away(400.0f * UiRoot::PixelsPerUnit(), 0.0f);
    EXPECT_EQ(UiPointer::ObjectAt(screen * 0.5f + away), &area.Object());
    EXPECT_NE(UiPointer::ObjectAt(screen * 0.5f - away), &area.Object());
}

TEST_F(Mirror, ListsBeginAtTheRight)
{
    ScrollView& list = MakeRow();
    list.ResetPosition();
    EXPECT_EQ(list.Progress().x, 0.0f);
    list.ScrollBy({50.0f, 0.0f}); // the finger moves right, which shows what was hidden at the left
    EXPECT_GT(list.Progress().x, 0.0f);
}

TEST_F(Mirror, TheWheelGoesOnInAListThatGoesSideways)
{
    ScrollView& list = MakeRow();
    for (const char* language : {"Arabic", "English"}) {
        Texts::SetLanguage(language);
        list.ResetPosition();
        const Pointer mouse{.id = Pointer::MouseId, .position = 0.5f * Vec2(Screen::Width(), Screen::Height())};
        for (const float notches : {-3.0f, 0.0f, 0.0f, 0.0f}) UiPointer::Update({mouse}, {0.0f, notches}, 0.1f);
        EXPECT_GT(list.Progress().x, 0.0f) << language;
    }
}

TEST_F(Mirror, TheCaretStandsBehindTheLastLetter)
{
    TextInput& input = MakeField();
    Label& label = *input.label;
    input.Type("Oak");
    EXPECT_NEAR(input.caret->Object().Position().x, 200.0f, 1.0f);
    input.SetValue("");
    input.Type("\u0633\u0644\u064A\u0645");
    EXPECT_NEAR(input.caret->Object().Position().x, 200.0f - label.PrintedSize().x, 1.0f);

    // The caret stands inside a word, where a letter's width depends on whether another one follows.
    ShapedText shaped;
    shaped.Set(label.Text(), false, label.FontName(), true);
    float before = shaped.Characters()[0].advance + shaped.Characters()[1].advance;
    for (const Key back : {Key::RightArrow, Key::RightArrow}) input.Strike(back);
    EXPECT_NEAR(input.caret->Object().Position().x, 200.0f - before * label.PrintedFontSize() / Fonts::LineEms, 1.0f);
    input.Strike(Key::LeftArrow);
    before += shaped.Characters()[2].advance;
    EXPECT_NEAR(input.caret->Object().Position().x, 200.0f - before * label.PrintedFontSize() / Fonts::LineEms, 1.0f);
    UiPointer::Select(nullptr);
}

TEST_F(Mirror, TheCaretStaysInAFieldThatIsTooShort)
{
    TextInput& input = MakeField();
    Label& label = *input.label;
    label.SetMaxLines(1);
    label.SetOverflow(Overflow::Clamp);
    input.Type("Whoever writes as much as this needs more room than there is");
    EXPECT_NEAR(input.caret->Object().Position().x, 200.0f, 20.0f);
    input.Strike(Key::Home);
    EXPECT_NEAR(input.caret->Object().Position().x, 200.0f - label.PrintedSize().x, 1.0f);
    UiPointer::Select(nullptr);
}
