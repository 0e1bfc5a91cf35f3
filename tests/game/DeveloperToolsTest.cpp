// The tools in the settings with which testers change a game.
#include "screens/settings/DeveloperTools.h"
#include "fight/ai/agents/QVAgent.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "game/matches/StoryRoad.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/talents/TalentTreeManager.h"
#include "screens/settings/PanelMenuAICheat.h"
#include "ui/framework/PanelMenuSubNavigation.h"

using namespace StoryRoad;

using DeveloperToolsOfSettings = GameTest;

static void Use(const std::string& tool)
{
    for (auto* button : Scenes::FindComponent<DeveloperTools>()->Object().GetAllInChildren<DeveloperToolObject>())
        if (button->labelTool->Text().starts_with(tool)) return UiPlayer::Click(button->Object());
    ADD_FAILURE() << "no " << tool;
}

static void OpenTools()
{
    constexpr int developer = 4;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SETTINGS);
    Rest();
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(developer);
    Rest(0.5f);
}

TEST_F(DeveloperToolsOfSettings, HandOutThingsAndChooseTheNextOpponent)
{
    StartGame();
    Choose(eCharacterNames::Titan, 0);
    ToMap();
    OpenTools();
    UiPlayer::Picture("developer_tools");
    const int level = PlayerData::Current().m_XpLevels.GetCurrentXpLevel();
    Use("Next level");
    EXPECT_GT(PlayerData::Current().m_XpLevels.GetCurrentXpLevel(), level);
    Use("150 talent");
    EXPECT_GE(TalentTreeManager::Current().m_PlayerTalentData.AvailableTalentPoints, 150);
    Use("Installed");
    EXPECT_EQ(GameManager::GetInstallDays(), 1);
    const auto story = StoryModeProgressionData::Current();
    const int episode = story->m_currentEpisodeIndex;
    Use("Win this");
    EXPECT_EQ(story->m_currentEpisodeIndex, episode + 1);

    for (int i = 0; i < 31; ++i) Use("Slower agents");
    EXPECT_FLOAT_EQ(QVAgent::addedPause, 3.0f);
    for (int i = 0; i < 31; ++i) Use("Faster agents");
    EXPECT_FLOAT_EQ(QVAgent::addedPause, 0.0f);

    Use("Next story");
    Rest(0.5f);
    const auto cheat = PopupManager::GetInstance()->GetPopup<PanelMenuAICheat>();
    ASSERT_TRUE(cheat);
    for (int i = 0; cheat->m_characterTypesList->Value() != "Walrus"; ++i) cheat->m_characterTypesList->Choose(i);
    cheat->m_rarityList->Choose(1);
    UiPlayer::Picture("developer_opponent");
    cheat->AssignSelectedCharacter();
    Rest(0.5f);
    const auto node = story->PrepareNode(story->m_currentNodeIndex);
    EXPECT_EQ(node->m_nodeFightList.front().m_fight->GetAllOpponents().front()->m_eNames, eCharacterNames::Walrus);
}

TEST_F(DeveloperToolsOfSettings, WinEpisodesWhoseWaysFork)
{
    StartGame();
    ToStory();
    PanelMenuStory::OnStoryModeSelectEvent(0, 0);
    Rest();
    const auto story = StoryModeProgressionData::Current();
    ASSERT_TRUE(story->IsTour());
    bool forks = false;
    for (int episode = 0; episode < 2; ++episode) {
        ToStory();
        PanelMenuEpisodeSelect::OnSelectEpisodeEvent(episode);
        Rest();
        PanelMenuEpisodeSelect::OnSelectDifficultyEvent(0);
        Rest();
        CommitTeam();
        forks = forks || story->Episode()->m_IsBranchNode;
        OpenTools();
        Use("Win this");
        EXPECT_TRUE(story->GetDifficultyData({0, episode, 0})->IsCleared()) << episode;
        ToStory();
        CloseAll(); // closes the popups that show the rewards
    }
    EXPECT_TRUE(forks);
}
