// Through an episode: the player picks it, fills his team, goes from node to node, and sees what each fight has
// brought.
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/StoryRoad.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelPopupItemReward.h"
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
    UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(node)->objButton->Object());
    Rest(1.5f);
    bool hasBegun = false;
    const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonFight");
    for (int frame = 0; frame < 3000 && !hasBegun; ++frame) UiPlayer::RunFrames();
    ASSERT_TRUE(hasBegun);
    const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
    isWon ? KRN::FireGameEnds(player, opponent) : KRN::FireGameEnds(opponent, player);
    Rest();
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::STORY));
}

}

TEST_F(StoryMap, LeadsFromFightToFight)
{
    using enum eStatus;
    using testing::ElementsAre;
    StartGame();
    ToStory();
    UiPlayer::Picture("story");
    ToTeamBuilder();
    UiPlayer::Picture("story_team");
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonPreview");
    Rest();
    UiPlayer::Picture("map_preview");
    EXPECT_THAT(Statuses(*PanelMenuNodeSelect::Get()), ElementsAre(LOCKED, LOCKED, LOCKED)) << "nobody goes there yet";
    UiPlayer::Click(*PanelMenuNodeSelect::Get(), "buttonTeam");
    Rest();
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest(1.5f);
    UiPlayer::Picture("map_first");
    EXPECT_THAT(Statuses(*PanelMenuNodeSelect::Get()), ElementsAre(ACTIVE, LOCKED, LOCKED));

    Fight(0, false);
    Rest(1.5f);
    EXPECT_THAT(Statuses(*PanelMenuNodeSelect::Get()), ElementsAre(ACTIVE, LOCKED, LOCKED)) << "he can try again";
    StoryTeam().SetHealthForSlot(1.0e9f, 0);
    Fight(0, true);
    Rest(0.3f);
    UiPlayer::Picture("map_back");
    Rest(2.0f);
    UiPlayer::Picture("map_second");
    EXPECT_THAT(Statuses(*PanelMenuNodeSelect::Get()), ElementsAre(COMPLETED, UNLOCKED, LOCKED));
    EXPECT_TRUE(UIManager::GetInstance()->NavigationActive());

    Fight(1, true);
    Rest(3.0f);
    UiPlayer::Picture("map_third");
    for (int slot : {0, 1}) StoryTeam().SetHealthForSlot(1.0e9f, slot);
    Fight(2, true);
    Rest(4.0f);
    UiPlayer::Picture("map_end");
    PopupManager::GetInstance()->DeactivatePopup();
    Rest(2.0f);
    UiPlayer::Picture("story_again");
    EXPECT_EQ(Story().State(), eStoryState::MODES) << "the season is over";
    EXPECT_TRUE(StoryTeam().m_bTeamEditOptionEnabled);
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
