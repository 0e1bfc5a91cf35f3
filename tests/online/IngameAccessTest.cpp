#include "online/IngameAccess.h"

#include "support/ClanPlayers.h"

class FightLock : public ClanPlayers
{
protected:
    // Runs frames for at most 20 seconds until the callback has answered. Without an answer the
    // expectation fails and the result is false, so a missing answer can't pass for a permission.
    static bool MayFight()
    {
        std::optional<bool> answer;
        IngameAccess::GetAccess([&](bool mayFight) { answer = mayFight; });
        EXPECT_TRUE(RunFramesUntil([&] { return answer.has_value(); }, 20.0));
        return answer.value_or(false);
    }
    /// The player's other device asks for the lock, or gives it back. Returns whether that succeeded.
    bool Elsewhere(const char* what) const
    {
        Form form{{"mode", "username"}, {"id", "Oak"}, {"key", "Gameplay::Oak"}};
        // The string_view makes this compare the text; two char pointers would be compared by
        // address. Only a request for the lock carries a timeout.
        if (what == std::string_view("lock")) form.emplace_back("timeout", "500");
        const Json reply = Tell(server, "storage/groups/clan/" + Clan().id + "/" + what, form, DeviceKey());
        // A reply without an error can still refuse the lock by new_lock being false, so both are
        // checked.
        return ErrorOf(reply).empty() && reply["new_lock"] != Json(false);
    }
    // Reads the key from the latest request the server got, so there must have been one before
    // Elsewhere is called.
    std::string DeviceKey() const { return server.Requests().back().headers.Get("Device-Key"); }
};

TEST_F(FightLock, KeepsAnAccountToOneFightAtATime)
{
    Play("Oak");
    EXPECT_TRUE(MayFight()) << "nobody locks anything without a clan";
    Found("Forest");
    EXPECT_TRUE(MayFight());
    EXPECT_FALSE(Elsewhere("lock"));
    EXPECT_TRUE(MayFight()) << "the lock is the player's own, such as from before the game's end";
    IngameAccess::ReleaseAccess();
    // The release has to reach the server before the other device asks, or the lock would still
    // count as the player's.
    EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));

    Manager().player->devicesData = {{"phone", "1"}, {"desk", "2"}};
    EXPECT_TRUE(Elsewhere("lock"));
    EXPECT_FALSE(MayFight());
    EXPECT_FALSE(Elsewhere("lock")) << "the player's attempt shouldn't have taken the lock from the other device";
    EXPECT_TRUE(Elsewhere("unlock"));
    EXPECT_TRUE(MayFight());

    IngameAccess::ReleaseAccess();
    // Each reply is now a 500. A failed request must not be taken for a refusal, which would keep
    // the player from fighting.
    server.StandBetween([](auto&&...) { return StandInReply{.status = 500}; });
    EXPECT_TRUE(MayFight()) << "the player should be able to fight, although the server fails";
}

TEST_F(FightLock, IsStillThePlayersThoughItsReleaseFailed)
{
    Play("Oak");
    Found("Forest");
    Manager().player->devicesData = {{"phone", "1"}, {"desk", "2"}};
    EXPECT_TRUE(MayFight());
    // Set before ReleaseAccess so that the release itself fails. The server is put back only once
    // Backend is idle, so that no later attempt of the release gets through unnoticed.
    server.StandBetween([](auto&&...) { return StandInReply{.status = 500}; });
    IngameAccess::ReleaseAccess();
    EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    server.StandBetween({});
    EXPECT_TRUE(MayFight()) << "nobody else has it";
}

/// The player leaves the fight before the servers have answered the request for the lock, for example because the
/// opponent has gone. The lock must be given back.
TEST_F(FightLock, IsGivenBackThoughThePlayerLeavesBeforeTheAnswer)
{
    Play("Oak");
    Found("Forest");
    std::atomic<bool> isAsked = false;
    // Declared after isAsked, to which its function refers, and so destroyed before it.
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        // The server handles the request first and only its reply is held back. When isAsked
        // becomes true, the server has therefore decided about the lock, but the client doesn't
        // know it yet.
        StandInReply reply = answer(request);
        // The slash matters: "/unlock" doesn't end with "/lock", so the release isn't delayed.
        if (!request.path.ends_with("/lock")) return reply;
        isAsked = true;
        reply.delaySeconds = 0.5;
        return reply;
    });
    IngameAccess::GetAccess([](bool) { ADD_FAILURE() << "the player has gone, and should get no answer"; });
    ASSERT_TRUE(RunFramesUntil([&] { return isAsked.load(); }));
    IngameAccess::ReleaseAccess();
    EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    server.StandBetween({});
    // Asks again and again for up to 5 seconds, as the lock is free only after the client's
    // release has arrived.
    EXPECT_TRUE(RunFramesUntil([&] { return Elsewhere("lock"); }, 5.0));
}

/// The player leaves the fight before the servers have answered the request for the lock. Their answer says that the
/// player's other device has had the lock all along, so that device must keep it.
TEST_F(FightLock, StaysWithThePlayersOtherDeviceAfterAnEarlyLeave)
{
    Play("Oak");
    Found("Forest");
    Manager().player->devicesData = {{"phone", "1"}, {"desk", "2"}};
    ASSERT_TRUE(Elsewhere("lock"));
    server.StandBetween([](const StandInRequest& request, const auto& answer) {
        StandInReply reply = answer(request);
        if (request.path.ends_with("/lock")) reply.delaySeconds = 0.5;
        return reply;
    });
    IngameAccess::GetAccess([](bool) { ADD_FAILURE() << "the player has gone, and should get no answer"; });
    // The condition is never met, so this just runs frames for 0.1 seconds: time to send the
    // request, but less than the 0.5 seconds by which its answer is delayed.
    EXPECT_FALSE(RunFramesUntil([] { return false; }, 0.1));
    IngameAccess::ReleaseAccess();
    // Long enough for the delayed answer to arrive, and for a mistaken release after it to reach
    // the server.
    EXPECT_FALSE(RunFramesUntil([] { return false; }, 1.5));
    server.StandBetween({});
    EXPECT_FALSE(Elsewhere("lock")) << "it still fights";
}

TEST_F(FightLock, IsAskedForAnewInTheNextGame)
{
    Play("Oak");
    Found("Forest");
    EXPECT_TRUE(MayFight());
    server.StandBetween([](const StandInRequest& request, const auto& answer) {
        StandInReply reply = answer(request);
        // Without the slash this matches both "/lock" and "/unlock", so the release and the new
        // request are both still waiting when the game ends.
        if (request.path.ends_with("lock")) reply.delaySeconds = 1000.0;
        return reply;
    });
    IngameAccess::ReleaseAccess();
    IngameAccess::GetAccess([](bool) {});
    EXPECT_FALSE(RunFramesUntil([] { return false; }, 0.2));
    End();
    server.StandBetween({});
    Play("Oak");
    // MayFight waits 20 seconds at most, so it would fail if the new game waited for the 1000
    // seconds of the old one's requests.
    EXPECT_TRUE(MayFight());
}
