/*
 * Checks how layouts written as XML become objects with components, and which problems are
 * reported for faulty ones. Most tests go through the fixture's `Make`, which writes a layout,
 * expects no problems, builds it under the UI root and returns the component asked for. Layouts
 * that others use as archetypes, nested templates or bases have to be written before that. The
 * components list their members and methods in `Describe`, and layouts fill or call them by those
 * names. The last test goes the other way: it writes faulty layouts and looks for the message that
 * each should cause.
 */
#include "engine/ui/layout/Template.h"

#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Sprite.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Serves both as the class of a nested template and as a target for clicks. Its method has to be
// listed along with the members, or a layout could not name it in `click`.
class Card : public Component
{
public:
    Ref<Label> labelName;
    Ref<Sprite> spriteFrame;
    int clicks = 0;
    void Describe(Fields& f) override { MEMBERS(f, labelName, spriteFrame, &Card::OnButton_Card); }
    void OnButton_Card() { ++clicks; }
};

/// A grid that is defined outside the engine, as the game's are.
class Wall : public Component
{
public:
    // The names are the same as in Grid: `cell` fills the first two and `perLine` the third,
    // whichever of the two classes stands behind the element.
    float cellWidth = 0.0f;
    float cellHeight = 0.0f;
    int maxPerLine = 1;
    void Describe(Fields& f) override { MEMBERS(f, cellWidth, cellHeight, maxPerLine); }
};

// Has a member for each way of filling one: single references, lists of unknown length, an array
// of fixed length, colours and numbers.
class MenuScreen : public Component
{
public:
    Ref<Label> labelName;
    Ref<SceneObject> buttonBack;
    Ref<Grid> gridCards;
    std::vector<Ref<Label>> labelTiers;
    std::array<Ref<Label>, 3> labelRanks;
    std::vector<Color> colors;
    Color first;
    float speed = 1.0f;
    // Records calls in their order: the number given to OnTab, or -1 for the back button.
    std::vector<int> tabs;
    SceneObject* chosen = nullptr;

    void Describe(Fields& f) override
    {
        // `tabs` and `chosen` are not listed, since the click handlers fill them and not the
        // layout.
        MEMBERS(f, labelName, buttonBack, gridCards, labelTiers, labelRanks, colors, first, speed,
                &MenuScreen::OnButton_Back, &MenuScreen::OnTab, &MenuScreen::OnChosen);
    }
    void OnButton_Back() { tabs.push_back(-1); }
    void OnTab(int tab) { tabs.push_back(tab); }
    // Gets the clicked object itself, because the layout names this method without an argument in
    // brackets.
    void OnChosen(SceneObject* object) { chosen = object; }
};

class TemplateTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // A layout refers to classes by these names, so they have to be registered before one is
        // checked or made.
        ComponentTypes::Register<Card>("Card");
        ComponentTypes::Register<MenuScreen>("MenuScreen");
        ComponentTypes::Register<Wall>("Wall");
    }
    // Builds a layout that should be free of problems. `T` has to be the class of its root, either
    // named by `class` or taken from the last part of the path.
    template <class T> T& Make(const std::string& path, const std::string& xml)
    {
        m_layouts.Write(path, xml);
        EXPECT_THAT(Templates::ProblemsOf(path), IsEmpty());
        Ref<T> made = Templates::Make<T>(path, UiRoot::Get().Object());
        // The expectation above lets the test go on after a failure, so this ends it before a null
        // reference is used.
        if (!made) throw std::runtime_error("no such component in " + path);
        return *made;
    }

    TestLayouts m_layouts;
};

}

// The root names no class here. MenuScreen is found through the file's name, and its attributes
// `first`, `speed` and `colors` fill the members of those names.
TEST_F(TemplateTest, FillsMembersFromAttributesAndNames)
{
    auto& screen = Make<MenuScreen>("Menu/MenuScreen", R"(
        <screen first="FFCC00" speed="2.5" colors="FF0000|00FF0080">
          <label name="labelName" text="Hello" font="44" size="300x50"/>
          <widget><label name="labelTiers" text="1"/><label name="labelTiers" text="2"/></widget>
          <button name="buttonBack"/>
          <scroll name="list"><grid name="gridCards" cell="200x120" perLine="3"/></scroll>
        </screen>)");
    EXPECT_EQ(screen.Name(), "MenuScreen(Clone)");
    // CC is 204, and 204 / 255 is 0.8. Six digits leave the alpha at 1.
    EXPECT_EQ(screen.first, (Color{1.0f, 0.8f, 0.0f, 1.0f}));
    EXPECT_EQ(screen.speed, 2.5f);
    EXPECT_EQ(screen.colors.size(), 2u);
    EXPECT_EQ(screen.labelName->Text(), "Hello");
    EXPECT_EQ(screen.labelName->FontSize(), 44);
    // Both labels have the same name, so they are collected in the order of the file. This is an
    // ASSERT because the next line reads the second one.
    ASSERT_EQ(screen.labelTiers.size(), 2u);
    EXPECT_EQ(screen.labelTiers[1]->Text(), "2");
    EXPECT_EQ(screen.gridCards->cellHeight, 120.0f);
    EXPECT_EQ(screen.gridCards->maxPerLine, 3);
}

TEST_F(TemplateTest, AnyClassWithCellsIsPlacedLikeAGrid)
{
    auto& screen = Make<MenuScreen>("Menu/Walls", R"(
        <screen class="MenuScreen" absent="labelName buttonBack gridCards">
          <scroll><grid name="grid" cell="200x120" perLine="3"/></scroll>
          <scroll><widget name="wall" class="Wall" cell="200x120" perLine="3"/></scroll>
        </screen>)");
    SceneObject &grid = UiPlayer::Find(screen, "grid"), &wall = UiPlayer::Find(screen, "wall");
    EXPECT_EQ(wall.Get<Wall>()->cellHeight, 120.0f);
    EXPECT_EQ(wall.LocalPosition(), grid.LocalPosition());
    // Three columns of 200 around the middle have their centres at -200, 0 and 200, and the object
    // itself sits at the first of them.
    EXPECT_EQ(wall.LocalPosition().x, -200.0f);
}

TEST_F(TemplateTest, ArchetypesLeaveOutWhatTheirUserDoesNotNeed)
{
    // A layout under `archetypes/` can be used as an element of its own, here `tile`. One of the
    // words in `when` is enough to keep an element: "named" has only a text and "coded" only a
    // caption, yet both get the label.
    m_layouts.Write("archetypes/tile", R"(
        <widget><label name="{caption:caption}" when="text caption" text="{text}"/><sprite name="mark" when="icon" sprite="{icon}"/></widget>)");
    // Members listed in `absent` stay unset; otherwise default widgets would be made for them.
    auto& screen = Make<MenuScreen>("Menu/Tiles", R"(
        <screen class="MenuScreen" absent="labelName buttonBack gridCards">
          <tile name="empty"/><tile name="named" text="A"/><tile name="coded" caption="labelCode"/><tile name="marked" icon="Star"/>
        </screen>)");
    std::pair<const char*, int> counts[] = {{"empty", 0}, {"named", 1}, {"coded", 1}, {"marked", 1}};
    for (auto [name, count] : counts) EXPECT_EQ(UiPlayer::Find(screen, name).ChildCount(), count) << name;
    EXPECT_TRUE(UiPlayer::Find(screen, "marked").Find("mark"));
}

TEST_F(TemplateTest, ClicksReachTheNearestClassThatKnowsTheMethod)
{
    // `buttonBack` has no `click` and reaches OnButton_Back through its name alone. The card's
    // method is found on the card itself, before the screen around it. The different `x` keep the
    // four apart, so that each click meets only its own target.
    auto& screen = Make<MenuScreen>("Menu/Clicks", R"xml(
        <screen class="MenuScreen" absent="gridCards labelName">
          <button name="buttonBack" x="-600"/>
          <button name="tab" x="-200" click="OnTab(3)"/>
          <button name="chosen" x="200" click="OnChosen"/>
          <widget name="card" class="Card" size="200x200" x="600" click="OnButton_Card"/>
        </screen>)xml");
    for (const char* name : {"buttonBack", "tab", "chosen", "card"}) UiPlayer::Click(screen, name);
    EXPECT_THAT(screen.tabs, ElementsAre(-1, 3));
    EXPECT_EQ(screen.chosen, &UiPlayer::Find(screen, "chosen"));
    EXPECT_EQ(UiPlayer::Find(screen, "card").Get<Card>()->clicks, 1);
}

TEST_F(TemplateTest, WidgetsThatTheFileLeavesOutAreLaidOutByDefault)
{
    auto& screen = Make<MenuScreen>("Menu/Bare", R"(<screen class="MenuScreen" absent="labelName"/>)");
    // `absent` is the difference between a member that stays empty and one that gets a default
    // widget, such as the grid in the next line.
    EXPECT_FALSE(screen.labelName.IsSet());
    EXPECT_EQ(screen.gridCards->Name(), "gridCards");
    UiPlayer::Click(screen, "buttonBack");
    EXPECT_THAT(screen.tabs, ElementsAre(-1));
    // The text comes from the member's name, without the part that tells its kind.
    EXPECT_EQ(UiPlayer::TextOf(screen, "buttonBack"), "Back");
    EXPECT_TRUE(screen.labelRanks[0] && screen.labelRanks[2]);
    // Each place of the array has to get a label of its own, not the same one three times.
    EXPECT_FALSE(screen.labelRanks[0] == screen.labelRanks[2]);
}

TEST_F(TemplateTest, NestedTemplatesKeepTheirNamesToThemselves)
{
    // The attribute `spriteFrame` connects the member to an element of another name. `labelName`
    // needs none, since its element is called the same.
    m_layouts.Write("Parts/Card", R"(
        <row size="200x80" spriteFrame="frame"><label name="labelName" text="card"/><sprite name="frame"/></row>)");
    auto& screen = Make<MenuScreen>("Menu/Nested", R"(
        <screen class="MenuScreen" absent="buttonBack gridCards">
          <use template="Parts/Card" name="left" x="-300"/>
          <use template="Parts/Card" name="right" x="300"><label name="extra" text="more"/></use>
          <label name="labelName" text="screen"/>
        </screen>)");
    // Three labels are called `labelName`, and the ones inside the cards come first in the file.
    // The screen has to skip them, because they belong to the cards' own classes.
    EXPECT_EQ(screen.labelName->Text(), "screen");
    auto* right = UiPlayer::Find(screen, "right").Get<Card>();
    EXPECT_EQ(right->labelName->Text(), "card");
    EXPECT_EQ(right->labelName->Object().Parent(), &right->Object());
    EXPECT_EQ(right->spriteFrame->Object().Parent(), &right->Object());
    EXPECT_EQ(right->Object().LocalPosition().x, 300.0f);
    // What is written inside `use` is added to the copy's own children.
    EXPECT_TRUE(right->Object().Find("extra"));
}

TEST_F(TemplateTest, AUsedLayoutMayBeCalledLikeSomethingInIt)
{
    m_layouts.Write("Parts/Page",
                    R"(<widget class="MenuScreen" absent="labelName gridCards"><widget name="buttonBack"/></widget>)");
    // The name given by `use` goes to the root of the page, so the page and its child are both
    // called `buttonBack`.
    auto& card = Make<Card>("Menu/Book", R"(
        <screen class="Card" absent="labelName spriteFrame"><use template="Parts/Page" name="buttonBack"/></screen>)");
    const auto* page = card.Object().GetInChildren<MenuScreen>();
    // The member has to refer to the child. A search that began with the page itself would find
    // the page.
    EXPECT_EQ(page->buttonBack->Parent(), &page->Object());
}

TEST_F(TemplateTest, AVariantNamesOnlyWhatDiffers)
{
    // The variant repeats neither the class nor the speed nor the font size, so these have to come
    // from here.
    m_layouts.Write("Menu/Base", R"(
        <screen class="MenuScreen" absent="gridCards" speed="3">
          <label name="labelName" text="base" font="30"/>
          <button name="buttonBack" text="Back"/>
          <label name="note" text="gone in the variant"/>
        </screen>)");
    // Elements with a name that the base has change that element, others are added. `absent` also
    // removes an element of the base.
    auto& screen = Make<MenuScreen>("Menu/Variant", R"(
        <screen base="Menu/Base" absent="note">
          <label name="labelName" text="variant"/>
          <button name="buttonBack" text="Return"/>
          <label name="added"/>
        </screen>)");
    EXPECT_EQ(screen.Name(), "Variant(Clone)");
    EXPECT_EQ(screen.speed, 3.0f);
    EXPECT_EQ(screen.labelName->Text(), "variant");
    // Only the text was replaced; an element that is named again keeps its other attributes.
    EXPECT_EQ(screen.labelName->FontSize(), 30);
    EXPECT_EQ(UiPlayer::TextOf(screen, "buttonBack"), "Return");
    EXPECT_TRUE(screen.Object().FindDeep("added"));
    EXPECT_FALSE(screen.Object().FindDeep("note"));
}

TEST_F(TemplateTest, WidgetsHoldOnToTheRectangleAroundThem)
{
    auto& screen = Make<MenuScreen>("Menu/Anchors", R"(
        <screen class="MenuScreen" absent="labelName buttonBack gridCards">
          <widget name="box" size="400x200">
            <widget name="corner" anchor="top-right" x="-10" y="-20" size="40x40"/>
            <widget name="strip" anchor="bottom-edge" size="10x30"/>
            <widget name="inner" anchor="fill" margin="10,20,30,40"/>
            <widget name="part" anchor="0.5,0,1,0.25" margin="10"/>
          </widget>
        </screen>)");
    // Compares exactly, with places measured from the middle of the surrounding widget, so the box
    // reaches from -200 to 200 and from -100 to 100.
    auto check = [&](const char* name, Vec2 place, Vec2 size) {
        SceneObject& object = UiPlayer::Find(screen, name);
        auto* widget = object.Get<Widget>();
        EXPECT_EQ(Vec2(object.LocalPosition()), place) << name;
        EXPECT_EQ(Vec2(widget->Width(), widget->Height()), size) << name;
    };
    // The right edge 200 less 10 and the upper edge 100 less 20.
    check("corner", {190, 80}, {40, 40});
    // An edge anchor takes the full width of 400 instead of the given 10. The height of 30 stands
    // on the lower edge, so the middle is at -100 + 15.
    check("strip", {0, -85}, {400, 30});
    // The margins count from the left, bottom, right and top. The width is 400 - 10 - 30 and the
    // height 200 - 20 - 40, and the larger margins at the right and top push the middle to -10,
    // -10.
    check("inner", {-10, -10}, {360, 140});
    // The four numbers are shares of the box: x from 0.5 to 1 is 0 to 200, y from 0 to 0.25 is
    // -100 to -50. A margin of 10 on each side leaves 180x30 around 100, -75.
    check("part", {100, -75}, {180, 30});
    // Moved before the change of size, since the new layout must adapt the width without putting
    // the screen back.
    screen.Object().SetLocalPosition({0.0f, 4096.0f, 0.0f});
    Screen::SetSize(1000, 1000);
    UiPlayer::RunFrames();
    EXPECT_EQ(screen.Get<Widget>()->Width(), 1080);
    EXPECT_EQ(screen.Object().LocalPosition().y, 4096.0f) << "a screen that slid away stays there";
    UiPlayer::Find(screen, "box").Get<Widget>()->SetSize(600, 300);
    // Anchored widgets follow a new size when frames run, so the checks have to wait for that.
    UiPlayer::RunFrames();
    check("corner", {290, 130}, {40, 40});
    check("strip", {0, -135}, {600, 30});
}

TEST_F(TemplateTest, CopiesWakeUpWholeAndCountDepthsFromWhereTheyArePut)
{
    auto& screen = Make<MenuScreen>("Menu/Depths", R"(
        <screen class="MenuScreen" depth="50" absent="labelName buttonBack gridCards"><group name="inner" depth="2"/></screen>)");
    m_layouts.Write("Parts/Group", R"(<group name="Named" depth="3"><TweenScale to="2,2,2" enabled="false"/></group>)");
    EXPECT_EQ(UiPlayer::Find(screen, "inner").Get<DrawGroup>()->Depth(), 52);
    // `Kept` leaves out the "(Clone)" that the name would get otherwise.
    Ref<SceneObject> part = Templates::Make("Parts/Group", UiPlayer::Find(screen, "inner"), CopyName::Kept);
    EXPECT_EQ(part->Name(), "Named");
    // Depths add up along the parents: 50 of the screen, 2 of `inner` and 3 of its own.
    EXPECT_EQ(part->Get<DrawGroup>()->Depth(), 55);
    EXPECT_FALSE(part->Get<TweenScale>()->IsEnabled());
}

TEST_F(TemplateTest, ProblemsNameFileAndLine)
{
    struct Case
    {
        const char* xml;
        const char* problem;
    };
    const Case cases[] = {
        {"<screen>\n<label fontt='3'/></screen>",
         "ui/Bad.xml:2: <label> has nothing called fontt (did you mean font?)"},
        {"<screen>\n\n<label name='a' font='big'/></screen>",
         "ui/Bad.xml:3: <label name=\"a\"> can't have font=\"big\""},
        {"<screen class='MenuScreen' absent='labelName'><button name='buttonBack' click='OnButton_Bakc'/></screen>",
         "calls a method that no class around it lists: OnButton_Bakc (did you mean OnButton_Back?)"},
        {"<screen><button click='OnNothing'/></screen>", "OnNothing (nobody registered a class Bad)"},
        {"<screen class='MenuScreen' absent='labelName'><button name='buttonBak'/></screen>",
         "has no buttonBack, which its class lists, but one called buttonBak"},
        {"<screen><labell/></screen>", "<labell> is neither a plain element nor an archetype"},
        {"<screen><label anchor='topp'/></screen>", "has no such anchor: topp"},
        {"<screen><label size='300'/></screen>", "needs a size like"},
        {"<screen><label text='k_NO_SUCH_TEXT'/></screen>", "has a text that no language knows: k_NO_SUCH_TEXT"},
        {"<screen><sprite sprite='NoSuchSprite'/></screen>", "shows a sprite that doesn't exist: NoSuchSprite"},
        {"<screen>\n<button sprite='NoSuchSprite'/></screen>", "ui/Bad.xml:2: <sprite name=\"plate\"> shows a sprite"},
        {"<screen><use template='Nowhere'/></screen>", "uses a template that doesn't exist: Nowhere"},
        {"<screen><use template='Bad'/></screen>", "contains itself"},
        {"<screen base='Nowhere'/>", "varies a template that doesn't exist: Nowhere"},
        {"<screen base='Varied'><widget name='frame'><label name='note' x='3'/></widget></screen>",
         "<label name=\"note\"> is there twice, since the template has it outside of frame"},
        {"<screen class='Nobody'/>", "has a class that nobody registered: Nobody"},
        {"<screen class='MenuScreen' labelName='missing' absent='buttonBack gridCards'/>",
         "refers to something that isn't there: missing"},
        {"<screen class='MenuScreen' absent='buttonBack gridCards'><sprite name='labelName'/></screen>",
         "is another kind of element than its class expects"},
        {"<screen class='MenuScreen' absent='buttonBack gridCards'><Lable name='labelName'/></screen>",
         "has a class that nobody registered: Lable"},
        {"<screen>", "ui/Bad.xml: "},
    };
    // Has to exist before the loop, because one of the cases varies it.
    m_layouts.Write("Varied", "<screen><label name='note'/></screen>");
    for (const Case& test : cases) {
        // Each case replaces the same file. Its name matters: the fragments contain it, one case
        // uses it as a template inside itself, and in another it stands for the missing class.
        m_layouts.Write("Bad", test.xml);
        EXPECT_THAT(Templates::ProblemsOf("Bad"), testing::Contains(HasSubstr(test.problem))) << test.xml;
    }
    // A template that doesn't exist gives an empty result, so a caller has to check before using
    // it.
    EXPECT_FALSE(Templates::Make("Nowhere", UiRoot::Get().Object()));
}
