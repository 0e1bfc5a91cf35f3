/*
 * Drives the menus with keys and fingers and checks what gets framed and what gets pressed. A
 * typical test writes a small layout, opens it, lets two frames pass, sends keys through
 * KeyPlayer, and then compares the name of the object that MenuKeyboard has framed or counts the
 * clicks. A rule that several tests share is that nothing that costs something is pressed before
 * the player has seen it framed. The interface and Input are shared with whatever runs next, so
 * screens are destroyed and given frames to disappear.
 */
#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "screens/UiFramework.h"
#include "services/platform/PlatformTypes.h"
#include "support/KeyPlayer.h"
#include "support/TestLayouts.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"

#include <gtest/gtest.h>

namespace {

// A price that is always due. Added to a button, it makes the button one that costs something,
// which Enter must not press unseen.
struct Due : Cost
{
    bool IsDue() const override { return true; }
    std::string Text() const override { return "1 Gold"; }
};

}

TEST(KeyboardInMenus, EnterPressesTheGoldenButtonOrTheFramedOne)
{
    UiFramework::Start();
    Keyboard& keyboard = Input::Add<Keyboard>();
    const auto press = [&](Key key) {
        keyboard.Press(key);
        UiPlayer::RunFrames();
        keyboard.Release(key);
        UiPlayer::RunFrames();
    };
    std::vector<PopupButtonClick> answers;
    // Each answer is recorded and closes its popup at once, so the next step can ask again. The
    // half second lets the popup come in before a key is pressed.
    const auto ask = [&] {
        const Ref<PanelPopupYesNo> popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupYesNo>(
            "PanelPopupYesNo", "Question", [&](const std::string&, PopupButtonClick click, PopUpBase* asked) {
                answers.push_back(click);
                asked->ClosePopup(true);
            });
        popup->ShowPopup({.title = "Title", .info = "Text", .positive = true});
        UiPlayer::RunSeconds(0.5f);
    };
    const MenuKeyboard& player = *MenuKeyboard::GetInstance();
    ask();
    press(Key::Enter);
    EXPECT_EQ(answers, std::vector{PopupButtonClick::RightButtonClick});
    UiPlayer::RunSeconds(1.0f);

    ask();
    // The first arrow frames the right button, and the second moves to the left one. From then on
    // Enter follows the frame instead of the gold.
    press(Key::RightArrow);
    ASSERT_TRUE(player.Framed());
    EXPECT_EQ(player.Framed()->Name(), "buttonRightPositive");
    press(Key::LeftArrow);
    UiPlayer::Picture("KeyboardFrame");
    press(Key::Enter);
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_EQ(answers.back(), PopupButtonClick::LeftButtonClick);
    UiPlayer::RunSeconds(1.0f);

    ask();
    press(Key::Tab);
    EXPECT_EQ(player.Framed()->Name(), "buttonClose") << "as one reads";
    press(Key::Escape);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(player.Framed());

    const auto buttons = [] {
        return PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>()->Object().GetAllInChildren<Button>();
    };
    ask();
    // Takes away both marks of a golden button, isMain and the sprite, so that Enter has no
    // preferred answer.
    for (Button* button : buttons()) {
        button->isMain = false;
        button->normalSprite.clear();
    }
    press(Key::Enter);
    EXPECT_EQ(answers.back(), PopupButtonClick::CloseButtonClick)
        << "the player has seen the question, so Enter should close it";
    UiPlayer::RunSeconds(1.0f);

    ask();
    for (Button* button : buttons())
        if (button->Object().Name() != "buttonClose") button->Object().SetActive(false);
    answers.clear();
    press(Key::Enter);
    EXPECT_EQ(answers.size(), 1u) << "nothing else can be done there";
    UiPlayer::RunSeconds(1.0f);

    struct Look
    {
        Vec2 place;
        bool isPrice, isGolden;
    };
    // Opens the gallery of controls, takes the marks off its buttons and adds prices or one golden
    // button as asked. A single Enter then has to frame something rather than press it. The
    // gallery is destroyed before the function returns, so the next call meets just its own
    // controls.
    const auto firstLook = [&](bool hasPrices, bool hasGold) {
        const Ref<SceneObject> controls = Templates::Make("Gallery/Controls", UiRoot::Get().Object());
        for (Button* button : controls->GetAllInChildren<Button>()) {
            button->isMain = false;
            if (!hasGold) button->normalSprite.clear();
            if (hasPrices) button->Object().Add<Due>();
        }
        // One control is a golden button beside the others.
        if (hasGold) controls->GetInChildren<Button>()->normalSprite = "ButtonYellow";
        UiPlayer::RunFrames(2);
        press(Key::Enter);
        const SceneObject* framed = player.Framed();
        // Without a frame the place is (0, 0), about 0.71 away from the middle, so the check for
        // the middle fails then.
        const Vec2 place = framed ? UiRoot::WorldToScreen(framed->Position()) : Vec2();
        const Button* button = framed ? framed->Get<Button>() : nullptr;
        const Look look{place / Vec2(Screen::Width(), Screen::Height()), framed && framed->Get<Due>(),
                        button && button->normalSprite == "ButtonYellow"};
        controls->Destroy();
        UiPlayer::RunFrames(2);
        return look;
    };
    EXPECT_FALSE(firstLook(true, true).isPrice) << "the next press would pay";
    EXPECT_TRUE(firstLook(false, true).isGolden) << "one of several";
    EXPECT_LT(glm::distance(firstLook(false, false).place, Vec2(0.5f)), 0.25f) << "in the middle, not in a corner";
    Input::RemoveAll();
}

TEST(KeyboardInMenus, EnterGoesOnWithTheScreenAndComesBackFromAPopup)
{
    RegisterPlatformTypes(); // registers the toast, a short message
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("Map", R"(<screen><button name="done" size="200x100"/><button name="next" x="300" size="200x100"/>
                            <button name="price" x="-300" size="200x100"/></screen>)");
    const Ref<SceneObject> map = Templates::Make("Map", UiRoot::Get().Object());
    const auto button = [&](const char* name) { return map->FindDeep(name)->Get<Button>(); };
    UiPlayer::RunFrames(2);
    KeyPlayer keys;
    const auto framed = [] {
        const SceneObject* object = MenuKeyboard::GetInstance()->Framed();
        return object ? object->Name() : "";
    };
    int nexts = 0;
    const Connection pressed = button("next")->clicked.Connect([&] { ++nexts; });
    // With three plain buttons Enter only frames one. That frame is not the player's choice, so
    // when another button becomes golden, the next Enter presses that one.
    keys.Press(Key::Enter);
    EXPECT_EQ(framed(), "done");
    button("next")->isMain = true;
    keys.Press(Key::Enter);
    EXPECT_EQ(nexts, 1) << "the player hadn't chosen the framed button, so Enter should press the golden one";

    // Going right and back makes the frame on "done" the player's own choice, although "next" is
    // golden. The popup then takes the frame for itself and has to give it back when it closes.
    keys.Press(Key::RightArrow);
    keys.Press(Key::LeftArrow);
    EXPECT_EQ(framed(), "done");
    PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOk")->ShowPopup("Title", "Text", false);
    UiPlayer::RunSeconds(0.5f);
    keys.Press(Key::DownArrow);
    EXPECT_NE(framed(), "done");
    keys.Press(Key::Enter);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(framed(), "done") << "the frame should come back to the button where the player was";

    // The same again with a price on "done", to which the frame must return as well. Before the
    // popup closes, "done" is moved under its framed button, so both are in the same place.
    button("done")->Object().Add<Due>();
    keys.Press(Key::RightArrow);
    keys.Press(Key::LeftArrow);
    const Ref<PanelPopupOk> notice = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOk");
    notice->ShowPopup("Title", "Text", false);
    UiPlayer::RunSeconds(0.5f);
    keys.Press(Key::DownArrow);
    button("done")->Object().SetPosition(MenuKeyboard::GetInstance()->Framed()->Position());
    keys.Press(Key::Enter);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(framed(), "done") << "the frame should come back, even if the popup's button lay over the framed one";
    {
        // While the Pause exists, the first Enter falls into a moment without a screen. When the
        // map is back, the arrow frames "next", and the earlier Enter must not press it: the count
        // stays at 1. A fresh Enter afterwards raises it to 2.
        const MenuKeyboard::Pause pause;
        map->SetActive(false);
        keys.Press(Key::Escape);
        keys.Press(Key::Enter);
        map->SetActive(true);
        keys.Press(Key::RightArrow);
        EXPECT_EQ(framed(), "next") << "the player's arrow should move the frame while Enter waits";
        UiPlayer::RunFrames(2);
        EXPECT_EQ(nexts, 1);
        keys.Press(Key::Escape);
        keys.Press(Key::Enter);
        EXPECT_EQ(nexts, 2)
            << "Enter should press the player's button once it has come, though the screen goes on only then";
    }

    MenuKeyboard::FrameMainButton();
    // From here on the gold comes from the sprite and no longer from isMain, and Enter must accept
    // that too. As soon as the button has a price, the same key no longer presses it, and the
    // count stays at 3.
    button("next")->isMain = false;
    button("next")->normalSprite = "ButtonYellow";
    keys.Press(Key::Enter);
    EXPECT_EQ(nexts, 3) << "the only golden one needs no frame";
    button("next")->Object().Add<Due>();
    keys.Press(Key::Enter);
    EXPECT_EQ(nexts, 3) << "nobody pays unseen";

    MenuKeyboard::FrameMainButton();
    button("next")->normalSprite.clear();
    button("price")->normalSprite = "ButtonGreen";
    button("price")->Object().Add<Due>();
    keys.Press(Key::DownArrow);
    EXPECT_EQ(framed(), "price") << "an arrow pays nothing";
    UiPlayer::RunSeconds(1.0f);
    int paid = 0;
    const Connection pays = button("price")->clicked.Connect([&] { ++paid; });
    button("price")->Object().SetActive(false); // hides the price, as while the screen shows what was bought
    UiPlayer::RunFrames(2);
    // After it has been away, the button counts as a new offer: the first Enter only frames it,
    // and the second one pays.
    button("price")->Object().SetActive(true);
    UiPlayer::RunSeconds(1.0f);
    keys.Press(Key::Enter);
    EXPECT_EQ(paid, 0) << "it costs something else now";
    EXPECT_EQ(framed(), "price");
    keys.Press(Key::Enter);
    EXPECT_EQ(paid, 1);
    map->Destroy();
    UiPlayer::RunFrames(2);
    Input::RemoveAll();
}

TEST(KeyboardInMenus, ATextTakesWhatIsTypedUntilItIsCoveredOrLeft)
{
    UiFramework::Start();
    const Ref<SceneObject> controls = Templates::Make("Gallery/Controls", UiRoot::Get().Object());
    TextInput& name = *controls->GetInChildren<TextInput>();
    name.SetValue("");
    UiPlayer::RunFrames(2);
    KeyPlayer keys;
    UiPlayer::Click(name.Object());
    UiPlayer::Type("Ann");
    int submits = 0;
    const Connection submitted = name.submitted.Connect([&](const std::string&) { ++submits; });

    const Ref<PanelPopupOk> popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOk");
    popup->ShowPopup("Title", "Text", true);
    UiPlayer::RunSeconds(0.5f);
    // These letters have nowhere to go while the popup covers the field, and they must not turn up
    // in the field later.
    UiPlayer::Type("xyz");
    keys.Press(Key::Enter);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(popup) << "Enter was meant for it";
    EXPECT_EQ(name.Value(), "Ann");
    EXPECT_EQ(submits, 0);

    UiPlayer::Click(name.Object());
    // Tab and LeaveText() both end the typing. LeaveText() tells whether there was a text to
    // leave: true the first time, false the second, so that Escape can then go back instead.
    keys.Press(Key::Tab);
    EXPECT_FALSE(name.IsSelected());
    EXPECT_TRUE(MenuKeyboard::GetInstance()->Framed());
    UiPlayer::Click(name.Object());
    EXPECT_TRUE(MenuKeyboard::LeaveText());
    EXPECT_FALSE(name.IsSelected());
    EXPECT_FALSE(MenuKeyboard::LeaveText()) << "the next Escape leads back";
    controls->Destroy();
    UiPlayer::RunFrames(2);
    Input::RemoveAll();
}

TEST(KeyboardInMenus, ArrowsGoThroughAWholeListBeforeTheyLeaveIt)
{
    UiFramework::Start();
    TestLayouts layouts;
    std::string rows;
    // The rows stand 200 apart, from y = 700 down to -700, in a content 1600 high. The list shows
    // 400 of it, room for two rows, so it has to scroll to reach the others.
    for (int i = 0; i < 8; ++i)
        rows += Text::Format(R"(<button name="row{0}" y="{1}" size="300x100" text="{0}"/>)", i, 700 - 200 * i);
    layouts.Write("List", R"(<screen><scroll name="list" size="600x400"><widget name="content" size="500x1600">)" +
                              rows + R"(</widget></scroll><button name="below" y="-350" size="300x100"/></screen>)");
    const Ref<SceneObject> screen = Templates::Make("List", UiRoot::Get().Object());
    UiPlayer::RunFrames(2);
    KeyPlayer keys;
    const auto framed = [] { return MenuKeyboard::GetInstance()->Framed(); };
    // The screen has nine buttons, which sets the limit for this search.
    for (int i = 0; i < 9 && !(framed() && framed()->Name() == "row0"); ++i) keys.Press(Key::Tab);
    const auto& list = *screen->GetInChildren<ScrollView>();
    const auto shows = [&](const SceneObject& row) {
        // A row is 100 high; 49 instead of 50 keeps the points just inside it, so rounding at the
        // edge of the list doesn't count as cut off.
        const Vec3 up(0.0f, 49.0f, 0.0f);
        return list.Contains(UiRoot::WorldToScreen(row.ToWorld(up))) &&
               list.Contains(UiRoot::WorldToScreen(row.ToWorld(-up)));
    };
    std::string way;
    for (int i = 0; i < 8; ++i) {
        EXPECT_TRUE(shows(*framed())) << framed()->Name() << " is cut off";
        way += framed()->Name() + " ";
        keys.Press(Key::DownArrow);
    }
    EXPECT_EQ(way + framed()->Name(), "row0 row1 row2 row3 row4 row5 row6 row7 below");
    screen->Destroy();
    UiPlayer::RunFrames(2);
    Input::RemoveAll();
}

namespace {

/// Finds where the arrow keys lead on a screen with these controls, from the button or field of a given name; without a
/// name, from the state in which the player finds the screen.
class ArrowsOn
{
public:
    explicit ArrowsOn(const std::string& controls)
    {
        m_layouts.Write("Arrows", "<screen>" + controls + "</screen>");
        m_screen = Templates::Make("Arrows", UiRoot::Get().Object());
        UiPlayer::RunFrames(2);
    }
    ~ArrowsOn()
    {
        m_screen->Destroy();
        UiPlayer::RunFrames(2);
        Input::RemoveAll();
    }
    // Tab brings the frame to the start, with at most 20 presses so that a wrong name can't loop
    // for ever. An empty name skips this and leaves the screen untouched. The result names what
    // each arrow framed, separated by spaces and without the start. Calls on one object share the
    // frame: a later call begins where the former ended.
    std::string From(const std::string& name, const std::vector<Key>& arrows)
    {
        const auto framed = [] { return MenuKeyboard::GetInstance()->Framed(); };
        const auto isThere = [&] { return name.empty() || (framed() && framed()->Name() == name); };
        for (int i = 0; i < 20 && !isThere(); ++i) m_keys.Press(Key::Tab);
        std::string way;
        for (const Key arrow : arrows) {
            m_keys.Press(arrow);
            way += (way.empty() ? "" : " ") + framed()->Name();
        }
        return way;
    }

private:
    TestLayouts m_layouts;
    Ref<SceneObject> m_screen;
    KeyPlayer m_keys;
};

}

TEST(KeyboardInMenus, ArrowsLeadToTheNextRowHoweverWideItIs)
{
    UiFramework::Start();
    // Below "description" the nearest in height is "country", but it ends at x = -350, left of the
    // row's edge at -310, so the way leads to "create". "bar" begins at 385, just right of the end
    // of "create" at 380, and is still reached because nothing else lies below.
    ArrowsOn form(
        R"(<button name="name" x="-10" y="236" size="600x80"/><button name="tag" x="470" y="236" size="280x80"/>
                     <button name="description" x="150" y="52" size="920x80"/>
                     <button name="country" x="-490" y="-60" size="280x96"/>
                     <button name="create" x="150" y="-240" size="460x104"/>
                     <button name="bar" x="480" y="-490" size="190x100"/>)");
    EXPECT_EQ(form.From("tag", {Key::DownArrow, Key::DownArrow, Key::DownArrow}), "description create bar");
    EXPECT_EQ(form.From("tag", {Key::LeftArrow, Key::RightArrow}), "name tag");
}

TEST(KeyboardInMenus, TabLeadsFromTheGoldenButtonToTheOthers)
{
    UiFramework::Start();
    ArrowsOn draw(R"(<mainbutton name="keep" x="-300" size="400x100"/><button name="again" x="300" size="400x100"/>)");
    // No button was framed, yet Tab counts from the golden one, so it leads to "again" first and
    // then round to "keep".
    EXPECT_EQ(draw.From("", {Key::Tab, Key::Tab}), "again keep");
}

TEST(KeyboardInMenus, ArrowsLeadDownToWhatTheScreenHopesForHoweverFarAside)
{
    UiFramework::Start();
    // The two don't overlap: "ladder" spans x from 375 to 625 and "fight" from -260 to 260.
    ArrowsOn match(R"(<button name="ladder" x="500" y="-140" size="250x60"/>
                      <mainbutton name="fight" y="-350" size="520x150"/>)");
    EXPECT_EQ(match.From("ladder", {Key::DownArrow}), "fight");
}

TEST(KeyboardInMenus, ArrowsGoFromCardToCardAndDownThroughTheirParts)
{
    UiFramework::Start();
    // Parts are placed relative to their card: "info" is at x = -350 + 80 = -270, y = 150. Left
    // and right go from card to card even from a part, up and down go through the parts before
    // they leave the card, and Tab visits a card's parts before the next card.
    ArrowsOn cards(R"(<button name="first" x="-350" size="300x400"><button name="info" x="80" y="150" size="60x60"/>
                      <button name="price" y="-150" size="260x60"/></button>
                      <button name="second" size="300x400"><button name="other" y="-150" size="260x60"/></button>
                      <button name="last" x="350" size="300x400"/><button name="tab" x="-200" y="300" size="200x60"/>)");
    EXPECT_EQ(cards.From("first", {Key::RightArrow, Key::RightArrow, Key::LeftArrow}), "second last second");
    EXPECT_EQ(cards.From("first", {Key::DownArrow, Key::RightArrow}), "price second");
    EXPECT_EQ(cards.From("info", {Key::RightArrow}), "second") << "not what lies above or below it";
    EXPECT_EQ(cards.From("first", {Key::UpArrow, Key::UpArrow}), "info tab");
    EXPECT_EQ(cards.From("first", {Key::Tab, Key::Tab, Key::Tab}), "info price second");
}

TEST(KeyboardInMenus, TheFirstArrowMeansTheSideThatItPointsTo)
{
    UiFramework::Start();
    for (const char* golden : {"", "left", "right"})
        for (const auto& [arrow, meant] : {std::pair(Key::RightArrow, "right"), {Key::LeftArrow, "left"}}) {
            TestLayouts layouts;
            layouts.Write("Choice", R"(<screen><button name="left" x="-300" size="400x100"/>
                                       <button name="right" x="300" size="400x100"/></screen>)");
            const Ref<SceneObject> screen = Templates::Make("Choice", UiRoot::Get().Object());
            if (const SceneObject* main = screen->FindDeep(golden)) main->Get<Button>()->isMain = true;
            UiPlayer::RunFrames(2);
            KeyPlayer().Press(arrow);
            const SceneObject* framed = MenuKeyboard::GetInstance()->Framed();
            EXPECT_EQ(framed ? framed->Name() : "", meant) << "golden: " << golden;
            screen->Destroy();
            UiPlayer::RunFrames(2);
        }
}

TEST(KeyboardInMenus, TheFrameStaysWhereCardsTakeTurns)
{
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("News", R"(<screen><widget name="pile" y="100" size="400x200"><button name="first" size="400x200"/>
                             <button name="second" size="400x200"/></widget><button name="above" y="400" size="400x100"/>
                             <mainbutton name="fight" y="-200" size="400x100"/></screen>)");
    const Ref<SceneObject> screen = Templates::Make("News", UiRoot::Get().Object());
    const auto show = [&](const char* name, bool isShown) {
        // Switches only the touch area, so a card whose turn it isn't stays in the layout, in the
        // same place as the other.
        screen->FindDeep(name)->Get<TouchArea>()->SetEnabled(isShown);
    };
    show("second", false);
    UiPlayer::RunFrames(2);
    KeyPlayer keys;
    const auto framed = [] { return MenuKeyboard::GetInstance()->Framed()->Name(); };
    keys.Press(Key::UpArrow);
    ASSERT_EQ(framed(), "first");
    // The framed card gives way to the one in the same place. The next arrow must go on from there
    // to "above" and not start again or stop at "second".
    show("first", false);
    show("second", true);
    keys.Press(Key::UpArrow);
    EXPECT_EQ(framed(), "above");
    screen->Destroy();
    UiPlayer::RunFrames(2);
    Input::RemoveAll();
}

TEST(KeyboardInMenus, ArrowsReadWhatHasNoButtons)
{
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("Rules", R"(<screen><scroll name="text" y="50" size="600x400"><label size="500x1600" text="Rules"/>
                              <label name="page" y="750" size="500x60" text="Page" touch="true"><Button/></label></scroll><button name="ok" y="-350" size="300x100"/></screen>)");
    const Ref<SceneObject> screen = Templates::Make("Rules", UiRoot::Get().Object());
    UiPlayer::RunFrames(2);
    KeyPlayer keys;
    const ScrollView& text = *screen->FindDeep("text")->Get<ScrollView>();
    const auto framed = [] { return MenuKeyboard::GetInstance()->Framed(); };
    // The text is 1600 high in a view of 400, so the arrows first have to scroll. The loop ends at
    // the first frame, so the name shows that the button "page" inside the text was passed over.
    for (int i = 0; i < 20 && !framed(); ++i) keys.Press(Key::DownArrow);
    ASSERT_TRUE(framed());
    EXPECT_EQ(framed()->Name(), "ok");
    EXPECT_GT(text.Progress().y, 0.99f) << "the player should have read the text before its button is framed";
    for (int i = 0; i < 20; ++i) keys.Press(Key::UpArrow);
    EXPECT_LT(text.Progress().y, 0.01f);
    screen->Destroy();
    UiPlayer::RunFrames(2);
    Input::RemoveAll();
}

TEST(FingersInMenus, MissByFourMillimetresAtMost)
{
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("Small", R"(<screen><button name="left" x="-200" size="60x60"/><button name="right" size="60x60"/>
                              <button name="beside" x="100" size="60x60"/></screen>)");
    const Ref<SceneObject> screen = Templates::Make("Small", UiRoot::Get().Object());
    UiPlayer::RunFrames(2);
    std::string pressed;
    std::vector<Connection> untilEnd;
    for (const char* name : {"left", "right"})
        untilEnd.push_back(
            screen->FindDeep(name)->Get<Button>()->clicked.Connect([&pressed, name] { pressed = name; }));
    Touchscreen& fingers = Input::Add<Touchscreen>();
    const auto tap = [&](float units) { // taps `units` to the left of the edge of the button "right"
        pressed.clear();
        fingers.TouchAt(0, UiRoot::WorldToScreen(screen->FindDeep("right")->Position()) -
                               Vec2((30.0f + units) * UiRoot::PixelsPerUnit(), 0.0f));
        UiPlayer::RunFrames();
        fingers.Lift(0);
        UiPlayer::RunFrames(2);
        return pressed;
    };
    // In units, "left" spans -230 to -170, "right" -30 to 30 and "beside" 70 to 130. tap(40) lands
    // at -70, 40 from "right" and 100 from "left"; tap(70) lands at -100, 70 from both. tap(-68)
    // lands at 38, 8 from "right" and 32 from "beside"; tap(-78) lands at 48, where 18 and 22 are
    // too close to call.
    EXPECT_EQ(tap(-10.0f), "right");
    EXPECT_EQ(tap(40.0f), "right");
    EXPECT_EQ(tap(70.0f), "") << "between the two";
    EXPECT_EQ(tap(110.0f), "left");
    EXPECT_EQ(tap(-68.0f), "right");
    EXPECT_EQ(tap(-78.0f), "")
        << "the player may have meant the button beside it, so a tap this far away shouldn't count";
    // Renew() is called from the click on "right", so "left" comes anew through the player's own
    // press. tap(190) lands at -220, inside "left", and must count without a pause.
    const auto bring = [&screen] { screen->FindDeep("left")->Get<TouchArea>()->Renew(); };
    untilEnd.push_back(screen->FindDeep("right")->Get<Button>()->clicked.Connect(bring));
    EXPECT_EQ(tap(40.0f), "right");
    EXPECT_EQ(tap(190.0f), "left")
        << "the player has brought the button by pressing another one, and may press it at once";
    screen->Destroy();
    UiPlayer::RunFrames(2);
    Input::RemoveAll();
}

/// The second of two quick taps lands a few millimetres beside the first. It must not pay for anything.
TEST(FingersInMenus, StrayWhenTheyTapTwiceAndPayNothingThereby)
{
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("Shop", R"(<screen><button name="show" size="400x200"/>
                             <button name="pay" size="400x200" depth="9" active="false"/></screen>)");
    const Ref<SceneObject> screen = Templates::Make("Shop", UiRoot::Get().Object());
    SceneObject& pay = *screen->FindDeep("pay");
    pay.Add<Due>();
    UiPlayer::RunFrames(2);
    int paid = 0;
    const Connection shows = screen->FindDeep("show")->Get<Button>()->clicked.Connect([&] { pay.SetActive(true); });
    const Connection pays = pay.Get<Button>()->clicked.Connect([&] { ++paid; });
    Touchscreen& fingers = Input::Add<Touchscreen>();
    const auto tap = [&](Vec2 units) {
        fingers.TouchAt(0, UiRoot::WorldToScreen(pay.Position()) + units * UiRoot::PixelsPerUnit());
        UiPlayer::RunFrames();
        fingers.Lift(0);
        UiPlayer::RunFrames(2);
    };
    // The first tap brings "pay" on top of "show" in the same place. The next two follow too fast
    // to be meant: one inside it, one 10 units outside its edge at 100. After 0.8 seconds the tap
    // inside pays, while the one outside still doesn't, although a button without a price may be
    // missed by that much.
    tap({0.0f, 0.0f});
    ASSERT_TRUE(pay.IsActive());
    tap({60.0f, 30.0f});
    tap({0.0f, 110.0f}); // a place just outside the button
    EXPECT_EQ(paid, 0);
    UiPlayer::RunSeconds(0.8f);
    tap({60.0f, 30.0f});
    EXPECT_EQ(paid, 1);
    UiPlayer::RunSeconds(0.8f);
    tap({0.0f, 110.0f});
    EXPECT_EQ(paid, 1) << "the player may have meant something grey beside the button, and shouldn't pay";
    screen->Destroy();
    UiPlayer::RunFrames(2);
    Input::RemoveAll();
}

/// A notice covers the pressed button before the finger is lifted. The button beside it must not react in its place.
TEST(FingersInMenus, PressNothingElseThanWhatTheyCameDownOn)
{
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("Small", R"(<screen><button name="pay" x="-60" size="60x60"/><button name="look" size="60x60"/>
                              <widget name="notice" size="60x60" depth="9" touch="true" active="false"/></screen>)");
    const Ref<SceneObject> screen = Templates::Make("Small", UiRoot::Get().Object());
    UiPlayer::RunFrames(2);
    bool hasPaid = false;
    const Connection pays = screen->FindDeep("pay")->Get<Button>()->clicked.Connect([&] { hasPaid = true; });
    Touchscreen& fingers = Input::Add<Touchscreen>();
    fingers.TouchAt(0, UiRoot::WorldToScreen(screen->FindDeep("look")->Position()));
    UiPlayer::RunFrames();
    // The notice lies over "look" and takes the touch there, so the lifted finger finds "look"
    // covered. The edge of "pay" is 30 units away, near enough for a tap that misses it to count,
    // which is why it might step in.
    screen->FindDeep("notice")->SetActive(true);
    UiPlayer::RunFrames();
    fingers.Lift(0);
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(hasPaid);
    screen->Destroy();
    UiPlayer::RunFrames(2);
    Input::RemoveAll();
}
