#include "social/alliance/ClanActionLock.h"

#include "support/ClanPlayers.h"

class LockOfLeaders : public ClanPlayers
{};

/// Holds whichever frames check the lock's time.
TEST_F(LockOfLeaders, IsNeverLostBeforeItIsUsed)
{
    Play("Oak");
    Found("Forest");
    ClanActionLock lock;
    bool acts = false;
    lock.AcquireActionLock(
        RestrictedClanAction::Promote, [&] { acts = true; }, [] { ADD_FAILURE() << "nobody else has it"; });
    EXPECT_TRUE(RunFramesUntil([&] { return lock.Update(), acts; }));
    EXPECT_TRUE(lock.IsActionLockAcquired());
}

/// Other requests of the player free the lock once they are done, and their answers may arrive in the same frame.
TEST_F(LockOfLeaders, StaysWithWhoeverIsAboutToHearOfIt)
{
    Play("Oak");
    Found("Forest");
    ClanActionLock lock;
    bool acts = false;
    const Connection others = Backend::OnGetProfileSuccessEvent.Connect([&](auto&&...) {
        if (!acts && lock.IsActionLockAcquired()) lock.ReleaseActionLock();
    });
    lock.AcquireActionLock(
        RestrictedClanAction::Leave, [&] { acts = true; }, [] { ADD_FAILURE() << "nobody else has it"; });
    for (int i = 0; i < 10; ++i) Manager().GetProfile({}, {});
    EXPECT_TRUE(RunFramesUntil(
        [&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(50)); // until all answers have arrived
            return acts;
        },
        10.0));
}
