/*
 * Plays the menus with a simulated gamepad, mouse, keyboard and touchscreen, and checks which
 * device has the say: whose cursor or arrow is shown, what presses a button and when the keyboard
 * on the screen appears. A test adds devices to the shared Input, lets some frames pass after each
 * move so that the menus react, and reads the result from the popup or the text field. Devices and
 * language outlive a test, so the tests end with Input::RemoveAll(), and the one that changes the
 * language sets it back.
 */
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "screens/UiFramework.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "ui/framework/input/MouseArrow.h"
#include "ui/framework/input/ScreenKeyboard.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <gtest/gtest.h>

TEST(GamepadInMenus, ItsCursorPressesButtonsAndMakesWayForTheMouse)
{
    UiFramework::Start();
    Ref<PanelPopupOk> popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOk");
    ASSERT_TRUE(popup);
    popup->ShowPopup("Title", "Text", true);
    UiPlayer::RunSeconds(0.5f);
    PadPlayer player;
    const VirtualCursorController& cursor = *VirtualCursorController::GetInstance();
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(cursor.IsShown());
    player.MoveTo(UiPlayer::Find(*popup, "buttonCenter"));
    UiPlayer::Picture("VirtualCursor");
    // Moving the cursor onto the button mustn't press it; the popup may close only after
    // buttonSouth. A Ref turns false once its object is gone.
    EXPECT_TRUE(popup);
    player.Press("buttonSouth");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(popup);

    Mouse& mouse = Input::Add<Mouse>();
    const auto moveMouse = [&] {
        mouse.MoveTo(mouse.Position() + 50.0f);
        UiPlayer::RunFrames(3);
    };
    moveMouse(); // only shows where the mouse is, as the first move does
    moveMouse();
    EXPECT_FALSE(cursor.IsShown());

    // A control that is held and hardly moves must not bring the cursor back, or a gamepad lying
    // on its stick would keep taking over from the mouse. With 1.0 the cursor appears, the mouse
    // hides it, 0.9 and 0.0 leave it hidden, and a new push to 1.0 shows it again.
    for (const char* control : {"leftStick", "buttonSouth"}) {
        const auto hold = [&](float way) {
            player.Pad().Report(control, Vec2(way, 0.0f));
            UiPlayer::RunFrames(3);
            return cursor.IsShown();
        };
        EXPECT_TRUE(hold(1.0f)) << control;
        moveMouse();
        EXPECT_FALSE(hold(0.9f)) << "the gamepad lies on its " << control;
        EXPECT_FALSE(hold(0.0f)) << control;
        EXPECT_TRUE(hold(1.0f)) << control;
        hold(0.0f);
        moveMouse();
    }
    Input::RemoveAll();
}

TEST(GamepadInMenus, TheMousesArrowIsHiddenWhileAnotherDeviceIsUsed)
{
    UiFramework::Start();
    Mouse& mouse = Input::Add<Mouse>();
    const auto isShownAfterMouse = [&] {
        mouse.MoveTo(mouse.Position() + 50.0f);
        UiPlayer::RunFrames(3);
        return MouseArrow::IsShown();
    };
    EXPECT_TRUE(isShownAfterMouse());
    KeyPlayer().Press(Key::Tab);
    EXPECT_FALSE(MouseArrow::IsShown());
    EXPECT_TRUE(isShownAfterMouse());
    PadPlayer pad;
    pad.MoveTo(Vec2(300.0f));
    EXPECT_FALSE(MouseArrow::IsShown());
    EXPECT_TRUE(isShownAfterMouse());
    Input::RemoveAll();
}

TEST(GamepadInMenus, KeysAndItsCursorPressWhileAThumbRestsOnTheScreen)
{
    UiFramework::Start();
    Touchscreen& screen = Input::Add<Touchscreen>();
    // This finger is never lifted, so both clicks below happen during a touch.
    screen.TouchAt(0, {3.0f, 300.0f});
    UiPlayer::RunFrames(2);
    const auto open = [] {
        Ref<PanelPopupOk> popup = Popups::Open<PanelPopupOk>("Title", "Text", true);
        UiPlayer::RunSeconds(1.0f);
        return popup;
    };
    Ref<PanelPopupOk> popup = open();
    PadPlayer player;
    player.Click(UiPlayer::Find(*popup, "buttonCenter"));
    UiPlayer::RunSeconds(0.5f);
    EXPECT_FALSE(popup);
    // Takes the gamepad away so that the second popup tests the keys by themselves.
    Input::Remove(player.Pad());
    popup = open();
    KeyPlayer().Click(UiPlayer::Find(*popup, "buttonCenter"));
    UiPlayer::RunSeconds(0.5f);
    EXPECT_FALSE(popup);
    Input::RemoveAll();
}

TEST(GamepadInMenus, WritesWithLettersOnTheScreen)
{
    UiFramework::Start();
    SceneObject& controls = *Templates::Make("Gallery/Controls", UiRoot::Get().Object());
    TextInput& name = *controls.GetInChildren<TextInput>();
    name.SetValue("");
    PadPlayer player;
    player.Click(name.Object());
    Ref<ScreenKeyboard> keyboard = UiRoot::Get().Object().GetInChildren<ScreenKeyboard>();
    ASSERT_TRUE(keyboard);
    // Finds a key by the letter it shows, as a player does. The return leaves at the first match,
    // so the failure is reported only if no label has the letter.
    const auto press = [&](const std::string& letter) {
        for (const Label* label : keyboard->Object().GetAllInChildren<Label>())
            if (label->Text() == letter) return player.Click(label->Object());
        ADD_FAILURE() << "there is no " << letter;
    };
    for (const char* letter : {"H", "i", "4"}) press(letter);
    UiPlayer::Picture("ScreenKeyboard");
    EXPECT_EQ(name.Value(), "Hi4");
    player.Press("buttonEast");
    EXPECT_FALSE(keyboard->Object().IsActive());

    const std::string before = Texts::Language();
    Texts::SetLanguage("German");
    player.Click(name.Object());
    // Looks the keyboard up again, so the test holds whether or not the language brings another
    // object.
    keyboard = UiRoot::Get().Object().GetInChildren<ScreenKeyboard>();
    press("ü");
    EXPECT_EQ(name.Value(), "Hi4ü");
    player.Press("buttonEast");

    Texts::SetLanguage("Arabic");
    name.SetValue("");
    player.Click(name.Object());
    keyboard = UiRoot::Get().Object().GetInChildren<ScreenKeyboard>();
    for (const Label* label : keyboard->Object().GetAllInChildren<Label>())
        EXPECT_GT(label->PrintedSize().x, 0.0f) << "a key without a letter";
    press("ق");
    // Arabic has no capitals, so Shift leads to Latin letters there, and these stay for more than
    // one letter.
    keyboard->OnButton_Shift();
    for (const char* letter : {"o", "a", "k"}) press(letter);
    UiPlayer::Picture("ScreenKeyboardInArabic");
    EXPECT_EQ(name.Value(), "قoak") << "others have Latin names";

    // Checks the keyboard of each language: sponsors ask for an e-mail address and a phone number, whose characters
    // must all be there.
    for (const std::string& language : Texts::Languages()) {
        Texts::SetLanguage(language);
        // Joins both pages, since a character may be on either.
        const std::string all = Texts::GetPlain("k_KEYBOARD_LETTERS") + Texts::GetPlain("k_KEYBOARD_CAPITALS");
        for (const char needed : std::string_view("abcdefghijklmnopqrstuvwxyz0123456789@.-_+"))
            EXPECT_TRUE(Text::Contains(all, {&needed, 1})) << needed << " in " << language;
    }
    Texts::SetLanguage(before);
    Input::RemoveAll();
}

/// A player writes with two thumbs: the second one comes down before the first one has left. Both letters must arrive;
/// after the first, small letters follow.
TEST(GamepadInMenus, WritesWithTwoThumbs)
{
    UiFramework::Start();
    SceneObject& controls = *Templates::Make("Gallery/Controls", UiRoot::Get().Object());
    TextInput& name = *controls.GetInChildren<TextInput>();
    name.SetValue("");
    Touchscreen& screen = Input::Add<Touchscreen>();
    screen.TouchAt(0, UiRoot::WorldToScreen(name.Object().Position()));
    UiPlayer::RunFrames(3);
    screen.Lift(0);
    UiPlayer::RunFrames(3);
    const Ref<ScreenKeyboard> keyboard = UiRoot::Get().Object().GetInChildren<ScreenKeyboard>();
    ASSERT_TRUE(keyboard);
    // Leaves the finger down, so the calls below can overlap. Compares in capitals because the
    // labels turn to small letters after the first one.
    const auto put = [&](int thumb, const std::string& letter) {
        for (const Label* label : keyboard->Object().GetAllInChildren<Label>())
            if (Text::ToUpper(label->Text()) == letter)
                screen.TouchAt(thumb, UiRoot::WorldToScreen(label->Object().Position()));
        UiPlayer::RunFrames(3);
    };
    // Thumb 1 touches A while thumb 0 still holds O, and thumb 0 touches K while thumb 1 still
    // holds A, so no key is released before the next is pressed.
    put(0, "O");
    put(1, "A");
    screen.Lift(0);
    UiPlayer::RunFrames(3);
    put(0, "K");
    screen.Lift(1);
    UiPlayer::RunFrames(3);
    screen.Lift(0);
    UiPlayer::RunFrames(3);
    EXPECT_EQ(name.Value(), "Oak");
    Input::RemoveAll();
}

TEST(GamepadInMenus, BringsLettersToATextThatSomebodyHasBegunByMouse)
{
    UiFramework::Start();
    const SceneObject& controls = *Templates::Make("Gallery/Controls", UiRoot::Get().Object());
    const SceneObject& name = controls.GetInChildren<TextInput>()->Object();
    UiPlayer::Click(name);
    // The mouse brings no letters. The gamepad's click on the same text, which is already chosen
    // by then, must still bring them.
    EXPECT_FALSE(UiRoot::Get().Object().GetInChildren<ScreenKeyboard>());
    PadPlayer().Click(name);
    EXPECT_TRUE(UiRoot::Get().Object().GetInChildren<ScreenKeyboard>());
    Input::RemoveAll();
}
