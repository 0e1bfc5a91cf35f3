/*
 * Builds one form from a layout text and drives its text field, toggles, slider, drop-down and
 * button with simulated clicks, drags and keys. The fixture registers and creates the form before
 * a test starts. The form's handlers append to one list, and Take reads and empties it, so an
 * expectation covers just what was heard since the previous Take. Tests that need plain typing
 * clear the text field's change handler first, because OnName would rewrite the value.
 */
#include "engine/ui/UiRoot.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/DropDown.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Sprite.h"
#include "engine/ui/widgets/TextInput.h"
#include "engine/ui/widgets/Toggle.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Stopwatch.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/ComponentTypes.h"
#include "support/Mishaps.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <SDL_keyboard.h>
#include <dlfcn.h>
#include <gmock/gmock.h>

using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::Gt;
using testing::Lt;

namespace {

// The layout in SetUp refers to this class by name: name="inputName" belongs to the reference
// inputName, and change="OnName" to the method OnName. Renaming a member here means renaming it
// there as well.
class Form : public Component
{
public:
    Ref<TextInput> inputName;
    Ref<Toggle> toggleA, toggleB;
    Ref<Slider> sliderSpeed;
    Ref<DropDown> choices;
    Ref<Button> buttonGo;
    // Holds one entry per handler call in the order of the calls, so tests can check order and
    // count together.
    std::vector<std::string> heard;

    void Describe(Fields& f) override
    {
        MEMBERS(f, inputName, toggleA, toggleB, sliderSpeed, choices, buttonGo, &Form::OnName, &Form::OnSubmit,
                &Form::OnSpeed, &Form::OnToggle, &Form::OnChoice, &Form::OnGo);
    }
    /// Only accepts letters, and makes them upper-case.
    void OnName()
    {
        // Starts from an empty text and copies only what passes. The cast is needed because
        // isalpha is undefined for negative values, which the bytes of non-ASCII letters have
        // where char is signed.
        std::string kept;
        for (char letter : inputName->Value())
            if (std::isalpha(static_cast<unsigned char>(letter))) kept += static_cast<char>(std::toupper(letter));
        // The field already holds the new text when it calls this handler, so the filtered text
        // has to be put back: "AB1" becomes "AB".
        inputName->SetValue(kept);
        heard.push_back(kept);
    }
    void OnSubmit(std::string text) { heard.push_back("submit " + text); }
    // Rounding to whole hundredths keeps float noise out of the expected texts: 0.75 is noted as
    // "speed 75".
    void OnSpeed(float value) { heard.push_back("speed " + std::to_string(std::lround(value * 100.0f))); }
    // Both toggles share this handler, and the object's name tells which of them called.
    void OnToggle(SceneObject* toggle) { heard.push_back(toggle->Name()); }
    void OnChoice(int index) { heard.push_back("choice " + std::to_string(index)); }
    void OnGo() { heard.push_back("go"); }
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

class ControlsTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // The class must be known under this name before the layout with class="Form" is checked
        // and built.
        ComponentTypes::Register<Form>("Form");
        // Tests rely on these numbers: the limit of 8 characters, group 3, and the slider's 5
        // steps, which are the values 0, 0.25, 0.5, 0.75 and 1 over a width of 400.
        m_layouts.Write("Form", R"(
            <screen class="Form">
              <input name="inputName" y="400" change="OnName" submit="OnSubmit" characterLimit="8"/>
              <toggle name="toggleA" y="300" group="3" change="OnToggle"/>
              <toggle name="toggleB" y="200" group="3" change="OnToggle"/>
              <slider name="sliderSpeed" y="100" size="400x48" steps="5" value="0" change="OnSpeed"/>
              <dropdown name="choices" items="One|Two|Three" change="OnChoice"/>
              <button name="buttonGo" y="-300" click="OnGo"/>
            </screen>)");
        // A fatal failure in SetUp keeps the test body from running, so no test goes on with an
        // empty m_form.
        ASSERT_THAT(Templates::ProblemsOf("Form"), testing::IsEmpty());
        m_form = Templates::Make<Form>("Form", UiRoot::Get().Object());
        UiPlayer::RunFrames(2);
    }
    TestLayouts m_layouts;
    Ref<Form> m_form;
};

}

TEST_F(ControlsTest, HandlersMayRewriteWhatIsTyped)
{
    UiPlayer::Type("lost"); // nothing is selected yet
    UiPlayer::Click(*m_form, "inputName");
    // OnName turns "ab1" into "AB". The "c" then has to land behind the rewritten text, which also
    // checks that the caret copes with a text that became shorter.
    UiPlayer::Type("ab1");
    UiPlayer::Type("c");
    EXPECT_EQ(m_form->inputName->Value(), "ABC");
    EXPECT_EQ(m_form->inputName->label->Text(), "ABC");
    // Drops what OnName noted while typing, so that only the submit remains to be seen.
    m_form->Take();
    UiPlayer::PressEnter();
    EXPECT_THAT(m_form->Take(), ElementsAre("submit ABC"));
}

TEST_F(ControlsTest, AnAbsentReferenceInAHandlerEndsOnlyThatHandler)
{
    Mishaps::Expect();
    // Stays empty, so both lambdas fail when they are called. They capture it by reference, and it
    // is declared before the connections so that it outlives them.
    Ref<Label> absent;
    Connection typed = m_form->inputName->changed.Connect([&](const std::string&) { absent->SetText("x"); });
    Connection clicked = m_form->buttonGo->clicked.Connect([&] { absent->SetText("x"); });
    UiPlayer::Click(*m_form, "buttonGo");
    UiPlayer::Click(*m_form, "inputName");
    UiPlayer::Type("a");
    UiPlayer::Type("b");
    // The second letter shows that the field still takes input after its handler failed on the
    // first one. The capitals show that OnName ran in spite of the other handler.
    EXPECT_EQ(m_form->inputName->Value(), "AB");
}

TEST_F(ControlsTest, TextIsEditedByCharactersAndStaysWithinItsLimit)
{
    TextInput& input = *m_form->inputName;
    input.change = {};
    UiPlayer::Click(*m_form, "inputName");
    // Four characters of 2, 3, 4 and 1 bytes. The left arrow steps back over the "x", so Backspace
    // must remove the whole four-byte character in front of it, not a single byte.
    input.Type("\u00e4\u20ac\U0001F600x");
    input.Strike(Key::LeftArrow);
    input.Strike(Key::Backspace);
    EXPECT_EQ(input.Value(), "\u00e4\u20acx");
    input.Strike(Key::Home);
    input.Strike(Key::Delete);
    EXPECT_EQ(input.Value(), "\u20acx");
    // The caret stands at the start, and two characters are present, so six more fit: "123456"
    // goes in and the rest is dropped. The result has eight characters but ten bytes.
    input.Type("123456789\n");
    EXPECT_EQ(input.Value(), "123456\u20acx") << "eight characters, however many bytes";
    input.characterLimit = 10;
    // The caret is still behind the "6", so the new digits go there and fill the raised limit
    // exactly.
    input.Type("78");
    EXPECT_EQ(input.Value(), "12345678\u20acx");

    input.SetValue("iiiiiiii");
    UiPlayer::Click(*m_form, "inputName"); // clicks far to the right of the text, which puts the cursor at its end
    input.Strike(Key::Backspace);
    EXPECT_EQ(input.Value(), "iiiiiii");
    Label& text = *input.label;
    // Seven letters of equal width remain, so three sevenths of the printed width, counted from
    // the label's left edge, is the gap behind the third letter.
    float third = text.LocalBounds().x + text.PrintedSize().x * 3.0f / 7.0f;
    SceneObject& spot = SceneObject::Create("Spot", &text.Object());
    spot.SetLocalPosition({third, 0.0f, 0.0f});
    // The spot is a child of the label, so its position counts in the label's space. A drag over
    // no distance with a release acts as a click there and moves the caret between the third and
    // fourth letter.
    UiPlayer::Drag(spot, {0.0f, 0.0f}, 1);
    UiPlayer::Release();
    input.Type("X");
    EXPECT_EQ(input.Value(), "iiiXiiii");
}

TEST_F(ControlsTest, AFieldThatWasHiddenMeanwhileIsWrittenInAgain)
{
    TextInput& input = *m_form->inputName;
    input.change = {};
    UiPlayer::Click(*m_form, "inputName");
    UiPlayer::Type("a");
    // Hiding and showing get a frame apiece, so the form really spends time hidden before it is
    // clicked again.
    for (bool isShown : {false, true}) {
        m_form->Object().SetActive(isShown);
        UiPlayer::RunFrames();
    }
    UiPlayer::Click(*m_form, "inputName");
    UiPlayer::Type("b");
    EXPECT_EQ(input.Value(), "ab");
}

TEST_F(ControlsTest, ANoticeInPassingKeepsNoLettersFromAField)
{
    TextInput& input = *m_form->inputName;
    input.change = {};
    UiPlayer::Click(*m_form, "inputName");
    // Lies at the same height as the text field, and its depth of 9 puts it in front of the form.
    m_layouts.Write("Notice", R"(<screen depth="9"><widget size="900x100" y="400" touch="true"/></screen>)");
    SceneObject& notice = *Templates::Make("Notice", UiRoot::Get().Object());
    UiPlayer::Type("a"); // must not reach the text field, since a notice covers the form now
    // Typing works again without another click, so the field stayed selected beneath the notice.
    // The "a" is lost for good rather than delivered late.
    notice.GetInChildren<TouchArea>()->isPassing = true;
    UiPlayer::Type("b");
    EXPECT_EQ(input.Value(), "b");
}

TEST_F(ControlsTest, AWholePageCanBePastedAtOnce)
{
    TextInput& input = *m_form->inputName;
    input.change = {};
    // A limit of 0 means no limit; otherwise the text would end after eight characters.
    input.characterLimit = 0;
    UiPlayer::Click(*m_form, "inputName");
    Stopwatch watch;
    input.Type(std::string(10'000, 'x') + "end");
    EXPECT_THAT(input.label->Text(), EndsWith("xend"));
    EXPECT_LT(input.label->Text().size(), 100u) << "what stands before the caret";
    // Scrolls back to the start, so the click that follows hits one of the first letters. That is
    // why "here" is found before position 100; the upper bound also rules out npos.
    input.Strike(Key::Home);
    UiPlayer::Click(*m_form, "inputName"); // a click puts the cursor into the middle of the text
    input.Type("here");
    EXPECT_THAT(input.Value().find("here"), AllOf(Gt(1u), Lt(100u)));
    // The time covers both entries, the jump and the click, so work that grows steeply with the
    // text's length shows up here.
    EXPECT_LT(watch.Milliseconds(), 3000.0);
}

TEST_F(ControlsTest, WhatIsTypedTakesThePlaceOfAMarkedText)
{
    TextInput& input = *m_form->inputName;
    input.change = {};
    UiPlayer::Click(*m_form, "inputName");
    auto& keyboard = Input::Add<Keyboard>();
    // Control goes down before the letter, and frames run after pressing and after releasing, so
    // that both changes are noticed before the next shortcut.
    const auto withControl = [&](Key key) {
        for (Key each : {Key::LeftCtrl, key}) keyboard.Press(each);
        UiPlayer::RunFrames();
        for (Key each : {Key::LeftCtrl, key}) keyboard.Release(each);
        UiPlayer::RunFrames();
    };
    input.Type("12345678");
    // The caret's object also shows the marking by growing wide, so its normal width is kept for
    // comparison.
    const float thin = input.caret->Object().LocalScale().x;
    withControl(Key::A);
    EXPECT_GT(input.caret->Object().LocalScale().x, 5.0f * thin) << "it shows";
    withControl(Key::C);
    // The field is full with eight characters, but the marked ones make room before the limit
    // applies.
    input.Type("ab");
    EXPECT_EQ(input.Value(), "ab") << "in spite of the limit";
    withControl(Key::A);
    // End drops the marking, so the paste adds to "ab" instead of replacing it. Of the eight
    // copied digits only six fit.
    input.Strike(Key::End);
    withControl(Key::V);
    EXPECT_EQ(input.Value(), "ab123456") << "nothing is marked any more";
    withControl(Key::A);
    input.Strike(Key::Backspace);
    EXPECT_EQ(input.Value(), "");
    EXPECT_EQ(input.caret->Object().LocalScale().x, thin);
    // The device was added to the shared Input, so it has to be taken out again before other tests
    // run.
    Input::Remove(keyboard);
}

static bool s_isFrenchKeyboard = false; // true: as on a French keyboard, the keys A and Q have changed places

/// Replaces the system's function, so that tests can choose the keyboard's language.
extern "C" SDL_Keycode SDL_GetKeyFromScancode(SDL_Scancode code)
{
    // This definition hides the system's own under the same name, so a plain call would call
    // itself. RTLD_NEXT finds the next definition in the search order, and the static keeps the
    // result after the first call.
    static const auto ask = reinterpret_cast<decltype(&SDL_GetKeyFromScancode)>(dlsym(RTLD_NEXT, __func__));
    if (s_isFrenchKeyboard && code == SDL_SCANCODE_A) return SDLK_q;
    return s_isFrenchKeyboard && code == SDL_SCANCODE_Q ? SDLK_a : ask(code);
}

TEST_F(ControlsTest, TextIsMarkedByTheLetterOfThePlayersOwnKeyboard)
{
    TextInput& input = *m_form->inputName;
    input.change = {};
    UiPlayer::Click(*m_form, "inputName");
    auto& keyboard = Input::Add<Keyboard>();
    s_isFrenchKeyboard = true;
    // Keys name positions, not letters. With the layout swapped, Control and the A position gives
    // "q" and marks nothing, so "two" is appended; the Q position gives "a" and marks "one", which
    // is then replaced.
    for (auto [key, value] : {std::pair{Key::A, "onetwo"}, {Key::Q, "two"}}) {
        input.SetValue("one");
        for (Key each : {Key::LeftCtrl, key}) keyboard.Press(each);
        UiPlayer::RunFrames();
        input.Type("two");
        EXPECT_EQ(input.Value(), value);
        for (Key each : {Key::LeftCtrl, key}) keyboard.Release(each);
        UiPlayer::RunFrames();
    }
    // The flag is static and would otherwise swap the keys for later tests.
    s_isFrenchKeyboard = false;
    Input::Remove(keyboard);
}

TEST_F(ControlsTest, ALongTextScrollsWithTheCaret)
{
    TextInput& input = *m_form->inputName;
    input.change = {};
    input.characterLimit = 0;
    UiPlayer::Click(*m_form, "inputName");
    std::string value = "first " + std::string(100, 'm') + " last";
    input.Type(value);
    EXPECT_EQ(input.Value(), value);
    EXPECT_TRUE(input.label->Text().ends_with("m last"));
    EXPECT_LE(input.label->PrintedSize().x, static_cast<float>(input.label->Width()));
    input.Strike(Key::Home);
    EXPECT_TRUE(input.label->Text().starts_with("first"));
    input.Strike(Key::End);
    // The text has 6 + 100 + 5 = 111 characters, so 11 remain: "first " and five times "m". They
    // fit the label, which must then show the start again.
    for (int i = 0; i < 100; ++i) input.Strike(Key::Backspace);
    EXPECT_EQ(input.label->Text(), "first mmmmm") << "earlier letters come back";
}

TEST_F(ControlsTest, OneToggleOfAGroupIsOn)
{
    UiPlayer::Click(*m_form, "toggleA");
    EXPECT_TRUE(m_form->toggleA->IsOn());
    EXPECT_THAT(m_form->Take(), ElementsAre("toggleA"));
    UiPlayer::Click(*m_form, "toggleB");
    EXPECT_FALSE(m_form->toggleA->IsOn());
    EXPECT_EQ(Toggle::OnOf(3), m_form->toggleB.Get());
    // Switching on B first switches A off, and both report it, A before B.
    EXPECT_THAT(m_form->Take(), ElementsAre("toggleA", "toggleB"));
    UiPlayer::Click(*m_form, "toggleB");
    EXPECT_TRUE(m_form->toggleB->IsOn()) << "one of them stays on";
    // With false as second argument the handlers stay quiet, yet the group still switches B off.
    // The empty list also covers the click on B before, which changed nothing.
    m_form->toggleA->Set(true, false);
    EXPECT_FALSE(m_form->toggleB->IsOn());
    EXPECT_THAT(m_form->Take(), ElementsAre());
}

TEST_F(ControlsTest, ASliderFollowsTheFingerInItsSteps)
{
    UiPlayer::Click(*m_form, "sliderSpeed");
    EXPECT_EQ(m_form->sliderSpeed->Value(), 0.5f);
    // A drag starts in the middle, at 0.5. Moving 110 of 400 to the right gives 0.775, and the
    // nearest step is 0.75.
    UiPlayer::Drag(m_form->sliderSpeed->Object(), {110.0f, 0.0f});
    UiPlayer::Release();
    EXPECT_EQ(m_form->sliderSpeed->Value(), 0.75f);
    EXPECT_THAT(m_form->Take(), ElementsAre("speed 50", "speed 75"));
    // Values beyond the range are brought to its end, here 1, and false keeps the handler quiet.
    m_form->sliderSpeed->SetValue(7.0f, false);
    EXPECT_EQ(m_form->sliderSpeed->Value(), 1.0f);
    EXPECT_THAT(m_form->Take(), ElementsAre());
}

TEST_F(ControlsTest, ADropDownShowsItsListUntilSomethingIsChosen)
{
    EXPECT_EQ(m_form->choices->Value(), "One");
    UiPlayer::Click(*m_form, "choices");
    ASSERT_TRUE(m_form->choices->IsOpen());
    // Rows stand in the order of the items, counted from 0, so child 2 is "Three".
    UiPlayer::Click(m_form->choices->rows->Object().Child(2));
    EXPECT_FALSE(m_form->choices->IsOpen());
    EXPECT_EQ(m_form->choices->label->Text(), "Three");
    EXPECT_THAT(m_form->Take(), ElementsAre("choice 2"));
    UiPlayer::Click(*m_form, "choices");
    UiPlayer::Click(*m_form, "toggleA");
    EXPECT_FALSE(m_form->choices->IsOpen()) << "a touch elsewhere closes it";
    UiPlayer::Click(*m_form, "choices");
    UiPointer::Select(nullptr);
    UiPlayer::RunFrames();
    EXPECT_FALSE(m_form->choices->IsOpen()) << "one on nothing, too";
}

TEST_F(ControlsTest, ALongListScrollsWithinTheScreen)
{
    std::vector<std::string> countries;
    for (int i = 0; i < 200; ++i) countries.push_back("Country " + std::to_string(i));
    // Tries the middle, the bottom and the top of a screen that reaches from -540 to 540. Near an
    // edge, the list has to find room on the other side.
    for (float y : {0.0f, -480.0f, 480.0f}) {
        SCOPED_TRACE(y);
        DropDown& choices = *m_form->choices;
        choices.Object().SetLocalPosition({0.0f, y, 0.0f});
        choices.SetItems(countries);
        UiPlayer::Click(*m_form, "choices");
        ASSERT_TRUE(choices.IsOpen());
        UiPlayer::RunFrames(2);
        Vec4 window = choices.window->LocalBounds();
        float middle = choices.window->Object().Position().y;
        // The bounds are relative to the window's object, so its position is added; y is the lower
        // edge and w the upper one.
        EXPECT_GE(middle + window.y, -540.0f);
        EXPECT_LE(middle + window.w, 540.0f);
        UiPlayer::Picture("Countries" + std::to_string(static_cast<int>(y)));
        SceneObject& rows = choices.rows->Object();
        // The drag begins on a row, and must scroll the list without choosing that row.
        UiPlayer::Drag(rows.Child(4), {0.0f, 100.0f});
        UiPlayer::Release();
        UiPlayer::RunSeconds(2.0f);
        EXPECT_TRUE(choices.IsOpen()) << "scrolling chooses nothing";
        UiPlayer::Click(rows.Child(6));
        EXPECT_EQ(choices.Index(), 6);
    }
    UiPlayer::Click(*m_form, "choices");
    // Taken while the list is open and before the form is destroyed, since the drop-down can't be
    // asked afterwards.
    Ref<SceneObject> list = m_form->choices->list;
    m_form->Object().Destroy();
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(list) << "it goes with its drop-down";
}

TEST_F(ControlsTest, ADisabledButtonIsGreyAndDeaf)
{
    std::vector<std::string> heard;
    // This signal belongs to the class, not to one button, so it is heard without naming buttonGo.
    Connection listening = Button::Sounded.Connect([&](const std::string& sound) { heard.push_back(sound); });
    Button& button = *m_form->buttonGo;
    button.SetEnabled(false);
    EXPECT_EQ(button.plate->SpriteName(), "ButtonDisabled");
    UiPlayer::Click(*m_form, "buttonGo");
    EXPECT_THAT(m_form->Take(), ElementsAre());
    EXPECT_THAT(heard, ElementsAre());
    button.SetEnabled(true);
    // The same click now works, which proves that the earlier one was aimed at the button and was
    // ignored because it was disabled.
    UiPlayer::Click(*m_form, "buttonGo");
    EXPECT_THAT(m_form->Take(), ElementsAre("go"));
    EXPECT_THAT(heard, ElementsAre("Button"));
    EXPECT_EQ(button.plate->SpriteName(), "ButtonBlue");
}
