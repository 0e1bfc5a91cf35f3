/*
 * Tests the queue of popups: who is shown, who waits, in which order they return, and how buttons,
 * the back key, callbacks and priorities change this. The fixture registers small popup classes
 * and writes bare layouts for them. Most popups get m_report as their callback, which notes each
 * press, and CloseAll empties the queue from the top and returns the tags, which makes the order
 * visible. The last tests are about presses that come too soon after a popup has opened or closed.
 */
#include "ui/framework/popups/PopupManager.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "engine/ui/pointer/UiPointer.h"
#include "screens/UiFramework.h"
#include "services/platform/PlatformTypes.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class PopupOne : public PopUpBase
{};
// Derives from PopupOne to show that the manager looks for the exact class: a search for PopupOne
// must pass over it.
class PopupTwo : public PopupOne
{};
// Keeps in "heard" the order in which its hooks and its routine have run.
class PopupWithReveal : public PopUpBase
{
public:
    void Describe(Fields& f) override
    {
        PopUpBase::Describe(f);
        // Reveal is listed here under its name, by which StartRoutine("Reveal") asks for it.
        MEMBERS(f, heard, &PopupWithReveal::Reveal);
    }
    std::vector<std::string> heard;

protected:
    void OnOpened() override { heard.push_back("opened"); }
    void OnUncovered() override { heard.push_back("uncovered"); }

private:
    // The co_return makes this a coroutine although it never waits, so it ends in the same step in
    // which it begins.
    Routine Reveal()
    {
        heard.push_back("revealed");
        co_return;
    }
};

// Stands outside the popups and counts the clicks that get through to it.
class Below : public Component, public PointerTarget
{
public:
    int clicks = 0;
    void OnClick() override { ++clicks; }
};

class PopupManagerTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // The layouts name these classes, or are opened with them as the type argument, so the
        // classes must be known before the first popup is made.
        ComponentTypes::Register<PopupOne>("PopupOne");
        ComponentTypes::Register<PopupTwo>("PopupTwo");
        ComponentTypes::Register<Below>("Below");
        ComponentTypes::Register<PopupWithReveal>("PopupWithReveal");
        RegisterPlatformTypes(); // registers the toast, a short message
        UiFramework::Start();
        // Only three buttons are written here. The buttonClose that the tests press comes with the
        // dialog itself.
        std::string buttons = R"(<button name="buttonLeft"/><button name="buttonCenter" y="100"/>
                                 <button name="buttonRight" y="-100"/>)";
        m_layouts.Write("03_UI_Assets/Prefabs/Popup/PopupOne", "<dialog>" + buttons + "</dialog>");
        m_layouts.Write("03_UI_Assets/Prefabs/Popup/PopupTwo", "<dialog/>");
        m_layouts.Write("03_UI_Assets/Prefabs/Popup/PopupWithReveal", "<dialog/>");
        m_layouts.Write("03_UI_Assets/Prefabs/Popup/Below",
                        R"(<widget size="200x200" x="-500" touch="true" class="Below"/>)");
        // Popups of this layout stand beside the queue and are shown at once, whatever else is
        // open.
        m_layouts.Write("03_UI_Assets/Prefabs/Popup/Beside",
                        R"(<dialog class="PopupOne" dontQueue="true" autoEnable="true"/>)");
    }

    PopupManager& Manager() { return *PopupManager::GetInstance(); }
    Ref<PopupOne> Open(const std::string& tag) { return Manager().ActivatePopUp<PopupOne>("PopupOne", tag, m_report); }
    Ref<PopupOne> OpenWithPriority(const std::string& tag, float priority)
    {
        return Manager().ActivatePopUpWithPriority<PopupOne>("PopupOne", priority, tag, m_report);
    }
    /// Closes all popups one after the other, and returns their tags.
    std::vector<std::string> CloseAll()
    {
        std::vector<std::string> shown;
        while (Manager().GetPopupActive()) {
            // The tag has to be read before the popup is closed, since afterwards the next one is
            // active. The loop ends only with an empty queue, so a test can go on with a new group
            // of popups.
            shown.push_back(Manager().GetActivePopupTag());
            Manager().DeactivatePopup();
            UiPlayer::RunFrames();
        }
        return shown;
    }

    TestLayouts m_layouts;
    std::vector<std::string> m_reports;
    // Notes a press as tag and click, such as "ASK LeftButtonClick". Only the centre button closes
    // the popup from here; after the left or right one it stays open.
    PopupManagerButtonDelegate m_report = [this](const std::string& tag, PopupButtonClick click, PopUpBase* popup) {
        m_reports.push_back(tag + " " + EnumText(click));
        if (click == PopupButtonClick::CenterButtonClick) popup->ClosePopup(true);
    };
};

}

TEST_F(PopupManagerTest, PopupsAppearOneAfterAnother)
{
    // Popups opened without a priority line up behind the shown one. This differs from
    // ActivatePopUpWithPriority, where a newcomer of equal priority takes over.
    Ref<PopupOne> first = Open("A"), second = Open("B");
    Open("C");
    EXPECT_TRUE(first->Object().IsActive());
    EXPECT_FALSE(second->Object().IsActive());
    EXPECT_THAT(CloseAll(), ElementsAre("A", "B", "C"));
    EXPECT_FALSE(first) << "closed popups are gone for good";
}

TEST_F(PopupManagerTest, EachIsHeardAsItOpensUnlessItsLayoutSaysOtherwise)
{
    AudioManager::Instance().LoadAudioGroups("Audio_UI");
    m_layouts.Write("03_UI_Assets/Prefabs/Popup/Quiet", R"(<dialog class="PopupOne" isQuiet="true"/>)");
    const auto isHeard = [] { return AudioManager::Instance().IsPlaying(eAudioSource::UI_STATE); };
    // The quiet popup must come first, since a sound still playing from the other one would spoil
    // this check.
    Manager().ActivatePopUp<PopupOne>("Quiet");
    EXPECT_FALSE(isHeard());
    Open("A");
    EXPECT_TRUE(isHeard());
}

TEST_F(PopupManagerTest, PriorityDecidesWhoIsShown)
{
    struct Opened
    {
        std::string tag;
        float priority;
    };
    struct Case
    {
        const char* what;
        std::vector<Opened> opened;
        std::vector<std::string> shown;
    };
    // Each case gives the popups in the order of opening, then the order in which they are seen. A
    // newcomer may be a little less important than the shown popup and still take over: 1.5 does
    // so against 2, but 1 doesn't. With 1, 5 and 3, B pushes A aside, C waits as it is two steps
    // lower, and after B comes C before A.
    const Case cases[] = {
        {"an equal one takes over", {{"A", 2}, {"B", 2}}, {"B", "A"}},
        {"one a whole step lower waits", {{"A", 2}, {"B", 1}}, {"A", "B"}},
        {"half a step lower takes over", {{"A", 2}, {"B", 1.5f}}, {"B", "A"}},
        {"the highest comes first", {{"A", 1}, {"B", 5}, {"C", 3}}, {"B", "C", "A"}},
        // A popup that another one pushes aside counts as a little less important than before. So waiting popups of
        // equal priority come first, in their order.
        {"equal ones take turns", {{"A", 1}, {"B", 1}, {"C", 1}}, {"A", "C", "B"}},
    };
    // All cases share one manager, so each relies on CloseAll having emptied it.
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        for (const Opened& popup : test.opened) OpenWithPriority(popup.tag, popup.priority);
        EXPECT_EQ(CloseAll(), test.shown);
    }
}

TEST_F(PopupManagerTest, ButtonsReportAndOnlyTheCrossCloses)
{
    Ref<PopupOne> popup = Open("ASK");
    UiPlayer::Click(*popup, "buttonLeft");
    UiPlayer::Click(*popup, "buttonRight");
    EXPECT_TRUE(Manager().GetPopupReallyActive());
    // The callback only notes this click and closes nothing, so it is the popup itself that closes
    // on its cross.
    UiPlayer::Click(*popup, "buttonClose");
    EXPECT_FALSE(popup);
    EXPECT_FALSE(Manager().GetPopupActive());

    popup = Open("AGAIN");
    UiPlayer::Click(*popup, "buttonCenter"); // the callback closes the popup
    EXPECT_FALSE(popup);
    EXPECT_THAT(m_reports, ElementsAre("ASK LeftButtonClick", "ASK RightButtonClick", "ASK CloseButtonClick",
                                       "AGAIN CenterButtonClick"));
}

TEST_F(PopupManagerTest, WhatAPopupOpensComesBeforeThoseBelowItThoughItHasClosed)
{
    const auto answer = [this](const std::string&, PopupButtonClick, PopUpBase* popup) {
        // The popup has already closed when it opens the next two, so their place can't depend on
        // its still being in the queue.
        popup->ClosePopup(true);
        Open("FIRST");
        Open("SECOND");
    };
    const auto ask = [&](const std::string&, PopupButtonClick, PopUpBase*) {
        Manager().ActivatePopUp<PopupOne>("PopupOne", "QUESTION", answer);
    };
    const Ref<PopupOne> below = Manager().ActivatePopUp<PopupOne>("PopupOne", "BELOW", ask);
    UiPlayer::Click(*below, "buttonLeft");
    ASSERT_EQ(Manager().GetActivePopupTag(), "QUESTION");
    // LATER waits behind BELOW. What QUESTION opens must still come before both, because QUESTION
    // stood above BELOW, and FIRST must come before SECOND, in the order of opening.
    Open("LATER");
    UiPlayer::Click(*Manager().GetPopup<PopupOne>(), "buttonRight");
    EXPECT_THAT(CloseAll(), ElementsAre("FIRST", "SECOND", "BELOW", "LATER"));
}

TEST_F(PopupManagerTest, ClosingByPopupByTagAndByClass)
{
    Open("A");
    Ref<PopupOne> waiting = Open("B");
    // Closes a popup that has never been shown. It must leave the queue, or CloseAll would still
    // find B.
    waiting->ClosePopup(true);
    EXPECT_EQ(Manager().GetActivePopupTag(), "A") << "the shown one isn't disturbed";
    EXPECT_THAT(CloseAll(), ElementsAre("A"));

    // The tag A occurs twice, once shown and once waiting. A single call must remove both, so that
    // B and C remain of A, B, A, C.
    for (const char* tag : {"A", "B", "A", "C"}) Open(tag);
    Manager().DeactivatePopup("A");
    EXPECT_THAT(CloseAll(), ElementsAre("B", "C"));

    Open("A");
    Ref<PopupTwo> other = Manager().ActivatePopUp<PopupTwo>("PopupTwo", "B");
    Open("C");
    // A is shown at this point, so the search by class also finds a popup that is still waiting.
    EXPECT_EQ(Manager().GetPopup<PopupTwo>(), other);
    // Closes both A and C, the shown one and the waiting one, after which B comes up.
    Manager().ClosePopup<PopupOne>();
    EXPECT_TRUE(Manager().GetPopupActive<PopupTwo>());
    EXPECT_FALSE(Manager().GetPopupActive<PopupOne>()) << "only exactly that class counts";
    EXPECT_THAT(CloseAll(), ElementsAre("B"));
}

TEST_F(PopupManagerTest, SomeStandBesideTheQueue)
{
    Open("A");
    auto first = Manager().ActivatePopUp<PopupOne>("Beside", "B");
    auto second = Manager().ActivatePopUp<PopupOne>("Beside", "C");
    EXPECT_TRUE(first->Object().IsActive() && second->Object().IsActive());
    // The queue isn't touched by the two beside it, so its active popup is still A.
    EXPECT_EQ(Manager().GetActivePopupTag(), "A");
    first->ClosePopup(true);
    EXPECT_FALSE(Manager().GetPopupActiveDonQueue()) << "either of them clears what is kept";
    second->ClosePopup(true);
    UiPlayer::RunFrames();
    EXPECT_FALSE(first || second);
    CloseAll();
    // With no popup open the answer is false. It is true as soon as there is one, even if that
    // popup refuses to close, as the next test shows.
    EXPECT_FALSE(Manager().AttemptClosePopup()) << "the key is left to others";
}

TEST_F(PopupManagerTest, TheBackKeyClosesWhatMayBeClosed)
{
    int toasts = 0;
    Connection toast = UIManager::OnMenuShowToastEvent.Connect([&] { ++toasts; });
    Ref<PopupOne> popup = Open("A");
    popup->restrictBackbutton = true;
    // The popup refuses to close, but the key counts as used, and a toast answers the player
    // instead.
    EXPECT_TRUE(Manager().AttemptClosePopup());
    EXPECT_EQ(toasts, 1);
    EXPECT_TRUE(Manager().GetPopupActive());

    popup->restrictBackbutton = false;
    EXPECT_TRUE(Manager().AttemptClosePopup());
    EXPECT_THAT(m_reports, ElementsAre("A CloseButtonClick")) << "the back key should do the same as the popup's cross";
    EXPECT_FALSE(Manager().GetPopupActive());

    // If a callback closes its popup itself, the next popup must still be shown.
    popup =
        Manager().ActivatePopUp<PopupOne>("PopupOne", "B", [](auto&, auto, PopUpBase* it) { it->ClosePopup(true); });
    Open("C");
    // The callback closes B while the manager is handling the key. If the manager then closed the
    // active popup once more, it would hit C.
    EXPECT_TRUE(Manager().AttemptClosePopup());
    EXPECT_THAT(CloseAll(), ElementsAre("C"));
}

TEST_F(PopupManagerTest, AQuestionEndsWithWhatItIsAbout)
{
    bool isRunning = true;
    const auto ask = [&](const std::string& tag) {
        // While ties the callback to a condition. Once this no longer holds, answers are dropped
        // and the popup closes, whether it is shown or still waiting.
        return Manager().ActivatePopUp<PopupOne>("PopupOne", tag, While([&] { return isRunning; }, m_report));
    };
    const Ref<PopupOne> first = ask("A"), waiting = ask("B");
    UiPlayer::RunFrames(2);
    EXPECT_TRUE(first && waiting);
    isRunning = false;
    first->OnButton_Right(); // the player answers in the same frame in which the question has become pointless
    EXPECT_THAT(m_reports, ElementsAre()) << "no answer comes any more";
    // The popups leave only in the frames that follow, which is why "first" could still be called
    // above.
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(first || waiting);
}

TEST_F(PopupManagerTest, ADelayedCloseWaitsInGameTime)
{
    Ref<PopupOne> popup = Open("A");
    popup->delayClosepopup = 0.3f;
    std::vector<std::string> closed;
    Connection onClose = PopupManager::OnPopupCloseEvent.Connect(
        [&](const std::string& tag, const std::string& name) { closed.push_back(tag + " " + name); });
    popup->ClosePopup(false);
    // With false, ClosePopup obeys the delay, but the event comes at the call and not after the
    // wait. The name is that of the object made from the template, hence the "(Clone)".
    EXPECT_THAT(closed, ElementsAre("A PopupOne(Clone)"));
    // After 0.2 s the delay of 0.3 s is still running; after 0.4 s in all it is over.
    UiPlayer::RunSeconds(0.2f);
    EXPECT_TRUE(Manager().GetPopupActive());
    UiPlayer::RunSeconds(0.2f);
    EXPECT_FALSE(Manager().GetPopupActive());
}

TEST_F(PopupManagerTest, AMissingTemplateOpensNothing)
{
    EXPECT_FALSE(Manager().ActivatePopUp<PopupOne>("NoSuchPopup"));
    EXPECT_FALSE(Manager().ActivatePopUp<PopupTwo>("PopupOne")) << "it is of another class";
    EXPECT_FALSE(Manager().GetPopupActive());
}

TEST_F(PopupManagerTest, WhatAPopupOpensComesBeforeIt)
{
    Ref<PopupOne> shop = Manager().ActivatePopUp<PopupOne>(
        "PopupOne", "SHOP", [this](const std::string&, PopupButtonClick click, PopUpBase*) {
            if (click != PopupButtonClick::LeftButtonClick) return;
            Open("SURE?");
            Open("THANKS");
        });
    Open("NEWS");
    // SURE? takes the place of SHOP at once, and THANKS lines up between them. NEWS was opened
    // before both, but must wait until SHOP is done.
    UiPlayer::Click(*shop, "buttonLeft");
    EXPECT_FALSE(shop->Object().IsActive()) << "a second tap would buy again";
    EXPECT_THAT(CloseAll(), ElementsAre("SURE?", "THANKS", "SHOP", "NEWS"));
}

TEST_F(PopupManagerTest, ANoticeOverAllOthersLeavesThemInTheirOrder)
{
    const Ref<PopupOne> list = Manager().ActivatePopUp<PopupOne>(
        "PopupOne", "LIST", [this](const std::string&, PopupButtonClick, PopUpBase*) { Open("ENTRY"); });
    // Puts ENTRY above LIST, so that the notice comes upon a stack of two and not only upon a
    // single popup.
    UiPlayer::Click(*list, "buttonLeft");
    PanelPopupOk::OpenOverOthers("An answer", "To what he has asked in the entry.");
    EXPECT_THAT(CloseAll(), ElementsAre("", "ENTRY", "LIST"));
}

TEST_F(PopupManagerTest, WhatBeginsInAWaitingPopupRunsOnceItShows)
{
    Open("A");
    auto waiting = Manager().ActivatePopUp<PopupWithReveal>("PopupWithReveal", "B");
    // B still waits and is inactive, so the routine is kept until B is shown. It then runs before
    // OnOpened is called.
    waiting->StartRoutine("Reveal");
    UiPlayer::RunFrames(3);
    EXPECT_THAT(waiting->heard, ElementsAre());
    Manager().DeactivatePopup();
    UiPlayer::RunFrames(3);
    EXPECT_THAT(waiting->heard, ElementsAre("revealed", "opened"));
    // C covers B, which has been open already. When C goes, B must hear OnUncovered and not
    // OnOpened a second time.
    OpenWithPriority("C", 1);
    UiPlayer::RunFrames(3);
    Manager().DeactivatePopup();
    UiPlayer::RunFrames(3);
    EXPECT_THAT(waiting->heard, ElementsAre("revealed", "opened", "uncovered"));
}

TEST_F(PopupManagerTest, AClosedPopupTakesNoFurtherTouch)
{
    Ref<PopupOne> popup = Open("BUY");
    UiPlayer::RunFrames(2);
    // The place is kept beforehand, because the popup and its button are gone when the second
    // finger's lift is handled.
    Vec2 place = UiRoot::WorldToScreen(UiPlayer::Find(*popup, "buttonCenter").Position());
    // Without a target at this place the presses would hit nothing, and the test would prove
    // little.
    ASSERT_TRUE(UiPointer::ObjectAt(place));
    // Both fingers go down in one frame and lift in another. One lift closes the popup through
    // m_report, and the other must not report a second purchase.
    std::vector<Pointer> fingers{{.id = 1, .position = place, .wasPressed = true},
                                 {.id = 2, .position = place, .wasPressed = true}};
    UiPointer::Update(fingers, {}, 0.016f);
    // Builds each finger anew from its id and place, which also sets wasPressed back to false.
    for (Pointer& finger : fingers) finger = {.id = finger.id, .position = place, .wasReleased = true};
    UiPointer::Update(fingers, {}, 0.016f);
    EXPECT_THAT(m_reports, ElementsAre("BUY CenterButtonClick"));
}

TEST_F(PopupManagerTest, ASecondQuickPressAnswersNoQuestionOfTheFirst)
{
    const Ref<PopupOne> shop = Manager().ActivatePopUp<PopupOne>(
        "PopupOne", "SHOP", [this](const std::string&, PopupButtonClick, PopUpBase*) { Open("SURE?"); });
    UiPlayer::Click(*shop, "buttonLeft");
    const Ref<PopupOne> question = Manager().GetPopup<PopupOne>();
    ASSERT_EQ(question->callbackTag, "SURE?");
    // Comes right after the click that has opened the question. SHOP's own callback doesn't write
    // to m_reports, so an entry there could only come from this press.
    UiPlayer::Click(*question, "buttonLeft");
    EXPECT_THAT(m_reports, ElementsAre());
    UiPlayer::RunSeconds(0.8f);
    UiPlayer::Click(*question, "buttonLeft");
    EXPECT_THAT(m_reports, ElementsAre("SURE? LeftButtonClick"));
}

/// In a fight, the player taps with both thumbs when a question opens under them. These taps must not answer it.
TEST_F(PopupManagerTest, TapsAnswerNoQuestionThatComesBetween)
{
    Touchscreen& screen = Input::Add<Touchscreen>();
    const Vec2 middle = 0.5f * Vec2(Screen::Width(), Screen::Height());
    Ref<PopupOne> question;
    for (int tap = 0; tap < 9; ++tap) {
        // Even taps are thumb 0 in the middle of the screen, odd ones are thumb 1 near a corner.
        // Each takes 3 frames down and 7 up.
        const int thumb = tap % 2;
        screen.TouchAt(thumb, thumb == 0 ? middle : Vec2(10.0f));
        UiPlayer::RunFrames(3);
        // During tap 5, thumb 1 is still down when the question opens. Its lift and the taps 6 to
        // 8 follow, of which 6 and 8 hit the middle.
        if (tap == 5) question = Open("end the match");
        screen.Lift(thumb);
        UiPlayer::RunFrames(7);
    }
    EXPECT_THAT(m_reports, ElementsAre());
    UiPlayer::RunSeconds(0.8f);
    UiPlayer::Click(*question, "buttonLeft");
    EXPECT_THAT(m_reports, ElementsAre("end the match LeftButtonClick"))
        << "the player has read the question, and should be able to answer it";
    Input::Remove(screen);
}

TEST_F(PopupManagerTest, ASecondQuickPressHitsNothingThatTheFirstHasUncovered)
{
    SceneObject& object = *Templates::Make("03_UI_Assets/Prefabs/Popup/Below", UiRoot::Get().Object());
    const Below& below = *object.Get<Below>();
    const Ref<PopupOne> popup = Open("ASK");
    SceneObject& button = UiPlayer::Find(*popup, "buttonCenter");
    // Lies just where the button is, so both clicks land on the same spot, the second after the
    // popup has gone.
    object.SetPosition(button.Position());
    UiPlayer::Click(button);
    ASSERT_FALSE(popup);
    UiPlayer::Click(object);
    EXPECT_EQ(below.clicks, 0);
    // The press is held back only for a short time; after this pause the object can be clicked as
    // usual.
    UiPlayer::RunSeconds(0.8f);
    UiPlayer::Click(object);
    EXPECT_EQ(below.clicks, 1);
}

/// A popup that opens by itself must close if the player presses at that moment, since nobody can have read it yet.
TEST_F(PopupManagerTest, WhatOpensByItselfGivesWayToAPress)
{
    SceneObject& object = *Templates::Make("03_UI_Assets/Prefabs/Popup/Below", UiRoot::Get().Object());
    const Below& below = *object.Get<Below>();
    int gaveWay = 0;
    // Opens a popup that may give way, and leaves the player readFor seconds to read it.
    const auto comes = [&](float readFor) {
        Manager().LetRestoreWhenPressing(Open("PRIZE"), [&] { ++gaveWay; });
        UiPlayer::RunSeconds(readFor);
    };
    comes(0.1f);
    // A drag over no distance is a press that lasts until Release, so a popup can also come
    // between the two, as in the next round.
    UiPlayer::Drag(object, Vec2(0.0f), 1);
    UiPlayer::Release();
    EXPECT_EQ(below.clicks, 1);
    UiPlayer::Drag(object, Vec2(0.0f), 1);
    comes(0.1f);
    UiPlayer::Release();
    EXPECT_EQ(below.clicks, 2) << "the press should count once, though the player began it before the popup came";
    EXPECT_EQ(gaveWay, 2);
    EXPECT_FALSE(Manager().GetPopupActive());
    // A popup that has stood for 1 s counts as read, unlike those of 0.1 s. It stays and keeps the
    // press from the object below.
    comes(1.0f);
    UiPlayer::Drag(object, Vec2(0.0f), 1);
    UiPlayer::Release();
    EXPECT_EQ(below.clicks, 2) << "the player has read the popup, which shouldn't give way to the press any more";
    EXPECT_EQ(gaveWay, 2);
}
