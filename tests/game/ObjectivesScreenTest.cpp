// Seasons, quests, achievements and collections, in the menu of a game that has started.
#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "items/kinds/eBoostID.h"
#include "items/tables/Gacha.h"
#include "modes/events/EventManager.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/quests/TaskRules.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/Happening.h"
#include "roster/Warehouse.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/drills/PanelMenuObjectivesTraining.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/events/PanelMenuEvents.h"
#include "screens/events/PanelMenuEventsObject.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/frame/PanelPopupRewardReasons.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelMenuHomeDailyQuest.h"
#include "screens/home/PanelMenuHomeNearest.h"
#include "screens/home/PanelMenuHomeObjectives.h"
#include "screens/home/ReadyReward.h"
#include "screens/quests/NearestPrize.h"
#include "screens/quests/PanelMenuCollection.h"
#include "screens/quests/PanelMenuCollectionTask.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "screens/quests/PanelMenuTriumphObject.h"
#include "screens/quests/PanelPopupDailyQuest.h"
#include "screens/team/ChallengeCheck.h"
#include "support/Frames.h"
#include "support/KeyPlayer.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelMenuRewardObject.h"
#include "ui/shared/PanelPopupInfoList.h"
#include "ui/shared/PanelPopupItemInfo.h"

#include <gmock/gmock.h>

#include <functional>
#include <map>
#include <set>

using enum eQuestTaskTypes;

// Plays a started game's menu as a player would and compares what its labels, tiles and popups say
// with what the quest, collection and inbox managers hold. Tests report deeds through Do or change
// the managers' data directly, run frames so that the screens can follow, then click and read.
// Every test calls StartGame first, and those about the season add experience, since a new player
// has no season quest yet. The managers are shared through Current(), so a change made there is
// what the open screen shows next. Waits between steps matter: panels and popups need frames
// before they can be found or clicked.
class ObjectivesScreen : public GameTest
{
protected:
    // Reports a deed as done without playing it. A test fills in just the fields that its task
    // looks at, such as the kind of deed, the amount or the event.
    static void Do(const Happening& happening) { Happening::OnDone(happening); }
    // Goes to a screen through the player's bar, so the game must have started and the bar must
    // exist. The first wait lets earlier changes settle, the second lets the new screen open. The
    // result is whatever is found in the scenes afterwards, so tests assert it before they rely on
    // it.
    template <class Screen> static Screen* Open(const std::string& button)
    {
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Click(*Scenes::FindComponent<PanelMenuPlayer>(), button);
        UiPlayer::RunSeconds(1.0f);
        return Scenes::FindComponent<Screen>();
    }
    // Switches by the navigation's event and not by a click, so it needs the tab's index but no
    // visible button. The picture is taken half a second later, when the tab has had time to fill.
    static void ShowTab(int tab, const std::string& picture)
    {
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture(picture);
    }
    // Expects the popup with the reward and closes it. The assertion inside needs a function that
    // returns void, and when it fails, it leaves just this helper: the calling test goes on.
    static void SeeReward()
    {
        UiPlayer::RunSeconds(1.0f);
        const auto reward = PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>();
        ASSERT_TRUE(reward);
        reward->ClosePopup(true);
        UiPlayer::RunSeconds(0.5f);
    }
    /// Moves the season's beginning so that this many days are open, whatever the date is.
    static void OpenDays(int count)
    {
        // The last of the open days begins right now. With a count of 3, the first day opened 48
        // hours ago, the second 24 hours ago, the third opens at this second and the fourth opens
        // tomorrow. The season quest must exist already, because its result is used without a
        // check.
        constexpr int64_t wholeDay = 24 * 3600;
        int64_t opens = GameManager::TimeInSeconds() - (count - 1) * wholeDay;
        // The exchange hands the current time to this day and moves `opens` on by a day for the
        // next one, so the tasks must stand in the order of their days.
        for (TaskBase& day : QuestSystemManager::Current().GetValidSeasonQuest()->quest->m_QuestTasks)
            day.m_UnlockTimeStamp = std::exchange(opens, opens + wholeDay);
    }
    /// The rows' texts, from the top of the list on.
    static std::vector<std::string> Rows(const Component& screen)
    {
        // The map sorts by height, greatest first, which gives the order from top to bottom
        // whatever the order of the children is. Rows that are switched off are left out. The
        // height is the key, so of two active rows at the same height just the later one would
        // remain.
        std::map<float, std::string, std::greater<>> rows;
        for (const PanelMenuTaskObject* row : screen.Object().GetAllInChildren<PanelMenuTaskObject>())
            if (row->Object().IsActive()) rows[row->Object().Position().y] = row->labelDesc->Text();
        std::vector<std::string> texts;
        for (const auto& [place, text] : rows) texts.push_back(text);
        return texts;
    }
};

// A claim that doesn't fit into the purse first asks the player. After the answer, the reward has
// to appear at once and not wait until the other tasks are dealt with.
TEST_F(ObjectivesScreen, ShowsAtOnceWhatATaskGivesThoughThePurseIsFull)
{
    StartGame();
    Do({.type = FIGHT_WIN_FIGHT_TYPE});
    // Fills the purse before the claim. Without this, the claim would have no reason to ask, and
    // the question expected below wouldn't come.
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1'000'000'000, "");
    const auto tasks = Popups::Open<PanelPopupDailyQuest>(eQuestType::DAILY_QUEST);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*tasks, "buttonClaim");
    UiPlayer::RunSeconds(0.5f);
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    // The right button agrees to the claim in spite of the full purse.
    UiPlayer::Click(*question, "buttonRight");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupItemReward>()) << "before the other tasks";
}

TEST_F(ObjectivesScreen, CollectsAllWithOnePress)
{
    StartGame();
    const Quest& tasks = *DailyQuestManager::Current().GetQuest(eQuestType::BEGINNER_QUEST);
    // Reports a deed of each task's own kind. Five may not be enough for every one of them, so the
    // number that can be claimed is read afterwards instead of being assumed.
    for (const TaskBase& task : tasks.m_QuestTasks) Do({.type = task.m_TaskDefn.m_eTaskType, .amount = 5});
    const int count = tasks.GetClaimCount(false);
    // With a single finished task, the test couldn't tell the button for all from the button of
    // one row.
    ASSERT_GT(count, 1);
    const auto popup = Popups::Open<PanelPopupDailyQuest>(eQuestType::BEGINNER_QUEST);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("tasks_several");
    UiPlayer::Click(*popup, "buttonClaimAll");
    SeeReward();
    // The quest is held by reference, so this counts again after the claim. The button has to
    // vanish together with the last reward.
    EXPECT_EQ(tasks.GetClaimCount(false), 0);
    EXPECT_FALSE(popup->buttonClaimAll->Object().IsActive());
}

// Does by keys what the test before does by mouse, and starts from the tab that does not hold the
// finished tasks.
TEST_F(ObjectivesScreen, CollectsAllByEnterOnWhicheverTab)
{
    StartGame();
    const Quest& tasks = *DailyQuestManager::Current().GetQuest(eQuestType::BEGINNER_QUEST);
    for (const TaskBase& task : tasks.m_QuestTasks) Do({.type = task.m_TaskDefn.m_eTaskType, .amount = 5});
    const auto popup = Popups::Open<PanelPopupDailyQuest>(eQuestType::BEGINNER_QUEST);
    UiPlayer::RunSeconds(0.5f);
    KeyPlayer keys;
    // The click puts the keyboard's place on the daily tab, so that one press of the right arrow
    // leads to the tab beside it.
    keys.Click(popup->tabDaily->Object());
    const auto framed = [] { return MenuKeyboard::GetInstance()->Framed(); };
    keys.Press(Key::RightArrow);
    EXPECT_EQ(framed(), &popup->tabBeginner->Object()) << "arrows go on from tab to tab";
    // Enter is pressed twice, first while the tab has the frame. The test never moves the frame to
    // the button that collects, so the popup itself has to lead the second press there.
    keys.Press(Key::Enter);
    keys.Press(Key::Enter);
    SeeReward();
    EXPECT_EQ(tasks.GetClaimCount(false), 0);
    Input::RemoveAll();
}

TEST_F(ObjectivesScreen, ABannerTellsHowFarTasksAreAndWhatTheyBring)
{
    StartGame();
    const Ref<PanelBase> banner = UIManager::GetInstance()->_pnlNotification;
    ASSERT_TRUE(banner);
    // Makes a condition for RunFramesUntil. The inner function holds its own copies of the
    // banner's reference and of the text, so it doesn't depend on the arguments of this call. The
    // label is read anew at each check.
    const auto says = [&](const std::string& text) {
        return [banner, text] { return Text::Contains(UiPlayer::TextOf(*banner, "labelMessage"), text); };
    };
    Do({.type = PERFORM_SPECIALS, .amount = 3}); // counts for one of today's tasks
    EXPECT_TRUE(RunFramesUntil(says("specials: 3/5")));
    // The first banner has to be gone before the next deed, so that the texts of the two can't be
    // mixed up.
    EXPECT_TRUE(RunFramesUntil([&] { return !banner->GetActive(); }));
    // The experience raises the player's level, which opens further quests. It has to come before
    // the next deed, which counts for one of them.
    PlayerData::Current().m_XpLevels.AddXp(3000);
    Do({.type = CHAR_RANK_UP}); // counts for a quest that pays points
    EXPECT_TRUE(RunFramesUntil(says("+50")));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("points_told");
    UiPlayer::Click(*banner, "buttonOpen");
    UiPlayer::RunSeconds(1.0f);
    const auto rows = Scenes::FindComponent<PanelMenuObjectives>()->Object().GetAllInChildren<PanelMenuTaskObject>();
    // The row is found by its text, because its place in the list depends on which quests are
    // open. If the quest gets another name, this test must get it too.
    const auto points = std::ranges::find_if(
        rows, [](const auto* row) { return row->labelDesc->Text() == "Managers' cup: your points"; });
    ASSERT_NE(points, rows.end());
    EXPECT_EQ((*points)->labelProgress->Text(), "50/150")
        << "the player has the first prize, so the row should show the way to the next one";
    // The bar and the label must agree: 50 of 150 points fill a third of it.
    EXPECT_FLOAT_EQ((*points)->barProgress->Value(), 50.0f / 150.0f);
}

// Tasks of today have no tab among the objectives, so their banner must open the popup instead of
// that screen.
TEST_F(ObjectivesScreen, TheBannerOfATaskOfTodayOpensTodaysTasks)
{
    StartGame();
    const Ref<PanelBase> banner = UIManager::GetInstance()->_pnlNotification;
    Do({.type = PERFORM_SPECIALS, .amount = 3});
    // Waits for the title and not just for an active banner, so that the click below meets the
    // banner of today's task and not another one.
    ASSERT_TRUE(RunFramesUntil([&] { return UiPlayer::TextOf(*banner, "labelTitle") == "Today"; }));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*banner, "buttonOpen");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupDailyQuest>()) << "no tab has them";
}

/// A boost raises the rewards that are paid today, but it will have ended when the rewards of later days are paid. So
/// the screen must show those without the boost's share.
TEST_F(ObjectivesScreen, RaisesOnlyRewardsThatCanBeHadWhileTheDrinkLasts)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(3000);
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::CASH_MULTIPLIER_1)};
    PlayerData::Current().m_inventory->Add(drink);
    ASSERT_TRUE(PlayerData::Current().m_inventory->UseBoost(drink));
    UiPlayer::RunSeconds(1.0f);
    // The first two days get the time 0, which is long past, and so are open. The others open
    // 86,400 seconds from now, a full day ahead. This has to be done before the screen is opened,
    // so that its rows show both kinds.
    std::vector<TaskBase>& days = QuestSystemManager::Current().GetValidSeasonQuest()->quest->m_QuestTasks;
    for (size_t day = 0; day < days.size(); ++day)
        days[day].m_UnlockTimeStamp = day < 2 ? 0 : GameManager::TimeInSeconds() + 86'400;
    const auto* screen = Open<PanelMenuObjectives>("buttonQuests");
    UiPlayer::Picture("season_drink");
    const PanelMenuItemObject* locked = nullptr;
    int raised = 0;
    for (const auto* row : screen->Object().GetAllInChildren<PanelMenuTaskObject>()) {
        // Looks at the first reward of a row. Rows without an item and rows that give something
        // other than cash are passed over, since the boost used here concerns cash.
        const PanelMenuItemObject& prize = *row->objReward0->objItem;
        if (!prize.Info() || prize.Info()->Item != eItemCategory::CURRENCY ||
            prize.Info()->Subtype1 != static_cast<int>(eCurrency::Cash))
            continue;
        const bool isRaised = Text::Contains(prize.labelInfo->Text(), "+");
        // Exactly one of the two must hold: an open day shows the boost's share after a plus sign,
        // and a locked day shows none. A row that is both raised and locked fails, and so does one
        // that is neither.
        EXPECT_NE(isRaised, row->objLocked->IsSetActive()) << row->labelDesc->Text();
        raised += isRaised;
        if (!isRaised && !locked) locked = &prize;
    }
    // Without this check, the test would pass even if the loop had passed over every row.
    EXPECT_GT(raised, 0);
    ASSERT_TRUE(locked);
    // The text is kept before the click, since the card that opens must repeat the tile's amount
    // and not work it out with the boost.
    const std::string onTile = locked->labelInfo->Text();
    UiPlayer::Click(locked->Object());
    UiPlayer::RunSeconds(0.5f);
    const auto card = PopupManager::GetInstance()->GetPopup<PanelPopupItemInfo>();
    ASSERT_TRUE(card);
    EXPECT_EQ(card->objItem->labelInfo->Text(), onTile);
}

TEST_F(ObjectivesScreen, SaysHowFarAChallengeIsBeforeItBegins)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(10'000);
    UiPlayer::RunSeconds(0.5f);
    const auto challenges = QuestSystemManager::Current().GetAllValidQuests(eQuestType::CHALLENGES_SINGLE_OBJ_QUEST);
    // Takes a challenge that is tied to an event by its tag, because the check of the team further
    // down asks by that tag.
    const auto found =
        std::ranges::find_if(challenges, [](const auto* each) { return !each->event->eventTag.empty(); });
    ASSERT_NE(found, challenges.end());
    const TaskBase& task = (*found)->quest->m_QuestTasks.front();
    const TaskRules& rules = TaskRules::Of(task.m_TaskDefn.m_eTaskType);
    // The rule gives the place of the difficulty among the parameters counted from 1, and the
    // array counts from 0: place 1 is read from index 0. The challenge that is found must
    // therefore have a difficulty among its parameters.
    const auto difficulty =
        static_cast<eDifficulty>(task.m_TaskDefn.m_EnumParams[static_cast<size_t>(rules.difficulty - 1)]);
    // Finds the first character in the collection who fits the challenge and makes one of that
    // name and rarity. This pointer owns the character, so it must live as long as the raw
    // pointers that are passed on below.
    std::shared_ptr<CharacterDetails> who;
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    for (const auto& [key, each] : roster.CharacterDictionary())
        if (!who && rules.FitsCharacter(task.m_TaskDefn, *each))
            who = roster.MakeCharacter(each->m_eNames, each->m_characterRarity);
    ASSERT_TRUE(who);
    const std::string& place = (*found)->event->eventTag;
    // The deed has to match in character, mode, event and difficulty to count for the challenge.
    // All of them are taken from the challenge itself, so the test needn't change when its data
    // do.
    Do({.type = task.m_TaskDefn.m_eTaskType,
        .who = who.get(),
        .mode = eGameMode::PVE_EVENT,
        .event = EventManager::Current().GetEventWRTEventTag(place).get(),
        .difficulty = difficulty});
    ASSERT_TRUE(ChallengeCheck::ShowWhetherTeamSuits(place, difficulty, {who.get()}, {}));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("challenge");
    // One deed has been done out of three, so the popup's text must end with a line of its own
    // that says 1/3.
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>()->labelInfo->Text().ends_with("\n1/3"));
}

TEST_F(ObjectivesScreen, TellsAtHomeOfAllThatWaits)
{
    StartGame();
    const DailyQuestManager& sets = DailyQuestManager::Current();
    // Fifty of each kind is meant to finish today's tasks. The same deeds may finish tasks of
    // other sets too, which the checks below depend on.
    for (const TaskBase& task : sets.GetQuest(eQuestType::DAILY_QUEST)->m_QuestTasks)
        Do({.type = task.m_TaskDefn.m_eTaskType, .amount = 50});
    const int today = sets.GetQuest(eQuestType::DAILY_QUEST)->GetClaimCount(false);
    // Today's tasks must outnumber the rest, so that the tile takes its title from them. With 3 of
    // today and 1 other, the title names today's tasks, yet the number shown has to be 4.
    ASSERT_GT(today, sets.GetClaimCount() - today);
    ASSERT_GT(sets.GetClaimCount(), today) << "first steps, too";
    auto* tile = Scenes::FindComponent<PanelMenuHome>()->Object().GetInChildren<PanelMenuHomeDailyQuest>(true);
    // The tile is refreshed by hand, so the test doesn't depend on when the home screen would do
    // so itself.
    tile->Refresh();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("home_tasks");
    EXPECT_EQ(tile->labelTitle->Text(), Texts::Get("k_DAILY_QUEST"));
    EXPECT_EQ(tile->labelInfo->Text(), Texts::Format("k_HOME_WIDGET_READY", sets.GetClaimCount()));
}

/// The player collects all rewards with one press, and then opens the loot cases from the same place.
TEST_F(ObjectivesScreen, LeadsAtHomeFromRewardsToLootCases)
{
    StartGame();
    UiPlayer::RunSeconds(1.5f);
    const auto& home = *Scenes::FindComponent<PanelMenuHome>();
    ASSERT_EQ(UiPlayer::TextOf(home, "labelCollect"), Texts::Get("k_HOME_COLLECT"));
    // The same button is pressed twice in this test. Its label tells what it does at the moment,
    // which is why the label is checked before each press.
    UiPlayer::Click(home, "buttonCollect");
    UiPlayer::RunSeconds(1.0f);
    // The popup with the rewards lies over the home screen and has to go before the button can be
    // used again. The longer wait after it gives the label time to change.
    PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(2.0f);
    EXPECT_EQ(UiPlayer::TextOf(home, "labelCollect"), Texts::Get("k_HOME_WIDGET_OPEN"));
    UiPlayer::Click(home, "buttonCollect");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::LOOT);
}

TEST_F(ObjectivesScreen, ClosesTheDrawerAtHomeBeforeItAsksWhetherToQuit)
{
    StartGame();
    const SceneObject& drawer = *OpenExtrasAtHome().objExtras;
    // The first step back must close the drawer and ask nothing. The second finds the drawer
    // closed already, and so must bring up the question.
    for (const bool asksToQuit : {false, true}) {
        UIManager::GetInstance()->OnInput_Back();
        UiPlayer::RunSeconds(0.3f);
        EXPECT_FALSE(drawer.IsActive());
        EXPECT_EQ(PopupManager::GetInstance()->GetPopupActive(), asksToQuit);
    }
}

TEST_F(ObjectivesScreen, LeadsFromHomeToTheTaskNearestToItsPrize)
{
    StartGame();
    UiPlayer::RunSeconds(1.0f);
    const Quest& firstSteps = *DailyQuestManager::Current().GetQuest(eQuestType::BEGINNER_QUEST);
    // The task with the highest goal comes nearest to its end when one deed is missing: 9 of 10 is
    // nearer than 2 of 3. Of several with the same goal, the first is taken.
    const auto nearest = std::ranges::max_element(firstSteps.m_QuestTasks, {}, &TaskBase::TaskMax);
    Do({.type = nearest->m_TaskDefn.m_eTaskType, .amount = nearest->TaskMax() - 1.0});
    while (ReadyReward::FindAll().size() > 0) ReadyReward::FindAll().front().pay();
    // Rewards that are ready and loot cases that can be opened would be offered before a task that
    // is merely near. So both are used up, after the deed, which may have finished other tasks of
    // its kind.
    LootCases& loot = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    for (const GachaType type : loot.GetOwnedGacha(99, eGachaTabType::ALL)) loot.RemoveGacha(type);
    auto* strip = Scenes::FindComponent<PanelMenuHomeNearest>();
    strip->Refresh();
    UiPlayer::Picture("home_nearest");
    EXPECT_EQ(strip->labelTask->Text(), nearest->TaskDescription());
    strip->OnButton_Select();
    UiPlayer::RunSeconds(0.3f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupDailyQuest>());
}

TEST_F(ObjectivesScreen, HandsOverAtHomeWhatIsReadyInAllLists)
{
    StartGame();
    UiPlayer::RunSeconds(1.0f);
    PlayerData::Current().m_XpLevels.AddXp(3000);
    const std::vector<RewardItem> prize{{eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), -1, 20}};
    // Puts 20 gold into the inbox, with a function that gives the words. "Second place" is looked
    // for again among the reasons below.
    ASSERT_TRUE(RewardAnalyser::AddRewardToInbox(prize, [] { return Inbox::Words{"Second place", ""}; }, "Cup7"));
    QuestSystemManager& quests = QuestSystemManager::Current();
    // Writes the completion straight into the tasks. No deed is reported, so no other task moves
    // on, and the test knows which lists have something ready: the season, both sets of tasks and
    // the inbox.
    quests.GetValidSeasonQuest()->quest->m_QuestTasks.front().m_iTaskCompletionCount = 1;
    for (const eQuestType type : {eQuestType::BEGINNER_QUEST, eQuestType::DAILY_QUEST})
        DailyQuestManager::Current().GetQuest(type)->m_QuestTasks.front().m_iTaskCompletionCount = 1;
    const int64_t gold = PlayerData::Current().m_wallet.Gold();
    auto* strip = Scenes::FindComponent<PanelMenuHomeNearest>();
    strip->Refresh();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("home_ready");
    // The number on the badge is compared with the list of ready rewards and not with a fixed
    // number, as the game may have others ready from its start.
    EXPECT_EQ(strip->objBadge->labelCount->Text(), std::to_string(ReadyReward::FindAll().size()));
    strip->OnButton_Select();
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("home_collected");
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupRewardReasons>();
    ASSERT_TRUE(popup);
    // Each row becomes one text of the form "kind: what", so that a reason can be looked for
    // whatever its place in the list is.
    std::vector<std::string> reasons;
    for (const auto* row : popup->Object().GetAllInChildren<PanelPopupRewardReasonsObject>())
        reasons.push_back(row->labelKind->Text() + ": " + row->labelWhat->Text());
    EXPECT_THAT(reasons, testing::Contains("From your inbox: Second place"));
    EXPECT_THAT(reasons, testing::Contains(testing::StartsWith("Kravix season: ")));
    EXPECT_EQ(quests.GetSeasonQuestClaimCount() + DailyQuestManager::Current().GetClaimCount(), 0);
    EXPECT_EQ(PlayerInbox::Current().GetClaimableCount(), 0);
    // At least the inbox's 20 must have arrived. It may be more, since the other rewards can
    // contain gold too.
    EXPECT_GE(PlayerData::Current().m_wallet.Gold(), gold + 20);
    EXPECT_TRUE(ReadyReward::FindAll().empty());
}

TEST_F(ObjectivesScreen, PromisesAtHomeWhatIsReadyThoughItIsntTheFirst)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(3000);
    const QuestSystemManager::EventQuest& season = *QuestSystemManager::Current().GetValidSeasonQuest();
    auto& days = season.quest->m_QuestTasks;
    const auto prizeOf = [](const TaskBase& day) { return day.m_TaskDefn.m_BasicRwds.front().m_quantity; };
    // Looks for a day that pays more than the first one. Just that day is finished, so if the
    // first pays 100 and this one 200, a tile that simply took the first day would show the wrong
    // number.
    const auto richer = std::ranges::find_if(days, [&](const auto& day) { return prizeOf(day) > prizeOf(days[0]); });
    ASSERT_NE(richer, days.end());
    richer->m_iTaskCompletionCount = 1;
    const SceneObject& tiles = Scenes::FindComponent<PanelMenuHome>()->gridWidgets->Object();
    auto* tile = tiles.GetAllInChildren<PanelMenuHomeObjectives>(true).front();
    tile->Refresh();
    EXPECT_EQ(tile->objItem->labelInfo->Text(), std::to_string(prizeOf(*richer)));
}

/// In a season from a server, some days may pay only players with a season pass. The home screen must not promise
/// anything for these.
TEST_F(ObjectivesScreen, PromisesNothingAtHomeForADayThatPaysOnlyWithAPass)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(3000);
    TaskBase& day = QuestSystemManager::Current().GetValidSeasonQuest()->quest->m_QuestTasks.front();
    // Reads the bonus first, then takes away the basic rewards, so that the day is finished but
    // has nothing for a player without a pass.
    const int bonus = day.m_TaskDefn.m_BonusRwds.front().m_quantity;
    day.m_TaskDefn.m_BasicRwds.clear();
    day.m_iTaskCompletionCount = 1;
    const SceneObject& tiles = Scenes::FindComponent<PanelMenuHome>()->gridWidgets->Object();
    auto* tile = tiles.GetAllInChildren<PanelMenuHomeObjectives>(true).front();
    tile->Refresh();
    EXPECT_EQ(QuestSystemManager::Current().GetSeasonQuestClaimCount(), 0);
    EXPECT_TRUE(tile->countdown->Object().IsSetActive()) << "another day's prize, which has to wait";
    // The pass runs for another hour, which makes it valid now. The same finished day then has
    // something to give, and the tile must change from the countdown to the bonus.
    PlayerData::Current().m_inventory->m_OwnedSeasonPass.m_SubscriptionEndTime = GameManager::TimeInSeconds() + 3600;
    tile->Refresh();
    EXPECT_EQ(tile->objItem->labelInfo->Text(), std::to_string(bonus));
}

TEST_F(ObjectivesScreen, TellsAtHomeWhatALatePassBringsForDaysThatWerePaid)
{
    StartGame();
    const SceneObject& tiles = Scenes::FindComponent<PanelMenuHome>()->gridWidgets->Object();
    auto* tile = tiles.GetAllInChildren<PanelMenuHomeObjectives>(true).front();
    PlayerData::Current().m_XpLevels.AddXp(3000);
    QuestSystemManager& quests = QuestSystemManager::Current();
    const QuestSystemManager::EventQuest& season = *quests.GetValidSeasonQuest();
    const size_t days = season.quest->m_QuestTasks.size();
    for (TaskBase& day : season.quest->m_QuestTasks) day.m_iTaskCompletionCount = 1;
    // Claims by index while the player has no pass, so the basic rewards are paid and the bonuses
    // stay open. That is what the later pass has to bring back.
    for (size_t day = 0; day < days; ++day) quests.Claim(season, day);
    tile->Refresh();
    EXPECT_FALSE(tile->Object().IsSetActive());
    // A value of 1 means that the prize is ready. Below that, the nearest prize is a task still
    // under way, since the season has nothing left for this player.
    EXPECT_LT(NearestPrize::Find()->task.value, 1.0f);
    PlayerData::Current().m_inventory->m_OwnedSeasonPass.m_SubscriptionEndTime = GameManager::TimeInSeconds() + 3600;
    EXPECT_EQ(NearestPrize::Find()->task.value, 1.0f);
    tile->Refresh();
    EXPECT_TRUE(tile->Object().IsSetActive());
    // With the pass, each of the days counts as ready a second time, so the number is that of all
    // days of the season and not just of the last one.
    EXPECT_EQ(tile->labelInfo->Text(), Texts::Format("k_HOME_WIDGET_READY", days));
}

TEST_F(ObjectivesScreen, CountsDeedsFromBeforeTheSeasonAndTheWeeksAimAreShown)
{
    StartGame();
    const QuestSystemManager& quests = QuestSystemManager::Current();
    // The win comes while the player's level is still too low for a season. The next lines make
    // sure that it neither opens one nor raises a badge.
    Do({.type = FIGHT_WIN_FIGHT_TYPE});
    EXPECT_FALSE(quests.GetValidSeasonQuest());
    EXPECT_EQ(quests.GetSeasonQuestBadgeCount() + quests.GetBadgeCount(), 0);
    PlayerData::Current().m_XpLevels.AddXp(3000);
    // The season appears with the new level and must take in what was done earlier today, so one
    // day can be claimed without another deed.
    EXPECT_EQ(quests.GetSeasonQuestClaimCount(), 1) << "the player's win of today should count";
    const auto aims = quests.GetAllValidQuests(eQuestType::SINGLE_OBJ_QUEST);
    const auto weekly =
        std::ranges::find(aims, "This week's aim", [](const auto* aim) { return aim->event->league->name; });
    ASSERT_NE(weekly, aims.end());
    EXPECT_EQ((*weekly)->quest->m_QuestTasks.front().TaskCount(), 1) << "and this week";
}

TEST_F(ObjectivesScreen, PaysForADayOfTheSeason)
{
    StartGame();
    auto* screen = Open<PanelMenuObjectives>("buttonQuests");
    ASSERT_TRUE(screen);
    UiPlayer::Picture("season_level1");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    PlayerData::Current().m_XpLevels.AddXp(3000);
    UiPlayer::RunSeconds(1.0f);
    // Collects the different season quests that a deed moves on. The set is declared before the
    // connection whose function refers to it, so it outlives that connection.
    std::set<const Quest*> seasons;
    const Connection counts = Quest::OnTaskProgressed.Connect([&](const Quest& quest, TaskBase&, int) {
        // One deed can move several quests on, so the others are left out by their type.
        if (quest.m_eQuestType == eQuestType::SEASON_PASS_QUEST) seasons.insert(&quest);
    });
    Do({.type = FIGHT_WIN_FIGHT_TYPE});
    EXPECT_EQ(seasons.size(), 1) << "a new level has made another one, which counts and pays beside it";
    Do({.type = PERFORM_SPECIALS, .amount = 3});
    Open<PanelMenuObjectives>("buttonQuests");
    UiPlayer::Picture("season");
    const int64_t before = PlayerData::Current().m_wallet.Cash();
    UiPlayer::PressEnter(); // claims the first task that can be claimed
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("season_claimed");
    // The wallet is read just before the claim, so the difference is this one reward. The win
    // itself may have changed the cash earlier.
    EXPECT_EQ(PlayerData::Current().m_wallet.Cash(), before + 100);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "so little cash needs no page";
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(eObjectivesState::TRAINING));
    // the player has pressed the wrong tab, and presses the right one before the first has opened
    UiPlayer::RunFrames(3);
    ShowTab(1, "quests");
    EXPECT_FALSE(Scenes::FindComponent<PanelMenuObjectivesTraining>()) << "the drills lie over the player's tasks";
    // index of the quest in the list, where two quests with a single aim come first
    constexpr size_t brawlWeek = 2;
    // The row is taken by its index, so a change in the order or number of quests before it makes
    // the test click another one.
    UiPlayer::Click(*screen->Object().GetAllInChildren<PanelMenuTaskObject>()[brawlWeek], "buttonRedirect");
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("quest_prizes");
    const auto prizes = PopupManager::GetInstance()->GetPopup<PanelPopupEventRewards>();
    ASSERT_TRUE(prizes);
    UiPlayer::Click(prizes->tabs->At(1).Object());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("quest_places");
    // while the popup with the quest's prizes is open, a server changes their number to this
    constexpr size_t many = 30;
    // Changes the events' data behind the open popup. Quests without such rewards stay empty, and
    // the others are filled up to 30 with copies of their first reward.
    for (const auto& event : EventManager::Current().GetEvents(eGameMode::QUEST, QV_LeagueStatus::Started))
        if (!event->progressRewards.empty()) event->progressRewards.resize(many, event->progressRewards.front());
    // Going back to the first tab must build its rows from the changed data, and not reuse the
    // number it had when the popup opened.
    UiPlayer::Click(prizes->tabs->At(0).Object());
    EXPECT_EQ(prizes->gridRewards->Children().size(), many);
    prizes->ClosePopup(true);
    UiPlayer::RunSeconds(0.5f);
    ShowTab(2, "challenges");
    ShowTab(4, "achievements");
}

TEST_F(ObjectivesScreen, OpensDaysOfTheSeasonThatCameWhileTheMachineSlept)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(3000);
    UiPlayer::RunSeconds(1.0f);
    // Fixes the number of open days before the screen is opened, so that the first count doesn't
    // depend on today's date.
    OpenDays(1);
    const auto* screen = Open<PanelMenuObjectives>("buttonQuests");
    ASSERT_TRUE(screen);
    // Counts the rows in use that show their lock. Rows that are switched off may still have a
    // lock from earlier and must not count.
    const auto countClosed = [screen] {
        return std::ranges::count_if(
            screen->Object().GetAllInChildren<PanelMenuTaskObject>(),
            [](const PanelMenuTaskObject* row) { return row->Object().IsActive() && row->objLocked->IsActive(); });
    };
    const auto before = countClosed();
    // Moves the days while the screen stays open, and nothing tells the screen of it. It has to
    // notice by itself: from 1 open day to 3, two locks disappear, so 27 closed rows would become
    // 25.
    OpenDays(3);
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(countClosed(), before - 2);
}

TEST_F(ObjectivesScreen, ShowsTheQuestsOfANewLevelWhileItIsOpen)
{
    StartGame();
    ASSERT_TRUE(Open<PanelMenuObjectives>("buttonQuests"));
    const SceneObject& strip = Scenes::FindComponent<PanelMenuSubNavigation>()->gridNav->Object();
    // The tabs stand in the strip in the order of the enumeration, so its value is also the index
    // of the child.
    const auto tabOf = [&](eObjectivesState tab) {
        return strip.Child(static_cast<int>(tab)).Get<PanelMenuSubNavigationObject>();
    };
    const auto& tab = *tabOf(eObjectivesState::QUEST);
    ASSERT_FALSE(tab.GetValid());
    PlayerData::Current().m_XpLevels.AddXp(3000);
    // No frames run between the new level and this check, so the tab must become available at
    // once.
    EXPECT_TRUE(tab.GetValid());
    Quest::OnShowEvent(eQuestType::SINGLE_OBJ_QUEST); // the player presses an event's banner
    EXPECT_TRUE(tab.objSelected->IsActive());
    Quest::OnShowEvent(eQuestType::SEASON_PASS_QUEST);
    EXPECT_TRUE(tabOf(eObjectivesState::SEASON)->objSelected->IsActive());
}

TEST_F(ObjectivesScreen, CountsTheWrestlersWhoComeWhileAchievementsAreShown)
{
    StartGame();
    const auto* screen = Open<PanelMenuObjectives>("buttonQuests");
    ASSERT_TRUE(screen);
    // Opens the tab anew and reads it. It is used before and after the change, so that a list
    // which followed by itself can be compared with one freshly opened.
    const auto look = [&] {
        ShowTab(static_cast<int>(eObjectivesState::ACHIEVEMENTS), "objectives_achievements");
        return Rows(*screen);
    };
    const std::vector<std::string> before = look();
    for (const eCharacterNames who : {eCharacterNames::Falcon, eCharacterNames::Baker, eCharacterNames::Titan})
        RewardAnalyser::ProcessRewardItem(
            RewardItem(eItemCategory::CHARACTERS, static_cast<int>(who), static_cast<int>(eRarity::STAR_1), 1), 1.0f,
            "");
    UiPlayer::RunSeconds(0.5f);
    const std::vector<std::string> shown = Rows(*screen);
    EXPECT_NE(shown, before) << "three are an achievement";
    // It isn't enough that the rows have changed: they must be the same as after opening the tab
    // again.
    EXPECT_EQ(shown, look());
}

TEST_F(ObjectivesScreen, LeadsToTheEventThatAChallengeNames)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(10'000);
    UiPlayer::RunSeconds(1.0f);
    PanelMenuEventTypeSelection::ShowEvents(eGameMode::PVE_EVENT);
    UiPlayer::RunSeconds(1.0f);
    ShowTab(1, "events_of_today");
    const auto* events = Scenes::FindComponent<PanelMenuEvents>();
    // Reads the first event's name at each call, so that the same function serves before and after
    // the jump.
    const auto shown = [&] { return UiPlayer::TextOf(*events->GetEventObject(0), "labelName"); };
    // If the event were shown already, the last check would prove nothing.
    ASSERT_NE(shown(), "Open Ring");
    auto* screen = Open<PanelMenuObjectives>("buttonQuests");
    ShowTab(2, "challenge_of_event");
    const auto rows = screen->Object().GetAllInChildren<PanelMenuTaskObject>();
    const auto row = std::ranges::find_if(rows, [](const PanelMenuTaskObject* each) {
        return each->Object().IsActive() && Text::Contains(each->labelDesc->Text(), "Open Ring");
    });
    ASSERT_NE(row, rows.end());
    UiPlayer::Click(**row, "buttonRedirect");
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("challenge_there");
    EXPECT_EQ(shown(), "Open Ring") << "it stands under another tab";
}

TEST_F(ObjectivesScreen, EnterClaimsOneDayOfTheSeasonAfterAnotherHoweverFarDown)
{
    StartGame();
    PlayerData::Current().m_XpLevels.AddXp(3000);
    UiPlayer::RunSeconds(1.0f);
    constexpr int all = 28;
    OpenDays(all);
    Do({.type = OPEN_LOOTCASE}); // completes a task of day 3, and one each of days 10, 17 and 24
    auto* screen = Open<PanelMenuObjectives>("buttonQuests");
    ASSERT_TRUE(screen);
    // Each press claims one day, and the row of the next finished day must then be among the
    // active ones: day 3 leads to 10, 10 to 17, and 17 to 24. The fourth press below claims day
    // 24, whose row has to stay in its place.
    for (const char* next : {"Day 10:", "Day 17:", "Day 24:"}) {
        UiPlayer::PressEnter();
        UiPlayer::RunSeconds(1.0f);
        EXPECT_THAT(Rows(*screen), testing::Contains(testing::StartsWith(next)));
    }
    UiPlayer::PressEnter();
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("season_last_day_claimed");
    EXPECT_THAT(Rows(*screen), testing::Contains(testing::StartsWith("Day 24:"))) << "the days keep their order";
}

/// The tab of achievements (triumphs) was open last, but the banner must open the collection.
TEST_F(ObjectivesScreen, TheBannerOfACollectionOpensThatOne)
{
    StartGame();
    auto* screen = Open<PanelMenuCollection>("buttonCollections");
    PopupManager::GetInstance()->GetPopup<PanelPopupInfoList>()->ClosePopup(true);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(UiPlayer::Find(*screen, "01_Collection"));
    ShowTab(1, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    const TaskCollection& collection = *CollectionManager::Current().ActiveCollection();
    // The description is copied as text, because the collections are loaded again below, and the
    // reference to this one may not be used after that.
    const std::string task = collection.ActiveTask()->TaskDescription();
    Do({.type = collection.ActiveTask()->m_TaskDefn.m_eTaskType});
    const Ref<PanelBase> banner = UIManager::GetInstance()->_pnlNotification;
    ASSERT_TRUE(
        RunFramesUntil([&] { return UiPlayer::TextOf(*banner, "labelTitle") == Texts::Get(collection.Name()); }));
    CollectionManager& all = CollectionManager::Current();
    // Saves and loads the collections while the banner is still shown. The press on it must find
    // the collection in the loaded data and can't rely on objects from before.
    const Json saved = all.Pack();
    all.Triumphs.clear(); // as if the game had restarted meanwhile
    all.Load(saved);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*banner, "buttonOpen");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_THAT(Rows(*screen), testing::Contains(testing::HasSubstr(task)));
}

TEST_F(ObjectivesScreen, ATriumphLeadsToItsCollections)
{
    StartGame();
    auto* screen = Open<PanelMenuCollection>("buttonCollections");
    ASSERT_TRUE(screen);
    PopupManager::GetInstance()->GetPopup<PanelPopupInfoList>()->ClosePopup(true);
    UiPlayer::RunSeconds(0.5f);
    ShowTab(1, "triumphs");
    // The second triumph is pressed, and index 1 is used for the collection below too. The test
    // thus expects both lists to have the same order.
    UiPlayer::Click(screen->Object().GetAllInChildren<PanelMenuTriumphCollectionObject>()[1]->Object());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("triumphs_collection");
    const TaskCollection& second = *CollectionManager::Current().Collections()[1];
    EXPECT_THAT(Rows(*screen), testing::Contains(testing::HasSubstr(second.m_CollnTasks.front().TaskDescription())));
}

TEST_F(ObjectivesScreen, ACollectionIsBegunAndGoesOn)
{
    StartGame();
    auto* screen = Open<PanelMenuCollection>("buttonCollections");
    ASSERT_TRUE(screen);
    const auto pages = PopupManager::GetInstance()->GetPopup<PanelPopupInfoList>();
    ASSERT_TRUE(pages) << "at the first visit, the player should be told how collections work";
    UiPlayer::Picture("collections_explained");
    pages->ClosePopup(true);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("collections");
    // Keeps the address of the collection that is active at the start. The loop below compares by
    // address, to tell whether that very collection is active again.
    const TaskCollection* first = CollectionManager::Current().ActiveCollection();
    ASSERT_TRUE(first) << "it has begun by itself";
    for (const char* chosen : {"01_Collection", "00_Collection"}) {
        UiPlayer::Click(*UiPlayer::Find(*screen, chosen).FindDeep("btnActivate"));
        UiPlayer::RunSeconds(0.3f);
        // The second character of the name tells which collection was chosen. For "01_Collection"
        // it is 1, so another one must be active. For "00_Collection" it is 0, so the first must
        // be active again.
        EXPECT_EQ(CollectionManager::Current().ActiveCollection() == first, chosen[1] == '0');
    }
    Do({.type = FIGHT_WIN_FIGHT_TYPE});
    UiPlayer::Picture("collections_begun");
    // The wheel is turned over the list itself, so the scrolling takes the way that the player's
    // wheel takes.
    UiPlayer::TurnWheel(screen->panelCollection->scrollCollection->Object(), -40.0f);
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("collections_of_wrestlers");
    ShowTab(1, "triumphs");
    // The second win is reported while the other tab is open. The active collection must go on
    // counting there, and after both wins exactly one of its tasks is complete.
    Do({.type = FIGHT_WIN_FIGHT_TYPE});
    EXPECT_EQ(CollectionManager::Current().ActiveCollection()->TaskCompletedCount(), 1);
    // The banner may have to wait its turn behind others, so it gets up to five seconds instead of
    // a fixed wait.
    EXPECT_TRUE(UiPlayer::RunUntil([] { return UIManager::GetInstance()->_pnlNotification->GetActive(); }, 5.0f));
    UiPlayer::Picture("collection_paid");
}
