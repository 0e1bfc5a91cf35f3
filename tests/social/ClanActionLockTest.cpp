#include "social/alliance/ClanActionLock.h"

#include "support/ClanPlayers.h"

class LockOfLeaders : public ClanPlayers
{};

/// A lock that was granted must not be lost before the action that has asked for it begins.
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

/// The player's other requests release the lock when they are done. Even if their answers arrive in the same frame, an
/// action that is about to use the lock must keep it.
TEST_F(LockOfLeaders, StaysWithAnActionThatIsAboutToUseIt)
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
            std::this_thread::sleep_for(std::chrono::milliseconds(50)); // waits until all answers have arrived
            return acts;
        },
        10.0));
}
