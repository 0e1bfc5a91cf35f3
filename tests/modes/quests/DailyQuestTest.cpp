/*
 * Checks how the player's daily and beginner tasks are read from text, counted, described, paid,
 * saved and renewed. Most tests send happenings through the global signal Happening::OnDone, which
 * reaches the quests of the current DailyQuestManager, and then look at progress, wallet and loot
 * cases. Time is the shared variable now: after changing it, a test has to call
 * CheckEventTriggers() before the quests notice a new day. A restart is played by making a new
 * manager and loading what the former one packed. The tests of wording and parsing build a
 * TaskBase straight from a definition and need no quest.
 */
#include "modes/quests/DailyQuestManager.h"

#include "engine/data/Texts.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/OnePlayer.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/Happening.h"
#include "roster/Warehouse.h"

#include <gmock/gmock.h>

using enum eQuestTaskTypes;
using eQuestType::BEGINNER_QUEST, eQuestType::DAILY_QUEST;

class PlayersTasks : public OnePlayer
{
protected:
    // Places in the table of daily tasks, counted from 0. If the table's order changes, these must
    // change with it, or the tests look at other tasks.
    static constexpr size_t winOne = 0, winThree = 5, finishOthers = 7;

    // After this, the daily quest has to exist, because Daily() uses the result of GetQuest()
    // without a check for null.
    PlayersTasks()
    {
        game.Make<QuestCallbackManager>();
        game.Make<DailyQuestManager>().Begin();
    }

    // Looks the manager up on each call instead of keeping a reference, because tests replace it
    // with game.Make() halfway through.
    DailyQuestManager& Manager() { return DailyQuestManager::Current(); }
    TaskBase& Daily(size_t task) { return Manager().GetQuest(DAILY_QUEST)->m_QuestTasks.at(task); }
    static void Do(const Happening& happening) { Happening::OnDone(happening); }
    // Reports a won match and nothing else. Tasks that ask for playing a match need a happening of
    // their own, PLAY_ONE_MATCH.
    static void Win() { Do({.type = FIGHT_WIN_FIGHT_TYPE, .mode = eGameMode::STORY_MODE}); }
};

TEST_F(PlayersTasks, OfTheDayPayOnceAndBeginAnewAtMidnight)
{
    EXPECT_FALSE(Manager().Claim(DAILY_QUEST, winOne));
    Win(); // the match of the first lesson
    // The first check of the calendar must not be taken for a new day: the win just before it has
    // to survive, as the progress below shows.
    TimedEventsManager().CheckEventTriggers();
    EXPECT_EQ(Daily(winOne).TaskProgress(), "1/1");
    EXPECT_EQ(Daily(winThree).TaskProgress(), "1/3");
    EXPECT_EQ(Manager().GetClaimCount(), 1);
    const auto claimed = Manager().Claim(DAILY_QUEST, winOne);
    ASSERT_TRUE(claimed);
    EXPECT_EQ(claimed->rewards.size(), 3u);
    EXPECT_EQ(Player().m_wallet.Cash(), 80);
    EXPECT_EQ(Items().m_LootCases.GetGachaShards(GachaType::DAILY_QUEST_SHARDS1), 1);
    EXPECT_FALSE(Manager().Claim(DAILY_QUEST, winOne));

    // Saves after the claim and restarts. The mark of the claim has to be in the save, or a
    // restart would let the player claim the same reward again.
    const Json saved = Manager().Pack(DAILY_QUEST);
    game.Make<DailyQuestManager>();
    ASSERT_TRUE(Manager().Load(DAILY_QUEST, saved));
    EXPECT_TRUE(Daily(winOne).m_IsTaskRwdBasicClaimed());
    EXPECT_EQ(Daily(winThree).TaskProgress(), "1/3");

    // One day in seconds. The calendar is asked afterwards, and both the progress and the mark of
    // the claim begin anew.
    now += 86'400;
    TimedEventsManager().CheckEventTriggers();
    EXPECT_EQ(Daily(winThree).TaskProgress(), "0/3");
    EXPECT_FALSE(Daily(winOne).m_IsTaskRwdBasicClaimed());
}

TEST_F(PlayersTasks, OfTheDayPayAtMidnightWhatIsUnclaimed)
{
    // Lets the calendar know today first, so that the later call is a change of day and not the
    // first launch.
    TimedEventsManager().CheckEventTriggers();
    // Nine keys and the one that the task pays make ten, which fill a loot case. That is why the
    // reward told later has four parts instead of the three of a usual claim.
    Items().m_LootCases.AddGachaShards(GachaType::DAILY_QUEST_SHARDS1, 9);
    Win();
    // These are steps and not distances from the start: the clock goes to tomorrow, back to today
    // and to tomorrow again. The unclaimed reward is paid at the first step. Cash must still be 80
    // and keys 10 after the other two, or changing the clock would pay again.
    for (const int days : {1, -1, 1}) {
        now += days * 86'400;
        TimedEventsManager().CheckEventTriggers();
        EXPECT_EQ(Player().m_wallet.Cash(), 80);
        EXPECT_EQ(Items().m_LootCases.GetGachaShards(GachaType::DAILY_QUEST_SHARDS1), 10);
    }
    const auto told = RewardAnalyser::TakeCachedReward(eGameMode::QUEST);
    ASSERT_TRUE(told);
    EXPECT_EQ(told->Rewards.size(), 4u) << "a loot case is full";
    // Taking the cached reward also removes it, so the player is told about it once.
    EXPECT_FALSE(RewardAnalyser::TakeCachedReward(eGameMode::QUEST));
}

/// A player who changes the device's clock gets no new tasks for a day that they have had, and loses none.
TEST_F(PlayersTasks, OfADayStayAsTheyWere)
{
    constexpr int day = 86'400;
    // Travels to a time and restarts there. The calendar is asked before packing, so the change of
    // day is in the save. The save goes through its written form and back, which would reveal
    // whatever is lost in writing. A failed ASSERT_TRUE leaves this lambda but not the test that
    // calls it.
    const auto goTo = [&](int64_t time) {
        now = time;
        TimedEventsManager().CheckEventTriggers();
        const Json saved = *Json::Parse(Manager().Pack(DAILY_QUEST).Write());
        game.Make<DailyQuestManager>();
        ASSERT_TRUE(Manager().Load(DAILY_QUEST, saved));
    };
    const int64_t today = now;
    goTo(today);
    Win();
    ASSERT_TRUE(Manager().Claim(DAILY_QUEST, winOne));
    // Goes far ahead, far back, to the next day and far ahead once more, each time by way of
    // today. Today's 1/3 and its claim must be there after each return, so the manager has to
    // remember more than the day it is at.
    for (const int away : {40, -365, 1, 40}) {
        goTo(today + int64_t{away} * day);
        EXPECT_EQ(Daily(winThree).TaskProgress(), "0/3") << away;
        goTo(today);
        EXPECT_EQ(Daily(winThree).TaskProgress(), "1/3") << away;
        EXPECT_FALSE(Manager().Claim(DAILY_QUEST, winOne)) << away;
    }
    // Tomorrow was visited in the loop and left at 0/3. A win now makes it 1/3, and this has to
    // last through a trip to today and back. The day after tomorrow hasn't been visited yet and
    // begins at 0/3.
    goTo(today + day);
    Win();
    goTo(today);
    goTo(today + day);
    EXPECT_EQ(Daily(winThree).TaskProgress(), "1/3")
        << "the task should be as the player left it at the first visit to this day";
    goTo(today + 2 * day);
    EXPECT_EQ(Daily(winThree).TaskProgress(), "0/3");
}

TEST_F(PlayersTasks, OfTheDayTurnOnceADayWhereverThePlayerIs)
{
    // 8 March 2024, as seconds since 1970: in the days that follow, Vienna's clocks are put forward
    now = 1'709'899'200;
    TimedEventsManager calendar;
    // Checks once before anybody listens, so that the first launch isn't counted as a change of
    // day.
    calendar.CheckEventTriggers();
    int days = 0;
    const Connection counting = TimedEventsManager::OnLastLaunchDateChangeEvent_UTC.Connect([&] { ++days; });
    // The first two zones are 11 hours behind and 13 hours ahead of UTC, so their local dates
    // change at quite other times than the UTC date. The time runs on from zone to zone: Vienna
    // gets the last ten of thirty days, from 28 March on, and its clocks change on 31 March.
    for (const char* zone : {"Pacific/Pago_Pago", "Pacific/Apia", "Europe/Vienna"}) {
        setenv("TZ", zone, 1);
        tzset();
        days = 0;
        // Starts at noon UTC and asks 240 times, an hour apart. The last check is at 11:00 on the
        // tenth day after, so ten midnights have passed and ten changes must have been reported.
        for (int hour = 0; hour < 10 * 24; ++hour, now += 3600) calendar.CheckEventTriggers();
        EXPECT_EQ(days, 10) << zone;
    }
}

TEST_F(PlayersTasks, AskForTheOthers)
{
    const auto& tasks = Manager().GetQuest(DAILY_QUEST)->m_QuestTasks;
    // Fulfils each task with its own maximum and kind, except for the episode and the task that
    // asks for the others. The latter is told apart by its address, so tasks must be a reference
    // to the quest's vector and not a copy.
    for (const TaskBase& task : tasks)
        if (task.m_TaskDefn.m_eTaskType != EPISODE_COMPLETION && &task != &tasks[finishOthers])
            Do({.type = task.m_TaskDefn.m_eTaskType,
                .amount = task.TaskMax(),
                .mode = eGameMode::STORY_MODE,
                .kind = task.m_TaskDefn.m_EnumParams[0]});
    // The two that were left out. The task for the others asks for just this number, so it is
    // completed by the rest alone and can be claimed as well, which adds the one below.
    const size_t done = tasks.size() - 2;
    EXPECT_EQ(Daily(finishOthers).TaskProgress(), Text::Format("{0}/{0}", done));
    EXPECT_EQ(Manager().GetClaimCount(), done + 1) << "an episode is left";
}

TEST_F(PlayersTasks, KeysFillOneLootCaseAfterTheOther)
{
    Manager().GiveBeginnerQuest();
    LootCases& cases = Items().m_LootCases;
    // One key short of a full case. The task pays two: the first makes ten and turns into a loot
    // case, the second is left over and begins the next kind of case.
    cases.AddGachaShards(GachaType::DAILY_QUEST_SHARDS1, 9);
    for (int i = 0; i < 3; ++i) Win();
    const auto claimed = Manager().Claim(DAILY_QUEST, winThree); // this task pays two keys for loot cases
    ASSERT_TRUE(claimed);
    EXPECT_THAT(claimed->filledLootCases, testing::ElementsAre(GachaType::DAILY_QUEST_SHARDS1));
    EXPECT_EQ(cases.GetGachaQuantity(GachaType::DAILY_QUEST_SHARDS1), 1);
    EXPECT_EQ(cases.GetGachaShards(GachaType::DAILY_QUEST_SHARDS2), 1);
    EXPECT_EQ(DailyQuestManager::GetLootCase(DAILY_QUEST), GachaType::DAILY_QUEST_SHARDS2);
    EXPECT_EQ(DailyQuestManager::GetLootCase(BEGINNER_QUEST), GachaType::RANDOM1068);

    // Loads into the same manager. The kind of key that a claimed task has paid must come from the
    // save, because the kind to be filled now is another one.
    const Json saved = *Json::Parse(Manager().Pack(DAILY_QUEST).Write());
    ASSERT_TRUE(Manager().Load(DAILY_QUEST, saved));
    // Finds the kind of loot case whose keys a task shows as its reward, or MAX if it has no keys.
    const auto keysOf = [this](size_t task) {
        const std::vector<RewardItem> rewards = DailyQuestManager::GetRewards(DAILY_QUEST, Daily(task));
        const auto keys = std::ranges::find(rewards, eItemCategory::GACHA_SHARDS, &RewardItem::m_ItemCategory);
        return keys == rewards.end() ? GachaType::MAX : static_cast<GachaType>(keys->m_subType1);
    };
    EXPECT_EQ(keysOf(winThree), GachaType::DAILY_QUEST_SHARDS1) << "what it has paid stays as it was";
    // This task is completed by the wins too but not claimed, so its key will go to the case that
    // is being filled now.
    EXPECT_EQ(keysOf(winOne), GachaType::DAILY_QUEST_SHARDS2);
}

TEST_F(PlayersTasks, KeysMayFillSeveralLootCasesAtOnce)
{
    constexpr size_t playTen = 11; // index of a task that pays fifteen keys for loot cases
    constexpr GachaType first = GachaType::RANDOM1068;
    Manager().GiveBeginnerQuest();
    // Five keys and the fifteen of the task make twenty, which are two cases of ten. The list of
    // filled cases names the same kind once for each case.
    Items().m_LootCases.AddGachaShards(first, 5);
    for (int i = 0; i < 10; ++i) Do({.type = PLAY_ONE_MATCH, .mode = eGameMode::STORY_MODE});
    const auto claimed = Manager().Claim(BEGINNER_QUEST, playTen);
    ASSERT_TRUE(claimed);
    EXPECT_THAT(claimed->filledLootCases, testing::ElementsAre(first, first));
    EXPECT_EQ(Items().m_LootCases.GetGachaQuantity(first), 2);
}

TEST_F(PlayersTasks, CountOnlyWhatTheyAskFor)
{
    const auto& roster = Warehouse::Current().m_CharMasterCollection;
    const CharacterDetails* titan = roster.GetCharacter(eCharacterNames::Titan, eRarity::STAR_1);
    const CharacterDetails* falcon = roster.GetCharacter(eCharacterNames::Falcon, eRarity::STAR_3);
    ASSERT_TRUE(titan && falcon);
    // A task is written as fields between bars: type, enum parameters, a number with decimals,
    // whole numbers, and more that may be missing. Values within a field are separated by ~. The
    // first whole number is usually the amount asked for, here far above what happens, so the
    // maximum can't hide a wrong count. In the rows about 900 in currency, False asks for spending
    // and True for earning, so spending 50 counts 50 for one and nothing for the other.
    struct Case
    {
        const char* task;
        Happening happening;
        double counted;
    } cases[] = {
        {"2|0~-1~2~-1|0|9~0~0", {.type = CHAR_LVL_UP, .amount = 2, .who = titan}, 2},
        {"2|0~-1~2~-1|0|9~0~0", {.type = CHAR_LVL_UP, .amount = 2, .who = falcon}, 0},
        {"2|0~2~-1~-1|0|9~0~0", {.type = CHAR_LVL_UP, .amount = 2, .who = falcon}, 2},
        {"0|0~-1~2~-1~-1~0~0~0~13|0|9", {.type = FIGHT_WIN_AGAINST_OPP, .mode = eGameMode::CAMPAIGN_EVENT}, 1},
        {"0|0~-1~16~-1~-1~0~0~0~13|0|9", {.type = FIGHT_WIN_AGAINST_OPP, .mode = eGameMode::PVE_EVENT}, 0},
        {"0|0~-1~0~-1~-1~0~0~0~13|0|9~0~0~Cup", {.type = FIGHT_WIN_AGAINST_OPP}, 0},
        {"0|0~-1~0~-1~-1~0~0~0~4|0|9", {.type = FIGHT_WIN_AGAINST_OPP}, 0},
        {"5|4|0|900~1~-1||False", {.type = USE_ITEM, .amount = 50, .item = {eItemCategory::CURRENCY, 1}}, 50},
        {"5|4|0|900~1~-1||True", {.type = USE_ITEM, .amount = 50, .item = {eItemCategory::CURRENCY, 1}}, 0},
        {"5|4|0|900~0~-1||False", {.type = USE_ITEM, .amount = 50, .item = {eItemCategory::CURRENCY, 1}}, 0},
        {"5|0|0|900", {.type = USE_ITEM, .amount = 1, .item = {eItemCategory::HEAL_REVIVE_KIT, 4}}, 1},
        {"9|5~0~-1~-1~0~-1~0~0~13|0|9", {.type = PERFORM_SPECIALS, .kind = 2}, 0},
        {"9|0~0~-1~-1~0~-1~0~0~13|0|9", {.type = PERFORM_SPECIALS, .kind = 2, .flag = true}, 0},
    };
    for (const Case& it : cases) {
        Result<TaskDefinition> definition = TaskDefinition::Read(it.task);
        ASSERT_TRUE(definition) << definition.Error();
        // A new task for each case, so that counts begin at 0 and the cases don't affect each
        // other.
        TaskBase task(*definition);
        task.Count(it.happening);
        EXPECT_EQ(task.TaskCount(), it.counted) << it.task;
    }
    // The whole numbers of this type name the place of the episode and no amount. The leading 2
    // therefore must not be taken for a count of two.
    TaskBase episode(*TaskDefinition::Read("11|0|0|2~0~1"));
    EXPECT_EQ(episode.Count({.type = COMPLETE_SP_STORY_EPISODE, .place = {2, 0, 1}}), 1) << "once, not twice";
}

/// Tasks that ask for training must ask for matches instead once nobody is left to train. Otherwise, they could never
/// be finished.
TEST_F(PlayersTasks, OfTrainingAskForMatchesOnceNobodyIsLeftToTrain)
{
    // Place of the training task in the daily quest.
    constexpr size_t train = 4;
    const Happening match{.type = PLAY_ONE_MATCH, .mode = eGameMode::STORY_MODE};
    Do(match);
    EXPECT_EQ(Daily(train).TaskProgress(), "0/3") << "the player has no wrestler yet, so the match shouldn't count";
    for (const auto name : {eCharacterNames::Titan, eCharacterNames::Falcon})
        Player().AddedCharactersToOwnedList(name, eRarity::STAR_3, 1, "");
    const auto top = [&](eCharacterNames name) {
        Player().GetOwnedCharacterDetails(name, eRarity::STAR_3)->InitCharacterDetailsForMaxRankAndLevel();
    };
    // One of two wrestlers is fully trained. As long as another can still gain levels, the task
    // stays with training and matches don't count.
    top(eCharacterNames::Titan);
    Do(match);
    EXPECT_EQ(Daily(train).TaskProgress(), "0/3") << "there is still Falcon";
    EXPECT_EQ(Daily(train).TaskDescription(), "Train your wrestlers by 3 levels");
    // Two of three levels are gained before the task changes. They are kept, so a single match
    // completes it: 2 + 1 = 3.
    Do({.type = CHAR_LVL_UP, .amount = 2});
    top(eCharacterNames::Falcon);
    EXPECT_EQ(Daily(train).TaskDescription(), "Play 3 matches");
    Do(match);
    EXPECT_EQ(Daily(train).TaskProgress(), "3/3");
    EXPECT_TRUE(Manager().Claim(DAILY_QUEST, train));
}

TEST_F(PlayersTasks, AllHaveWordsAndRewards)
{
    Manager().GiveBeginnerQuest();
    for (eQuestType type : {DAILY_QUEST, BEGINNER_QUEST})
        for (const TaskBase& task : Manager().GetQuest(type)->m_QuestTasks) {
            const std::string text = task.TaskDescription();
            // A brace would be a placeholder that nobody has filled in, and k_ the key of a text
            // that wasn't found.
            EXPECT_THAT(text, testing::Not(testing::AnyOf("", testing::HasSubstr("{"), testing::HasSubstr("k_"))));
            EXPECT_FALSE(task.m_TaskDefn.m_BasicRwds.empty()) << text;
        }
}

TEST_F(PlayersTasks, ExplainWhatCountsWhereThatMaySurprise)
{
    const std::pair<const char*, const char*> known[] = {
        {"13|1~0~-1~-1~0~-1~0~0~13~1~0|0|15~0~0~|0|False||", "unless they are blocked"}, // asks for 15 strikes
        {"9|8~0~-1~-1~0~-1~0~0~13~1~0|0|5~0~0~|0|False||", "Reversals don't"},           // asks for 5 specials
        // asks for 2 wins with a certain wrestler
        {"1|-1~0~-1~0~5~-1~-1~0~13~1~0|0|2~0~0~|0|False||", "in the ring at the end"},
        {"1|-1~0~-1~0~-1~-1~-1~0~13~1~0|0|2~0~0~|0|False||", ""}}; // asks for 2 wins
    for (const auto& [text, explained] : known) {
        const auto task = TaskDefinition::Read(text);
        ASSERT_TRUE(task);
        const std::string key = task->InfoKey();
        // Each string contains the empty one, so this line can't fail for a task that needs no
        // explanation. The next line covers that case: the key must be empty exactly if no words
        // are expected.
        EXPECT_THAT(key.empty() ? "" : Texts::Get(key), testing::HasSubstr(explained));
        EXPECT_EQ(key.empty(), *explained == 0);
    }
}

TEST_F(PlayersTasks, ReadAsSentences)
{
    struct Case
    {
        const char *task, *english, *german;
    };
    // The numbers in a definition aren't always those in the sentence. In the last row, 1 and 2
    // count from 0 and become season 2, episode 3. An amount of one has words of its own, such as
    // "a match", and large amounts get the separator of the language: 9,000 or 9.000.
    const Case cases[] = {
        {"1|-1~4~2~2~-1~-1~-1~0~0|0|3", "Win 3 matches in events on “Easy” with a Powerhouse at 3 stars",
         "Gewinne 3 Kämpfe in Events auf „Leicht“ mit einem Wrestler der Klasse Kraftpaket mit 3\u00A0Sternen"},
        {"1|-1~0~0~0~2~-1~-1~0~13|0|1", "Win a match with Titan at one star",
         "Gewinne einen Kampf mit Titan mit einem Stern"},
        {"1|-1~0~-1~1~-1~0~-1~1~13|0|5", "Win 5 matches by pinfall in the story with a wrestler from Torvel",
         "Gewinne 5 Kämpfe durch Pin in der Story mit einem Wrestler von Torvel"},
        {"13|1~0~-1~-1~0~-1~0~0~13|0|20", "Land 20 strikes", "Lande 20 Schläge"},
        {"13|2~0~-1~-1~0~-1~0~0~13|0|1", "Taunt your opponent", "Provoziere deinen Gegner"},
        {"15|0|0|1", "Watch a video", "Sieh ein Video an"},
        {"2|0~2~-1~-1|0|15", "Train your wrestlers by 15 levels (counts for a wrestler at 3 stars)",
         "Trainiere deine Wrestler um 15 Stufen (zählt bei einem Wrestler mit 3\u00A0Sternen)"},
        {"5|4|0|9000~1~-1", "Spend 9,000 Cash", "Gib 9.000 Cash aus"},
        {"5|4|0|300~-1~-1", "Spend 300 in any currency", "Gib 300 in beliebiger Währung aus"},
        {"5|5|0|3~4~-1", "Use Comeback kit 3 times", "Verwende 3-mal Comeback-Set"},
        {"5|0|0|3", "Use any item 3 times", "Verwende 3-mal einen beliebigen Gegenstand"},
        {"4|1|0|1", "Open a loot case: “Daily loot case”", "Öffne eine Beutekiste: „Tägliche Beutekiste“"},
        {"6|0~-1~-1~-1~1|0|3", "Gain 3 levels of overdrive in your squad with extra copies",
         "Hol im Kader 3 Stufen Overdrive durch weitere Kopien"},
        {"12|0~0~2|0|1~10", "Finish a ranked event in position 1-10 with your alliance",
         "Beende ein Event mit Rangliste auf Platz 1-10 mit deiner Allianz"},
        {"1|-1~0~-1~20~-1~-1~-1~0~13|0|2", "Win 2 matches against somebody nearby",
         "Gewinne 2 Kämpfe gegen jemanden in der Nähe"},
        {"8|0|0|1", "Finish an episode or an event", "Beende eine Episode oder ein Event"},
        {"10|1~-1~-1|3000|0", "Deal 3,000 damage in the story", "Verursache 3.000 Schaden in der Story"},
        {"11|0|0|-1~1~2", "Finish season 2, episode 3", "Beende Saison 2, Episode 3"},
    };
    for (const Case& it : cases) {
        const Result<TaskDefinition> definition = TaskDefinition::Read(it.task);
        ASSERT_TRUE(definition) << definition.Error();
        // The language is global and read when a description is made, so it has to be set before
        // each of the two.
        ASSERT_TRUE(Texts::SetLanguage("English"));
        EXPECT_EQ(TaskBase(*definition).TaskDescription(), it.english);
        ASSERT_TRUE(Texts::SetLanguage("German"));
        EXPECT_EQ(TaskBase(*definition).TaskDescription(), it.german);
    }
}

TEST_F(PlayersTasks, HaveTheFormOfEachNumberInArabic)
{
    ASSERT_TRUE(Texts::SetLanguage("Arabic"));
    // Arabic has a form for two without a numeral, one for 3 to 10 and one for 11 to 99. Above
    // that, the last two digits decide: 103 takes the form of 3, while 100 has a form of its own.
    const std::pair<const char*, const char*> cases[] = {{"2", "نفّذ ضربتين"},
                                                         {"10", "نفّذ 10 ضربات"},
                                                         {"15", "نفّذ 15 ضربة"},
                                                         {"100", "نفّذ 100 ضربة"},
                                                         {"103", "نفّذ 103 ضربات"}};
    for (const auto& [count, text] : cases) {
        const Result<TaskDefinition> strikes = TaskDefinition::Read("13|1~0~-1~-1~0~-1~0~0~13|0|" + std::string(count));
        ASSERT_TRUE(strikes) << strikes.Error();
        EXPECT_THAT(TaskBase(*strikes).TaskDescription(), testing::EndsWith(text));
    }
}

TEST_F(PlayersTasks, DefinitionsFromOutsideAreReadWithCare)
{
    // These are an empty text, a type that is no number, a type that doesn't exist, and letters in
    // place of an enum parameter, the decimal number and a whole number.
    for (const char* bad : {"", "x", "99", "1|a", "1||x", "1||0|1~b"}) EXPECT_FALSE(TaskDefinition::Read(bad)) << bad;
    const Result<TaskDefinition> task = TaskDefinition::Read("5|1~~5|0.5|7|3|true|7#3#0#2~~4#0#-1#100~9#1#0#-4");
    ASSERT_TRUE(task);
    // A parameter that is left empty becomes 0, as the second one here. Those after the end of the
    // list keep their defaults, which differ from place to place.
    EXPECT_THAT(task->m_EnumParams, testing::ElementsAre(1, 0, 5, 0, -1, -1, -1, 0, 13, 0, 0));
    // Four rewards are written, among them an empty one and one with the amount -4. Two are left,
    // and the definition as a whole is still accepted.
    EXPECT_EQ(task->m_BasicRwds.size(), 2u);
    EXPECT_FALSE(QuestDefinition::Read("NoTasks<Q><Q>"));
}
