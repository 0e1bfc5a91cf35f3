// Through an episode: the player picks it, fills his team, goes from node to node, and sees what each fight has
// brought.
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/StoryRoad.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/team/builder/PanelPopupRatingMismatch.h"
#include "ui/framework/PanelPopupYesNo.h"
#include "ui/framework/PopupManager.h"

using StoryMap = GameTest;
using namespace StoryRoad;

namespace {

Team& StoryTeam() { return PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

std::vector<eStatus> Statuses(const PanelMenuNodeSelect& map)
{
    std::vector<eStatus> all;
    for (int i = 0; const auto* node = map.GetNodeObject(i); ++i)
        if (node->Index() >= 0) all.push_back(node->Status());
    return all;
}

/// From the map into the ring and back, whatever happens there.
void Fight(int node, bool isWon)
{
    const PanelMenuSquadSelect& prefight = Enter(node);
    bool hasBegun = false;
    const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    UiPlayer::Click(prefight, "buttonFight");
    for (int frame = 0; frame < 3000 && !hasBegun; ++frame) UiPlayer::RunFrames();
    ASSERT_TRUE(hasBegun);
    const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
    isWon ? KRN::FireGameEnds(player, opponent) : KRN::FireGameEnds(opponent, player);
    Rest();
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::STORY));
}

}

/// Rewards, and what has opened.
static void CloseAll()
{
    for (int popups = 0; popups < 4; ++popups) {
        Rest(2.0f);
        PopupManager::GetInstance()->DeactivatePopup();
    }
    Rest(2.0f);
}

TEST_F(StoryMap, LeadsFromFightToFight)
{
    using enum eStatus;
    using testing::ElementsAre;
    StartGame();
    UiPlayer::Click(ToTeamBuilder(), "buttonPreview");
    Rest();
    const auto statuses = [] { return Statuses(*PanelMenuNodeSelect::Get()); };
    EXPECT_THAT(statuses(), ElementsAre(LOCKED)) << "nobody goes there yet";
    UiPlayer::Click(*PanelMenuNodeSelect::Get(), "buttonTeam");
    Rest();
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest(1.5f);
    EXPECT_THAT(statuses(), ElementsAre(ACTIVE));
    Fight(0, true);
    CloseAll();
    EXPECT_EQ(Story().State(), eStoryState::MODES) << "the episode is over";
    EXPECT_TRUE(StoryTeam().m_bTeamEditOptionEnabled);

    ToMap();
    Fight(0, false);
    Rest(1.5f);
    EXPECT_THAT(statuses(), ElementsAre(ACTIVE, LOCKED)) << "he can try again";
    for (int slot : {0, 1}) StoryTeam().SetHealthForSlot(1.0e9f, slot);
    Fight(0, true);
    Rest(3.0f);
    EXPECT_THAT(statuses(), ElementsAre(COMPLETED, UNLOCKED));
    EXPECT_TRUE(UIManager::GetInstance()->NavigationActive());
    for (int slot : {0, 1}) StoryTeam().SetHealthForSlot(1.0e9f, slot);
    Fight(1, true);
    CloseAll();
    EXPECT_EQ(Story().State(), eStoryState::MODES);
    EXPECT_EQ(StoryModeProgressionData::Current()->m_currentSeasonIndex, 1) << "the season is over";
}

/// SIZE=960x720 IN=Arabic PICTURES=/tmp shows it as others see it.
TEST_F(StoryMap, ShowsWhereThePlayerStands)
{
    StartGame();
    ToStory();
    UiPlayer::Picture("story");
    PanelMenuStory::OnStoryModeShiftEvent(0, true);
    Rest();
    UiPlayer::Picture("story_tour");
    PanelMenuStory::OnStoryModeSelectEvent(0, 0);
    Rest();
    UiPlayer::Picture("episodes");
    const auto story = StoryModeProgressionData::Current();
    EXPECT_TRUE(story->IsTour());
    PanelMenuEpisodeSelect::OnSelectEpisodeEvent(0);
    Rest();
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest(0.5f);
    if (const auto warning = PopupManager::GetInstance()->GetPopup<PanelPopupRatingMismatch>())
        UiPlayer::Click(*warning, "buttonRight");
    Rest(1.5f);
    PassNode();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToStory();
    Rest(2.0f);
    UiPlayer::Picture("map");
    const PanelMenuNodeSelect& map = *PanelMenuNodeSelect::Get();
    EXPECT_EQ(map.GetNodeObject(1)->Status(), eStatus::UNLOCKED);
    UiPlayer::Click(map.GetNodeObject(1)->objButton->Object());
    Rest(2.0f);
    UiPlayer::Picture("map_found");
    const auto found = PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>();
    ASSERT_TRUE(found) << "something lies on the way";
    PopupManager::GetInstance()->DeactivatePopup();
    Rest(2.0f);
    EXPECT_EQ(map.GetNodeObject(2)->Status(), eStatus::UNLOCKED);
}

TEST_F(StoryMap, BeginsAnewForWhoeverGivesUp)
{
    StartGame();
    const PanelMenuNodeSelect& map = ToMap();
    UiPlayer::Click(map, "buttonQuit");
    Rest(0.5f);
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Picture("map_quit");
    UiPlayer::Click(*question->objButtonNegative);
    Rest();
    EXPECT_EQ(Story().State(), eStoryState::SELECT_EPISODE);
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    EXPECT_EQ(Story().State(), eStoryState::MODES);
}
