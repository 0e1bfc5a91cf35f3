// Events as their leagues describe them, and the rewards that the player's points bring.
#include "backend/VXLeague.h"
#include "engine/data/Text.h"
#include "modes/events/EventConfigSO.h"
#include "modes/events/EventData.h"
#include "player/OnePlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Returns a value, so it can't use ASSERT, which needs a void function. A text that fails to parse
// marks the test as failed and yields a default Json, and the test then runs on with that.
Json Parsed(const std::string& text)
{
    Result<Json> json = Json::Parse(text);
    EXPECT_TRUE(json) << json.Error();
    return json ? *json : Json();
}

// A part about something unknown is passed over when a known part beside it is met, but such a
// part alone is not enough. So "fight;==;3" fails for a player with only a score, while
// "score;>=;10!fight;==;3" passes at 10 points. A part that is known and not met still fails the
// whole list: rank 150 misses "top;<=;100" in spite of 1200 points.
TEST(EventConditions, AskForWhatIsKnown)
{
    const struct
    {
        const char* conditions;
        EventStanding player;
        bool isMet;
    } cases[] = {
        {"top;<=;10", {.rank = 10}, true},
        {"top;<=;10", {.rank = 11}, false},
        {"top;<=;10", {.score = 500}, false}, // without a known rank, the condition isn't met
        {"top;<>;11|50", {.rank = 50}, true},
        {"top;<>;5", {.rank = 5}, false}, // "<>" needs two numbers, so this range is invalid
        {"score;>=;1000!top;<=;100", {.rank = 150, .score = 1200}, false},
        {"score;>=;1000!top;<=;100", {.score = 1200}, true},
        {"per;<=;15", {.rank = 15, .totalEntries = 100}, true},
        {"per;<=;1", {.rank = 3, .totalEntries = 1000}, true},
        {"per;<=;1", {.rank = 3, .totalEntries = 0}, false},
        {"fight;==;3", {.score = 10}, false},
        {"score;>=;10!fight;==;3", {.score = 10}, true},
        {"top;=;5!rank;<=;5", {.rank = 5}, false}, // false: neither part is a valid condition
    };
    // The "per" cases compare the rank as a percentage of all entries: 3 of 1000 is 0.3, which is
    // within 1, and 15 of 100 is exactly 15. With 0 entries there is no percentage, so the
    // condition isn't met.
    for (const auto& each : cases) {
        const auto conditions = RwdCondition::ParseList(each.conditions);
        ASSERT_TRUE(conditions) << each.conditions;
        EXPECT_EQ(RwdCondition::AreMet(*conditions, each.player), each.isMet) << each.conditions;
    }
    // These must fail to parse at all: a missing number, a number that isn't one, and an empty
    // part at the end. An unknown operator such as the "=" above does parse, and is merely never
    // met.
    for (const char* broken : {"top;<=", "score;>=;many", "top;<=;10!!"})
        EXPECT_FALSE(RwdCondition::ParseList(broken)) << broken;

    // Names with "ps." are looked up in the profile. A missing entry doesn't count as 0, so
    // "ps.losses;>=;0" isn't met, while the text "Ann" does come out below 0.
    const Json profile = Parsed(R"({"wins": 3, "name": "Ann"})");
    for (const auto& [condition, isMet] :
         {std::pair{"ps.wins;>=;3", true}, {"ps.losses;>=;0", false}, {"ps.name;<;0", true}})
        EXPECT_EQ(RwdCondition::AreMet(*RwdCondition::ParseList(condition), {.profile = &profile}), isMet) << condition;
}

/// Featured wrestlers bring more points. A table may name the same wrestler with several numbers of stars.
TEST(FeaturedCharacters, MayBeListedWithSeveralStars)
{
    // Polar stands in the table twice, so a lookup that kept one entry for each wrestler would
    // lose STAR_5 or STAR_6. STAR_4 is listed for Oak only and must not rub off on Polar.
    const FeaturedCharacters featured(Parsed(R"({"characterBonus": [{"bonusPoint": "40", "zaruvEroze": [
        {"char": "Polar", "rarity": "STAR_5"}, {"char": "Oak", "rarity": "STAR_4"},
        {"char": "Polar", "rarity": "STAR_6"}]}]})"));
    for (const auto& [stars, isFeatured] :
         {std::pair{eRarity::STAR_4, false}, {eRarity::STAR_5, true}, {eRarity::STAR_6, true}})
        EXPECT_EQ(featured.Contains(eCharacterNames::Polar, stars), isFeatured);
}

TEST(EventRewards, NameWhatTheyGive)
{
    // Mixes the forms that a reward may take: "rwds" and "rwd" together, quantities as text or
    // number, a category in lower case, and a group with spaces around it. The unknown category
    // and the null must be dropped without spoiling the rest.
    const std::optional<RwdData> data = RwdData::Read(Parsed(R"({"cond": "score;>=;500", "rwds": [
        {"rwItem": "currency", "subType1": "Gold", "qty": "50", "group": " A "},
        {"rwItem": "CHARACTERS", "subType1": "Titan", "subType2": "STAR_3", "qty": 1},
        {"rwItem": "CHARACTERS", "subType1": "Nobody", "subType2": "MAX", "qty": 1},
        {"rwItem": "NOTHING_KNOWN", "qty": 1}, null],
        "rwd": {"rwItem": "ENERGY_REFILLS", "subType1": "ENERGY_REFILLS_MAX", "subType2": "?", "qty": 2}})"));
    ASSERT_TRUE(data);
    std::vector<std::string> items;
    for (const RewardItem& item : data->rewards)
        items.push_back(
            Text::Format("{0} {1} {2} x{3}", item.m_ItemCategory, item.m_subType1, item.m_subType2, item.m_quantity));
    // Rewards of "rwds" come first, then the one of "rwd". Sub-types are shown as numbers, with -1
    // for a missing or unknown name. The unknown wrestler therefore stays in the list as -1,
    // unlike the unknown category. For ENERGY_REFILLS, the unreadable second sub-type gives 0
    // instead.
    EXPECT_THAT(items,
                ElementsAre("CURRENCY 0 -1 x50", "CHARACTERS 2 2 x1", "CHARACTERS -1 -1 x1", "ENERGY_REFILLS 1 0 x2"));
    EXPECT_EQ(data->rewards.front().m_group, "A");
    // The result is the limit itself, 500, and not the 1 point still lacking. Once the limit is
    // reached, the result is empty.
    EXPECT_EQ(data->MissingScore(499), 500.0);
    EXPECT_FALSE(data->MissingScore(500));
    // A quantity that can't be read rejects the whole entry, where an unknown category only drops
    // one reward.
    EXPECT_FALSE(RwdData::Read(Parsed(R"({"rwd": {"rwItem": "CURRENCY", "qty": "lots"}})")));
}

class Events : public OnePlayer
{
protected:
    // Both texts are pasted into JSON lists, so each must be a complete JSON object. The default
    // for the rewards may name a constant declared further down, because default arguments are
    // looked up in the finished class.
    std::shared_ptr<QV_League> League(const std::string& custom, const std::string& rewards = threeRewards)
    {
        VXLeague described{.id = "L1", .startTimeStamp = now - 60, .endTimeStamp = now + 3600, .remaining = 3600};
        // The description "points" is what "progress_lb_tag" in the custom data refers to. An
        // event finds the id "b1" through it.
        described.configs = Parsed(R"({"leaderboards": [{"lb_id": "b1", "lb_description": "points"}],
            "custom": [)" + custom +
                                   R"(], "rewards": [)" + rewards + "]}");
        auto league = std::make_shared<QV_League>();
        league->CopyFrom(described, now);
        league->SetStatus(QV_LeagueStatus::Started);
        return league;
    }

    // Numbers and flags are written in different ways on purpose of the checks: "3000" as text, 1
    // and "TRUE" both as true.
    static constexpr const char* custom = R"({"mode": "PVE_EVENT", "subMode": "SINGLE_DIFFICULTY", "priority": "3",
        "missionData": "", "minCR": "3000", "maxDeltaScore": "1000", "progress_lb_tag": "points",
        "modeData": {"cost": {"curr": "gold", "qty": "25"}, "eligibility": {"starRating": ["star_1"], "level": "3"}},
        "extra": {"canReplaySameDifficulty": 1, "sequentialDifficulty": "TRUE"}})";
    // Each quantity occurs once, so a list of paid quantities tells exactly which milestones were
    // paid: 1 for 100 points, 2 for 200 and 4 for 400.
    static constexpr const char* threeRewards = R"({"progressRewards": [
        {"cond": "score;>=;100", "rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 1}},
        {"cond": "score;>=;200", "rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 2}},
        {"cond": "score;>=;400", "rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 4}}]})";
};

/// An author may put together rewards in an asset. The game must pack them like those of a league.
TEST(EventRewards, ComeFromAnAsset)
{
    EventConfigSO asset;
    asset.rankRewards = {{.cond = "top;<=;1", .rwd = {.rwItem = "CURRENCY", .subType1 = "Gold", .qty = 7}}};
    // The two rewards have the same category and must stay two entries. Designated initializers
    // follow the order of declaration, hence "rwds" before "cond".
    asset.allianceRewards = {{.rwds = {{.rwItem = "XP", .qty = 1}, {.rwItem = "XP", .qty = 2}}, .cond = "score;>=;5"}};
    const Json lists = Parsed(asset.Pack());
    // A list that the author left empty is still written, as an empty list.
    EXPECT_EQ(lists["progressRewards"].Write(), "[]");
    const std::optional<RwdData> best = RwdData::Read(lists["rankRewards"][0]);
    const std::optional<RwdData> all = RwdData::Read(lists["allianceRewards"][0]);
    // The sizes are looked at only if both reads succeeded, and the lines below rely on this check
    // when they dereference.
    ASSERT_TRUE(best && all && best->rewards.size() == 1u && all->rewards.size() == 2u);
    EXPECT_EQ(best->cond, "top;<=;1");
    EXPECT_EQ(best->rewards.front().m_quantity, 7);
    EXPECT_EQ(all->rewards.back().m_quantity, 2);
}

TEST_F(Events, FollowTheirLeague)
{
    EventData event;
    ASSERT_TRUE(event.CopyFrom(League(custom)));
    EXPECT_EQ(event.mode, eGameMode::PVE_EVENT);
    EXPECT_EQ(event.pveModeObjective, ePvEEventMode::SINGLE_DIFFICULTY);
    EXPECT_EQ(event.minCR, 3000);
    EXPECT_EQ(event.modeData.Cost(), 25);
    EXPECT_EQ(event.modeData.costType, eCurrency::Gold);
    EXPECT_TRUE(event.CanReplay && event.SequentialDifficulty);
    EXPECT_EQ(event.progress_lb_id, "b1");
    EXPECT_FALSE(event.IsPlayerLevelEligible());
    EXPECT_EQ(event.ValidateDeltaScore(1200), 1200.0) << "only the cage asks for a limit";
    // Changes the mode by hand to reach the limit of 1000 from "maxDeltaScore". A gain of 1200 is
    // then refused whole and gives 0; it isn't cut down to 1000. The next CopyFrom sets the mode
    // back.
    event.mode = eGameMode::VEXHOLD;
    EXPECT_EQ(event.ValidateDeltaScore(1200), 0.0);

    // The ledger holds the payment under the reward's key. Copying the league builds the rewards
    // anew, so the same league must yield the same key for the payment to be recognized.
    RewardLedger::Current().MarkAsPaid(event.progressRewards[1].key);
    // the same league arrives again: no list grows, and paid rewards stay paid
    ASSERT_TRUE(event.CopyFrom(League(custom)));
    EXPECT_EQ(event.modeData.entry.rarityList.size(), 1u);
    EXPECT_EQ(event.progressRewards.size(), 3u);
    EXPECT_TRUE(event.progressRewards[1].bRewarded());

    // Each text has one value of the wrong kind: mode, priority, minCR, the cost's quantity, or a
    // group that is no object. Most of them name the mode QUEST, so the check of the mode shows
    // that a failed copy leaves the event as it was, even when the fault comes after a readable
    // mode.
    for (const char* broken :
         {R"({"mode": 2})", R"({"mode": "QUEST", "priority": "high"})",
          R"({"mode": "QUEST", "missionData": "", "minCR": "many"})",
          R"({"mode": "QUEST", "modeData": {"cost": {"qty": "some"}}})", R"({"mode": "QUEST", "groups": ["A"]})"}) {
        EXPECT_FALSE(event.CopyFrom(League(broken))) << broken;
        EXPECT_EQ(event.mode, eGameMode::PVE_EVENT) << broken;
    }
}

/// Many prizes of fights have the same condition, which is only to win. The game must still know which of them are
/// paid.
TEST_F(Events, KnowAgainWhichPrizesArePaid)
{
    // Neither prize has a "cond", so only something besides the condition can tell their keys
    // apart.
    const auto league = League(custom, R"({"fightRewards": [
        {"rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 1}},
        {"rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 2}}]})");
    EventData event, restored;
    ASSERT_TRUE(event.CopyFrom(league) && restored.CopyFrom(league));
    RewardLedger::Current().MarkAsPaid(event.GetFightReward(1)->key);
    // Writes the save as text and parses it again, so the test covers what survives in a stored
    // save, not just the Json in memory.
    restored.LoadProgress(Parsed(event.GetSaveProgressData().Write()));
    ASSERT_TRUE(event.CopyFrom(league));
    // Prize 0 is the telling one: with keys made from the condition alone, paying prize 1 would
    // mark both.
    for (EventData* each : {&event, &restored}) {
        EXPECT_FALSE(each->GetFightReward(0)->bRewarded());
        EXPECT_TRUE(each->GetFightReward(1)->bRewarded());
    }
}

TEST_F(Events, TellWhichRewardsThePointsHaveReached)
{
    EventData event;
    ASSERT_TRUE(event.CopyFrom(League(custom)));
    std::vector<int> paid;
    // The signal is static, so this handler hears every event in the test. It only notes the
    // quantities and marks nothing in the ledger.
    const Connection crossed = EventData::OnProgressLimitCrossed.Connect([&](auto&, const auto& rewards, int) {
        for (const RwdData& reward : rewards) paid.push_back(reward.rewards.front().m_quantity);
    });
    const struct
    {
        double score;
        std::vector<int> paid;
        int next;
        float progress;
    } steps[] = {
        {0, {}, 0, 0.0f}, {100, {1}, 1, 0.25f}, {100, {}, 1, 0.25f}, {500, {2, 4}, 2, 1.0f}, {50, {}, 0, 0.125f}};
    for (const auto& step : steps) {
        paid.clear();
        event.UpdateProgress(1, step.score);
        EXPECT_EQ(paid, step.paid) << step.score;
        EXPECT_EQ(event.currentRewardIndex, step.next) << step.score;
        EXPECT_EQ(event.progress, step.progress) << step.score;
    }

    // an event whose saved record was lost; rewards for points that were paid before must not be paid again
    EventData lost;
    ASSERT_TRUE(lost.CopyFrom(League(custom)));
    paid.clear();
    // These are the first points the event hears of. They lie past 100 and 200, but only the
    // highest milestone reached is announced. An event that had first heard of 0 points would
    // announce both.
    lost.UpdateProgress(1, 250);
    EXPECT_THAT(paid, ElementsAre(2));

    EventData restored;
    ASSERT_TRUE(restored.CopyFrom(League(custom)));
    // The save carries the 250 points, so going to 400 crosses just the last milestone.
    restored.LoadProgress(Parsed(lost.GetSaveProgressData().Write()));
    paid.clear();
    restored.UpdateProgress(1, 400);
    EXPECT_THAT(paid, ElementsAre(4));

    EventData places, ofPlaces; // events that only pay for places
    // Without any milestone the score must still be kept, and must still pass through the save.
    places.rankRewards = ofPlaces.rankRewards = {RwdData()};
    places.UpdateProgress(1, 300);
    ofPlaces.LoadProgress(Parsed(places.GetSaveProgressData().Write()));
    EXPECT_EQ(ofPlaces.Score(), 300);
}

/// A new table may move a milestone above or below the points for which the player was paid. It must still be paid only
/// once.
TEST_F(Events, PayAMilestoneOnceWhereverItMoves)
{
    // Builds a league with one milestone for each limit. The prize is the position in the list,
    // counted from 1, so a milestone keeps its prize when its limit moves.
    const auto ask = [this](const std::vector<int>& limits) {
        Json rewards = Json::List();
        for (const int limit : limits) {
            const std::string prize = std::to_string(rewards.Count() + 1);
            rewards.Add(
                Json::Members{{"cond", "score;>=;" + std::to_string(limit)},
                              {"rwd", Json::Members{{"rwItem", "CURRENCY"}, {"subType1", "Cash"}, {"qty", prize}}}});
        }
        return League(custom, Json(Json::Members{{"progressRewards", rewards}}).Write());
    };
    std::vector<int> paid;
    // Acts as the paying side: it looks up the event's own reward by name, notes it only if the
    // ledger doesn't have it yet, and then marks it. So the list holds what the player really
    // gets, even if a reward is announced twice.
    const Connection crossed = EventData::OnProgressLimitCrossed.Connect([&](EventData& of, const auto& rewards, int) {
        for (const RwdData& reward : rewards) {
            const RwdData& mine = *std::ranges::find(of.progressRewards, reward.name, &RwdData::name);
            if (!mine.bRewarded()) paid.push_back(mine.rewards.front().m_quantity);
            RewardLedger::Current().MarkAsPaid(mine.key);
        }
    });
    EventData before;
    ASSERT_TRUE(before.CopyFrom(ask({100, 200, 400})));
    // Starts from 0, so that the step to 250 crosses 100 and 200 as new milestones and announces
    // both.
    before.UpdateProgress(1, 0);
    before.UpdateProgress(1, 250);
    EXPECT_THAT(paid, ElementsAre(1, 2));
    const Json saved = Parsed(before.GetSaveProgressData().Write());

    EventData moved;
    // With 250 points saved, the third milestone drops from 400 to 240 and is now reached without
    // new points. The second moves from 200 to 220 but was paid already.
    ASSERT_TRUE(moved.CopyFrom(ask({100, 220, 240})));
    moved.LoadProgress(saved);
    paid.clear();
    // The second call must find nothing left. The list isn't cleared before the check at the end,
    // so prize 3 may appear only once over both calls and the later step to 500.
    moved.PayReached();
    moved.PayReached();
    EventData again;
    ASSERT_TRUE(again.CopyFrom(ask({100, 220, 240})));
    again.LoadProgress(Parsed(moved.GetSaveProgressData().Write()));
    EXPECT_EQ(again.progressRewardIndex, 2) << "the player shouldn't be told of the milestone as of a new one";
    moved.UpdateProgress(1, 500);
    EXPECT_THAT(paid, ElementsAre(3));

    // a save from before there was a list of paid rewards (the ledger): it stored the conditions of paid rewards as
    // texts
    Json old = saved;
    old.Remove("ledger");
    old.Set("paidRewards", Json::Items{"score;>=;100", "score;>=;200"});
    // Puts an empty ledger in place. Otherwise the payments marked above would still count, and
    // the old texts wouldn't be put to the test.
    game.Make<RewardLedger>();
    EventData later;
    // The second milestone now asks for 300, so the saved text "score;>=;200" matches no condition
    // in this table. Prize 2 must count as paid all the same, which leaves only prize 3 at 500
    // points.
    ASSERT_TRUE(later.CopyFrom(ask({100, 300, 400})));
    later.LoadProgress(old);
    paid.clear();
    later.PayReached();
    later.UpdateProgress(1, 500);
    EXPECT_THAT(paid, ElementsAre(3));
}

TEST_F(Events, PayOnceForATargetThatAnAllianceHasReached)
{
    EventData event;
    ASSERT_TRUE(event.CopyFrom(League(custom, R"({"progressRewards": [
        {"cond": "score;>=;10", "rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 1}},
        {"cond": "score;>=;20", "coop_id": "giant", "rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 2}},
        {"cond": "score;>=;30", "rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 3}}]})")));
    std::vector<int> paid;
    // Doesn't ask whether a reward is paid already, so one announced twice would show up twice.
    // The lookup by condition works because the three conditions differ.
    const Connection crossed = EventData::OnProgressLimitCrossed.Connect([&](EventData& of, const auto& rewards, int) {
        for (const RwdData& reward : rewards) {
            paid.push_back(reward.rewards.front().m_quantity);
            RewardLedger::Current().MarkAsPaid(std::ranges::find(of.progressRewards, reward.cond, &RwdData::cond)->key);
        }
    });
    event.UpdateProgress(1, 0);
    // A target that is named but not reached pays nothing.
    event.ReachTargets({{"giant", false}});
    EXPECT_THAT(paid, ElementsAre());
    event.ReachTargets({{"giant", true}});
    EXPECT_THAT(paid, ElementsAre(2)) << "without any points";
    event.ReachTargets({{"giant", true}});
    // 30 points pass all three limits, yet the one at 20 was paid through the alliance and is left
    // out. The list is never cleared, so it shows the whole order: 2, then 1 and 3.
    event.UpdateProgress(1, 30);
    EXPECT_THAT(paid, ElementsAre(2, 1, 3));
}

TEST_F(Events, GivePlayersTheRewardsOfTheirGroup)
{
    // The two conditions split the levels at 50 without overlap, so a known level fits exactly one
    // group.
    const std::string grouped = R"({"mode": "PVE_EVENT", "groups": [{"id": "strong", "cond": "ps.level;>;50"},
        {"id": "new", "cond": "ps.level;<=;50"}]})";
    const std::string rewards = R"({"general": [
        {"cond": "top;<=;1", "rwds": [{"rwItem": "CURRENCY", "subType1": "Cash", "qty": 1, "group": "new"},
                                      {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 9, "group": "strong"}]},
        {"cond": "top;<=;9", "rwd": {"rwItem": "CURRENCY", "subType1": "Cash", "qty": 5, "group": "strong"}}]})";
    EventData event;
    ASSERT_TRUE(event.CopyFrom(League(grouped, rewards)));
    EXPECT_EQ(event.GetGroupForEvent(), "new");
    event.SetGroup("new");
    // The second entry holds a reward for "strong" only, so it goes away entirely. The first
    // stays, with the quantity 1 and not 9.
    ASSERT_EQ(event.generalRewards.size(), 1u);
    EXPECT_EQ(event.generalRewards.front().rewards.front().m_quantity, 1);
    // SetGroup("new") has left only one reward; this call must choose from all rewards of the event again
    event.SetGroup("strong");
    EXPECT_EQ(event.generalRewards.size(), 2u);
}

}
