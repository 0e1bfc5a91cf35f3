// Through an episode: the player picks it, fills the team, goes from node to node, and sees what each fight has
// brought.
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "game/Newcomer.h"
#include "game/matches/StoryRoad.h"
#include "items/kinds/eEnergyMode.h"
#include "items/tables/Gacha.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/PlayerWallet.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/stats/WholeRating.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/frame/PanelPopupLevelUp.h"
#include "screens/frame/PanelPopupModeUnlocked.h"
#include "screens/frame/PanelPopupOverdriveReward.h"
#include "screens/nodemap/PanelMenuNodeSelectShardObject.h"
#include "screens/nodemap/popups/PanelPopUpEnhancementChoices.h"
#include "screens/nodemap/popups/PanelPopUpEnhancementChoicesObject.h"
#include "screens/nodemap/popups/PanelPopupAbilityEnhancement.h"
#include "screens/nodemap/popups/PanelPopupAbilityNode.h"
#include "screens/nodemap/popups/PanelPopupBoxReward.h"
#include "screens/nodemap/popups/PanelPopupNodeChoice.h"
#include "screens/story/PanelPopupRivalChoice.h"
#include "screens/story/PanelPopupRivalChoiceObject.h"
#include "screens/story/PanelPopupRivalInfo.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "screens/team/popups/PanelPopupTitleOffer.h"
#include "shop/offers/OfferManager.h"
#include "support/Frames.h"
#include "support/Mishaps.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupItemInfo.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

using StoryMap = GameTest;
using namespace StoryRoad;

namespace {

// Refers to the live data of the player, so that health and members set through it count in the
// next fight.
Team& StoryTeam() { return PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

std::vector<eStatus> Statuses(const PanelMenuNodeSelect& map)
{
    std::vector<eStatus> all;
    // The map's objects end with the first null one. Those with a negative index stand for no node
    // and are left out. One test uses a node's number as a position in the result, which holds as
    // long as the objects left out come after the others.
    for (int i = 0; const auto* node = map.GetNodeObject(i); ++i)
        if (node->Index() >= 0) all.push_back(node->Status());
    return all;
}

/// Chooses a season of the first story, one of its episodes and the first difficulty, which leads to the choice of a
/// team.
void ToTeam(int episode, int season = 0)
{
    // The steps must come in this order, since each choice opens the cards for the next one. The
    // rests let those cards appear.
    ToStory();
    PanelMenuStory::OnStoryModeSelectEvent(0, season);
    Rest();
    PanelMenuEpisodeSelect::OnSelectEpisodeEvent(episode);
    Rest();
    PanelMenuEpisodeSelect::OnSelectDifficultyEvent(0);
    Rest();
}

}

/// The player presses to complete the line, which has just completed itself. This press must not take it away.
TEST_F(StoryMap, ShowsEachLineLongEnoughToBeReadBeforeAPressEndsIt)
{
    StartGame();
    UiPlayer::Click(ToMap().GetNodeObject(0)->objButton->Object());
    const std::string line = Texts::Get("k_SAYS_OAK_1");
    // True only when the whole line stands on the screen. While it is still being written, the
    // text is shorter and the comparison fails, so the wait below ends at the moment when the line
    // is complete.
    const auto says = [&] {
        const PanelMenuNarration* speaker = PanelMenuNarration::Get();
        return speaker && speaker->GetActive() && speaker->labelDialogue->Text() == line;
    };
    ASSERT_TRUE(UiPlayer::RunUntil(says, 10.0f));
    // Three frames are far less than a player needs to notice that the line is complete, so the
    // press below is one that was meant for the unfinished line.
    UiPlayer::RunFrames(3);
    PanelMenuNarration::Get()->OnButton_Skip();
    Rest();
    EXPECT_TRUE(says());
    EXPECT_TRUE(PanelMenuNarration::Get()->labelContinue->IsActive());
    // After the rest, the same press must take the line away. Otherwise a narration that ignores
    // presses would pass the test too.
    PanelMenuNarration::Get()->OnButton_Skip();
    Rest();
    EXPECT_FALSE(says());
}

TEST_F(StoryMap, RepeatsNoDialogueBeforeTheSameFight)
{
    StartGame();
    ToMap();
    const auto speaks = [] { return PanelMenuNarration::Get() && PanelMenuNarration::Get()->GetActive(); };
    // The first round hears the dialogue, the second must go to the team without it. Both go
    // through Listen, and both end with Back, so that the second press on the node starts from the
    // same map.
    for (const bool isFirst : {true, false}) {
        UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(0)->objButton->Object());
        Rest(1.5f);
        EXPECT_EQ(speaks(), isFirst);
        Listen();
        EXPECT_TRUE(PanelMenuSquadSelect::Get()->GetActive());
        UIManager::GetInstance()->OnInput_Back();
        Rest(1.5f);
    }
}

TEST_F(StoryMap, LeadsFromFightToFight)
{
    using enum eStatus;
    using testing::ElementsAre;
    StartGame();
    UiPlayer::Click(ToTeamBuilder(), "buttonPreview");
    Rest();
    const auto statuses = [] { return Statuses(*PanelMenuNodeSelect::Get()); };
    // The preview shows the map before a team has set out, so the first node is merely UNLOCKED.
    // Once the team is chosen, the same node must become ACTIVE.
    EXPECT_THAT(statuses(), ElementsAre(UNLOCKED));
    PanelMenuNodeSelect::OnSelectNodeEvent(0); // leads back to the team, without which nobody goes there
    Rest();
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest(1.5f);
    EXPECT_THAT(statuses(), ElementsAre(ACTIVE));
    Fight(0, true);
    CloseAll();
    EXPECT_EQ(Story().State(), eMapStep::SELECT_NODE);
    EXPECT_THAT(statuses(), ElementsAre(UNLOCKED, LOCKED, LOCKED)) << "the next episode's map should be shown";
    // The end of an episode must free the team again, so that the player can change it before
    // setting out for the next one.
    EXPECT_TRUE(StoryTeam().m_bTeamEditOptionEnabled);
    UiPlayer::Picture("next_episode");

    ToMap();
    Fight(0, false);
    Rest(1.5f);
    EXPECT_THAT(statuses(), ElementsAre(ACTIVE, LOCKED, LOCKED))
        << "the player should be able to try the lost fight again";
    // Heals the first two slots before the fight, because the team carries its wounds from fight
    // to fight and has just lost one. The number is simply far larger than a fighter's health.
    const auto winHealed = [](int node) {
        for (int slot : {0, 1}) StoryTeam().SetHealthForSlot(1.0e9f, slot);
        Fight(node, true);
    };
    winHealed(0);
    Rest(5.0f);
    EXPECT_THAT(statuses(), ElementsAre(COMPLETED, UNLOCKED, LOCKED));
    EXPECT_TRUE(UIManager::GetInstance()->NavigationActive());
    CloseAll(); // closes the reward of a collection
    // Presses the badge and not the node, so that the popup with the abilities opens without the
    // fight being entered.
    UiPlayer::Click(*PanelMenuNodeSelect::Get()->GetNodeObject(1)->badgeAbilityEnhancement);
    Rest();
    const auto given = PopupManager::GetInstance()->GetPopup<PanelPopupAbilityEnhancement>();
    ASSERT_TRUE(given);
    EXPECT_EQ(given->gridPlayerAbility->Children().size(), 1u) << "this fight helps her";
    EXPECT_EQ(given->gridEnhancementDefault->Children().size(), 1u);
    PopupManager::GetInstance()->DeactivatePopup();
    Rest();
    winHealed(1);
    CloseAll();
    winHealed(2);
    CloseAll();
    // The first episode had one fight and the second had three. With the last of them won, no
    // episode of this season is left, so the map gives way to the overview and the season's index
    // goes from 0 to 1.
    EXPECT_EQ(Story().State(), eMapStep::OVERVIEW);
    EXPECT_EQ(StoryModeProgressionData::Current()->m_currentSeasonIndex, 1) << "the season is over";
}

/// The first episode has a single difficulty, so that there is nothing to choose before the team.
TEST_F(StoryMap, LeadsFromTheCareerToTheTeamAndBack)
{
    StartGame();
    ToStory();
    // Gives -1 where ToTeam gives the index of a season. The main story then goes on from where
    // the player stands, straight to the team.
    PanelMenuStory::OnStoryModeSelectEvent(StoryModeProgressionData::mainStory, -1);
    Rest(1.5f);
    EXPECT_EQ(Story().State(), eMapStep::SELECT_TEAM);
    // Back must skip the same steps as the way there. If it stopped at a choice of difficulties,
    // the player would see a page that wasn't shown before.
    UIManager::GetInstance()->OnInput_Back();
    Rest(1.5f);
    EXPECT_EQ(Story().State(), eMapStep::OVERVIEW);
    UiPlayer::Picture("career_again");
}

/// However far the player turns the wheel, the map must stop at its last node, since the road painted beyond it leads
/// nowhere.
TEST_F(StoryMap, EndsWithItsNodes)
{
    StartGame();
    PassNode(); // goes to the second episode, since the first one has a single fight
    const PanelMenuNodeSelect& map = ToMap();
    std::vector<const SceneObject*> nodes;
    // Stops at the first object that is absent or hidden, so the last entry is the last node that
    // the player can see.
    for (int i = 0; map.GetNodeObject(i) && map.GetNodeObject(i)->Object().IsActive(); ++i)
        nodes.push_back(&map.GetNodeObject(i)->Object());
    // With fewer nodes, the first and the last could stand so close together that the two checks
    // below would hardly differ.
    ASSERT_GT(nodes.size(), 2u);
    // The distance in pixels from the middle of the screen. It is 0 when the node stands exactly
    // in the middle, and negative to the left of it.
    const auto offMiddle = [](const SceneObject& node) {
        return UiRoot::WorldToScreen(node.Position()).x - 0.5f * static_cast<float>(Screen::Width());
    };
    constexpr float farAway = 100'000.0f;
    // Scrolls much further than the map is long, first to its end and then back. The map must stop
    // with the last node, and then the first, in the middle, give or take two pixels.
    map.scrollNodes->ScrollBy({-farAway, 0.0f});
    EXPECT_NEAR(offMiddle(*nodes.back()), 0.0f, 2.0f);
    map.scrollNodes->ScrollBy({farAway, 0.0f});
    EXPECT_NEAR(offMiddle(*nodes.front()), 0.0f, 2.0f);
}

/// A player who has looked at the far end of the map still gets to the next fight with one press.
TEST_F(StoryMap, LeadsToTheNextFightByItsGoldenButton)
{
    StartGame();
    PassNode();
    const PanelMenuNodeSelect& map = ToMap();
    constexpr float farAway = 100'000.0f;
    // Moves the view to the end of the map first, so that the button has to find the next fight by
    // the player's progress and not by what is on the screen.
    map.scrollNodes->ScrollBy({-farAway, 0.0f});
    UiPlayer::Picture("far_end");
    UiPlayer::Click(map, "buttonFight");
    Rest(1.5f);
    Listen();
    EXPECT_TRUE(UiPlayer::IsShown(*PanelMenuSquadSelect::Get(), "buttonFight"));
}

/// Wins the next match with enough experience for that level, and returns what the player is told afterwards.
static std::vector<std::string> Reach(int level)
{
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    PopupManager& popups = *PopupManager::GetInstance();
    // Adds just what lies between the present level and the wanted one. If the player has that
    // level already, the call is meant as one more win without a new level, which is how the tests
    // use their repeated calls.
    levels.AddXp(static_cast<int>(levels.GetXpRequired(levels.GetCurrentXpLevel(), level)));
    // Heals the first slot, since the tests call this function several times with the same team
    // and the wounds of the last fight would remain.
    StoryTeam().SetHealthForSlot(1.0e9f, 0);
    ToMap();
    Fight(StoryModeProgressionData::Current()->m_currentNodeIndex, true);
    std::vector<std::string> told;
    // Looks 60 times, half a second apart, which makes 30 seconds. Whatever popup is open gets
    // closed, so that the next one can come.
    for (int moment = 0; moment < 60; ++moment) {
        Rest(0.5f);
        // A level popup may be seen at more than one look, so it is noted once. The opened modes
        // are noted at each look, so a second page about them would make the list too long.
        if (popups.GetPopupActive<PanelPopupLevelUp>() && !Contains(told, "level")) told.emplace_back("level");
        if (popups.GetPopupActive<PanelPopupModeUnlocked>()) told.emplace_back("opened");
        if (popups.GetPopupActive()) popups.DeactivatePopup();
    }
    return told;
}

/// As at home, the player sees one page after a fight: first the new level, and after the next fight the modes that it
/// has opened, or else an offer.
TEST_F(StoryMap, TellsOfANewLevelAndThenOfTheModesThatItOpens)
{
    StartGame();
    // Three wins, but one new level. The first tells of the level, the second of what it opened,
    // and the third must have nothing left to tell.
    EXPECT_THAT(Reach(3), testing::ElementsAre("level"));
    EXPECT_THAT(Reach(3), testing::ElementsAre("opened"));
    EXPECT_TRUE(Reach(3).empty());
}

TEST_F(StoryMap, TellsOfANewLevelAndThenMakesAnOffer)
{
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
    int offers = 0;
    // Reach notes levels and opened modes but no offers, so these are counted by the signal.
    const Connection hears = OfferManager::OnOffer.Connect([&](const auto&) { ++offers; });
    EXPECT_THAT(Reach(11), testing::ElementsAre("level"));
    EXPECT_EQ(offers, 0);
    // Here, unlike at level 3, the list of the second win is empty, because level 11 opens no
    // mode. The offer takes that page, which the counter shows by going from 0 to 1.
    EXPECT_TRUE(Reach(11).empty());
    EXPECT_EQ(offers, 1);
}

TEST_F(StoryMap, CountsMoneyOnceThePlayerHasSeenThePrizes)
{
    StartGame();
    const auto shown = [] { return UiPlayer::TextOf(*Scenes::FindComponent<PanelMenuPlayer>(), "labelCurrencySoft"); };
    // Formats the sum as the label does, with separators between the thousands, so that the two
    // can be compared as texts.
    const auto owned = [] { return Texts::Fill("{0:n0}", PlayerData::Current().m_wallet.Cash()); };
    ToMap();
    const std::string before = shown();
    Fight(0, true);
    PopupManager& popups = *PopupManager::GetInstance();
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return popups.GetPopupActive<PanelPopupItemReward>(); }, 10.0f));
    // The prizes are on the screen but not yet closed, so the label must still show the old sum.
    EXPECT_EQ(shown(), before);
    CloseAll();
    Rest(2.0f);
    EXPECT_EQ(shown(), owned());
    // Makes sure that the win has paid something. Without this, a label that stands still would
    // pass if the sum hadn't changed.
    EXPECT_NE(shown(), before);
}

/// If the player presses the next node, the map finishes its animation quickly, and further news wait.
TEST_F(StoryMap, GoesOnAtOnceAfterAPressOnTheNextNode)
{
    StartGame();
    // Leads to the second episode, whose map has a next node to press. The first one has a single
    // fight.
    PassNode();
    ToMap();
    Fight(0, true);
    const PanelMenuNodeSelect& map = *PanelMenuNodeSelect::Get();
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return map.GetNodeTransitionActive(); }, 5.0f));
    Rest(0.8f);
    // The press must fall into the running animation. If it were over by now, the test would pass
    // without having shown anything about interrupting it.
    ASSERT_TRUE(map.GetNodeTransitionActive());
    // A drag by no distance that lasts one frame, followed by the release, makes a short press on
    // the node.
    UiPlayer::Drag(map.GetNodeObject(1)->objButton->Object(), Vec2(0.0f), 1);
    UiPlayer::Release();
    Rest(1.5f);
    Listen();
    EXPECT_EQ(Story().State(), eMapStep::SELECT_SQUAD);
    // News that was due after the animation must not cover the page of the fight that the player
    // has asked for.
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive());
}

TEST_F(StoryMap, LetsThePlayerGoOnThoughItFailsToShowThePrizes)
{
    Mishaps::Expect();
    StartGame();
    PassNode();
    ToMap();
    Fight(0, true);
    // Destroys the label that shows the number of won shards. The map must still go on.
    PanelMenuNodeSelect::Get()->shardObject->labelTween->Object().Destroy();
    Rest(5.0f);
    // While the map shows its animation, it counts as busy and holds the navigation back. Both
    // must be given up even when a step of the animation fails, or the player would be stuck
    // there.
    EXPECT_FALSE(Story().IsBusy());
    EXPECT_TRUE(UIManager::GetInstance()->NavigationActive());
    CloseAll();
    // Enters the next fight, which shows that the map takes presses again and has moved on from
    // the one just won.
    Enter(1);
    EXPECT_EQ(Story().State(), eMapStep::SELECT_SQUAD);
}

TEST_F(StoryMap, TellsWhatAFightHasPaidForQuests)
{
    StartGame();
    const std::vector<RewardItem> paid{{eItemCategory::CHAR_LEVELUP_MATERIAL, 0, 1, 5}};
    // Stores the reward without a fight of the story, as a quest would. Opening the story must
    // bring it up by itself, under the title given here.
    RewardAnalyser::CacheRewards(eGameMode::QUEST, "Three wins", "", paid);
    ToStory();
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(UiPlayer::TextOf(*popup, "labelTitle"), "Three wins");
}

/// The player chooses an enhancement, which makes something in the next fight stronger or weaker, and may change it
/// until then.
TEST_F(StoryMap, LetsThePlayerChooseAgainUntilTheFirstFight)
{
    using enum eEnhancementType;
    using Rows = std::vector<PanelPopUpEnhancementChoicesObject*>;
    StartGame();
    // Changes the episode's own data before the map opens, since the map reads the choices from
    // there when the node is pressed.
    EpisodeNode& node = *StoryModeProgressionData::Current()->Episode()->GetDifficulty(0)->GetNode(0);
    node.m_EnhancementChoices = {{ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE, 1.25f}, {ENHANCE_CLASS_BONUS, 1.5f}};
    UiPlayer::Click(ToMap().GetNodeObject(0)->objButton->Object());
    Rest(0.5f);
    const auto choices = PopupManager::GetInstance()->GetPopup<PanelPopUpEnhancementChoices>();
    ASSERT_TRUE(choices) << "the player should have to choose before the fight";
    const Rows offered = choices->Object().GetAllInChildren<PanelPopUpEnhancementChoicesObject>();
    ASSERT_EQ(offered.size(), 2u);
    UiPlayer::Picture("enhancements");
    // Presses both rows in turn. The second press must take the mark from the first row, so that
    // exactly one enhancement is chosen at the end.
    for (PanelPopUpEnhancementChoicesObject* row : offered) UiPlayer::Click(row->buttonUse->Object());
    EXPECT_TRUE(offered[1]->labelActive->IsActive() && !offered[0]->labelActive->IsActive());
    PopupManager::GetInstance()->DeactivatePopup();
    Rest(0.5f);
    // Loses the fight, so that the node stays open and the player can look at its enhancements
    // again.
    Fight(0, false);
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuNodeSelect::Get()->GetNodeObject(0)->badgeAbilityEnhancement);
    Rest(0.5f);
    const auto told = PopupManager::GetInstance()->GetPopup<PanelPopupAbilityEnhancement>();
    ASSERT_TRUE(told);
    UiPlayer::Picture("enhancements_fought");
    const Rows fought = told->gridEnhancement->Object().GetAllInChildren<PanelPopUpEnhancementChoicesObject>();
    ASSERT_EQ(fought.size(), 2u);
    EXPECT_TRUE(fought[1]->labelActive->IsActive());
    // Calls the handler directly, so the check doesn't depend on whether the button can still be
    // pressed. After the first fight the choice is fixed, so the mark must not move to this row.
    fought[0]->OnButton_Select();
    EXPECT_FALSE(fought[0]->labelActive->IsActive()) << "it stays for the next try";
}

TEST_F(StoryMap, ShowsInTurnWhatANodeAsksFor)
{
    StartGame();
    PassNode(); // goes to the second episode, which has three fights
    EpisodeNode& node = *StoryModeProgressionData::Current()->Episode()->GetDifficulty(0)->GetNode(1);
    // Two demanded classes make two pictures, which the node must show one after the other.
    node.m_entryEligibility.colorList = {eCharacterColors::POWERHOUSE, eCharacterColors::TECHNICAL};
    const PanelMenuNodeSelect& map = ToMap();
    const PanelMenuNodeSelectObject& asking = *map.GetNodeObject(1);
    // Checks the number of children first, because a node that asks for nothing may have no
    // picture at that position.
    const auto isShown = [&](int picture) {
        return asking.objRequirement->ChildCount() > picture && asking.objRequirement->Child(picture).IsActive();
    };
    // Follows the turns by the clock: the fight's face at the start, the first picture after 3
    // seconds, and the second after 5.5 seconds in all.
    EXPECT_TRUE(asking.widgetFight->Object().IsActive() && !isShown(0));
    Rest(3.0f);
    EXPECT_TRUE(isShown(0) && !asking.widgetFight->Object().IsActive());
    UiPlayer::Picture("requirement");
    Rest(2.5f);
    EXPECT_TRUE(isShown(1));

    node.m_entryEligibility = {}; // from now on, the node asks for nothing
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest(1.5f);
    ToMap();
    // The map uses the same object for this node when it opens again, so a face that was left
    // folded would keep its scale unless the map unfolds it.
    const SceneObject& face = asking.widgetFight->Object();
    EXPECT_TRUE(face.IsActive() && !isShown(1));
    EXPECT_FLOAT_EQ(face.LocalScale().x, 1.0f)
        << "the node's face should be unfolded, although it was folded when the player left";
}

TEST_F(StoryMap, TellsWhatANodeGivesItsOpponents)
{
    StartGame();
    ToMap();
    const PanelMenuNodeSelectObject& node = *PanelMenuNodeSelect::Get()->GetNodeObject(0);
    EXPECT_FALSE(node.badgeAbility->IsSetActive() || node.widgetAbility->IsSetActive()) << "it gives them nothing";
    // Gives the node an ability while the map is open. The event below must read the data at the
    // moment of the press, as the map was built when there was nothing to tell.
    EpisodeNode& data = *GameManager::m_instance->m_currentEpisode->GetDifficulty(0)->GetNode(0);
    data.m_dynamicAbility.m_abilityGroupList = {
        {.m_ability = eCharacterAbility::HEALTH_REGEN, .m_isForOpponent = true}};
    PanelMenuNodeSelect::OnSelectNodeAbilityBadgeEvent(0);
    Rest();
    const auto told = PopupManager::GetInstance()->GetPopup<PanelPopupAbilityNode>();
    ASSERT_TRUE(told);
    EXPECT_EQ(told->objAbility->Children().size(), 1u);
    told->ClosePopup(true);
    // The same ability now belongs to the player's side. The same press must therefore open the
    // other popup, the one for the player's own team.
    data.m_dynamicAbility.m_abilityGroupList.front().m_isForOpponent = false;
    PanelMenuNodeSelect::OnSelectNodeAbilityBadgeEvent(0);
    Rest();
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupAbilityEnhancement>())
        << "the player should be told of the ability that the player's own team has";
    CloseAll();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    // Opens the map anew, since the badge should now appear for the ability that was added after
    // the first visit.
    ToMap();
    EXPECT_TRUE(node.badgeAbility->IsSetActive());
    UiPlayer::Picture("map_abilities");
}

TEST_F(StoryMap, ShowsAWinThoughThePlayerHasLookedElsewhere)
{
    StartGame();
    const PanelMenuNodeSelect& map = ToMap();
    // Reports the win to the story directly, without a fight, and leaves before the map could show
    // it. The news must wait until the player comes back.
    StoryModeProgressionData::Current()->HandleWin();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToStory();
    EXPECT_TRUE(map.Object().IsActive());
    // The map must first show the old episode, on which the win was made. Once the rewards are
    // closed, it goes on to the second of the two.
    EXPECT_EQ(map.labelSubtitle->Text(), Texts::Format("k_EPISODE_NUM", 1, 2));
    CloseAll();
    EXPECT_EQ(map.labelSubtitle->Text(), Texts::Format("k_EPISODE_NUM", 2, 2));
}

/// Goes on to the next fight that the map offers. False if the player has nobody who could fight it.
static bool WalkToFight(StoryModeProgressionData& story)
{
    // A season may ask for a rival before it begins. The first one is taken here, so that the
    // question doesn't stand in the way of the walk.
    if (!story.CurrentRivalCharacterValid() && story.CurrentRivalChoiceValid()) story.AssignRivalForNewSeason(0);
    ToStory();
    // Chooses a team only if none is on the way. In the middle of an episode the team is already
    // committed, and the story opens the map itself.
    if (!HasSetOut()) {
        ToTeamBuilder();
        CommitTeam();
    }
    Rest(1.5f);
    const PanelMenuNodeSelect& map = *PanelMenuNodeSelect::Get();
    // Collects the gifts that lie before the next fight. Each press must move m_currentNodeIndex
    // on, since the loop ends only when it points to a node of another kind.
    while (map.GetNodeObject(story.m_currentNodeIndex)->Type() == eNodeType::REWARD_ONLY) {
        UiPlayer::Click(map.GetNodeObject(story.m_currentNodeIndex)->objButton->Object());
        CloseAll();
        const int shards = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(
            Gacha::GetGachaType(eGameMode::STORY_MODE));
        // The label shows owned and needed shards with a slash between them. From a text such as
        // "3/10", the part before the slash is compared with the inventory.
        EXPECT_EQ(Text::ToInt(Text::Split(UiPlayer::TextOf(*map.shardObject, "labelCount"), "/")[0]), shards);
    }
    UiPlayer::Click(map.GetNodeObject(story.m_currentNodeIndex)->objButton->Object());
    Rest(1.5f);
    // Some nodes let the player choose between two fights. The walk takes the left one, which is
    // enough to reach a page with a fight.
    if (const auto choice = PopupManager::GetInstance()->GetPopup<PanelPopupNodeChoice>())
        UiPlayer::Click(*choice, "buttonLeft");
    Rest();
    Listen();
    const PanelMenuSquadSelect& prefight = *PanelMenuSquadSelect::Get();
    return prefight.GetActive() && UiPlayer::IsShown(prefight, "buttonFight");
}

TEST_F(StoryMap, OffersAFightAtEachStepOfFiveSeasons)
{
    StartGame();
    StoryModeProgressionData& story = *StoryModeProgressionData::Current();
    int fights = 0;
    // plays five seasons: four that were written, and one that the game has generated
    while (story.m_currentSeasonIndex < 5 && fights < 100) {
        // Fills the energy before each fight, so that a walk fails for want of a fighter or a way,
        // and not because the player has to wait.
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT).m_EnergyLevel = 10;
        ASSERT_TRUE(WalkToFight(story)) << "season " << story.m_currentSeasonIndex << ", episode "
                                        << story.m_currentEpisodeIndex << ", node " << story.m_currentNodeIndex;
        ++fights;
        // Leaves the page without fighting and reports the win directly. This keeps the test
        // short, since it asks whether a fight is offered and not how it goes.
        UIManager::GetInstance()->OnInput_Back();
        Rest();
        story.HandleWin();
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        Rest();
        ToStory();
        CloseAll();
    }
    EXPECT_EQ(story.m_currentSeasonIndex, 5) << fights;
}

/// Titles of the reward popups, in the order in which they open.
static std::vector<std::string> ReadRewards()
{
    std::vector<std::string> titles;
    // Looks every half second for 40 seconds, which makes 80 looks. The rewards come one after
    // another with pauses, so a look without a popup doesn't end the reading.
    for (float seconds = 0.0f; seconds < 40.0f; seconds += 0.5f, Rest(0.5f)) {
        PanelPopupItemReward* popup = PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>().Get();
        if (!popup) popup = PopupManager::GetInstance()->GetPopup<PanelPopupOverdriveReward>().Get();
        if (!popup) continue;
        // A popup that is still closing may be seen twice, so a title equal to the last one isn't
        // added again. Two looks at A and one at B give A, B.
        if (const std::string title = popup->labelTitle->Text(); titles.empty() || titles.back() != title)
            titles.push_back(title);
        popup->OnButton_Close();
    }
    return titles;
}

TEST_F(StoryMap, LeadsStraightToTheBeltAndThenToTheRivalsPrizes)
{
    StartGame();
    StoryModeProgressionData& story = *StoryModeProgressionData::Current();
    while (story.m_currentSeasonIndex < 1) PassNode();
    story.AssignRivalForNewSeason(0);
    // Tells whether the present node leads to a title fight. A node without a fight gives null,
    // which counts as no, so the loop below passes it.
    const auto isForTheBelt = [&] {
        const NodeFight* fight =
            story.Episode()->GetDifficulty(story.m_currentDifficultyIndex)->GetFight(story.m_currentNodeIndex, 0);
        return fight && FightBase::GetFightTitle(fight->m_fightType);
    };
    while (story.m_currentSeasonIndex == 1 && !isForTheBelt()) PassNode();
    // Copied before the fights, since the story may set another rival once this one is beaten.
    const SquadInfo rival = story.m_currentRival;
    // The player owns the rival already, so the prize brings another copy. This is what makes the
    // reward whose title ends with " again".
    PlayerData::Current().AddedCharactersToOwnedList(rival.ID, rival.Rarity, 1, "");
    const auto offer = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupTitleOffer>(); };

    ASSERT_TRUE(WalkToFight(story));
    EXPECT_FALSE(offer());
    // FightFrom contains checks of its own that end only that function when they fail. The macro
    // passes such a failure on, so that the test doesn't continue from the wrong menu.
    ASSERT_NO_FATAL_FAILURE(FightFrom(*PanelMenuSquadSelect::Get(), false, UIManager::MenuState::STORY));
    CloseAll();
    // Heals the whole team after the defeat, so that the next walk reaches the fight and the offer
    // isn't held back by wounded members.
    for (int slot = 0; slot < StoryTeam().Count(); ++slot) StoryTeam().SetHealthForSlot(1.0e9f, slot);
    WalkToFight(story);
    ASSERT_TRUE(offer()) << "the player may need help after the defeat, and should be offered it";
    Rest(5.0f); // waits until all items of the offer have appeared
    UiPlayer::Picture("title_offer");
    UiPlayer::Click(*offer(), "buttonLeft");
    Rest();
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    WalkToFight(story);
    EXPECT_FALSE(offer()) << "the player has declined the offer already";
    ASSERT_NO_FATAL_FAILURE(FightFrom(*PanelMenuSquadSelect::Get(), true, UIManager::MenuState::STORY));
    const std::vector<std::string> titles = ReadRewards();
    const auto prizes = std::ranges::find(titles, "For beating your rival");
    ASSERT_NE(prizes, titles.end());
    // Searches from the rival's prizes onwards and not from the start, so that the order counts: a
    // copy told of before the prizes isn't found.
    EXPECT_NE(std::find_if(prizes, titles.end(), [](const std::string& title) { return title.ends_with(" again"); }),
              titles.end())
        << "only then what another copy brings: " << Text::Join(titles, ", ");
}

TEST_F(StoryMap, TellsWhereARivalWaitsWhoWasBeatenOnTheWay)
{
    StartGame();
    StoryModeProgressionData& story = *StoryModeProgressionData::Current();
    while (story.m_currentSeasonIndex < 1) story.PassNode();
    story.AssignRivalForNewSeason(0);
    // Makes a fight by hand with the rival as its opponent, since nobody has fought here.
    // HandleWin can then see in the current fight who was beaten.
    const auto fight = GameManager::m_instance->m_currentFight = std::make_shared<FightBase>();
    fight->m_oppList.emplace_back().m_eName = story.m_currentRival.ID;
    story.HandleWin();
    const PanelBase& banner = *UIManager::GetInstance()->_pnlNotification;
    // The banner may come some frames after the win, so its text is asked for at each frame until
    // it matches or the time runs out.
    EXPECT_TRUE(RunFramesUntil(
        [&] { return UiPlayer::TextOf(banner, "labelMessage") == "Win the last fight of episode 3 for the prizes."; }));
    Rest(0.5f);
    UiPlayer::Picture("rival_waits");
}

TEST_F(StoryMap, LeadsToKitsAndBack)
{
    StartGame();
    const PanelMenuNodeSelect& map = ToMap();
    UiPlayer::Click(map.gridTeam->Object().GetInChildren<PanelMenuSquadObject>()->Object());
    Rest(0.5f);
    const auto member = PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfo>();
    ASSERT_TRUE(member);
    UiPlayer::Click(*member, "buttonHeal");
    Rest(1.5f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::ITEMS);
    EXPECT_FALSE(map.Object().IsActive());
    UIManager::GetInstance()->OnInput_Back();
    Rest(1.5f);
    // Refers to the same map as before the visit to the items. One press of Back must bring it up
    // again, without a new way through the story.
    EXPECT_TRUE(map.GetActive());
}

/// After an episode, its rewards must be shown, and then the card of the next episode must open.
TEST_F(StoryMap, LeadsFromEpisodeToEpisodeOfATour)
{
    StartGame();
    StoryModeManager::Current().m_storyIndex = 0;
    // Asked for after the index was set, since Current follows the chosen story. It would
    // otherwise give the main story.
    const auto tour = StoryModeProgressionData::Current();
    while (tour->m_currentEpisodeIndex == 0) tour->PassNode();
    // Holds the news of the last passed node, which the map shows when it opens. The tests that
    // want to see the map without such news reset it.
    ASSERT_TRUE(tour->nodeProgress);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    Rest(4.0f);
    const auto boxes = PopupManager::GetInstance()->GetPopup<PanelPopupBoxReward>();
    ASSERT_TRUE(boxes) << "they open at the end of the way";
    CloseAll();
    EXPECT_EQ(Story().State(), eMapStep::SELECT_EPISODE);
    EXPECT_TRUE(PanelMenuEpisodeSelect::Get()->GetEpisodeObject(1)->IsOpen());
    EXPECT_TRUE(PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0)->IsOpen()) << "a tour can be played again";
    const ModeProgression::Place first{.season = 0, .episode = 0};
    Popups::Open<PanelPopupRewards>(*tour->GetEpisode(0, 0)->GetDifficulty(0), first, tour.get());
    const auto rewards = PopupManager::GetInstance()->GetPopup<PanelPopupRewards>();
    ASSERT_TRUE(rewards);
    // A tour can be played again, so the popup speaks of more than one completion. It needs the
    // progression to know this, and gets it as the last argument.
    EXPECT_EQ(UiPlayer::TextOf(*rewards, "labelBeltRewards"), Texts::Get("k_POP_REWARDS_COMPLETION_TWICE"));
}

TEST_F(StoryMap, OffersTheToursAloneWhereTheMainStoryIsSwitchedOff)
{
    StartGame();
    // Refers to the shared settings, so the change outlasts this test unless it is undone. The
    // checks below are EXPECT and not ASSERT, so that a failed one still lets the last line switch
    // the story on again.
    bool& isOffered = GameVariables::Instance().StoryModeConfig.EndlessSeasonEnabled;
    const auto stories = [] {
        std::vector<int> shown;
        for (const auto* card : Story().Object().GetAllInChildren<PanelMenuStoryModeObject>())
            shown.push_back(card->Index());
        return shown;
    };
    ToStory();
    EXPECT_THAT(stories(), testing::Contains(StoryModeProgressionData::mainStory));
    // Leaves the story before the switch is turned, so that the next visit has to build its cards
    // with the new setting.
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    isOffered = false;
    ToStory();
    EXPECT_THAT(stories(), testing::Not(testing::Contains(StoryModeProgressionData::mainStory)));
    // An empty list contains no main story either, so the check before this one would pass if no
    // card were shown at all.
    EXPECT_FALSE(stories().empty());
    isOffered = true;
}

/// The tour's card only shows where its seasons are, so Enter must lead further.
TEST_F(StoryMap, GoesOnWithATourByEnterAlone)
{
    StartGame();
    StoryModeManager::Current().m_storyIndex = 0;
    ToStory();
    // The first press opens the card with the seasons, and the second goes on to the episodes. The
    // rest after each press lets the next page take over before Enter comes again.
    for (int press = 0; press < 2; ++press) {
        UiPlayer::PressEnter();
        Rest(1.5f);
    }
    EXPECT_EQ(Story().State(), eMapStep::SELECT_EPISODE);
}

TEST_F(StoryMap, GoesBackStepByStepFromTheTeamOfATour)
{
    StartGame();
    ToTeam(0);
    // The title of the first card on the screen after each press of Back: first a difficulty, then an episode. The last
    // screen has no such cards, so its text is empty.
    std::vector<std::string> cards;
    for (int step = 0; step < 3; ++step) {
        UIManager::GetInstance()->OnInput_Back();
        Rest();
        const bool isChoosing = Story().State() == eMapStep::SELECT_EPISODE;
        // Difficulties and episodes use the same card objects, so the first card's title tells
        // which of the two is shown: "Easy" for the difficulties, and the name of the harbour for
        // the episodes.
        cards.push_back(isChoosing ? PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0)->labelTitle->Text() : "");
    }
    EXPECT_THAT(cards, testing::ElementsAre("Easy", "1: At the Harbour", ""));
}

/// The story has one team for all ways. The last way needed only men, but this one has women among the opponents, so
/// the game must propose another team.
TEST_F(StoryMap, ProposesATeamThatMayGoThisWay)
{
    using enum eCharacterNames;
    StartGame();
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 30;
    for (const eCharacterNames name : {Titan, Falcon, Baker, Oak, Walrus, Juniper})
        player.AddedCharactersToOwnedList(name, name == Juniper ? eRarity::STAR_1 : eRarity::STAR_3, 1, "");
    int slot = 0;
    // Fills all five slots with the men of the last way, so that the game can't just add somebody
    // to a free slot but has to replace a member.
    for (const eCharacterNames name : {Titan, Falcon, Baker, Oak, Walrus})
        StoryTeam().SetCharacterForSlot(player.GetOwnedCharacter(name, eRarity::STAR_3)->m_character, slot++);
    StoryModeManager::Current().m_storyIndex = 0;
    const auto tour = StoryModeProgressionData::Current();
    // Opens the first episode of the second season directly, since playing the season before it
    // would add nothing to this test.
    tour->GetSeasonData(1)->SetStatus(eStatus::UNLOCKED);
    tour->GetEpisodeData(1, 0)->SetStatus(eStatus::UNLOCKED);
    ToTeam(0, 1);
    UiPlayer::Picture("tour_team");
    const CharacterDetails::Squad team = StoryTeam().GetCharacterListForTeam();
    EXPECT_EQ(team.size(), 5u);
    // Counts the members whose m_IsMale is false. One woman is enough for this way, so the rest of
    // the team should stay as strong as it can.
    EXPECT_EQ(std::ranges::count(team, false, &CharacterDetails::m_IsMale), 1);
    CommitTeam();
    EXPECT_EQ(Story().State(), eMapStep::SELECT_NODE);
}

TEST_F(StoryMap, TellsHowAFightMustEndUntilItHas)
{
    StartGame();
    PassNode();
    StoryModeProgressionData& story = *StoryModeProgressionData::Current();
    // Demands a certain last move on a node that had no condition. This must happen before the map
    // opens, which then shows the button for it.
    story.Episode()->GetDifficulty(0)->GetNode(0)->m_exitEligibility.winMoveType = {eMoveType::TAP};
    PanelMenuNodeSelect& map = ToMap();
    EXPECT_TRUE(UiPlayer::IsShown(map, "buttonWish"));
    story.HandleWin();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToStory();
    map.OnButton_Wish(); // the player may press this button even while the map shows the rewards
    CloseAll();
    EXPECT_FALSE(UiPlayer::IsShown(map, "buttonWish"));
    // The condition is met, and the button is hidden. A late call must simply return; there is
    // nothing to compare, so the test fails here only if the call does.
    map.OnButton_Wish();
}

/// The player has exactly the price of a node. The game must take it once, and not refuse the player afterwards.
TEST_F(StoryMap, TakesMoneyOnceForANode)
{
    StartGame();
    PassNode();
    ToMap();
    PassNode();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToMap();
    const auto episode = StoryModeProgressionData::Current()->Episode();
    EntryEligibilty& entry = episode->GetDifficulty(0)->Nodes.at(1).m_entryEligibility;
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    // The price is all the cash that the player has at this moment. If the game took it twice, or
    // asked for it again after the payment, the second time would find 0.
    entry = {.currencyList = {eCurrency::Cash}, .currencyAmountList = {static_cast<int>(wallet.Cash())}};
    const auto tap = [] {
        UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(1)->objButton->Object());
        Rest(1.5f);
        Listen();
    };
    // Goes as far as the question whether to spend the money, and leaves the answer to the caller.
    // The test needs this twice: once to walk away from the question, and once to agree.
    const auto wantToPay = [tap] {
        tap();
        UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupEntryCriteria>(), "buttonSpend");
        Rest(0.5f);
    };
    wantToPay();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME); // leads home, as the end of an event does
    Rest();
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive())
        << "the player has left the map, so nothing should ask about its node any more";
    ToMap();
    wantToPay();
    // The right button agrees to the payment. The map must then go on to the team by itself,
    // without another press on the node.
    PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>()->OnButton_Right();
    Rest(1.5f);
    Listen();
    EXPECT_EQ(wallet.Cash(), 0);
    ASSERT_EQ(Story().State(), eMapStep::SELECT_SQUAD);
    EXPECT_TRUE(UiPlayer::IsShown(*PanelMenuSquadSelect::Get(), "buttonFight"));
    // Goes back to the map after the payment and presses the node again. With an empty wallet, the
    // player gets in only if the game remembers what was paid.
    PanelMenuSquadSelect::Get()->OnButton_Back();
    Rest();
    tap();
    EXPECT_EQ(Story().State(), eMapStep::SELECT_SQUAD) << "the player has paid for this node already";
}

TEST_F(StoryMap, TellsWhichBoxesAreCollected)
{
    StartGame();
    StoryModeManager::Current().m_storyIndex = 0;
    ToTeam(0);
    CommitTeam();
    for (int node = 0; node < 4; ++node) StoryModeProgressionData::Current()->PassNode();
    // Drops the news of the four passed nodes, so that the map opens in its final state and the
    // press on the box isn't lost in an animation.
    StoryModeProgressionData::Current()->nodeProgress.reset();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToStory();
    Rest(2.0f);
    UiPlayer::Click(*PanelMenuNodeSelect::Get(), "boxObject");
    Rest();
    const auto told = PopupManager::GetInstance()->GetPopup<PanelPopupRewards>();
    ASSERT_TRUE(told);
    EXPECT_EQ(told->gridEpisodeRewards->Children().size(), 1u);
}

/// The player goes from the tour's card to a fork in the road, and chooses a way.
TEST_F(StoryMap, LetsThePlayerChooseAWay)
{
    using enum eStatus;
    StartGame();
    StoryModeManager::Current().m_storyIndex = 0;
    const auto tour = StoryModeProgressionData::Current();
    while (tour->m_currentEpisodeIndex == 0) tour->PassNode();
    // The loop has just ended the first episode. These two lines drop what the map would tell
    // about that, so that ToTeam meets the plain choice of episodes.
    tour->ResetProgressionPrev();
    tour->nodeProgress.reset();
    ToTeam(1);
    CommitTeam();
    ASSERT_EQ(Story().State(), eMapStep::SELECT_NODE);
    PassNode();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToStory();
    Rest(2.0f);
    UiPlayer::Picture("ways");
    const PanelMenuNodeSelect& map = *PanelMenuNodeSelect::Get();
    // A copy, since the numbers are used long after the map has been refreshed by the fights
    // below.
    const std::vector<int> ways = map.GetNodeObject(0)->Data()->m_childrenID;
    ASSERT_GE(ways.size(), 2u);
    for (const int way : ways) EXPECT_EQ(map.GetNodeObject(way)->Status(), UNLOCKED);

    for (int slot = 0; const CharacterDetails* member : StoryTeam().GetCharacterListForTeam()) {
        if (member && !member->m_IsMale) StoryTeam().SetCharacterForSlot(nullptr, slot);
        // Counts empty slots and men too, so that the number stays in step with the list and the
        // right member is taken out.
        ++slot;
    }
    // A woman waits on the second way. Without women in the team it must be refused with a reason,
    // while the first way stays open.
    UiPlayer::Click(map.GetNodeObject(ways[1])->objButton->Object());
    Rest();
    UiPlayer::Picture("way_of_women");
    const auto why = PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
    ASSERT_TRUE(why) << "the player should be told that a team of men can't fight the woman there";
    EXPECT_EQ(why->labelInfo->Text(), Texts::Get("k_POP_SQUAD_NO_FEMALE"));
    why->ClosePopup(true);
    Rest();
    UiPlayer::Click(map.GetNodeObject(ways[0])->objButton->Object());
    Rest(2.0f);
    EXPECT_EQ(map.GetNodeObject(ways[0])->Status(), ACTIVE);
    EXPECT_EQ(map.GetNodeObject(ways[1])->Status(), INVALID) << "the player can't take both ways";
    UiPlayer::Picture("way");

    // The node after the chosen fight holds a gift, and its own first child is the next fight.
    // Both numbers are read from the map's data, since the numbering follows the fork.
    const int gift = map.GetNodeObject(ways[0])->Data()->m_childrenID[0];
    FightFrom(*PanelMenuSquadSelect::Get(), true, UIManager::MenuState::STORY);
    CloseAll();
    UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(gift)->objButton->Object());
    CloseAll();
    UiPlayer::Click(*PanelMenuNodeSelect::Get(), "boxObjectInstant");
    Rest();
    UiPlayer::Picture("way_box");
    const auto contents = PopupManager::GetInstance()->GetPopup<PanelPopupRewards>();
    ASSERT_TRUE(contents) << "the player should be able to read at once what is in the box";
    contents->ClosePopup(true);
    Rest();
    Fight(PanelMenuNodeSelect::Get()->GetNodeObject(gift)->Data()->m_childrenID[0], true);
    Rest(2.0f);
    UiPlayer::Picture("way_done");
    const std::vector<eStatus> done = Statuses(*PanelMenuNodeSelect::Get());
    // The way that was taken and left behind is INACTIVE, while the one that was given up stays
    // INVALID. The map needs the two states to draw them differently.
    EXPECT_EQ(done.at(static_cast<size_t>(ways[0])), INACTIVE);
    EXPECT_EQ(done.at(static_cast<size_t>(ways[1])), INVALID) << "nobody was there";
}

/// With any input device, the highlighted controls must lead a new player to the first fight.
TEST_F(StoryMap, LeadsANewcomerByAnyDevice)
{
    StartGame();
    for (const auto device : {Newcomer::Device::Keys, Newcomer::Device::Mouse, Newcomer::Device::Gamepad}) {
        ToStory();
        Newcomer newcomer(device, 0.5f);
        // The page may not exist yet, which gives null. It must also be open and waiting for the
        // player, so that a page that is still moving in doesn't count as reached.
        const auto isThere = [] {
            const auto* prefight = PanelMenuSquadSelect::Get();
            return prefight && prefight->IsWaiting() && prefight->GetActive();
        };
        // Lets the newcomer act once per frame, for at most 3000 frames. A device that leads
        // nowhere thus ends in a failure that names the page where it got stuck.
        for (int frame = 0; frame < 3000 && !isThere(); ++frame) {
            newcomer.Play();
            UiPlayer::RunFrames();
        }
        EXPECT_TRUE(isThere()) << static_cast<int>(device) << " stands at " << EnumText(Story().State());
        // Takes this device's input away, so that a key or button still held down doesn't act for
        // the next one.
        Input::RemoveAll();
        UIManager::GetInstance()->OnInput_Back();
        Rest();
        // Sets the story back while the map is open, and then tells the map, so that the last Back
        // leads to the overview and not into an episode under way. The next device starts from the
        // beginning.
        StoryModeProgressionData::Current()->ResetProgression();
        PanelMenuNodeSelect::OnProgressResetEvent();
        UIManager::GetInstance()->OnInput_Back();
        Rest();
    }
}

/// Later seasons have more kinds of nodes, and choices between fights.
TEST_F(StoryMap, LetsThePlayerChooseAFight)
{
    StartGame();
    const auto story = StoryModeProgressionData::Current();
    while (story->m_currentSeasonIndex == 0) story->PassNode();
    story->ResetProgressionPrev();
    story->nodeProgress.reset();
    if (!story->CurrentRivalCharacterValid()) story->AssignRivalForNewSeason(0);
    // Sets out without the menus: enters the first node, puts the two best characters into the
    // team, and then closes it to changes, as a committed team is.
    ASSERT_TRUE(story->EnterNode(0));
    for (int slot = 0; const auto& owned : PlayerData::Current().GetTopCharacters(2))
        StoryTeam().SetCharacterForSlot(owned->m_character, slot++);
    StoryTeam().m_bTeamEditOptionEnabled = false;
    // Asks the story's data and not the map, which isn't open while the nodes before the choice
    // are passed.
    const auto isChoice = [&] {
        const EpisodeDifficulty& map = *story->Episode()->GetDifficulty(0);
        return map.Nodes[static_cast<size_t>(story->m_currentNodeIndex)].m_nodeType == eNodeType::CHOICE_NODE;
    };
    while (!isChoice()) PassNode();
    ToStory();
    Rest(2.0f);
    UiPlayer::Picture("choice_map");
    const int node = story->m_currentNodeIndex;
    std::vector<NodeFight>& fights = story->Episode()->GetDifficulty(0)->GetNode(node)->m_nodeFightList;
    // Gives the two fights different rules, whatever the episode had, so that the badge must
    // appear on the right side and not on the left.
    fights[0].m_matchType = eMatchType::STANDARD;
    fights[1].m_matchType = eMatchType::NoDQ;
    UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(node)->objButton->Object());
    Rest(2.0f);
    UiPlayer::Picture("choice");
    const auto choice = PopupManager::GetInstance()->GetPopup<PanelPopupNodeChoice>();
    ASSERT_TRUE(choice);
    EXPECT_FALSE(UiPlayer::IsShown(*choice, "badgeLeft"));
    EXPECT_TRUE(UiPlayer::IsShown(*choice, "badgeRight")) << "anything goes there";
    EXPECT_EQ(choice->gridLeft->Object().GetInChildren<PanelMenuSquadObject>()->Rating(),
              WholeRating(fights[0].Opponents().front().m_characterDetails->m_CharRatingSynergy));
    UiPlayer::Click(*choice, "buttonRight");
    Rest(1.0f);
    UiPlayer::Picture("choice_told");
    // The left fight has index 0 and the right one index 1, so this shows that the pressed side is
    // the one that will be fought.
    EXPECT_EQ(GameManager::m_instance->m_currentFightIndex, 1);
    EXPECT_TRUE(UiPlayer::IsShown(*PanelMenuSquadSelect::Get(), "buttonFight")) << "a man waits there, not the woman";
}

TEST_F(StoryMap, AsksForTheSeasonsRivalUntilThePlayerHasChosenOne)
{
    StartGame();
    StoryModeProgressionData& story = *StoryModeProgressionData::Current();
    while (story.m_currentSeasonIndex < 1) story.PassNode();
    story.ResetProgressionPrev();
    story.nodeProgress.reset();
    ToStory();
    // Opens the main story as the player would and tells whether the question about the rival
    // comes up. The test calls it twice, since Back without an answer must not count as a choice.
    const auto isAsked = [] {
        PanelMenuStory::OnStoryModeSelectEvent(StoryModeProgressionData::mainStory, -1);
        Rest();
        return PopupManager::GetInstance()->GetPopupActive<PanelPopupRivalChoice>();
    };
    EXPECT_TRUE(isAsked());
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    EXPECT_FALSE(story.CurrentRivalCharacterValid());
    EXPECT_TRUE(isAsked());
    // Sets the women of the player to the lowest rank and level, so that a choice by strength
    // alone would favour a man. The popup below must still pair the rival with somebody of the
    // same sex.
    for (const auto& [key, owned] : PlayerData::Current().m_ownedCharacters)
        if (!owned->m_character->m_IsMale) owned->m_character->InitCharacterDetailsForRankAndLevel(1, 0);
    const auto choice = PopupManager::GetInstance()->GetPopup<PanelPopupRivalChoice>();
    UiPlayer::Click(*choice->gridRivals->Object().GetAllInChildren<PanelPopupRivalChoiceObject>().back(),
                    "buttonSelect");
    Rest(2.0f);
    UiPlayer::Picture("rival_chosen");
    // The last row must belong to the last entry of the story's choices. If the rows were in
    // another order, the player would get a rival other than the one pressed.
    EXPECT_EQ(story.m_currentRival.ID, story.m_currentRivalData.Choices.back().rival.ID);
    const auto rival = PopupManager::GetInstance()->GetPopup<PanelPopupRivalInfo>();
    ASSERT_TRUE(rival);
    EXPECT_EQ(rival->objPlayer->ShownCharacter()->m_IsMale, rival->objCharacter->ShownCharacter()->m_IsMale)
        << "the player's best wrestler is a woman, who doesn't fight men";
    UiPlayer::Click(*rival, "buttonCenter");
    Rest();
    EXPECT_EQ(Story().State(), eMapStep::SELECT_EPISODE);
}

/// A save may name a rival whom this version doesn't have. The rival must be left out.
TEST_F(StoryMap, HasNoRivalsWhomTheRosterDoesNotKnow)
{
    StartGame();
    const SquadInfo titan{.ID = eCharacterNames::Titan, .Rarity = eRarity::STAR_3};
    const SquadInfo stranger{.ID = static_cast<eCharacterNames>(9999), .Rarity = eRarity::STAR_3};
    // In the first case Titan stands between two strangers. The answer must be "1", his place in
    // the list that was given, and not "0", his place among those who remain. In the second case
    // nobody remains, and the answer is "-1".
    for (const auto& [rivals, picked] :
         {std::pair(std::vector{stranger, titan, stranger}, "1"), {std::vector{stranger, stranger}, "-1"}}) {
        std::string told;
        const auto hear = [&told](const std::string& place, PopupButtonClick, PopUpBase* popup) {
            told = place;
            popup->ClosePopup(true);
        };
        // Nobody presses anything here. With at most one known rival there is nothing to choose,
        // so the popup must answer by itself during the rest, while the text that hear writes to
        // still exists.
        Popups::Ask<PanelPopupRivalChoice>("", hear, rivals);
        Rest();
        EXPECT_EQ(told, picked);
    }
}

TEST_F(StoryMap, HighlightsTheHardestDifficultyForWhichTheTeamIsStrongEnough)
{
    constexpr int inReach = 2, farTooMuch = 1'000'000;
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 60;
    ToStory();
    PanelMenuStory::OnStoryModeSelectEvent(0, 0);
    Rest();
    PanelMenuEpisodeSelect::OnSelectEpisodeEvent(0);
    Rest();
    EpisodeData& episode = *GameManager::m_instance->m_currentEpisode;
    const int count = episode.GetValidDifficultyCount();
    ASSERT_GT(count, inReach);
    // Makes the first two difficulties easy enough for anybody and the others far too hard. With
    // inReach at 2, the highlighted card must be the one with index 1.
    for (int i = 0; i < count; ++i) episode.GetDifficulty(i)->m_targetRating = i < inReach ? 1 : farTooMuch;
    // The cards were filled before the ratings changed, so they must be filled again to follow
    // them.
    PanelMenuEpisodeSelect::Refresh();
    for (int i = 0; i < count; ++i)
        EXPECT_EQ(PanelMenuEpisodeSelect::Get()->GetEpisodeObject(i)->buttonSelect->isMain, i == inReach - 1) << i;
}

/// Pictures of the map must show where the player stands. SIZE=960x720 IN=Arabic PICTURES=/tmp saves them for another
/// window and language.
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
    PanelMenuEpisodeSelect::OnSelectDifficultyEvent(0);
    Rest();
    CommitTeam();
    // Passes the first node without a fight. The visit to the home menu then makes the map open
    // anew, with the second node unlocked.
    PassNode();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToStory();
    Rest(2.0f);
    UiPlayer::Picture("map");
    const PanelMenuNodeSelect& map = *PanelMenuNodeSelect::Get();
    EXPECT_EQ(map.GetNodeObject(1)->Status(), eStatus::UNLOCKED);
    // This node holds something to find and no fight. One press takes it and unlocks the next
    // node, and no popup may interrupt the walk.
    UiPlayer::Click(map.GetNodeObject(1)->objButton->Object());
    Rest(2.0f);
    UiPlayer::Picture("map_found");
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "what lies on the way is told by a banner";
    EXPECT_EQ(map.GetNodeObject(2)->Status(), eStatus::UNLOCKED);
}

TEST_F(StoryMap, ShowsWhatWaitsAtTheEndOfTheRoad)
{
    StartGame();
    const PanelMenuNodeSelect& map = ToMap();
    UiPlayer::Picture("map_first");
    const auto& prizes = StoryModeProgressionData::Current()->GetEpisode(0, 0)->GetDifficulty(0)->m_difficultyReward;
    ASSERT_GT(prizes.Count(), 0);
    EXPECT_TRUE(map.itemPrize->Object().IsActive());
    // The player stands in the first of two episodes, so the sign at the end of the road must name
    // the second one.
    EXPECT_EQ(map.labelNextStop->Text(), Texts::Format("k_EPISODE_NUM", 2, 2));
    UiPlayer::Click(*map.buttonNextStop);
    Rest();
    UiPlayer::Picture("map_next_stop");
    // The next stop can't be entered yet, so a press on it gives a short explanation and leaves
    // the map open.
    EXPECT_TRUE(PanelTooltip::IsActive()) << "tells how it opens";
    UiPlayer::Click(map.itemPrize->Object());
    Rest();
    UiPlayer::Picture("map_prize");
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupItemInfo>());
}

TEST_F(StoryMap, NamesTheNextSeasonAfterTheLastEpisode)
{
    StartGame();
    const PanelMenuNodeSelect& map = ToMap();
    StoryModeProgressionData& story = *StoryModeProgressionData::Current();
    while (story.m_currentSeasonIndex < 1) {
        // Drops the old news before each step and not after it. When the loop ends, nodeProgress
        // still holds the step that ended the season, so the map opens once more on the last
        // episode.
        story.ResetProgressionPrev();
        story.nodeProgress.reset();
        story.PassNode();
    }
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToStory();
    UiPlayer::Picture("map_season_end");
    ASSERT_TRUE(map.Object().IsActive());
    // The index counts from 0 and the shown name from 1, so the season with index 1 is called
    // "Season 2".
    EXPECT_EQ(map.labelNextStop->Text(), "Season 2");
}

TEST_F(StoryMap, BeginsAnewOnceItIsGivenUp)
{
    StartGame();
    const PanelMenuNodeSelect& map = ToMap();
    // Asks for the story while its map is open already. The episode under way must not be left
    // like this, so the game explains it instead of changing the page.
    PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::STORY);
    Rest(0.5f);
    UiPlayer::Picture("map_again");
    const auto told = PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
    ASSERT_TRUE(told) << "the player should be told why other stories can't be seen";
    told->ClosePopup(true);
    Rest(0.5f);
    UiPlayer::Click(map, "buttonQuit");
    Rest(0.5f);
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Picture("map_quit");
    // The negative button is the one that gives the episode up. It ends the progress on this map,
    // after which the story must open at its overview.
    UiPlayer::Click(*question->objButtonNegative);
    Rest();
    EXPECT_EQ(Story().State(), eMapStep::OVERVIEW) << "the episode has one difficulty, so there is nothing to choose";
}
