/*
 * Checks how a panel is initialized, shown, hidden and torn down, mainly by the order in which its
 * virtual hooks run. LoggingPanel records the hooks as text and FailingPanel throws from them,
 * while MakePanel builds a logging panel in code, without a layout. Expectations placed directly
 * after Enable or Disable cover what happens within the call; those after UiPlayer::RunSeconds
 * cover what the transition does later. Listeners are registered at the end of showing but removed
 * at the start of hiding, and several tests rest on that asymmetry.
 */
#include "ui/framework/PanelBase.h"

#include "engine/base/Fields.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "support/Mishaps.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using Transition = PanelBase::PanelTransition;

namespace {

class LoggingPanel : public PanelBase
{
public:
    std::vector<std::string> hooks;
    // Empties the log as it returns it, so an expectation covers just the hooks that ran since the
    // previous call.
    std::vector<std::string> Take() { return std::exchange(hooks, {}); }
    void Describe(Fields& f) override
    {
        PanelBase::Describe(f);
        SKIPPED(f, hooks);
    }

protected:
    void InitializeComponents() override { hooks.push_back("components"); }
    void InitializePanel() override { hooks.push_back("initialize"); }
    void PrepareEnablePanel(bool instant) override { hooks.push_back(instant ? "show at once" : "show"); }
    void CompleteEnablePanel() override { hooks.push_back("shown"); }
    void RefreshComponents() override { hooks.push_back("refresh"); }
    void PrepareDisablePanel(bool instant) override { hooks.push_back(instant ? "hide at once" : "hide"); }
    void CompleteDisablePanel() override { hooks.push_back("hidden"); }
    void DestroyPanel() override { hooks.push_back("destroy"); }
    void RegisterListeners() override { hooks.push_back("listen"); }
    void UnRegisterListeners() override { hooks.push_back("unlisten"); }
};

class FailingPanel : public PanelBase
{
protected:
    // Throws what a failed standard lookup such as map::at throws, so the hooks fail the way a
    // missing table entry would make them fail.
    [[noreturn]] static void Fail() { throw std::out_of_range("a table lacks something"); }
    void InitializePanel() override { Fail(); }
    void PrepareEnablePanel(bool) override { Fail(); }
    void CompleteEnablePanel() override { Fail(); }
    void PrepareDisablePanel(bool) override { Fail(); }
    void CompleteDisablePanel() override { Fail(); }
    void DestroyPanel() override { Fail(); }
    void RegisterListeners() override { Fail(); }
    void UnRegisterListeners() override { Fail(); }
};

// Leaves Initialize to the caller, because fields such as autoEnable and posOff have to be set
// before it runs. The DrawGroup carries the alpha that a fade changes, and one duration serves
// both directions.
LoggingPanel& MakePanel(Transition transition, float seconds = 0.0f)
{
    SceneObject& object = SceneObject::Create("Panel", &UiRoot::Get().Object());
    object.Add<DrawGroup>();
    auto& panel = object.Add<LoggingPanel>();
    panel.trans = transition;
    panel.delayOn = panel.delayOff = seconds;
    panel.alphaOn = 1.0f;
    return panel;
}

}

TEST(PanelBase, StartsHiddenOrShownAsItsLayoutSays)
{
    LoggingPanel& hidden = MakePanel(Transition::NULL_);
    EXPECT_TRUE(hidden.GetActive()) << "until the first time that it is hidden";
    hidden.Initialize(true);
    // A panel counts as active until it is first hidden, so Initialize runs the hide hooks even
    // though it was never shown. No "unlisten" appears, since no listeners were registered yet.
    EXPECT_THAT(hidden.Take(), ElementsAre("components", "initialize", "hide at once", "hidden"));
    EXPECT_FALSE(hidden.Object().IsActive());
    EXPECT_FALSE(hidden.GetActive());
    EXPECT_TRUE(hidden.GetInit());

    LoggingPanel& shown = MakePanel(Transition::NULL_);
    shown.autoEnable = true;
    shown.Initialize(false);
    // Initialize(false) leaves out InitializeComponents, and autoEnable replaces the first hide
    // with a show.
    EXPECT_THAT(shown.Take(), ElementsAre("initialize", "show", "shown", "refresh", "listen"));
    EXPECT_TRUE(shown.Object().IsActive());
}

TEST(PanelBase, TransitionsRunTheHooksInOrder)
{
    struct Case
    {
        Transition transition;
        float seconds;
        std::vector<std::string> beginsShowing, endsShowing, beginsHiding, endsHiding;
    };
    const std::vector<std::string> completeShow{"shown", "refresh", "listen"};
    const std::vector<std::string> wholeShow{"show", "shown", "refresh", "listen"};
    const std::vector<std::string> wholeHide{"hide", "unlisten", "hidden"};
    // A transition without a wait runs its hooks inside the call: NULL_ does so even with 0.2 s,
    // the others with 0 s. Their "ends" lists are empty, and the loop reads that emptiness as
    // "finished at once". With TWEEN over 0.2 s, Enable logs just "show", and "shown", "refresh"
    // and "listen" follow once time has passed.
    const Case cases[] = {
        {Transition::NULL_, 0.2f, wholeShow, {}, wholeHide, {}},
        {Transition::TWEEN, 0.0f, wholeShow, {}, wholeHide, {}},
        {Transition::ALPHA, 0.0f, wholeShow, {}, wholeHide, {}},
        {Transition::DELAY, 0.0f, wholeShow, {}, wholeHide, {}},
        {Transition::TWEEN, 0.2f, {"show"}, completeShow, {"hide", "unlisten"}, {"hidden"}},
        {Transition::ALPHA, 0.2f, {"show"}, completeShow, {"hide", "unlisten"}, {"hidden"}},
        {Transition::DELAY, 0.2f, {"show"}, completeShow, {"hide", "unlisten"}, {"hidden"}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(EnumText(test.transition) + " over " + std::to_string(test.seconds));
        LoggingPanel& panel = MakePanel(test.transition, test.seconds);
        panel.Initialize(false);
        panel.Take();

        panel.Enable(false);
        EXPECT_EQ(panel.Take(), test.beginsShowing);
        EXPECT_EQ(panel.GetInTransition(), !test.endsShowing.empty());
        EXPECT_EQ(panel.GetActive(), test.endsShowing.empty()) << "keeps its old value during the transition";
        UiPlayer::RunSeconds(0.4f);
        EXPECT_EQ(panel.Take(), test.endsShowing);
        EXPECT_TRUE(panel.GetActive() && !panel.GetInTransition());

        panel.Disable(false);
        EXPECT_EQ(panel.Take(), test.beginsHiding);
        // A hide that takes time keeps the object active until its end, so that the panel can be
        // seen leaving.
        EXPECT_EQ(panel.Object().IsActive(), !test.endsHiding.empty());
        UiPlayer::RunSeconds(0.4f);
        EXPECT_EQ(panel.Take(), test.endsHiding);
        EXPECT_FALSE(panel.Object().IsActive() || panel.GetActive() || panel.GetInTransition());
        panel.Object().DestroyNow();
    }
}

/// A panel must open and close even if all of its hooks fail, for example because a server's table lacks what it wants
/// to show.
TEST(PanelBase, ComesAndGoesThoughAllOfItsHooksFail)
{
    Mishaps::Expect();
    SceneObject& object = SceneObject::Create("Panel", &UiRoot::Get().Object());
    auto& panel = object.Add<FailingPanel>();
    panel.Initialize(true);
    EXPECT_FALSE(object.IsActive());
    panel.Enable(false);
    // No time has passed, so the state must be complete although the hooks on the way threw. An
    // exception that escaped from Enable would end the test as a failure.
    EXPECT_TRUE(object.IsActive() && panel.GetActive() && !panel.GetInTransition());
    panel.Disable(false);
    EXPECT_FALSE(object.IsActive() || panel.GetActive() || panel.GetInTransition());
    panel.DestroyPanelBase(true);
}

TEST(PanelBase, TakesNoTouchesOnceItLeaves)
{
    LoggingPanel& panel = MakePanel(Transition::ALPHA, 0.2f);
    panel.Object().Add<TouchArea>();
    panel.Initialize(false);
    const Vec2 middle = UiRoot::WorldToScreen(panel.Object().Position());
    panel.Enable(true);
    EXPECT_EQ(UiPointer::ObjectAt(middle), &panel.Object());
    panel.Disable(false);
    EXPECT_TRUE(panel.Object().IsActive()) << "it can still be seen";
    // Touches stop when the hide begins, not when the object turns inactive 0.2 s later. Showing
    // the panel again in the middle of the fade must give them back.
    EXPECT_EQ(UiPointer::ObjectAt(middle), nullptr);
    panel.Enable(false);
    UiPlayer::RunSeconds(0.4f);
    EXPECT_EQ(UiPointer::ObjectAt(middle), &panel.Object());
    panel.Object().DestroyNow();
}

TEST(PanelBase, InstantSkipsEveryWait)
{
    for (Transition transition : {Transition::TWEEN, Transition::ALPHA, Transition::DELAY}) {
        SCOPED_TRACE(EnumText(transition));
        LoggingPanel& panel = MakePanel(transition, 5.0f);
        panel.Initialize(false);
        panel.Enable(false);
        panel.Enable(true); // showing the panel also ends the running transition
        EXPECT_TRUE(panel.GetActive());
        // Drops the hooks of both shows, so the empty log below proves that the interrupted
        // transition adds nothing in the time that follows.
        panel.Take();
        UiPlayer::RunSeconds(0.3f);
        EXPECT_THAT(panel.Take(), ElementsAre());
        panel.Disable(true);
        EXPECT_THAT(panel.Take(), ElementsAre("hide at once", "unlisten", "hidden"));
    }
}

TEST(PanelBase, MovesFadesOrJumps)
{
    LoggingPanel& moving = MakePanel(Transition::TWEEN, 0.2f);
    moving.posOff = {0.0f, 1000.0f, 0.0f};
    moving.Initialize(false);
    moving.Enable(false);
    UiPlayer::RunSeconds(0.2f); // into the middle of the transition, which begins after a pause of 0.1 s
    // About 0.1 s of the 0.2 s move has passed. The wide bounds demand just that the panel has
    // left one end and not reached the other, whatever the easing.
    EXPECT_GT(moving.Object().LocalPosition().y, 50.0f);
    EXPECT_LT(moving.Object().LocalPosition().y, 950.0f);
    UiPlayer::RunSeconds(0.2f);
    EXPECT_EQ(moving.Object().LocalPosition(), moving.posOn);

    LoggingPanel& fading = MakePanel(Transition::ALPHA, 0.2f);
    Vec3 place{10.0f, 20.0f, 0.0f};
    fading.Object().SetLocalPosition(place);
    fading.Initialize(false);
    EXPECT_EQ(fading.Object().Get<DrawGroup>()->Alpha(), 0.0f);
    fading.Enable(false);
    UiPlayer::RunSeconds(0.3f);
    EXPECT_EQ(fading.Object().Get<DrawGroup>()->Alpha(), 1.0f);
    EXPECT_EQ(fading.Object().LocalPosition(), place) << "fading leaves the place alone";

    LoggingPanel& waiting = MakePanel(Transition::DELAY, 0.2f);
    waiting.Initialize(false);
    waiting.Enable(false);
    EXPECT_EQ(waiting.Object().LocalPosition(), waiting.posOn);
    waiting.Disable(false);
    EXPECT_EQ(waiting.Object().LocalPosition(), waiting.posOff) << "it was not yet active, so nothing is waited for";
}

TEST(PanelBase, ListenersAreNeverRegisteredTwice)
{
    LoggingPanel& panel = MakePanel(Transition::NULL_);
    panel.Initialize(false);
    panel.Enable(false);
    panel.Take();
    panel.Enable(false);
    // Showing a shown panel runs the show hooks again, but the old listeners go before the new
    // ones come. Without that "unlisten" an event would be heard twice.
    EXPECT_THAT(panel.Take(), ElementsAre("show", "shown", "refresh", "unlisten", "listen"));
    panel.EnableListeners(false);
    panel.EnableListeners(false);
    // The second call finds no listeners registered and does nothing.
    EXPECT_THAT(panel.Take(), ElementsAre("unlisten"));
}

TEST(PanelBase, TeardownReachesNestedPanelsAndHappensOnce)
{
    LoggingPanel& panel = MakePanel(Transition::NULL_);
    SceneObject& object = SceneObject::Create("Nested", &panel.Object());
    auto& nested = object.Add<LoggingPanel>();
    panel.Initialize(false);
    panel.Enable(false);
    panel.Take();
    nested.Take();
    panel.DestroyPanelBase(true);
    panel.DestroyPanelBase(true);
    EXPECT_THAT(panel.Take(), ElementsAre("unlisten", "destroy"));
    // The nested panel was never initialized or shown, yet the teardown of its parent reaches it.
    // It has no listeners to remove, and the second call adds no further "destroy".
    EXPECT_THAT(nested.Take(), ElementsAre("destroy"));
    panel.Object().DestroyNow();
    EXPECT_THAT(panel.Take(), ElementsAre());
    // Being torn down through the parent does not count as the nested panel's own teardown, so its
    // DestroyPanel runs again here. An override must therefore bear a second run.
    EXPECT_THAT(nested.Take(), ElementsAre("destroy")) << "by its own end, too";
}

TEST(PanelBase, HearsWhatItAskedForWhileItIsShownOrUntilItsEnd)
{
    // Uses the two holders of connections: what is added to whileShown ends with each hide and is
    // added anew by RegisterListeners, while untilDestroyed is filled once and lasts until the
    // teardown.
    struct Scoreboard : PanelBase
    {
        Event<int> scored, renamed;
        std::vector<int> heard;
        void Hear(int number) { heard.push_back(number); }
        void InitializePanel() override { untilDestroyed.Add(renamed, this, &Scoreboard::Hear); }
        void RegisterListeners() override { whileShown.Add(scored, this, &Scoreboard::Hear); }
    };
    auto& panel = SceneObject::Create("Panel", &UiRoot::Get().Object()).Add<Scoreboard>();
    panel.Initialize(true);
    panel.Enable(false);
    panel.Enable(false); // a panel that is shown again must still hear each event only once
    panel.scored(1);
    panel.renamed(2);
    panel.Disable(false);
    panel.scored(3);
    panel.renamed(4);
    // The 3 is missing because scored was raised while the panel was hidden; the 4 arrives because
    // renamed does not depend on that.
    EXPECT_THAT(panel.heard, ElementsAre(1, 2, 4));
    panel.DestroyPanelBase(true);
    EXPECT_FALSE(panel.renamed.Any());
}
