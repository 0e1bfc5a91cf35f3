// What the game does for a player who was away: notifications, and the conversion of items that no longer exist.
#include "backend/LeagueSource.h"
#include "game/LootConversions.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/versus/VexholdProgressionData.h"
#include "player/LocalPushNotificationManager.h"
#include "player/OnePlayer.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inbox/PlayerInbox.h"
#include "roster/StarterRoster.h"
#include "services/liveops/QVPushNotification.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

// Puts the player into a chosen state, pauses the game and reads which notifications were planned
// and for when; the last test instead turns surplus story shards into premium ones. The plan is a
// static map that outlives a test, so the fixture empties it before loading the notification
// settings. In the first two tests, state and the clock `now` have to be set before
// `game.OnPause(true)`, and delays are compared in milliseconds from `now`.
class ComingBack : public OnePlayer
{
protected:
    ComingBack()
    {
        QVPushNotification::planned.clear();
        game.Make<LocalPushNotificationManager>().LoadConfig();
    }
    // The first test claims a gift on the shared calendars, which mustn't stay claimed for later
    // tests.
    ~ComingBack() override { QV_DailyReward::Reload(); }
    // Returns null if nothing of this type is planned. The pointer leads into the map itself, so
    // it's dead once the plan is cleared.
    static const QVPushNotification::Planned* Planned(LP_TYPE type)
    {
        auto found = QVPushNotification::planned.find(static_cast<int>(type));
        return found == QVPushNotification::planned.end() ? nullptr : &found->second;
    }
};

TEST_F(ComingBack, ThePlayerIsCalledWhenThereIsAReason)
{
    ModeSpecificEnergy& energy = Player().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    energy.m_EnergyLevel = energy.m_MaxEnergyLevel - 2;
    // Two points are missing: the first comes in 20 seconds, the second takes a whole filling time
    // more, hence the sum expected below.
    energy.m_waitSec = 20;
    Player().m_intallDate = std::to_string(now - 10 * 86'400);
    game.OnPause(true);
    ASSERT_TRUE(Planned(LP_TYPE::ENERGY_REFILL));
    EXPECT_EQ(Planned(LP_TYPE::ENERGY_REFILL)->timeInMillis, (20 + energy.EnergyFillingSecs()) * 1000);
    ASSERT_TRUE(Planned(LP_TYPE::PLAYER_IDLE_7_DAY));
    EXPECT_EQ(Planned(LP_TYPE::PLAYER_IDLE_7_DAY)->timeInMillis, 604'800'000);
    EXPECT_EQ(Planned(LP_TYPE::PLAYER_IDLE_7_DAY)->data.message, "The arena isn't the same without you.");
    EXPECT_FALSE(Planned(LP_TYPE::STASH_ITEMS_EXPIRED));

    // Without this, the refill planned by the first pause could still be found after the energy is
    // full.
    QVPushNotification::planned.clear();
    energy.m_EnergyLevel = energy.m_MaxEnergyLevel;
    Inventory().AddToStash({eItemCategory::BOOSTS, 1}, now + 20'000);
    game.OnPause(true);
    EXPECT_FALSE(Planned(LP_TYPE::ENERGY_REFILL));
    EXPECT_TRUE(Planned(LP_TYPE::STASH_ITEMS_EXPIRED));

    // No pause lies between this call and the check, so the entry must be in the plan by then. The
    // expected delay is one hour.
    Items().m_LootCases.SetTimedGacha();
    EXPECT_EQ(Planned(LP_TYPE::GACHA_4HR)->timeInMillis, 3'600'000);
    now = 1'798'761'600; // the first of January 2027
    QV_DailyReward& rewards = QV_DailyReward::Current();
    // Claimed before the pause, so that the wait for the next gift counts from this claim.
    rewards.ClaimReward(QV_DailyReward::Month);
    game.OnPause(true);
    ASSERT_TRUE(Planned(LP_TYPE::DAILY_REWARD_MONTHLY));
    EXPECT_EQ(Planned(LP_TYPE::DAILY_REWARD_MONTHLY)->timeInMillis,
              1000 * rewards.Get(QV_DailyReward::Month).SecondsToWait(now));
}

TEST_F(ComingBack, ThePlayerIsCalledToTheCageOnceItIsOpen)
{
    StarterRoster();
    GameVariables::Instance().Load();
    now = 1'704'067'200 + 1; // a tournament has just begun; the next one begins in an hour
    LeagueSource& leagues = game.Make<LeagueSource>();
    leagues.calendar.Load();
    game.Make<EventManager>(leagues).Update(now);
    game.OnPause(true);
    EXPECT_FALSE(Planned(LP_TYPE::VEXHOLD_FINAL_PHASE));

    Player().m_XpLevels.m_CurrentXpLevel = 8;
    game.OnPause(true);
    // Minutes from the start of the tournament to the call. The 1000 added is the second by which
    // `now` is past the start: without an offset, 2'699'000 ms gives 45. An unplanned call gives
    // 0, which fails each lower bound below.
    const auto minuteOf = [](LP_TYPE type) {
        const auto* planned = Planned(type);
        return planned ? static_cast<double>(planned->timeInMillis + 1000 - 1000 * QV_League::timeOffsetSec) / 60'000.0
                       : 0.0;
    };
    EXPECT_EQ(minuteOf(LP_TYPE::VEXHOLD_SELECTION_PHASE_START), 60 - 15);
    EXPECT_FALSE(Planned(LP_TYPE::VEXHOLD_FINAL_PHASE))
        << "the player backs nobody in the final, and shouldn't be called to it";

    ASSERT_TRUE(VexholdProgressionData::Of(VexholdProgressionData::FindForPlayer())
                    ->Choose(0, eVexholdPlayerChoice::Character1));
    // The choice counts only from the next pause on, as the rounds are planned there.
    game.OnPause(true);
    // Each row holds a round's first and last minute. The quarterfinal's call, for instance, must
    // come after minute 16 and by minute 26.
    for (const auto& [type, begin, end] : {std::tuple(LP_TYPE::VEXHOLD_QUARTERFINAL_PHASE, 16, 31),
                                           {LP_TYPE::VEXHOLD_SEMIFINAL_PHASE, 31, 41},
                                           {LP_TYPE::VEXHOLD_FINAL_PHASE, 41, 51}}) {
        EXPECT_GT(minuteOf(type), begin) << "the round that ends soon has to be on: " << EnumText(type);
        EXPECT_LE(minuteOf(type), end - 5) << "in time to fight: " << EnumText(type);
    }
    EXPECT_EQ(Planned(LP_TYPE::VEXHOLD_FINAL_PHASE)->data.title, "The final ends soon");
    EXPECT_FALSE(Planned(LP_TYPE::VEXHOLD_RESULT_PHASE)) << "that would be one too many";
}

TEST_F(ComingBack, ShardsOfOldCasesHaveBecomeOthers)
{
    std::vector<Gacha>& all = ItemTables::Current().m_GachaCollection.All();
    auto story = std::ranges::find(all, GachaType::STORY_SHARDS, &Gacha::m_eGachaCollectionType);
    // The changes below go into the shared table itself, so this copy is written back at the end.
    const Gacha before = *story;
    story->m_ConvertToPremium = true;
    story->m_ConvertPremiumValue = 0.5f;
    LootCases& cases = Items().m_LootCases;
    cases.AddGachaShards(GachaType::STORY_SHARDS, 2 * story->m_MaxShardLimit + 3);
    LootConversions::Run(cases);
    // usually, the game doesn't turn surplus story shards into premium shards
    EXPECT_EQ(cases.GetGachaShards(GachaType::PREMIUM_SHARDS), 0);
    RemoteSwitches::Get().IsPremiumConversionEnabled = true;
    LootConversions::Run(cases);
    // The second run must find no surplus left: the counts stay the same and no second letter
    // comes.
    LootConversions::Run(cases);
    EXPECT_EQ(cases.GetGachaShards(GachaType::STORY_SHARDS), 2 * story->m_MaxShardLimit);
    // Three shards over the limit at a rate of 0.5 make 1.5, rounded down to 1; all three are used
    // up.
    EXPECT_EQ(cases.GetGachaShards(GachaType::PREMIUM_SHARDS), 1);
    const auto& letters = PlayerInbox::Current().GetMessages();
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_EQ(letters.front()->m_RefRewardMsg.description, "3 × Story shards have become 1 × Premium shards.")
        << "no whole cases";
    *story = before;
}
