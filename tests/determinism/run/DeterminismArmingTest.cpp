/*
 * Checks how the arm file is read, saved and deleted, and how the policy decides from it whether a
 * run is activated. The arming tests go through one named file in Storage, so what one of them
 * writes is what the next TryLoad sees. The policy test needs no file: it passes arm structs, or
 * null, straight in.
 */
#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DefaultDeterminismPolicy.h"
#include "engine/data/Storage.h"

#include <gmock/gmock.h>

TEST(DeterminismArming, KeepsDefaultsForWhatTheFileLeavesOut)
{
    // Nothing has been written yet, so the test needs storage without an arm file when it starts.
    EXPECT_FALSE(DeterminismArming::TryLoad());
    EXPECT_EQ(DeterminismArming::TryLoad().Error(), "");

    ASSERT_TRUE(Storage::Write(DeterminismArming::ArmFileName,
                               R"({"mode": "REPLAY", "inputFile": "fight.txt", "synctestDepth": 2})"));
    auto arm = DeterminismArming::TryLoad();
    ASSERT_TRUE(arm) << arm.Error();
    // The mode was written in capitals, so its case doesn't matter.
    EXPECT_TRUE(arm->IsReplay());
    EXPECT_TRUE(arm->IsSyncTest());
    EXPECT_EQ(arm->inputFile, "fight.txt");
    EXPECT_EQ(arm->seed, 1);
    EXPECT_EQ(arm->dumpEvery, 25);
    EXPECT_EQ(arm->synctestEvery, 1);
    EXPECT_TRUE(arm->synctestStopOnFirstMismatch && arm->synctestDeep && arm->synctestSnapshot &&
                arm->synctestIgnoreAnimator);

    // The lowest 64-bit number, a quote that JSON has to escape and a letter outside ASCII must
    // all survive saving and loading.
    arm->seed = INT64_MIN;
    arm->p1Class = "Blaze \"Ω\"";
    ASSERT_TRUE(DeterminismArming::Save(*arm));
    auto again = DeterminismArming::TryLoad();
    ASSERT_TRUE(again);
    EXPECT_EQ(again->seed, INT64_MIN);
    EXPECT_EQ(again->p1Class, arm->p1Class);

    DeterminismArming::Delete();
    EXPECT_FALSE(DeterminismArming::Exists());
}

TEST(DeterminismArming, NamesTheFileThatItCantRead)
{
    // Among these are a valid JSON value that is no object, an object cut short and a seed of the
    // wrong type.
    for (const char* text : {"", "null", "{\"mode\": ", "{\"seed\": \"many\"}"}) {
        ASSERT_TRUE(Storage::Write(DeterminismArming::ArmFileName, text));
        EXPECT_THAT(DeterminismArming::TryLoad().Error(), testing::HasSubstr(DeterminismArming::ArmFilePath())) << text;
    }
}

TEST(DefaultDeterminismPolicy, RunsArmedFightsAndMatchesInLockstep)
{
    DeterminismArmFile armed, unnamed;
    armed.mode = "record";
    unnamed.mode = "";
    struct
    {
        // Null stands for no arm file. When there is one it decides alone, which is why the second
        // case activates with the switch off.
        const DeterminismArmFile* arm;
        bool isLocalMpMatch, isSwitchOn, shouldActivate;
        const char* reason;
    } cases[] = {
        {&armed, false, false, true, "armed:record"},
        {&unnamed, true, false, true, "armed:"},
        {nullptr, true, true, true, "local-mp:switch-on"},
        {nullptr, true, false, false, "local-mp:switch-off"},
        {nullptr, false, true, false, "not armed, not local MP"},
    };
    for (const auto& [arm, isLocalMpMatch, isSwitchOn, shouldActivate, expected] : cases) {
        std::string reason;
        EXPECT_EQ(DefaultDeterminismPolicy().ShouldActivate(arm, isLocalMpMatch, isSwitchOn, reason), shouldActivate);
        EXPECT_EQ(reason, expected);
    }
}
