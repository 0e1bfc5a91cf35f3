/*
 * Follows alliance boosts from a won reward to a running multiplier, with two players, Oak and
 * Elm, taking turns against one server. The alliance's state lives on that server, so PlayIn loads
 * it anew for whoever plays next, and one player sees what the other has done. A won multiplier
 * goes from the pending rewards to the alliance's waiting list, and using it there makes it run.
 * The last two tests need no server and check that packed boosts and seasons can be read again.
 */
#include "core/balancing/GameVariables.h"
#include "player/rewards/PendingRewards.h"
#include "social/season/AllianceBoostManager.h"
#include "social/season/AllianceSeason.h"
#include "support/ClanPlayers.h"

namespace {

class AllianceBoosts : public ClanPlayers
{
protected:
    AllianceBoosts() { GameVariables::Instance().Load(); }
    ~AllianceBoosts() override
    {
        // Members are destroyed only after this body, so the manager is released by hand to be
        // gone before End() runs.
        boosts.reset();
        End();
    }
    /// Starts the player's game and loads the current state of the alliance.
    void PlayIn(const std::string& name)
    {
        Play(name);
        boosts = std::make_unique<AllianceBoostManager>();
        Hear(Backend::OnClanListMembersSuccessEvent, [] { Manager().clans.GetClanMembers(true, {}); });
        Manager().clanData.GetClanSavedData(Manager().PlayersClan(), {}, {});
        EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    }
    bool Use(const std::string& id)
    {
        // Stays empty until the callback comes, which tells a refusal from an answer that is still
        // on its way.
        std::optional<bool> answer;
        boosts->TryUseBoostItem(id, [&](bool isDone) { answer = isDone; });
        EXPECT_TRUE(RunFramesUntil([&] { return answer.has_value(); }));
        return answer.value_or(false);
    }

    std::unique_ptr<AllianceBoostManager> boosts;
};

}

TEST_F(AllianceBoosts, ServeAllMembersOnce)
{
    Play("Oak");
    Found("Forest");
    Play("Elm");
    Hear(Backend::OnClanAutoJoinedSuccessEvent,
         [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });

    PlayIn("Oak");
    PendingRewards pending;
    Hear(QV_ClanPerformanceRewards::OnRewardsAdded, [&] { EXPECT_TRUE(pending.AddAlliancePointMultipliers(2, "")); });
    EXPECT_TRUE(pending.All().empty()) << "the alliance has them";
    ASSERT_EQ(AllianceBoostManager::GetWaiting().size(), 2u);
    EXPECT_EQ(AllianceBoostManager::AllianceMultiplier(), 1.0);

    PlayIn("Elm");
    // This is a copy, so the ids that Elm has seen can still be used in Oak's next game below.
    const std::vector<AllianceBoostManager::Waiting> waiting = AllianceBoostManager::GetWaiting();
    ASSERT_EQ(waiting.size(), 2u);
    EXPECT_FALSE(AllianceBoostManager::MayUse(waiting[0].boost)) << "they are Oak's, who leads it";

    PlayIn("Oak");
    // Two boosts were waiting: the first use takes one, the repeated id is refused, and one is
    // left.
    EXPECT_TRUE(Use(waiting[0].reward.id));
    EXPECT_FALSE(Use(waiting[0].reward.id));
    EXPECT_EQ(AllianceBoostManager::GetWaiting().size(), 1u);

    PlayIn("Elm");
    EXPECT_EQ(AllianceBoostManager::AllianceMultiplier(), 1.1);
    ASSERT_EQ(AllianceBoostManager::Running().size(), 1u);
    EXPECT_EQ(AllianceBoostManager::Running()[0].m_UserName, "Oak");

    PlayIn("Oak");
    Hear(Backend::OnUpdateUserNameSuccessEvent, [] { Manager().UpdateUserName("Ash", QV_Username_Type::Custom, {}); });
    PlayIn("Elm");
    EXPECT_EQ(AllianceBoostManager::Running().size(), 1u)
        << "the boost should run once, whatever its owner is called now";
    EXPECT_EQ(AllianceBoostManager::GetWaiting().size(), 1u);
}

TEST_F(AllianceBoosts, WaitUntilTheAllianceHasThem)
{
    Play("Oak");
    Found("Forest");
    PendingRewards pending;
    // While requests are answered with status 500, the reward can't reach the alliance and has to
    // stay in pending. It is then packed and claimed from a new object once requests get through
    // again.
    server.StandBetween([](auto&&...) { return StandInReply{.status = 500}; });
    Hear(QV_ClanPerformanceRewards::OnRewardsAdded, [&] { EXPECT_TRUE(pending.AddAlliancePointMultipliers(1, "")); });
    server.StandBetween([](const StandInRequest& request, const auto& answer) { return answer(request); });
    PendingRewards later;
    EXPECT_TRUE(later.Load(pending.Pack()));
    ASSERT_EQ(later.All().size(), 1u);
    PlayIn("Oak");
    Hear(QV_ClanPerformanceRewards::OnRewardsAdded, [&] { later.ClaimRewards(); });
    EXPECT_TRUE(later.All().empty());
    EXPECT_EQ(AllianceBoostManager::GetWaiting().size(), 1u);
}

TEST(AllianceBoostItems, AreKeptWhateverTheirOwnersAreCalled)
{
    constexpr int64_t later = 99'999'999'999;
    AllianceBoostItem boost;
    boost.m_ID = "7";
    // The name contains signs that could be taken for separators. If they split the record, the
    // number of boosts or the time stamps checked below would change.
    boost.m_DisplayName = "#1|Fan";
    boost.m_EndTimeStamp = boost.m_DeadTimeStamp = later;
    const std::vector<AllianceBoostItem> read =
        AllianceBoostItem::LoadList(AllianceBoostItem::PackList({boost, boost}));
    ASSERT_EQ(read.size(), 2u);
    for (const AllianceBoostItem& each : read) EXPECT_EQ(each.m_DeadTimeStamp, later);
}

TEST(AllianceSeasons, KeepThePlayersCompletions)
{
    AllianceSeason season;
    season.Load("AL;AL;0AL;0AL;2AL;1AL;0AL;1AL;AL;0AL;0AL;0AL;0AL;");
    EXPECT_EQ(season.GetCompletions(0), 1);
    EXPECT_EQ(season.GetCompletions(2), 1);
    EXPECT_EQ(season.GetCompletions(9), 0) << "counts as epic";
    AllianceSeason read;
    read.Load(season.Pack());
    EXPECT_EQ(read.Pack(), season.Pack());
}
