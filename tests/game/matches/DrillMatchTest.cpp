// Drills as a player has them: chosen among his tasks, fought with the keyboard, and left without a trace but the tick.
// PICTURES=/tmp shows them.
#include "fight/drills/DrillMatch.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/ScenarioController.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/Newcomer.h"
#include "game/StartedGame.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/drills/ScenarioDB.h"
#include "player/drills/TrainingProgressStore.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "screens/drills/PanelMenuObjectivesTraining.h"
#include "screens/drills/PanelMenuObjectivesTrainingScenarioObject.h"
#include "screens/drills/PanelTrainingEndScreen.h"
#include "screens/quests/PanelMenuObjectives.h"

using UiPlayer::RunUntil;

namespace {

class Drill : public GameTest
{
protected:
    void TearDown() override
    {
        Input::RemoveAll();
        GameTest::TearDown();
    }

    static const ScenarioDef& Of(const std::string& id) { return *ScenarioDB::Get().GetScenario(id); }
    static ScenarioController& Leader() { return ScenarioController::Current(); }
    static bool IsRunning() { return Leader().CurrentState == TrainingState::SCENARIO_RUNNING; }
    static bool HasEnded() { return Leader().IsEndShown(); }

    /// Now and then, as its player sees it.
    static void Look(const std::string& name, int frame)
    {
        if (UiPlayer::PictureFolder().empty() || frame % 90 != 0) return;
        Screen::SetSize(1280, 720);
        UiPlayer::Picture(name + "-" + std::to_string(1000 + frame / 90));
        Screen::SetSize(640, 360);
    }

    /// Until its end is shown. Seconds that it took.
    static float Play(Newcomer& player, const std::string& id)
    {
        int frame = 0;
        for (; frame < 60 * 240 && !HasEnded(); ++frame) {
            player.Play();
            UiPlayer::RunFrames();
            Look(id, frame);
        }
        return static_cast<float>(frame) / 60.0f;
    }
};

/// What he owns, and how his wrestlers are.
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
    EXPECT_FALSE(list->buttonFight->IsEnabled());
    UiPlayer::Click(Scenes::FindComponents<PanelMenuObjectivesTrainingScenarioObject>().front()->Object());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("chosen");
    UiPlayer::Click(*list, "buttonFight");
    {
        Newcomer player(Newcomer::Device::Keys, 0.6f);
        Play(player, "blows");
    }
    EXPECT_TRUE(TrainingProgressStore::IsCompleted("basic_controls"));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("won");
    UiPlayer::Click(*Scenes::FindComponent<PanelTrainingEndScreen>(), "buttonNext");
    ASSERT_TRUE(RunUntil([] { return IsRunning() && Leader().ActiveScenario == &Of("guard"); }, 60.0f));
    EXPECT_EQ(Belongings(), before);
}

TEST_F(Drill, TellsWhoeverHasLostWhy)
{
    StartGame();
    const std::string before = Belongings();
    DrillMatch::Launch(Of("basic_controls"), Difficulty::Beginner);
    ASSERT_TRUE(RunUntil(HasEnded, 120.0f)) << "the time is over";
    const auto& end = *Scenes::FindComponent<PanelTrainingEndScreen>();
    EXPECT_EQ(UiPlayer::TextOf(end, "labelReason"), Texts::Get("k_TRAINING_FEEDBACK_TIME"));
    EXPECT_FALSE(TrainingProgressStore::IsCompleted("basic_controls"));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("lost");
    UiPlayer::Click(end, "buttonAgain");
    ASSERT_TRUE(RunUntil(IsRunning, 60.0f)) << "he tries again";
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
    EXPECT_EQ(Belongings(), before);
}

/// One after the other: none leaves anything to the next.
TEST_F(Drill, IsWonByWhoeverDoesWhatItSays)
{
    StartGame();
    const std::string before = Belongings();
    Newcomer player(Newcomer::Device::Keys, 0.9f);
    for (const ScenarioDef& drill : ScenarioDB::Get().scenarios) {
        if (const char* only = std::getenv("DRILL"); only && drill.id != only) continue;
        DrillMatch::Launch(drill, Difficulty::Beginner);
        std::printf("%s: %.0f s\n", drill.id.c_str(), Play(player, drill.id));
        EXPECT_TRUE(TrainingProgressStore::IsCompleted(drill.id)) << drill.id;
        UiPlayer::RunSeconds(1.0f);
        UiPlayer::Picture(drill.id + "-end");
        UiPlayer::Click(*Scenes::FindComponent<PanelTrainingEndScreen>(), "buttonExit");
        ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::OBJECTIVES));
        UiPlayer::RunSeconds(1.0f);
    }
    EXPECT_EQ(Belongings(), before);
}
