// The results that are shown after a match.
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/QuestMatch.h"
#include "fight/hud/results/ExperienceBar.h"
#include "fight/hud/results/PanelGameResults.h"
#include "fight/hud/results/PanelGameResultsOld.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/teams/TagManager.h"
#include "game/StartedGame.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/passes/BeltBonusList.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelPopupLevelUp.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <gmock/gmock.h>

namespace {

using enum eItemCategory;

/// Shows the results of fights that haven't taken place.
class Results : public GameTest
{
protected:
    void SetUp() override
    {
        StartGame();
        for (PanelBase* shown : UiRoot::Get().Object().GetAllInChildren<PanelBase>()) shown->Object().SetActive(false);
        Game().m_episodeNode = std::make_shared<EpisodeNode>();
        TagManager::Current().InitTeams({Player().GetTopCharacters(1).front()->m_character->ForQuickMatch()}, {});
        ModeProgression::current = std::make_shared<QuestMatch>();
        Player().m_XpLevels.CacheXpLevelUp();
    }
    static GameManager& Game() { return *GameManager::m_instance; }
    static PlayerData& Player() { return PlayerData::Current(); }

    PanelGameResultsOld& Show(bool hasWon, const NodeFight& fight)
    {
        return Show<PanelGameResultsOld>("PanelGameResultsOld", hasWon, fight);
    }
    template <class Screen> Screen& Show(const std::string& layout, bool hasWon, const NodeFight& fight)
    {
        Game().m_episodeNode->m_nodeFightList = {fight};
        Game().m_currentFight = Game().m_episodeNode->m_nodeFightList.front().m_fight = std::make_shared<FightBase>();
        ModeProgression::outcome = hasWon ? ModeProgression::current->HandleWin() : MatchOutcome();
        Screen& screen = *Templates::Make<Screen>("03_UI_Assets/Prefabs/Game/" + layout, UiRoot::Get().Object());
        screen.Initialize(true);
        ResultsScreen::LocalMpForceLocalPlayerWon = hasWon;
        screen.Enable(false);
        return screen;
    }
};

}

TEST_F(Results, TellWhatAVictoryBrought)
{
    const PanelGameResultsOld& screen =
        Show(true, {.m_reward = Reward({{XP, 0, 0, 130}, {CURRENCY, 1, 0, 100}, {CURRENCY, 1, 0, 20}})});
    UiPlayer::RunSeconds(0.35f);
    EXPECT_FALSE(UiPlayer::IsShown(screen, "buttonNext"));
    const ExperienceBar& bar = *screen.objExperience;
    EXPECT_EQ(bar.labelXp->Text(), "To Level 2: 0 / 100");
    UiPlayer::RunSeconds(3.0f);
    EXPECT_EQ(bar.labelXp->Text(), "To Level 3: 30 / 150")
        << "the player has gained a level, so the bar should lead to the next one";
    EXPECT_FLOAT_EQ(bar.barXp->Value(), 0.2f);
    UiPlayer::Picture("victory");
    EXPECT_TRUE(UiPlayer::IsShown(screen, "buttonNext"));
    EXPECT_FALSE(UiPlayer::IsShown(screen, "buttonContinue")) << "one golden button";
    EXPECT_FALSE(UiPlayer::IsShown(screen, "labelNote"));
    std::vector<int> amounts;
    for (const PanelMenuItemObject* item : screen.gridRewards->Object().GetAllInChildren<PanelMenuItemObject>())
        amounts.push_back(item->Info()->Value);
    EXPECT_EQ(amounts, (std::vector{120, 130}));
}

TEST_F(Results, ShowEverythingAtOnceAfterAPress)
{
    const PanelGameResultsOld& screen = Show(true, {.m_reward = Reward({{XP, 0, 0, 130}, {CURRENCY, 1, 0, 120}})});
    UiPlayer::RunSeconds(0.9f);
    const auto shown = [&] {
        std::vector<std::string> amounts;
        for (const PanelMenuItemObject* item : screen.gridRewards->Object().GetAllInChildren<PanelMenuItemObject>())
            amounts.push_back(item->labelInfo->Text());
        return amounts;
    };
    EXPECT_NE(shown(), (std::vector<std::string>{"120", "130"})) << "the numbers should still count up";
    UiPlayer::Click(screen, "textureBackground");
    EXPECT_EQ(shown(), (std::vector<std::string>{"120", "130"}));
    EXPECT_EQ(screen.objExperience->labelXp->Text(), "To Level 3: 30 / 150");
    EXPECT_TRUE(UiPlayer::IsShown(screen, "buttonNext"));
}

TEST_F(Results, ShowAWinnerWhoCheersAndALoserWhoIsBeaten)
{
    const auto movement = [this](bool hasWon) {
        Show(hasWon, {});
        UiPlayer::RunSeconds(0.5f);
        std::string clip;
        for (const AnimatorControl* control : Scenes::FindComponents<AnimatorControl>())
            if (control->Object().Parent()->Name() == "Wrestler") clip = control->GetCurrentClipName();
        return clip;
    };
    EXPECT_EQ(movement(true), "VictoryWall");
    EXPECT_EQ(movement(false), "default") << "a beaten wrestler makes no gestures";
}

TEST_F(Results, KeepTheWrestlerUntilAMoveIsShownAgain)
{
    const auto& screen = Show<PanelGameResults>("PanelGameResults", true, {});
    UiPlayer::RunSeconds(9.0f);
    EXPECT_EQ(screen.textureBackground->Alpha(), 1.0f) << "there is nothing to see in the ring";
    ArenaEvents::OnReplayMoveEvent();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(screen.textureBackground->Alpha(), 0.0f);
}

TEST_F(Results, StandBesideTheFigureInAWindowThatIsMadeNarrower)
{
    const auto edge = [](const PanelGameResultsOld& screen) {
        UiPlayer::RunSeconds(2.0f);
        return UiRoot::WorldToScreen(UiPlayer::Find(screen, "back").Get<Widget>()->WorldCorners()[0]).x;
    };
    const PanelGameResultsOld& before = Show(true, {});
    (void)edge(before);
    Screen::SetSize(960, 720);
    EXPECT_NEAR(edge(before), edge(Show(true, {})), 1.0f);
    Screen::SetSize(1280, 720);
}

/// The player must hear of a new level without leaving the way to the next match.
TEST_F(Results, CelebrateANewLevelAndThenOfferTheNextMatch)
{
    XpLevels& levels = Player().m_XpLevels;
    levels.m_CurrentXpLevel = GameVariables::Instance().VersusUnlockLevel - 1;
    Player().m_XpLevels.CacheXpLevelUp();
    const PanelGameResultsOld& screen =
        Show(true, {.m_reward = Reward({{XP, 0, 0, static_cast<int>(levels.GetNextXpLevel())}})});
    const auto popup = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupLevelUp>(); };
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return bool(popup()); }, 4.0f));
    UiPlayer::RunSeconds(5.0f);
    UiPlayer::Picture("new-level");
    EXPECT_THAT(UiPlayer::TextOf(*popup(), "labelInfo"), testing::HasSubstr(Texts::Get("k_POP_MODE_PVP_INFO")));
    UiPlayer::Click(*popup(), "areaClose");
    UiPlayer::RunSeconds(3.0f);
    EXPECT_FALSE(popup());
    EXPECT_TRUE(UiPlayer::IsShown(screen, "buttonNext"));
    EXPECT_EQ(screen.objExperience->labelLevel->Text(), Texts::Format("k_PLAYER_LEVEL", levels.m_CurrentXpLevel));
}

TEST_F(Results, TellWhyAVictoryBroughtNothing)
{
    Game().m_episodeNode->m_exitEligibility.winMoveType = {eMoveType::SUPER};
    const PanelGameResultsOld& screen = Show(true, {});
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("victory-missed");
    EXPECT_THAT(UiPlayer::TextOf(screen, "labelVictory"), testing::HasSubstr(Texts::Get("k_OBJECTIVE_FAILED")));
}

TEST_F(Results, TellOfABeatenCageBelowTheReward)
{
    Game().m_gameMode = eGameMode::VEXHOLD;
    const PanelGameResultsOld& screen = Show(true, {.m_reward = Reward({{CURRENCY, 0, 0, 5}})});
    UiPlayer::RunSeconds(3.0f);
    UiPlayer::Picture("victory-cage");
    EXPECT_EQ(UiPlayer::TextOf(screen, "labelNote"), Texts::Get("k_RESULT_VICTORY_VH"));
}

TEST_F(Results, CheerUpTheLoser)
{
    const PanelGameResultsOld& screen = Show(false, {});
    UiPlayer::RunSeconds(0.6f);
    EXPECT_FALSE(UiPlayer::IsShown(screen, "buttonNext")) << "a late press would begin the next match";
    UiPlayer::RunSeconds(0.9f);
    EXPECT_TRUE(UiPlayer::IsShown(screen, "buttonNext"));
    UiPlayer::Picture("defeat");
    EXPECT_FALSE(UiPlayer::IsShown(screen, "objVictory"));
    EXPECT_EQ(UiPlayer::TextOf(screen, "labelDefeat"), Texts::Get("k_RESULT_DEFEAT_INFO"));
    EXPECT_EQ(UiPlayer::TextOf(screen, "buttonNext"), Texts::Get("k_RESULT_AGAIN"));
}

TEST_F(Results, SayWhatADefeatCameFromAndWhatHelps)
{
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::UPGRADE_1);
    ASSERT_TRUE(Texts::SetLanguage("German"));
    for (const auto& [mode, help] :
         {std::pair(eGameMode::STORY_MODE, "k_RESULT_TRAIN"), {eGameMode::PVE_EVENT, "k_RESULT_DEFEAT_EVENT"}}) {
        Game().m_gameMode = mode;
        const PanelGameResultsOld& screen = Show(false, {});
        UiPlayer::RunSeconds(1.0f);
        UiPlayer::Picture("defeat-" + EnumText(mode));
        const std::string text = UiPlayer::TextOf(screen, "labelDefeat");
        for (const char* part : {"k_RESULT_DEFEAT_INFO", help}) EXPECT_THAT(text, testing::HasSubstr(Texts::Get(part)));
    }
    Texts::SetLanguage("English");
}

TEST_F(Results, TellOfBetterWrestlersWhoCouldHaveFoughtThere)
{
    struct Story : QuestMatch
    {
        Team* GetWoundedTeam() override { return &Player().m_teamSystem->m_pveStoryTeam; }
    };
    Game().m_gameMode = eGameMode::STORY_MODE;
    GameManager::Manager<TutorialProgressionData>()->SetTutorialComplete(eTutorial::UPGRADE_1);
    Team& team = Player().m_teamSystem->m_pveStoryTeam;
    team.ResetAllPlayerSelections();
    int place = 0;
    for (const eCharacterNames name : {eCharacterNames::Titan, eCharacterNames::Juniper})
        team.SetCharacterForSlot(Player().GetOwnedCharacter(name, eRarity::STAR_1)->m_character, place++);
    ModeProgression::current = std::make_shared<Story>();
    const auto text = [&](eCharacterNames better) {
        Player().AddedCharactersToOwnedList(better, eRarity::STAR_5, 1, "");
        return UiPlayer::TextOf(Show(false, {}), "labelDefeat"); // the text after a defeat by a man
    };
    EXPECT_NE(text(eCharacterNames::Granite), Texts::Get("k_RESULT_DEFEAT_TEAM"));
    EXPECT_EQ(text(eCharacterNames::Anvil), Texts::Get("k_RESULT_DEFEAT_TEAM"));
}

TEST_F(Results, ShowABeltWhileItPays)
{
    Game().m_gameMode = eGameMode::STORY_MODE;
    Player().m_activeBeltBonusList->AddBeltBonus(eGameMode::STORY_MODE);
    NodeFight fight{.m_beltBonusReward = Reward({{CURRENCY, 0, 0, 5}}), .m_fightType = eFightType::FIGHT_1v1_TITLE};
    for (int material = 0; material < 5; ++material)
        fight.m_reward.m_ItemList.push_back({CHAR_LEVELUP_MATERIAL, material, 0, 2});
    const PanelGameResultsOld& screen = Show(true, fight);
    UiPlayer::RunSeconds(1.2f);
    EXPECT_TRUE(UiPlayer::IsShown(screen, "objBeltProgress"));
    UiPlayer::Picture("belt-won");
    UiPlayer::RunSeconds(4.0f);
    UiPlayer::Picture("belt");
    EXPECT_FALSE(UiPlayer::IsShown(screen, "objBeltProgress"));
    EXPECT_TRUE(UiPlayer::IsShown(screen, "labelBelt"));
    EXPECT_EQ(UiPlayer::TextOf(screen, "labelNote"), Texts::Get("k_RESULT_NO_EXPERIENCE"))
        << "a player without experience from this match should learn what brings it";
}

TEST_F(Results, ListWhatWasGivenAndKeepWhatABeltBroughtForTheEnd)
{
    constexpr int gold = static_cast<int>(eCurrency::Gold);
    const int64_t before = Player().m_wallet.Gold();
    MatchOutcome outcome;
    outcome.AddForBelt({{CURRENCY, gold, 0, 1}});
    outcome.Add({{CURRENCY, gold, 0, 5},
                 {GACHA, 1, 0, 1},
                 {CURRENCY, gold, 0, 7},
                 {XP, 0, 0, 0},
                 {TITLE, 1, 0, 1, 0.5f},
                 {GACHA, 1, 0, 2}});
    outcome.Give("TEST");
    const std::vector<ItemInfo> items = outcome.Items();
    ASSERT_EQ(items.size(), 3u);
    EXPECT_EQ(items[0].Quantity, 3) << "cases come before money";
    EXPECT_EQ(items[1].Value, 12);
    EXPECT_EQ(items[2].Value, 1);
    EXPECT_EQ(outcome.CountForBelt(), 1u);
    EXPECT_EQ(Player().m_wallet.Gold(), before + 13);
}
