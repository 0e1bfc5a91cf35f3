// A player with a keyboard in matches of all kinds. With PICTURES=/tmp, the test saves pictures there of all moments at
// which the game asks for a special input, such as pins.
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "fight/flow/MatchChoice.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hud/results/ResultsScreen.h"
#include "game/Newcomer.h"
#include "game/StartedGame.h"
#include "roster/CharacterDetails.h"

#include <gmock/gmock.h>

namespace {

class MatchKinds : public GameTest, public testing::WithParamInterface<eMatchType>
{
protected:
    static void Look(int seconds)
    {
        if (UiPlayer::PictureFolder().empty() || UIManager::GetStateGame() != UIManager::GameState::EVENT) return;
        Screen::SetSize(1280, 720);
        UiPlayer::Picture(EnumText(GetParam()) + "-" + std::to_string(1000 + seconds));
        Screen::SetSize(640, 360);
    }
};

}

TEST_P(MatchKinds, ComeToTheirEnd)
{
    StartGame();
    MatchChoice choice;
    choice.SetRules(GetParam());
    choice.Begin();
    int frame = 0, countedAt = 0, decidedAt = 0, takenAt = 0, winner = 0;
    bool hasWon = false, isOver = false;
    const Connection hears[] = {ArenaEvents::OnSetBigScreenCountEvent.Connect([&](int count) {
                                    if (count == QuickTimeEvents::fullCount) countedAt = frame;
                                }),
                                KRN::OnDecided.Connect([&](int player) { winner = player, decidedAt = frame; }),
                                LevelManager::OnMatchEnded.Connect([&](double, bool won) {
                                    hasWon = won;
                                    takenAt = frame;
                                }),
                                KRN::OnRoundEnds.Connect([&](KRN::Player best, KRN::Player) {
                                    isOver = true;
                                    EXPECT_EQ(best, KRN::GetPlayer(winner).get());
                                })};
    {
        Newcomer player(Newcomer::Device::Keys, 0.6f);
        for (; !isOver && frame < 60 * 400; ++frame) {
            player.Play();
            UiPlayer::RunFrames();
            if (frame % 30 == 0) Look(frame / 30);
        }
    }
    EXPECT_TRUE(isOver);
    EXPECT_EQ(takenAt, decidedAt)
        << "the result should be kept when it is decided, even if the player closes the game a moment later";
    EXPECT_EQ(hasWon, winner == 1);
    if (QuickTimeEvents::FinishOf(*KRN::GetControlsScript(winner)) == eQTEType::PIN_DOWN)
        EXPECT_LE(takenAt, countedAt + 1) << "a pin counts from the moment at which the player sees that it holds";
    EXPECT_GT(frame, decidedAt + 60) << "both still play it out";
    Input::RemoveAll();
    ASSERT_TRUE(UiPlayer::RunUntil([] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; }, 30.0f));
    UiPlayer::RunSeconds(3.0f);
    UiPlayer::Picture("results-" + EnumText(GetParam()));
    if (hasWon && !KRN::HasEndedOnTime())
        EXPECT_THAT(Scenes::FindComponent<ResultsScreen>()->labelWay->Text(), testing::HasSubstr(" after 0:"));
}
INSTANTIATE_TEST_SUITE_P(, MatchKinds,
                         testing::Values(eMatchType::STANDARD, eMatchType::SUBMISSION, eMatchType::LADDER,
                                         eMatchType::EVENT_B),
                         [](const auto& kind) { return EnumText(kind.param); });

class Doubles : public GameTest, public testing::WithParamInterface<eCharacterNames>
{};

/// Two fighters who are the same wrestler must wear different clothes, or the player couldn't tell them apart in a
/// clinch.
TEST_P(Doubles, WearSomethingElse)
{
    StartGame();
    LocalMpDualFightBootstrap::StartSinglesExhibition(GetParam(), eRarity::STAR_1, GetParam(), eRarity::STAR_1);
    for (int frame = 0; frame < 3000 && !KRN::p2ControlsScript; ++frame) UiPlayer::RunFrames();
    ASSERT_TRUE(KRN::p2ControlsScript);
    EXPECT_NE(KRN::p1ControlsScript->m_CharacterDetailsRef->GetCharacterPrefab(true),
              KRN::p2ControlsScript->m_CharacterDetailsRef->GetCharacterPrefab(true));
    UiPlayer::RunSeconds(12.0f);
    UiPlayer::Picture("doubles");
}

INSTANTIATE_TEST_SUITE_P(, Doubles, testing::Values(eCharacterNames::Titan, eCharacterNames::Oak),
                         [](const auto& who) { return EnumText(who.param); });
