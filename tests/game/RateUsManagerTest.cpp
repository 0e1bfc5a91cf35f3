/*
 * Checks when the player is asked for a rating: not before the first fights, again some time after
 * a postponement, and not once the postponements are used up. The first test drives the manager
 * alone with a clock of its own and a second manager that loads what the first one saved; the
 * other uses the real popup in a started game.
 */
#include "game/RateUsManager.h"

#include "engine/data/DateTime.h"
#include "engine/data/Preferences.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "game/StartedGame.h"
#include "ui/framework/popups/PopupManager.h"

#include <gtest/gtest.h>

TEST(RateUsManager, AsksNowAndThenUntilThePlayerHasAnswered)
{
    double now = 5000.0;
    // Reads `now` by reference, so adding to it moves the game's time.
    DateTime::SetClock([&] { return DateTime::FromUnixSeconds(now); });
    Preferences::DeleteAll();
    RateUsManager prompt;
    prompt.rateLaterCount = 1;
    EXPECT_FALSE(prompt.MayAsk()); // the player hasn't fought yet
    prompt.CountFight();
    prompt.CountFight();
    EXPECT_TRUE(prompt.MayAsk());
    prompt.PostponeQuestion();
    EXPECT_FALSE(prompt.MayAsk());
    prompt.Save();

    RateUsManager later; // the manager after a restart of the game
    later.rateLaterCount = 1;
    later.Load();
    EXPECT_FALSE(later.MayAsk());
    now += 60.0;
    EXPECT_TRUE(later.MayAsk());
    // the player answers "later" although `rateLaterCount` allows no more such answers: the game must not ask again
    later.PostponeQuestion();
    now += 1e6;
    EXPECT_FALSE(later.MayAsk());
    RateUsManager::DeletePrefs();
    EXPECT_TRUE(later.MayAsk());
    Preferences::DeleteAll();
    DateTime::SetClock({});
}

class RateUsQuestion : public GameTest
{};

TEST_F(RateUsQuestion, ComesAgainLaterAfterTheEscapeKey)
{
    ASSERT_NO_FATAL_FAILURE(StartGame());
    RateUsManager prompt;
    prompt.URL = "https://kravix.example";
    // Pretends that enough fights were fought in this session.
    prompt.fightCounterPerSession = prompt.fightCountPerSession;
    prompt.AttemptShowPopup();
    ASSERT_TRUE(PopupManager::GetInstance()->GetPopupActive());
    UiPlayer::RunFrames(2);
    Input::Add<Keyboard>().Press(Key::Escape);
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive());
    // Escape must count as a postponement, not merely close the popup.
    EXPECT_FALSE(prompt.MayAsk()) << "the player would be asked at each visit home";
}
