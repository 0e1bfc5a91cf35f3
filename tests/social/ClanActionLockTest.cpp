#include "social/alliance/ClanActionLock.h"

#include "support/ClanPlayers.h"

class LockOfLeaders : public ClanPlayers
{};

/// However the frames fall in which it looks at its time.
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
