// The points of a fight can't be sent, and a remote switch makes the results wait for them.
#include "fight/flow/course/ScoreInMatch.h"
#include "game/RemoteSwitches.h"
#include "game/StartedGame.h"
#include "support/Frames.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"

using enum ScoreInMatch::State;

namespace {

// Begins each test with a score that has failed and a coroutine that waits for it; the test then
// plays the player's part by pressing the popups' buttons. The switches and the state must be set
// before Wait starts, since it may read them at once.
class ScoresThatWait : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
        RemoteSwitches::Get().WaitForScoreResponse = true;
        // With a single retry, the first press on the left button uses it up. If that try fails
        // too, PanelPopupOk must come instead of another question.
        RemoteSwitches::Get().WaitForScoreResponseRetryCount = 1;
        ScoreInMatch::state = Failed;
        GameManager::m_instance->StartRoutine(Wait());
    }
    void TearDown() override
    {
        // The switches and the state are shared by the whole program, so they are put back for the
        // tests that follow.
        RemoteSwitches::Get() = {};
        ScoreInMatch::state = Told;
        GameTest::TearDown();
    }
    Routine Wait()
    {
        // Lives in the coroutine's frame, so the reference to it stays valid while the wait is
        // suspended. It starts as true, so a false in goesOn must come from WaitUntilSent.
        bool isShown = true;
        co_await ScoreInMatch::WaitUntilSent(isShown);
        goesOn = isShown;
    }
    /// Waits for the popup; null if it doesn't open.
    template <class Popup> static Popup* Comes()
    {
        // Looks for the popup again at each frame, since it may not exist yet when the waiting
        // begins.
        const auto popup = [] { return PopupManager::GetInstance()->GetPopup<Popup>(); };
        EXPECT_TRUE(RunFramesUntil([&] { return popup() && popup()->Object().IsActive(); }));
        return popup().Get();
    }

    // Empty until the wait is over, which the tests tell apart from an answer of false.
    std::optional<bool> goesOn;
};

}

TEST_F(ScoresThatWait, ComeWithTheNextTry)
{
    const Connection hears = ScoreInMatch::OnTryAgain.Connect([] { ScoreInMatch::state = Told; });
    PanelPopupYesNo* popup = Comes<PanelPopupYesNo>();
    ASSERT_TRUE(popup);
    // Asks whether the optional is empty, not whether it holds false: the coroutine must still be
    // waiting for the player.
    EXPECT_FALSE(goesOn);
    popup->OnButton_Left();
    EXPECT_TRUE(RunFramesUntil([&] { return goesOn.has_value(); }));
    EXPECT_EQ(goesOn, true);
}

TEST_F(ScoresThatWait, LetThePlayerGoOnWithoutThem)
{
    const Connection hears = ScoreInMatch::OnTryAgain.Connect([] { ScoreInMatch::state = Failed; });
    PanelPopupYesNo* popup = Comes<PanelPopupYesNo>();
    ASSERT_TRUE(popup);
    popup->OnButton_Left();
    PanelPopupOk* last = Comes<PanelPopupOk>();
    ASSERT_TRUE(last) << "after enough attempts, the player should be told that it goes on without the score";
    last->OnButton_Center();
    EXPECT_TRUE(RunFramesUntil([&] { return goesOn.has_value(); }));
    EXPECT_EQ(goesOn, false);
}
