// Collections, achievements and the quests of events.
#include "backend/LeagueSource.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/quests/AchivementManager.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/quests/TaskRules.h"
#include "player/OnePlayer.h"
#include "player/calendars/DailyRewardTables.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/rewards/RewardLedger.h"
#include "roster/CharacterDetails.h"
#include "support/DataFiles.h"

#include <algorithm>
#include <gmock/gmock.h>

using enum eQuestTaskTypes;

// Gives the tests a player with an inbox and the manager for quest callbacks. The manager under
// test is made by each test itself, because many of them fill it, load it or replace it before it
// begins.
class LongAims : public OnePlayer
{
protected:
    LongAims()
    {
        game.Make<QuestCallbackManager>();
        game.Make<PlayerInbox>();
    }
    static void Do(const Happening& happening) { Happening::OnDone(happening); }
    int64_t Gold() { return Player().m_wallet.Gold(); }
    // Number of messages in the inbox. Prizes for achievements, shows and ended seasons arrive
    // there, so the tests use it to notice a prize that is paid twice or not at all.
    static size_t Waiting() { return PlayerInbox::Current().GetMessages().size(); }
};

TEST_F(LongAims, ACollectionIsWorkedThroughTaskByTask)
{
    game.Make<CollectionManager>().Begin();
    CollectionManager& manager = CollectionManager::Current();
    ASSERT_EQ(manager.Triumphs.size(), 4u);
    TaskCollection& ropes = *manager.Triumphs[0]->Collections[0];
    // A collection of a later triumph, which isn't open to a new player. Activating it must fail
    // and leave the choice open for the win that follows.
    TaskCollection& late = *manager.Triumphs[2]->Collections[2];
    const Happening win{.type = FIGHT_WIN_FIGHT_TYPE};
    EXPECT_FALSE(manager.ActivateCollection(late));
    Do(win);
    EXPECT_EQ(manager.ActiveCollection(), &ropes)
        << "a player who has chosen no collection should lose nothing, and work on the first one";
    const Json saved = manager.Pack();
    game.Make<CollectionManager>();
    // The save is loaded before Begin(), so that Begin() continues the saved collection instead of
    // starting with nothing.
    ASSERT_TRUE(CollectionManager::Current().Load(saved));
    CollectionManager::Current().Begin();
    // The former reference belongs to the manager that has been replaced, so the collection has to
    // be fetched anew.
    TaskCollection& again = *CollectionManager::Current().ActiveCollection();
    Do(win);
    EXPECT_EQ(again.TaskCompletedCount(), 1);
    EXPECT_EQ(Player().m_wallet.Cash(), 120);
    // The order matters: a collection counts for its active task only, so the happenings have to
    // come in the order of its tasks. Strikes reported before the blocks, for example, would be
    // lost.
    Do({.type = PERFORM_ACTION, .amount = 10, .kind = static_cast<int>(eTaskAction::BLOCK_SUCCESS)});
    Do({.type = PERFORM_SPECIALS, .amount = 10});
    Do({.type = PERFORM_ACTION, .amount = 50, .kind = static_cast<int>(eTaskAction::STRIKES_SUCCESS)});
    for (int i = 0; i < 5; ++i) Do(win);
    EXPECT_TRUE(again.IsDone());
    EXPECT_TRUE(CollectionManager::Current().ActiveCollection()) << "the next one has begun";
    EXPECT_EQ(Gold(), 2 + 5) << "of the last task, and of the whole";
    // A finished collection can't be chosen again, or its rewards could be earned a second time.
    EXPECT_FALSE(CollectionManager::Current().ActivateCollection(again));
}

TEST_F(LongAims, ACollectionPaysOnceWhereATasksRewardDoesTheNextOne)
{
    const RewardItem cash(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Cash), -1, 100);
    const RewardItem gold(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), -1, 20);
    TaskDefinition win, earn;
    // A win in any match. The task pays 100 Cash, which is more than the 50 that the second task
    // asks for.
    win.m_EnumParams = {-1, 0, -1, 0, -1, -1, -1, 0, 13};
    win.m_BasicRwds = {cash};
    earn.m_eTaskType = USE_ITEM;
    earn.m_EnumParams = {static_cast<int>(eItemCategory::CURRENCY)};
    earn.m_intParams = {50, static_cast<int>(eCurrency::Cash), -1};
    // Asks for currency that is earned, not spent.
    earn.m_BoolParam1 = true;
    CollectionDefination collection{
        .m_CollnTaskDefn = {win, earn}, .m_eCollnType = eCollnType::REGULAR, .m_CompletionRwds = Reward({gold})};
    CollectionManager& manager = game.Make<CollectionManager>();
    // The triumph has to be added before Begin(), which prepares the manager with what it finds.
    manager.Triumphs.push_back(std::make_unique<Triumph>(TriumphDefination{.m_CollnDefn = {collection}}));
    manager.Begin();
    ASSERT_TRUE(manager.ActivateCollection(*manager.Triumphs[0]->Collections[0]));
    // One win sets off the whole chain: it completes the first task, whose 100 Cash completes the
    // second while the first is still being paid, and this ends the collection. Both tasks then
    // come back to the same finished collection, so the 20 Gold could be given twice if completion
    // weren't guarded.
    Do({.type = FIGHT_WIN_FIGHT_TYPE});
    EXPECT_EQ(manager.Triumphs[0]->State, eTriumphState::COMPLETED) << "it gives nothing itself";
    EXPECT_EQ(Gold(), 20);
}

TEST_F(LongAims, ASaveKnowsTriumphsByTheirNumberAndTasksByTheirVersion)
{
    // Makes a manager with one collection for each triumph, in the given order. The return type
    // must be written out, or the lambda would return a copy instead of the manager in use.
    const auto make = [this](const std::vector<eTriumph>& order, int version) -> CollectionManager& {
        TaskDefinition win;
        win.m_EnumParams = {-1, 0, -1, 0, -1, -1, -1, 0, 13};
        // Five wins, so that two of them leave the task half done and the count can be compared
        // after loading.
        win.m_intParams = {5};
        win.m_Version = version;
        CollectionManager& manager = game.Make<CollectionManager>();
        for (const eTriumph place : order)
            manager.Triumphs.push_back(std::make_unique<Triumph>(
                TriumphDefination{.m_CollnDefn = {{.m_CollnTaskDefn = {win}, .m_eCollnType = eCollnType::REGULAR}},
                                  .m_eTriumph = place}));
        manager.Begin();
        return manager;
    };
    using enum eTriumph;
    CollectionManager& before = make({TRIUMPH_1, TRIUMPH_2}, 0);
    // Chooses the collection of TRIUMPH_2, which is second here and first in the next table. A
    // save that went by position would continue with TRIUMPH_1 there.
    ASSERT_TRUE(before.ActivateCollection(*before.Collections()[1]));
    for (int i = 0; i < 2; ++i) Do({.type = FIGHT_WIN_FIGHT_TYPE});
    const Json saved = before.Pack();
    CollectionManager& moved = make({TRIUMPH_2, TRIUMPH_1}, 0);
    ASSERT_TRUE(moved.Load(saved));
    EXPECT_EQ(moved.ActiveCollection(), moved.Collections()[0]);
    EXPECT_EQ(moved.ActiveCollection()->ActiveTask()->TaskCount(), 2.0);
    // The order is as it was, but the task has a new version. The collection stays active while
    // the two wins are dropped, as they were made for something else.
    CollectionManager& changed = make({TRIUMPH_1, TRIUMPH_2}, 1);
    ASSERT_TRUE(changed.Load(saved));
    EXPECT_EQ(changed.ActiveCollection()->ActiveTask()->TaskCount(), 0.0) << "it is another task by now";
}

/// A table from a server or an earlier version may lack some collections. The player must not lose their progress in
/// these.
TEST_F(LongAims, ATableThatKnowsLessTakesNoCollection)
{
    // Builds one triumph whose collections differ by name only, each with the same number of
    // tasks. One win is enough for a task, so wins and completed tasks are the same number here.
    const auto make = [this](const std::vector<std::string>& names, size_t tasks) -> CollectionManager& {
        TaskDefinition win;
        win.m_EnumParams = {-1, 0, -1, 0, -1, -1, -1, 0, 13};
        TriumphDefination triumph{.m_eTriumph = eTriumph::TRIUMPH_1};
        for (const std::string& name : names)
            triumph.m_CollnDefn.push_back(
                {name, 0, std::vector<TaskDefinition>(tasks, win), eCollnType::REGULAR, Reward()});
        CollectionManager& manager = game.Make<CollectionManager>();
        manager.Triumphs.push_back(std::make_unique<Triumph>(std::move(triumph)));
        manager.Begin();
        return manager;
    };
    const Happening win{.type = FIGHT_WIN_FIGHT_TYPE};
    CollectionManager& before = make({"Ropes", "Gym", "Road"}, 4);
    // Sets the state directly instead of playing four wins, so the save holds a finished
    // collection, an active one and an untouched one.
    before.Collections()[2]->State = eCollnState::REWARDED;
    ASSERT_TRUE(before.ActivateCollection(*before.Collections()[1]));
    for (int i = 0; i < 3; ++i) Do(win);
    Json saved = before.Pack();
    // This table lacks Ropes and Road. Packing it must still write what was loaded about them,
    // because the next table gets its progress from this second save alone.
    CollectionManager& less = make({"Gym"}, 2);
    ASSERT_TRUE(less.Load(saved));
    saved = less.Pack();
    // All three are back, in reverse order and with four tasks. Road must be finished, Ropes
    // untouched and Gym active with its three completed tasks, although the table in between had
    // just two tasks for it.
    CollectionManager& again = make({"Road", "Gym", "Ropes"}, 4);
    ASSERT_TRUE(again.Load(saved));
    EXPECT_TRUE(again.Collections()[0]->IsDone());
    EXPECT_FALSE(again.Collections()[2]->IsDone());
    EXPECT_EQ(again.ActiveCollection(), again.Collections()[1]);
    EXPECT_EQ(again.ActiveCollection()->TaskCompletedCount(), 3);

    // in this table, the collection has only two tasks, which the player has completed
    CollectionManager& forGood = make({"Gym"}, 2);
    // Three completed tasks are loaded into a collection of two. The number must not lead past the
    // end of its tasks, and after the next win the collection counts as done.
    ASSERT_TRUE(forGood.Load(saved));
    Do(win);
    EXPECT_TRUE(forGood.Collections()[0]->IsDone());
}

TEST_F(LongAims, AchievementsAreKnownByTheirNames)
{
    // Restarts with a saved state. The list can be changed before it is loaded, as if the game
    // came with another table. What is returned has been packed again, so it shows what such a
    // game would hand on.
    const auto load = [this](const Json& saved, auto change) {
        auto& manager = game.Make<AchivementManager>();
        change(manager.m_achListWithProgress);
        EXPECT_TRUE(manager.Load(saved));
        return manager.Pack();
    };
    auto& before = game.Make<AchivementManager>();
    const size_t last = before.m_achListWithProgress.size() - 1;
    before.m_achListWithProgress[0].Count = 7;
    // Completion is entered in the ledger under the achievement's key, not in the list. The key
    // therefore has to stay the same whatever the place in the table.
    RewardLedger::Current().MarkAsPaid(before.m_achListWithProgress[last].Key());
    const Json less = load(before.Pack(), [](auto& list) {
        // Once the list is reversed, the first three are those that used to be last, among them
        // the paid one. The table lacks them, and the one with the count of 7 has moved to the
        // end.
        std::ranges::reverse(list);
        list.erase(list.begin(), list.begin() + 3);
    });
    // Back to the full table in its usual order. The 7 must be found at the front again, and no
    // other achievement may have become complete on the way.
    load(less, [](auto&) {});
    const auto& again = AchivementManager::Current().m_achListWithProgress;
    EXPECT_EQ(again[0].Count, 7);
    EXPECT_TRUE(again[last].IsComplete());
    EXPECT_EQ(std::ranges::count_if(again, &AchivementBase::IsComplete), 1);

    Json old = Json::Object(); // a save from before achievements had names, when they were stored in the table's order
    old.Set("Ach_1", "0$$;5$$;2$$;0$$;0$$;");
    // The manager is new, so the count that is checked next can come from the old text only.
    load(old, [](auto&) {});
    EXPECT_EQ(AchivementManager::Current().m_achListWithProgress[1].Count, 2);
}

/// Old saves identify triumphs and collections only by their numbers, without their names. The player's progress must
/// be kept.
TEST_F(LongAims, OldSavesKeepTheirCollections)
{
    game.Make<CollectionManager>();
    CollectionManager& manager = CollectionManager::Current();
    Json saved = Json::Object();
    saved.Set("Trph_0", "1");
    // The third part is the number of completed tasks, here all five, and the first is the state
    // of the collection.
    for (const char* done : {"Trph_0_Colln_0", "Trph_0_Colln_1", "Trph_0_Colln_2"}) saved.Set(done, "4#False#5#");
    // Three tasks are completed, and the fourth part holds the counts, of which the 7 belongs to
    // the task in progress. This collection is to be the active one after Begin().
    saved.Set("Trph_1_Colln_0", "2#False#3#7,0,0,0");
    ASSERT_TRUE(manager.Load(saved));
    manager.Begin();
    EXPECT_TRUE(manager.Triumphs[0]->IsAllCollectionCompleted());
    // The three finished collections complete the first triumph, so its state must have moved on,
    // even though the old save says nothing about names.
    EXPECT_NE(manager.Triumphs[0]->State, eTriumphState::NONE);
    EXPECT_EQ(manager.ActiveCollection()->TaskCompletedCount(), 3);
    EXPECT_EQ(manager.ActiveCollection()->ActiveTask()->TaskCount(), 7.0);
}

TEST_F(LongAims, ACollectionTellsWhomItAsksForOnce)
{
    // Makes a task that asks for a certain wrestler with a certain number of stars. The rules give
    // the places of these parameters counted from 1, hence the subtraction. It may be used only
    // for types that have both: a place of 0 would become a huge index.
    const auto ask = [](eQuestTaskTypes type, int name, int rarity) {
        TaskDefinition task{.m_eTaskType = type};
        const TaskRules& rules = TaskRules::Of(type);
        task.m_EnumParams[static_cast<size_t>(rules.character - 1)] = name;
        task.m_EnumParams[static_cast<size_t>(rules.rarity - 1)] = rarity;
        return task;
    };
    constexpr int titan = static_cast<int>(eCharacterNames::Titan), falcon = static_cast<int>(eCharacterNames::Falcon);
    const Triumph triumph(
        {.m_CollnDefn = {{.m_CollnTaskDefn = {ask(FIGHT_WIN_FIGHT_TYPE, titan, 0), ask(CHAR_LVL_UP, titan, 0),
                                              // -1: with any number of stars
                                              ask(INFLICT_DAMAGE, falcon, 2), ask(PERFORM_SPECIALS, falcon, -1),
                                              ask(FIGHT_WIN_AGAINST_OPP, falcon, 0)},
                          .m_eCollnType = eCollnType::REGULAR}}});
    // Both wrestlers are listed once, in the order in which they are first asked for. Falcon is
    // asked for with the rarities 2, -1 and 0. The highest one counts, and 2 stands for three
    // stars. A wrestler who meets that can be used for the other tasks as well.
    EXPECT_THAT(triumph.Collections[0]->GetTaskCharacters(),
                testing::ElementsAre(TaskCharacter{eCharacterNames::Titan, eRarity::STAR_1},
                                     TaskCharacter{eCharacterNames::Falcon, eRarity::STAR_3}));
}

TEST_F(LongAims, AnAchievementPaysOnceIntoTheInbox)
{
    game.Make<AchivementManager>().Begin();
    EXPECT_EQ(AchivementManager::Current().m_achListWithProgress.size(), 45u);
    EXPECT_EQ(Waiting(), 0u) << "nobody begins with one";
    // Episodes of events don't count for the achievement that the three story episodes complete
    // below.
    Do({.type = EPISODE_COMPLETION, .mode = eGameMode::PVE_EVENT});
    EXPECT_EQ(Waiting(), 0u);
    for (int i = 0; i < 3; ++i) Do({.type = EPISODE_COMPLETION, .mode = eGameMode::STORY_MODE});
    EXPECT_EQ(Waiting(), 1u);
    // Enough specials for another achievement, but its prize isn't sent during a fight. The
    // message arrives with PLAY_ONE_MATCH.
    for (int i = 0; i < 10; ++i) Do({.type = PERFORM_SPECIALS});
    EXPECT_EQ(Waiting(), 1u);
    Do({.type = PLAY_ONE_MATCH});
    EXPECT_EQ(Waiting(), 2u) << "at the end of the match";
    // asks for less than was done, as an older table may have
    AchivementManager::Current().m_achListWithProgress.front().Count = 1;
    const Json saved = AchivementManager::Current().Pack();
    game.Make<AchivementManager>();
    ASSERT_TRUE(AchivementManager::Current().Load(saved));
    // The achievement has been paid, so it must look complete although its count says 1.
    EXPECT_EQ(AchivementManager::Current().m_achListWithProgress.front().Progress(), 1.0f);
    AchivementManager::Current().Begin();
    // Begin() checks what is complete by now. The two that were paid before the restart must not
    // send a message again.
    EXPECT_EQ(Waiting(), 2u);
    for (const AchivementBase& each : AchivementManager::Current().m_achListWithProgress)
        EXPECT_THAT(each.GetAchHeadingText() + each.GetAchObjectiveText(), testing::Not(testing::HasSubstr("k_")));
}

/// The player gets each wrestler of all loot cases once, fully trained. Further copies don't count as other wrestlers.
TEST_F(LongAims, AchievementsAskForNoMoreWrestlersThanLootCasesHave)
{
    for (const Gacha& gacha : ItemTables::Current().m_GachaCollection.All())
        for (const GachaItemOption& option : gacha.m_GachaOption)
            for (const GachaItem& item : option.Items()) {
                const auto name = static_cast<eCharacterNames>(item.m_subType1);
                const auto stars = static_cast<eRarity>(item.m_subType2);
                // Leaves out items that are no wrestlers, and wrestlers with a weight below 1,
                // which can't be drawn. For other categories the two casts above have no meaning,
                // but their results aren't used.
                if (item.m_ItemCategory != eItemCategory::CHARACTERS || option.WeightOf(item) < 1) continue;
                Player().AddedCharactersToOwnedList(name, stars, 1, "");
                Player().GetOwnedCharacterDetails(name, stars)->InitCharacterDetailsForMaxRankAndLevel();
            }
    // The manager begins after the roster is complete, so it has to take stock of wrestlers that
    // were gained while it wasn't there.
    game.Make<AchivementManager>().Begin();
    EXPECT_GT(Waiting(), 0u);
    // After the loops, the player can't get anybody new. An achievement that has counted something
    // but isn't complete would ask for more than there is. A count of 0 means that it is about
    // something else, such as matches.
    for (const AchivementBase& each : AchivementManager::Current().m_achListWithProgress)
        EXPECT_TRUE(each.IsComplete() || each.Count == 0) << each.GetAchObjectiveText() << ": " << each.Count;
}

TEST_F(LongAims, AMessageIsReadInTheLanguageOfThen)
{
    game.Make<AchivementManager>().Begin();
    PlayerInbox::Current().Begin();
    for (int i = 0; i < 3; ++i) Do({.type = EPISODE_COMPLETION, .mode = eGameMode::STORY_MODE});
    ASSERT_EQ(Waiting(), 1u);
    // Builds the words anew on each call, so the language set at that moment decides. Needs at
    // least one message, as it takes the first without a check.
    const auto words = [] {
        const auto message = PlayerInbox::Current().GetMessages().front();
        return message->DisplayTitle() + ": " + message->m_RefRewardMsg.description;
    };
    const std::string english = words();
    // Packed in English and loaded in German. If the save held finished sentences, the English
    // ones would come back.
    const Json saved = PlayerInbox::Current().Pack();
    Texts::SetLanguage("German");
    const std::string german = words();
    EXPECT_NE(german, english);
    ASSERT_TRUE(game.Make<PlayerInbox>().Load(saved));
    EXPECT_EQ(words(), german);
    // The language is global, so it is set back for the tests that follow.
    Texts::SetLanguage("English");
}

TEST_F(LongAims, AShowPaysForJoiningAndAtTheEnd)
{
    now = 1'767'225'600 + 3600; // an hour after the beginning of 2026
    // Restarts the game around the shows. The player's save is the only thing handed over, so it
    // is packed before the new system is made and loaded before that system begins. Each call
    // replaces the system, so pointers from earlier calls must not be used any more.
    auto start = [this] {
        const std::string saved = Player().Pack();
        auto& shows = game.Make<PlayerTeamSystem>();
        EXPECT_TRUE(Player().Load(saved));
        shows.Begin();
        return &shows;
    };
    PlayerTeamSystem* shows = start();
    EXPECT_THAT(shows->GetMyActiveShowTypeList(), testing::ElementsAre(eShowType::TORVEL, eShowType::SKELDA));
    // This show isn't among the two of January. A refused choice must leave the player free to
    // join another.
    EXPECT_FALSE(shows->SelectTeamShowType(eShowType::ICONS));
    ASSERT_TRUE(shows->SelectTeamShowType(eShowType::SKELDA));
    // The choice is final for the month, and the refusal must not send a second prize for joining.
    EXPECT_FALSE(shows->SelectTeamShowType(eShowType::TORVEL));
    EXPECT_EQ(Waiting(), 1u);
    shows = start();
    EXPECT_EQ(shows->GetMySelectedShowType(), eShowType::SKELDA);
    {
        // The block limits the delivered file to this one start. It contains a comment and no
        // shows, yet the player must stay in theirs.
        DataFiles files;
        files.Deliver("PlayerTeamSystem/PlayerTeamConfig.txt", "# nothing\n");
        EXPECT_EQ(start()->GetMySelectedShowType(), eShowType::SKELDA) << "whatever became of the file";
    }
    now += 40 * 86400; // the player comes back in February
    shows = start();
    // January's show has ended while the game was closed, so the start itself has to notice it and
    // send the prize for the end.
    EXPECT_EQ(shows->GetMySelectedShowType(), eShowType::NONE);
    EXPECT_EQ(Waiting(), 2u);
    // Neither a further update nor another start may pay the end of the same show again. The
    // player can choose from two shows once more.
    shows->Update();
    EXPECT_EQ(start()->GetMyActiveShowTypeList().size(), 2u);
    EXPECT_EQ(Waiting(), 2u);
}

/// If the device's clock is wrong for a while, the player is in the same show again afterwards. The prizes for joining
/// and for the end are paid only once.
TEST_F(LongAims, AWrongClockEndsNoShow)
{
    const int64_t right = now = 1'767'225'600 + 3600; // an hour after the beginning of 2026
    int prizes = 0;
    // Restarts at the given time, counts the messages that are waiting and claims them. Since they
    // are claimed at once, a prize that turns up at a later start has really been given twice.
    const auto startAt = [&](int64_t time) -> PlayerTeamSystem& {
        now = time;
        const std::string saved = Player().Pack();
        auto& shows = game.Make<PlayerTeamSystem>();
        EXPECT_TRUE(Player().Load(saved));
        shows.Begin();
        PlayerInbox::Current().Begin(); // empties the inbox, as a restart does
        prizes += static_cast<int>(Waiting());
        PlayerInbox::Current().Claim(PlayerInbox::Current().GetMessages());
        return shows;
    };
    ASSERT_TRUE(startAt(right).SelectTeamShowType(eShowType::SKELDA));
    // The first 0 collects the prize for joining, which was earned after the start above. The
    // others go a year back and 40 days ahead, with a return to the right time after each. Away
    // from January there is no show, and back in it the choice is there again.
    for (const int days : {0, -365, 0, 40, 0})
        EXPECT_EQ(startAt(right + days * 86400).GetMySelectedShowType(),
                  days == 0 ? eShowType::SKELDA : eShowType::NONE);
    // A second visit to February, where the show is over once more. The prize for its end was paid
    // on the first visit, so the sum stays at two.
    startAt(right + 40 * 86400);
    EXPECT_EQ(prizes, 2) << "for joining, and at the end";
}

TEST_F(LongAims, RewardsForShowsAreLootCasesOfThePlayersShow)
{
    using enum GachaType;
    // one hour after the beginning of 2026, while players can join one of two competing shows
    now = 1'767'225'600 + 3600;
    auto& shows = game.Make<PlayerTeamSystem>();
    shows.Begin();
    // Sends one reward through the override and tells which loot case comes out. The last argument
    // is the kind to use while the player has no show.
    const auto given = [&](eItemCategory category, GachaType written) {
        std::vector rewards{RewardItem(category, static_cast<int>(written), 0, 5)};
        shows.OverrideGachaShards(rewards, EVENT_SHARDS);
        return static_cast<GachaType>(rewards[0].m_subType1);
    };
    // The calendar's item is written with a general kind of key. Its Reward() asks for the
    // player's show at that moment, so the same item gives different keys before, during and after
    // a show.
    const auto ofCalendar = [] {
        return static_cast<GachaType>(
            QV_DailyRewards::CalendarItem{eItemCategory::GACHA_SHARDS, static_cast<int>(PREMIUM_SHARDS), 0, 5}
                .Reward()
                .m_subType1);
    };
    EXPECT_EQ(given(eItemCategory::GACHA_SHARDS, COLLECTION_TORVEL), EVENT_SHARDS);
    EXPECT_EQ(ofCalendar(), PREMIUM_SHARDS);
    ASSERT_TRUE(shows.SelectTeamShowType(eShowType::SKELDA));
    EXPECT_EQ(given(eItemCategory::GACHA_SHARDS, COLLECTION_TORVEL), COLLECTION_SKELDA);
    EXPECT_EQ(given(eItemCategory::GACHA, COLLECTION_TORVEL), COLLECTION_SKELDA);
    // This loot case belongs to no show, so it stays as written, even while the player is in one.
    EXPECT_EQ(given(eItemCategory::GACHA, MAIN_EVENT), MAIN_EVENT);
    EXPECT_EQ(given(eItemCategory::BOOSTS, COLLECTION_TORVEL), COLLECTION_TORVEL) << "that is no loot case";
    EXPECT_EQ(ofCalendar(), COLLECTION_SKELDA);
    now += 40 * 86400;
    // The show ends when Update() notices the date, and the calendar's keys go back to the general
    // kind.
    shows.Update();
    EXPECT_EQ(ofCalendar(), PREMIUM_SHARDS);
}

class QuestsOfEvents : public LongAims
{
protected:
    static constexpr int64_t day = 86400;

    QuestsOfEvents()
    {
        // High enough for some quests but not for all: the tests rely on tasks that are still
        // closed at this level and on one that asks for level 30.
        Player().m_XpLevels.m_CurrentXpLevel = 6;
        constexpr int64_t first = 1704067200, lasts = 28 * day;
        // Seasons of 28 days are counted from 1 January 2024. After 27 of them it is 26 January
        // 2026, so a season has its whole length ahead, while the month and its shows end in a few
        // days.
        now = first + 27 * lasts + 3600; // a season has just begun
        Start();
    }
    /// Starts the game with what it has saved.
    void Start(const Json& leagues = {}, const Json& quests = {})
    {
        auto& source = game.Make<LeagueSource>();
        game.Make<EventManager>(source);
        game.Make<QuestSystemManager>();
        if (!leagues.IsNull()) source.Load(leagues);
        if (!quests.IsNull()) ASSERT_TRUE(Quests().Load(quests));
        source.calendar.Load();
        EventManager::Current().Update(now);
        Quests().Update();
    }
    static QuestSystemManager& Quests() { return QuestSystemManager::Current(); }
};

TEST_F(QuestsOfEvents, PayForPointsAsTheyCome)
{
    const auto quests = Quests().GetAllValidQuests(eQuestType::NONE);
    ASSERT_EQ(quests.size(), 2u);
    // Three wins give 60 points, 20 each. That passes the first mark at 50, which pays one Gold.
    for (int i = 0; i < 3; ++i) Do({.type = FIGHT_WIN_FIGHT_TYPE});
    EXPECT_EQ(Gold(), 1) << "60 points are more than 50";
    const auto prize = RewardAnalyser::TakeCachedReward(eGameMode::QUEST);
    ASSERT_TRUE(prize);
    EXPECT_THAT(prize->Info, testing::StartsWith("50 points! Whatever you do in the ring earns points."));
    EXPECT_TRUE(Quests().GetAllValidQuests(eQuestType::CHALLENGES_SINGLE_OBJ_QUEST).empty())
        << "the player isn't far enough for these tasks yet";
    // Seven wins in all make 140 points. The sum contains the Gold from before, so nothing that
    // was paid at 50 may be paid again.
    for (int i = 0; i < 4; ++i) Do({.type = FIGHT_WIN_FIGHT_TYPE});
    EXPECT_EQ(Gold(), 1 + 3 + 2) << "single aims are paid at once";
    // Looks for the quest that asks for wins. It has been completed seven times and begins again
    // at 0, so it can be repeated without a claim.
    for (const auto* each : quests)
        if (const TaskBase& first = each->quest->m_QuestTasks.front();
            first.m_TaskDefn.m_eTaskType == FIGHT_WIN_FIGHT_TYPE)
            EXPECT_EQ(first.TaskProgress(), "[40FF80]7x[-] - 0/1") << "and goes on";
}

/// A quest may have been written by anybody. Its row in the list must show what the quest really pays and asks for.
TEST_F(QuestsOfEvents, PromiseWhatTheyPayAndAskForWhatCounts)
{
    // The 30 among the enum parameters is the level needed, and the last field before the quest's
    // own values is a reward of 100. The player is at level 6.
    const Result<QuestDefinition> fromLevel30 =
        QuestDefinition::Read("Mine<Q>1|-1~0~-1~0~-1~-1~-1~0~13~30~0|0|1~0~0~|5|False|4#1#0#100<Q>0<Q>86400");
    ASSERT_TRUE(fromLevel30);
    const auto counts = [](const Quest& quest) { return quest.CanProcessTask(quest.m_QuestTasks.front()); };
    for (const eQuestType type : {eQuestType::NONE, eQuestType::SINGLE_OBJ_QUEST, eQuestType::DAILY_QUEST,
                                  eQuestType::CHALLENGES_SINGLE_OBJ_QUEST}) {
        const Quest quest(*fromLevel30, type, "mine/");
        const TaskBase& task = quest.m_QuestTasks.front();
        // What the row says about the level has to agree with what counts. Where the quest's type
        // ignores the level, LevelNeeded() must not ask for 30 either.
        EXPECT_EQ(task.LevelNeeded() <= PlayerData::Level(), counts(quest)) << EnumText(type);
        EXPECT_EQ(task.m_TaskDefn.m_BasicRwds.empty(), type == eQuestType::NONE) << "only points are paid there";
    }
    // The same task at the same level: a quest for points takes it, while a daily quest leaves it
    // closed until level 30.
    EXPECT_TRUE(counts(Quest(*fromLevel30, eQuestType::NONE, "mine/")));
    EXPECT_FALSE(counts(Quest(*fromLevel30, eQuestType::DAILY_QUEST, "mine/")));
}

TEST_F(QuestsOfEvents, OfTheVipPassAreNotForEverybody)
{
    Quests().GetValidSeasonQuest()->event->modeData.vip_pass = true;
    // Only the quests are made anew. The event manager stays, as it owns the event that was just
    // changed.
    game.Make<QuestSystemManager>().Update();
    EXPECT_FALSE(Quests().GetValidSeasonQuest());
}

TEST_F(QuestsOfEvents, AskForThePlayersShow)
{
    // Collects the show that the first task of each single aim asks for, or -1 if it asks for
    // none.
    auto asked = [] {
        std::vector<int> shows;
        for (const auto* quest : Quests().GetAllValidQuests(eQuestType::SINGLE_OBJ_QUEST))
            shows.push_back(quest->quest->m_QuestTasks[0].m_TaskDefn.m_EnumParams[5]);
        return shows;
    };
    // Collects the kinds of loot case for which these quests pay keys. Other rewards are passed
    // over.
    const auto given = [] {
        std::vector<int> cases;
        for (const auto* quest : Quests().GetAllValidQuests(eQuestType::SINGLE_OBJ_QUEST))
            for (const RewardItem& reward : quest->quest->m_QuestTasks[0].m_TaskDefn.m_BasicRwds)
                if (reward.m_ItemCategory == eItemCategory::GACHA_SHARDS) cases.push_back(reward.m_subType1);
        return cases;
    };
    using testing::Contains;
    EXPECT_THAT(asked(), Contains(static_cast<int>(eShowType::TORVEL)));
    EXPECT_THAT(given(), testing::ElementsAre(static_cast<int>(GachaType::COLLECTION_TORVEL)));
    // From here on there are shows, but the player hasn't joined one. The quests that depend on a
    // show must not count for the player yet.
    game.Make<PlayerTeamSystem>().Begin();
    Quests().Update();
    const auto counts = [](const auto* quest) { return quest->event->m_isTeamSelect && quest->quest->isForPlayer(); };
    EXPECT_TRUE(std::ranges::none_of(Quests().GetAllValidQuests(eQuestType::SINGLE_OBJ_QUEST), counts));
    // No update of the quests follows. The task's show and the kind of key have to change from
    // Torvel to Skelda as soon as the player has chosen.
    ASSERT_TRUE(PlayerTeamSystem::Current().SelectTeamShowType(eShowType::SKELDA));
    EXPECT_TRUE(std::ranges::any_of(Quests().GetAllValidQuests(eQuestType::SINGLE_OBJ_QUEST), counts));
    EXPECT_THAT(asked(), Contains(static_cast<int>(eShowType::SKELDA)));
    EXPECT_THAT(asked(), Contains(-1)) << "others stay";
    EXPECT_THAT(given(), testing::ElementsAre(static_cast<int>(GachaType::COLLECTION_SKELDA)));
    now = DateTime::Parse("2026-02-01", "yyyy-MM-dd")->UnixSeconds();
    PlayerTeamSystem::Current().Update();
    ++now;
    EXPECT_TRUE(std::ranges::none_of(Quests().GetAllValidQuests(eQuestType::SINGLE_OBJ_QUEST), counts))
        << "from the next month's first second on, the player should have to choose again";
}

TEST_F(QuestsOfEvents, SayWhatTheirPrizesAreFor)
{
    for (const auto* quest : Quests().GetAllValidQuests(eQuestType::SINGLE_OBJ_QUEST)) {
        const TaskDefinition& task = quest->quest->m_QuestTasks[0].m_TaskDefn;
        // The amount is large so that most aims are reached at once.
        Do({.type = task.m_eTaskType, .amount = 1000});
        // leaves out quests whose task asks for more than was done
        if (!quest->quest->m_QuestTasks[0].IsTaskCompleted()) continue;
        const auto prize = RewardAnalyser::TakeCachedReward(eGameMode::QUEST);
        ASSERT_TRUE(prize);
        EXPECT_EQ(prize->Title, "Quest done: " + quest->event->league->name);
        EXPECT_EQ(prize->Info, quest->quest->m_QuestTasks[0].TaskDescription());
        // One completed quest is enough. If none was completed, the loop ends and the failure
        // below is reported, so the test can't pass without having checked anything.
        return;
    }
    ADD_FAILURE() << "nothing was done";
}

TEST_F(QuestsOfEvents, ASeasonOpensDayByDayAndLosesNothing)
{
    const QuestSystemManager::EventQuest* season = Quests().GetValidSeasonQuest();
    ASSERT_TRUE(season);
    EXPECT_EQ(season->quest->m_QuestTasks.size(), 28u);
    // The second task asks for these specials but opens a day later, so they count for nothing
    // now. The same five are done again on the next day and complete it.
    Do({.type = PERFORM_SPECIALS, .amount = 5});
    EXPECT_EQ(Quests().GetSeasonQuestBadgeCount(), 1) << "that is for tomorrow";
    Do({.type = FIGHT_WIN_FIGHT_TYPE});
    const int64_t before = Player().m_wallet.Cash();
    EXPECT_EQ(Quests().Claim(*season, 0).size(), 1u);
    // The second claim of the same task gives an empty list, and the cash below shows that it was
    // paid once.
    EXPECT_TRUE(Quests().Claim(*season, 0).empty());
    EXPECT_EQ(Player().m_wallet.Cash(), before + 100);
    now += day;
    Do({.type = PERFORM_SPECIALS, .amount = 5});
    EXPECT_TRUE(season->quest->m_QuestTasks[1].CanClaim());

    // The second task is completed but not claimed at this point. Both saves are needed, because
    // the season's event comes from the leagues and the progress from the quests.
    const Json leagues = LeagueSource::Current().Pack(), quests = Quests().Pack();
    now += 28 * day; // the player stayed away until the season had ended
    Start(leagues, quests);
    // The reward that was never claimed arrives as a message once the season is over.
    EXPECT_EQ(Waiting(), 1u);
    const Json after = Quests().Pack();
    // Starts from the save made after that message. It has to record that the season is settled,
    // or each start would send the reward again.
    Start(leagues, after);
    EXPECT_EQ(Waiting(), 1u);
}

TEST_F(LongAims, APlaceInAnEventIsGoodEnoughOrNot)
{
    struct Case
    {
        eRankType rule;
        int first, last;
        float percent;
        int64_t lowest; // the worst place that still meets the condition
    };
    // Not a round number, so that percentages have to be rounded: 10 percent of 95 is 9.5, which
    // makes place 10 the last good one, and 1 percent is 0.95, which makes it place 1. With 0.5
    // percent, as with a rank of 0, each place is good enough.
    constexpr int64_t players = 95;
    for (const auto& [rule, first, last, percent, lowest] :
         {Case{eRankType::Rank, 3, 0, 0.0f, 3}, Case{eRankType::Rank, 0, 0, 0.0f, players},
          Case{eRankType::RankRange, 1, 20, 0.0f, 20}, Case{eRankType::RankTopPerc, 0, 0, 10.0f, 10},
          Case{eRankType::RankTopPerc, 0, 0, 1.0f, 1}, Case{eRankType::RankTopPerc, 0, 0, 0.5f, players}}) {
        TaskBase task({.m_eTaskType = REACH_LB_RANK, .m_floatParam1 = percent, .m_intParams = {1, first, last}});
        task.m_TaskDefn.m_EnumParams[1] = static_cast<int>(rule);
        // Reports each place once. Good places run from 1 to the worst one allowed without a gap,
        // so their number is that place: with rank 3, the places 1, 2 and 3 count, which makes 3.
        // The count goes on past the single success that the task asks for.
        for (int64_t rank = 1; rank <= players; ++rank)
            task.Count({.type = REACH_LB_RANK, .mode = eGameMode::PVP_EVENT, .rank = rank, .ranked = players});
        EXPECT_EQ(task.m_iTaskCompletionCount, lowest) << task.TaskDescription();
    }
}

TEST_F(LongAims, APlaceIsThePlayersOrTheAlliances)
{
    // The first number is the task's third enum parameter, the second what should count. One place
    // of the player and one of the alliance are reported: 0 accepts both, while 1 and 2 accept one
    // of them.
    for (const auto& [boards, counted] : {std::pair(0, 2), std::pair(1, 1), std::pair(2, 1)}) {
        TaskBase task({.m_eTaskType = REACH_LB_RANK, .m_intParams = {1, 3, 0}});
        task.m_TaskDefn.m_EnumParams[1] = static_cast<int>(eRankType::Rank);
        task.m_TaskDefn.m_EnumParams[2] = boards;
        for (bool isAlliances : {false, true})
            task.Count({.type = REACH_LB_RANK, .flag = isAlliances, .rank = 1, .ranked = 9});
        EXPECT_EQ(task.m_iTaskCompletionCount, counted) << boards;
    }
}
