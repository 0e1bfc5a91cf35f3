// Drills: chosen among the tasks, fought with the keyboard, and without any effect on the player but the completed
// task. PICTURES=/tmp shows them.
#include "fight/drills/DrillMatch.h"
#include "core/input/DeviceInUse.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/ObjectiveEvaluator.h"
#include "fight/drills/ScenarioController.h"
#include "fight/engine/KRN.h"
#include "fight/events/HealthEvents.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/kinds/eButton.h"
#include "fight/moves/MoveInfo.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "game/Newcomer.h"
#include "game/StartedGame.h"
#include "game/reports/HeardReports.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/drills/ScenarioDB.h"
#include "player/drills/TrainingProgressStore.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "screens/drills/PanelMenuObjectivesTraining.h"
#include "screens/drills/PanelMenuObjectivesTrainingScenarioObject.h"
#include "screens/drills/PanelTrainingEndScreen.h"
#include "screens/drills/PanelTutorialProgress_Practice.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"

using UiPlayer::RunUntil;

namespace {

// Common ground of the drill tests: short ways to the running drill, and a way to let a Newcomer
// play it to its end.
class Drill : public GameTest
{
protected:
    void TearDown() override
    {
        // Devices are added to Input as a whole and would otherwise stay for the next test.
        Input::RemoveAll();
        GameTest::TearDown();
    }

    // The id must exist, as the result is used without a check. It refers to the stored scenario
    // itself, so its address can be compared.
    static const ScenarioDef& Of(const std::string& id) { return *ScenarioDB::Get().GetScenario(id); }
    static ScenarioController& Leader() { return ScenarioController::Current(); }
    static bool IsRunning() { return Leader().CurrentState == TrainingState::SCENARIO_RUNNING; }
    static bool HasEnded() { return Leader().IsEndShown(); }

    /// Saves a picture every 90 frames.
    static void Look(const std::string& name, int frame)
    {
        if (UiPlayer::PictureFolder().empty() || frame % 90 != 0) return;
        // Counting from 1000 keeps the names in order when they are sorted: frame 180 gives 1002.
        UiPlayer::Picture(name + "-" + std::to_string(1000 + frame / 90));
    }

    /// Plays until the drill's end is shown, and returns the seconds that it took.
    static float Play(Newcomer& player, const std::string& id)
    {
        // The second counter adds up the frames in which the drill is decided but its end isn't
        // shown yet.
        int frame = 0, untilEndIsShown = 0;
        for (; frame < 60 * 240 && !HasEnded(); ++frame) {
            player.Play();
            UiPlayer::RunFrames();
            untilEndIsShown += Leader().IsCompletionPending();
            const auto* hud = Scenes::FindComponent<PanelGamePlayer>();
            const bool isTimed = hud && hud->objTimer->IsActive();
            // The timer may be seen only while the drill runs, while its completion is pending or
            // once the end is shown. The state is asked again because the frame just run may have
            // changed it.
            EXPECT_FALSE(isTimed && !IsRunning() && !Leader().IsCompletionPending() && !HasEnded()) << "not yet";
            Look(id, frame);
        }
        // The limit is 1,200 frames, which are 20 seconds.
        EXPECT_LT(untilEndIsShown, 60 * 20) << "the fight should come to rest, whatever the player presses";
        // A frame counts as a sixtieth of a second, so 1,800 frames give 30 seconds.
        return static_cast<float>(frame) / 60.0f;
    }
};

/// What the player owns, and the state of all wrestlers.
std::string Belongings()
{
    std::string all;
    for (const char* section : {"MyCharacters", "Wallet", "Xp_Level", "TeamSystem"})
        all += GameManager::Manager<PlayerSaveData>()->Data()[section].Text() + "\n";
    for (const auto& [key, owned] : PlayerData::Current().m_ownedCharacters)
        all += key + " " + std::to_string(owned->m_character->m_CurrentHealth) + "\n";
    return all;
}

}

TEST_F(Drill, BeginsOnceHoweverOftenItsButtonIsPressed)
{
    StartGame();
    PanelMenuObjectives::ShowObjectives(eObjectivesState::TRAINING);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(Scenes::FindComponents<PanelMenuObjectivesTrainingScenarioObject>().front()->Object());
    SceneObject& button = Scenes::FindComponent<PanelMenuObjectivesTraining>()->buttonFight->Object();
    // No frame runs between the two taps, so the second one comes before the screen has had time
    // to change.
    UiPointer::Tap(button);
    // The team is there right after the first tap. If the second tap began the drill again, a new
    // team would most likely stand at another address.
    const auto* team = TagManager::Current().m_playerTagTeam.Get();
    ASSERT_TRUE(team);
    UiPointer::Tap(button);
    EXPECT_EQ(TagManager::Current().m_playerTagTeam.Get(), team) << "its fighters may stand already";
}

TEST_F(Drill, IsChosenWonAndFollowedByTheNextOne)
{
    StartGame();
    const std::string before = Belongings();
    PanelMenuObjectives::ShowObjectives(eObjectivesState::TRAINING);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("list");
    const auto* list = Scenes::FindComponent<PanelMenuObjectivesTraining>();
    ASSERT_TRUE(list);
    // The fight can't be started before a drill is chosen from the list.
    EXPECT_FALSE(list->buttonFight->IsEnabled());
    UiPlayer::Click(Scenes::FindComponents<PanelMenuObjectivesTrainingScenarioObject>().front()->Object());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("chosen");
    UiPlayer::Click(*list, "buttonFight");
    {
        Newcomer player(Newcomer::Device::Keys, 0.6f);
        // The name "blows" serves only for the pictures.
        Play(player, "blows");
    }
    EXPECT_TRUE(TrainingProgressStore::IsCompleted("basic_controls"));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("won");
    UiPlayer::Click(*Scenes::FindComponent<PanelTrainingEndScreen>(), "buttonNext");
    // The addresses are compared, so the drill that follows has to be the stored scenario and not
    // a copy of it.
    ASSERT_TRUE(RunUntil([] { return IsRunning() && TrainingFightSetup::ActiveScenario() == &Of("guard"); }, 60.0f));
    EXPECT_EQ(Belongings(), before);
}

TEST_F(Drill, StaysWonThoughItIsLeftBeforeItsEndIsShown)
{
    StartGame();
    HeardReports heard;
    DrillMatch::Launch(Of("basic_controls"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
    // Going straight to the last objective lets a single success win the whole drill.
    Leader().CurrentObjectiveIndex = Leader().ObjectiveCount() - 1;
    Leader().OnObjectiveEvaluated(true, FailReason::MissedInput, false);
    // This is the moment under test: the drill is won, but its end isn't shown yet.
    ASSERT_FALSE(HasEnded());
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
    EXPECT_TRUE(TrainingProgressStore::IsCompleted("basic_controls"));
    // The drill is both won and left, and must still be reported just once.
    EXPECT_EQ(std::ranges::count(heard.TakeNames(), "Pratice_Fight_End"), 1);
}

TEST_F(Drill, TellsWhyItWasLost)
{
    StartGame();
    const std::string before = Belongings();
    HeardReports heard;
    DrillMatch::Launch(Of("basic_controls"), Difficulty::Beginner);
    // Nobody plays here, so the clock alone ends the drill.
    ASSERT_TRUE(RunUntil(HasEnded, 120.0f)) << "the time is over";
    EXPECT_EQ(std::ranges::count(heard.TakeNames(), "Pratice_Fight_End"), 1);
    // The reference is used again after the drill has been restarted, so the panel has to outlive
    // a new try.
    const auto& end = *Scenes::FindComponent<PanelTrainingEndScreen>();
    EXPECT_EQ(UiPlayer::TextOf(end, "labelReason"), Texts::Get("k_TRAINING_FEEDBACK_TIME"));
    EXPECT_FALSE(TrainingProgressStore::IsCompleted("basic_controls"));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("lost");
    UiPlayer::Click(end, "buttonAgain");
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f)) << "the drill should begin again when the player asks for another try";
    // Ends the second try at once instead of waiting for the clock again.
    Leader().OnObjectiveEvaluated(false, FailReason::TimeExpired, true);
    UiPlayer::RunSeconds(0.2f);
    const SceneObject& again = UiPlayer::Find(end, "buttonAgain");
    // Asks what a pointer at the place of the button would hit. Nothing at all is as good as
    // something else, as long as it isn't part of the button.
    const SceneObject* pointed = UiPointer::ObjectAt(UiRoot::WorldToScreen(again.Position()));
    EXPECT_FALSE(pointed && pointed->IsBelow(again))
        << "the press is meant for the player's opponent, and no button should take it";
    // The button must ignore a press 0.2 seconds after the drill has ended, but take one after
    // about 0.35 seconds.
    UiPlayer::RunSeconds(0.15f);
    UiPlayer::Click(end, "buttonAgain");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(IsRunning());
    EXPECT_FALSE(end.GetActive()) << "nothing lies over the drill";
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
    EXPECT_EQ(Belongings(), before);
}

namespace {

// Runs the drills with one input device, which is the parameter of the test.
class DrillByDevice : public Drill, public testing::WithParamInterface<Newcomer::Device>
{
protected:
    void Press(const char* button)
    {
        // The player rests for 60 frames before the click. That is longer than the short time in
        // which a newly shown end takes no press.
        for (int frame = 0; frame < 60; ++frame) {
            player.Rest();
            UiPlayer::RunFrames();
        }
        UiPlayer::Click(*Scenes::FindComponent<PanelTrainingEndScreen>(), button);
    }
    /// Repeats the drill until the player wins it.
    void Win(const std::string& id)
    {
        // There are four tries. A fatal failure in here only leaves this method, so the caller has
        // to check for it.
        for (int tries = 1; tries < 5; ++tries) {
            ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
            // The drill is played while the arguments are worked out, and the time printed is that
            // of this try.
            std::printf("%s: %.0f s\n", id.c_str(), Play(player, id));
            // The end is shown after a defeat as well, and only this object tells that the drill
            // was won.
            if (Scenes::FindComponent<PanelTrainingEndScreen>()->objVictory->IsActive()) return;
            Press("buttonAgain");
        }
        FAIL() << "it is too hard";
    }

    // Made together with the fixture, so the player is there before the game starts and stays for
    // all drills.
    Newcomer player{GetParam(), 0.6f};
};

}

/// All drills run one after the other, and none leaves anything behind for the next.
TEST_P(DrillByDevice, IsLostWonAndRepeated)
{
    StartGame();
    const std::string before = Belongings();
    // Each drill is launched once, then lost by time and won twice.
    for (const ScenarioDef& drill : ScenarioDB::Get().scenarios) {
        SCOPED_TRACE(drill.id);
        // DRILL=guard in the environment runs only the drill with that id.
        if (const char* only = std::getenv("DRILL"); only && drill.id != only) continue;
        DrillMatch::Launch(drill, Difficulty::Beginner);
        ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
        EXPECT_EQ(KRN::p1ControlsScript->m_CharacterDetailsRef->m_IsMale,
                  KRN::p2ControlsScript->m_CharacterDetailsRef->m_IsMale);
        // Shortens the wait for a defeat by time to a tenth of a second.
        Leader().RemainingTime = 0.1f;
        ASSERT_TRUE(RunUntil(HasEnded, 30.0f)) << "the time is over";
        EXPECT_FALSE(TrainingProgressStore::IsCompleted(drill.id));
        Press("buttonAgain");
        // After the first win the drill is repeated from the end screen, and after the second it
        // is left for the menu.
        for (const char* next : {"buttonRetry", "buttonExit"}) {
            // Without this check the loop would go on pressing buttons after a drill that couldn't
            // be won.
            ASSERT_NO_FATAL_FAILURE(Win(drill.id));
            Press(next);
        }
        ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
        EXPECT_TRUE(TrainingProgressStore::IsCompleted(drill.id));
        UiPlayer::RunSeconds(1.0f);
    }
    EXPECT_EQ(Belongings(), before);
}
INSTANTIATE_TEST_SUITE_P(, DrillByDevice,
                         testing::Values(Newcomer::Device::Keys, Newcomer::Device::Mouse, Newcomer::Device::Gamepad,
                                         Newcomer::Device::Touch));

TEST_F(Drill, HoldsAWatchingPlayerStillFromTheFirstMoment)
{
    StartGame();
    DrillMatch::Launch(Of("pins_qte"), Difficulty::Beginner);
    // The instance is checked first because the wait may begin before there is one.
    ASSERT_TRUE(RunUntil([] { return LevelManager::_instance && LevelManager::_instance->m_fightStarted; }, 60.0f));
    // If the drill were running already, the loop below would end at once and prove nothing.
    ASSERT_FALSE(IsRunning()) << "there is a moment between the bell and the drill";
    int moves = 0;
    const Connection plays = KRN::OnMove.Connect(
        [&](const Ptr<MoveInfo>&, const KRNCharacterInfo* who) { moves += who == KRN::GetPlayer1(); });
    Newcomer player(Newcomer::Device::Keys, 0.9f);
    // The player keeps pressing until the drill runs, for ten seconds at most.
    for (int frame = 0; frame < 600 && !IsRunning(); ++frame) {
        player.Play();
        UiPlayer::RunFrames();
    }
    EXPECT_TRUE(IsRunning());
    EXPECT_EQ(moves, 0);
}

TEST_F(Drill, CountsAnewAtEachTry)
{
    StartGame();
    DrillMatch::Launch(Of("combo_10_hit"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
    // The label is looked up at each call, so the count is read from the panel that is there at
    // that moment.
    const auto count = [] {
        return UiPlayer::TextOf(*Scenes::FindComponent<PanelTutorialProgress_Practice>(), "labelCount");
    };
    // Up to 40 presses, 15 frames apart, make ten seconds. The loop stops at the first counted
    // hit.
    for (int i = 0; i < 40 && count() != "1 / 10"; ++i) {
        // The player dashes until the opponent is near enough, and strikes from there.
        Decisions::AddPress(1, KRN::p1ControlsScript->normalizedDistance > 0.2f ? eButton::DASH_FORWARD : eButton::TAP);
        UiPlayer::RunFrames(15);
    }
    EXPECT_EQ(count(), "1 / 10");
    ASSERT_TRUE(RunUntil(HasEnded, 30.0f)) << "the drill should end once the player stops";
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(*Scenes::FindComponent<PanelTrainingEndScreen>(), "buttonAgain");
    ASSERT_TRUE(RunUntil(IsRunning, 30.0f));
    // The hit of the first try must not be carried into the second.
    EXPECT_EQ(count(), "0 / 10");
}

TEST_F(Drill, LendsAPartnerToAPlayerWhoOwnsNoneThatFits)
{
    StartGame();
    // The player is given a wrestler, but the drill needs two who fit together.
    RewardAnalyser::ProcessRewardItem(RewardItem(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Juniper),
                                                 static_cast<int>(eRarity::STAR_1), 1),
                                      1.0f, "");
    DrillMatch::Launch(Of("tag_team"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
    const auto& team = TagManager::Current().TeamOf(1)->m_playerList;
    ASSERT_EQ(team.size(), 2u);
    // The lent partner has to match the player's own wrestler.
    EXPECT_EQ(team[0]->m_charDetail->m_IsMale, team[1]->m_charDetail->m_IsMale);
}

TEST_F(Drill, SpeaksOfTheDeviceThatIsInUse)
{
    StartGame();
    // Both devices are added first, since the switch is made only to one that is connected.
    Input::Add<Mouse>();
    Input::Add<Keyboard>();
    DeviceInUse::SwitchToIfConnected(DeviceKind::Mouse);
    DrillMatch::Launch(Of("guard"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
    const auto asked = [] {
        return UiPlayer::TextOf(*Scenes::FindComponent<PanelTutorialProgress_Practice>(), "labelTitle");
    };
    EXPECT_EQ(asked(), Texts::Get("k_TUT_GAMEPLAY_1_5_2_MOUSE"));
    // No frame runs between the switch and the reading, so the title has to change at once.
    DeviceInUse::SwitchToIfConnected(DeviceKind::Keyboard);
    EXPECT_EQ(asked(), Texts::Get("k_TUT_GAMEPLAY_1_5_2"));
}

TEST_F(Drill, EndsAHoldWithItsTime)
{
    StartGame();
    DrillMatch::Launch(Of("submission_qte"), Difficulty::Beginner);
    // Waits until the hold asks for an answer and stops the fight for it.
    ASSERT_TRUE(RunUntil([] { return ObjectiveEvaluator::Current().IsQTEInputFreezeActive(); }, 60.0f));
    Leader().RemainingTime = 0.1f;
    bool isOver = false;
    const Connection ends = QuickTimeEvents::OnQTEResetEvent.Connect([&isOver] { isOver = true; });
    // This is twice the time that was left, so the hold has to be over by then.
    UiPlayer::RunSeconds(0.2f);
    EXPECT_TRUE(isOver);
    EXPECT_TRUE(RunUntil(HasEnded, 10.0f));
}

TEST_F(Drill, HoldsAFirstAnswerOpenAfterAPause)
{
    StartGame();
    DrillMatch::Launch(Of("submission_qte"), Difficulty::Beginner);
    // The drill's own freeze and the pause of the engine must both be in force.
    const auto isHeld = [] { return ObjectiveEvaluator::Current().IsQTEInputFreezeActive() && KRN::isPaused(); };
    ASSERT_TRUE(RunUntil(isHeld, 60.0f));
    const UIManager& screens = *UIManager::GetInstance();
    UiPlayer::Click(*screens._pnlGamePlayer, "buttonPause");
    UiPlayer::RunSeconds(0.3f);
    // Resuming must lift only the pause of the menu and not the one by which the hold waits for
    // its answer.
    UiPlayer::Click(*screens._pnlGamePause, "buttonResume");
    // No answer is given for ten seconds, and the hold must neither run out nor go on.
    UiPlayer::RunSeconds(10.0f);
    EXPECT_TRUE(isHeld());
    EXPECT_TRUE(KRN::IsInSpecial());
    UiPlayer::Click(*screens._pnlGamePlayer, "buttonPause");
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*screens._pnlGamePause, "buttonQuit");
    UiPlayer::RunSeconds(0.3f);
    // In this popup the negative button is the one that leaves the drill.
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "objButtonNegative");
    EXPECT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
}

TEST_F(Drill, KeepsTheHealthThatItBeganWith)
{
    StartGame();
    DrillMatch::Launch(Of("submission_qte"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
    UiPlayer::RunFrames(2);
    // The highest health reported over at least three hits is kept. If the bar were filled up in
    // between, one report would rise above the limit.
    int hits = 0;
    float most = 0.0f;
    const Connection hears =
        HealthEvents::OnHealthDamageEvent.Connect([&](bool isPlayer, int, int, float health, float) {
            if (isPlayer) most = std::max(most, health), ++hits;
        });
    ASSERT_TRUE(RunUntil([&] { return hits > 2; }, 60.0f));
    EXPECT_LT(most, 0.51f) << "the player's bar fills when the player is hit";
}

TEST_F(Drill, BeginsAnewInTheSameFight)
{
    StartGame();
    DrillMatch::Launch(Of("basic_controls"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
    const auto place = [](int player) { return KRN::GetControlsScript(player)->Object().Position().x; };
    {
        Newcomer player(Newcomer::Device::Keys, 0.9f);
        // Plays until the first objective is met, for at most 1,200 frames or 20 seconds.
        for (int frame = 0; frame < 1200 && Leader().CurrentObjectiveIndex == 0; ++frame) {
            player.Play();
            UiPlayer::RunFrames();
        }
    }
    EXPECT_EQ(Leader().CurrentObjectiveIndex, 1);
    // Starts the drill over without loading the fight again, so the objective, the clock and both
    // places have to be put back by hand.
    Leader().ResetCurrentScenario();
    UiPlayer::RunSeconds(0.1f);
    EXPECT_TRUE(IsRunning());
    EXPECT_EQ(Leader().CurrentObjectiveIndex, 0);
    // Only a tenth of a second has passed, so the clock must be nearly full again.
    EXPECT_GT(Leader().RemainingTime, 89.0f);
    // The difference keeps its sign, so fighters who had changed sides would give about -3 and
    // fail.
    EXPECT_NEAR(place(2) - place(1), 3.0f, 0.1f) << "both stand at their places";
}

TEST_F(Drill, EndsWithoutATraceOnceItIsLeft)
{
    StartGame();
    const std::string before = Belongings();
    int matches = 0;
    const Connection ends = LevelManager::OnMatchEnded.Connect([&](double, bool) { ++matches; });
    DrillMatch::Launch(Of("guard"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
    const UIManager& screens = *UIManager::GetInstance();
    UiPlayer::Click(*screens._pnlGamePlayer, "buttonPause");
    UiPlayer::RunSeconds(0.3f);
    // The time is read during the pause and must be exactly the same once the question about
    // leaving is shown.
    const float left = Leader().RemainingTime;
    UiPlayer::Click(*screens._pnlGamePause, "buttonQuit");
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("quit");
    EXPECT_EQ(Leader().RemainingTime, left);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "objButtonNegative");
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
    // Leaving a drill must not be announced as the end of a match.
    EXPECT_EQ(matches, 0);
    EXPECT_EQ(Belongings(), before);
}

namespace {

/// What the opponent does in eight seconds, while the player only stands there.
struct Deeds
{
    int strikes = 0, specials = 0;
};

// Counts by listening to the moves of the second player while the frames run. The connection lasts
// only for this call, so each call starts from zero.
Deeds WatchOpponent()
{
    Deeds deeds;
    const Connection moves = KRN::OnMove.Connect([&](const Ptr<MoveInfo>& move, const KRNCharacterInfo* who) {
        if (who != KRN::GetPlayer2()) return;
        deeds.strikes += ControlsScript::IsT2TAttack(*move);
        // There may be no card for a move. With one, the tiers from SP_SHARED upwards count as
        // specials, which relies on their order.
        const Ptr<Card> card = KRN::p2ControlsScript->GetCurrentCard();
        deeds.specials += card && card->m_specialTier >= eCardTier::SP_SHARED;
    });
    UiPlayer::RunSeconds(8.0f);
    return deeds;
}

}

TEST_F(Drill, HasAnOpponentWhoDoesWhatItNeeds)
{
    using enum OpponentBehaviorProfile;
    StartGame();
    DrillMatch::Launch(Of("basic_controls"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f));
    // Each row gives a profile, the fewest and the most strikes allowed in eight seconds, and
    // whether specials are expected. An attacker with a cadence of one second should strike 4 to
    // 10 times, while 99 leaves the number open.
    for (const auto& [profile, fewest, most, plays] : {std::tuple(TrainingDummy, 0, 0, false),
                                                       {PassiveDummy, 0, 99, false},
                                                       {ReactiveDummy, 0, 0, false},
                                                       {ScriptedAttacker, 4, 10, false},
                                                       {SpecialAttacker, 0, 8, true}}) {
        SCOPED_TRACE(EnumText(profile));
        // The drill is a copy, so the changes below don't reach the stored scenario that other
        // tests use.
        ScenarioDef drill = Of("basic_controls");
        drill.opponentProfile = profile;
        drill.scriptedAttackCadence = 1.0f;
        Leader().StartNewScenario(drill, Difficulty::Standard, false);
        UiPlayer::RunFrames(2);
        // Energy is given only where a special is expected, so that the opponent needn't earn it
        // within the eight seconds.
        if (plays) KRN::p2ControlsScript->MyEnergySystem()->fillEnergy();
        const Deeds deeds = WatchOpponent();
        EXPECT_GE(deeds.strikes, fewest);
        EXPECT_LE(deeds.strikes, most);
        // This checks both ways: a special must come where one is expected, and none anywhere
        // else.
        EXPECT_EQ(deeds.specials > 0, plays);
        // Ends this profile's drill before the next one starts in the same fight.
        Leader().ResetToNone();
    }
}
