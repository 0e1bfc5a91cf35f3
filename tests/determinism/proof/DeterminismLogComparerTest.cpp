/*
 * Checks how two run logs are lined up and compared. WriteRun produces a made-up log with the real
 * writer and reads it back with the real parser, so the tests cover the file format as well as the
 * comparison. Each test then alters one run at chosen steps, counted from the start of the round,
 * and checks the verdict, the first differing steps or the summary text. Logs that can't be
 * compared are parsed straight from short strings.
 */
#include "determinism/proof/DeterminismLogComparer.h"
#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/data/TemporaryFolder.h"

#include <functional>
#include <gtest/gtest.h>

namespace {

/// Writes the log of a run of 60 steps whose round begins at the given step; `change` may alter the state at each step.
RunLogData WriteRun(const std::string& path, int roundBegan, const std::string& mode,
                    const std::function<void(int rel, int& health, int& draws)>& change = {})
{
    {
        // The inner block destroys the log before ParseFile opens the same path.
        DeterminismRunLog log(path);
        log.WriteHeader(std::vector<std::pair<std::string, std::string>>{{"run", "a b"}, {"mode", mode}});
        // Frames before the round are logged too, with a negative rel: a round begun at 40 gives
        // 100 frames, of which 60 count as the round.
        for (int frame = 0; frame < roundBegan + 60; ++frame) {
            if (frame == roundBegan) log.WriteRoundBegan(frame);
            const int rel = frame - roundBegan;
            int health = 100 - rel, draws = frame * 2;
            // This runs for the frames before the round as well, so a change must test rel if it
            // is meant for the round alone.
            if (change) change(rel, health, draws);
            FightStateWriter writer;
            writer.Add("health", health);
            writer.Add("round", 1);
            // Draws are counted from the start of the round, so runs with different lead-ins
            // agree: frame 45 of a round begun at 40 gives 90 - 80 = 10, and frame 48 of one begun
            // at 43 gives 96 - 86 = 10.
            log.WriteHash(frame, writer.Hash(), draws - roundBegan * 2);
            // The remainder is also 0 at rel -25, so a round begun at 40 has dumps at frames 15,
            // 40, 65 and 90.
            if (rel % 25 == 0) log.WriteDump(frame, writer);
        }
        log.WriteFooter(roundBegan + 59, 0, 0, roundBegan);
    }
    Result<RunLogData> data = DeterminismLogComparer::ParseFile(path);
    EXPECT_TRUE(data) << data.Error();
    return *data;
}

}

TEST(DeterminismLogComparer, LinesRunsUpByTheirRound)
{
    TemporaryFolder folder;
    const RunLogData a = WriteRun(folder / "a.log", 40, "replay"), b = WriteRun(folder / "b.log", 43, "replay");
    // The value was written as "a b"; its space comes back as an underscore.
    EXPECT_EQ(a.Header.at("run"), "a_b");
    EXPECT_TRUE(a.HasFooter);

    const CompareResult result = DeterminismLogComparer::Compare(a, b);
    // Frame 40 of A is held against frame 43 of B. The longer lead-in is reported but is no
    // divergence.
    EXPECT_EQ(result.Verdict, CompareVerdict::Identical);
    EXPECT_EQ(
        result.Summary(0.02f),
        "identical over 60 frames (1.2 s) from round start | R_A=40 R_B=43 (pre-round length differs by 3 frames)");
}

TEST(DeterminismLogComparer, NamesTheFirstFrameAndTheValuesThatDiffer)
{
    TemporaryFolder folder;
    const RunLogData a = WriteRun(folder / "a.log", 10, "replay");
    const RunLogData b = WriteRun(folder / "b.log", 10, "replay", [](int rel, int& health, int& draws) {
        // Draws are no part of the hashed state, so the hashes still agree at steps 10 and 11 and
        // the draws get a first step of their own.
        if (rel >= 10) ++draws;
        // Health is worked out afresh each frame, so it stays one lower and doesn't drift: 75
        // against 74 at the dump of step 25.
        if (rel >= 12) --health;
    });
    const CompareResult result = DeterminismLogComparer::Compare(a, b);
    EXPECT_EQ(result.Verdict, CompareVerdict::Divergent);
    EXPECT_EQ(result.FirstRngDivergentRel, 10);
    EXPECT_EQ(result.FirstDivergentRel, 12);
    EXPECT_EQ(result.DiffDumpRel, 25); // the first recorded state that differs; those of step 0 were still alike
    EXPECT_EQ(result.Summary(0.02f), "first divergence at R+12 (0.24 s); rngDraws first differ at R+10; "
                                     "fields (dump R+25): health 75 vs 74 | R_A=10 R_B=10 "
                                     "(pre-round length differs by 0 frames)");
}

TEST(DeterminismLogComparer, TheFirstFrameOfALockstepRoundIsEachDevicesOwn)
{
    TemporaryFolder folder;
    auto atStart = [](int rel, int& health, int&) {
        if (rel == 0) health = 1;
    };
    const RunLogData a = WriteRun(folder / "a.log", 5, "lockstep"),
                     b = WriteRun(folder / "b.log", 5, "lockstep", atStart);
    EXPECT_EQ(DeterminismLogComparer::Compare(a, b).Verdict, CompareVerdict::Identical);
    const RunLogData c = WriteRun(folder / "c.log", 5, "replay", atStart);
    // A is still a lockstep log here, but C is a replay, and then the differing first frame does
    // count.
    EXPECT_EQ(DeterminismLogComparer::Compare(a, c).Verdict, CompareVerdict::Divergent);
}

TEST(DeterminismLogComparer, RunsThatCannotBeComparedSayWhy)
{
    TemporaryFolder folder;
    const RunLogData whole = WriteRun(folder / "a.log", 5, "replay");
    // The log is well formed and its round began, but the run was disabled at frame 9, so there is
    // no verdict either way.
    const Result<RunLogData> disabled = DeterminismLogComparer::Parse("# roundBeganAt=3\n# disabled F=9 reason=x\n");
    EXPECT_EQ(DeterminismLogComparer::Compare(whole, *disabled).Verdict, CompareVerdict::NoVerdict);
    const Result<RunLogData> noRound = DeterminismLogComparer::Parse("h 0 00ff 1\n");
    // Without a round start there is nothing to line the frames up by. The note says B because
    // this log is the second argument.
    EXPECT_EQ(DeterminismLogComparer::Compare(whole, *noRound).Note, "round never began in B");
    // A frame that isn't a number fails the whole parse; the line isn't passed over.
    EXPECT_FALSE(DeterminismLogComparer::Parse("h x 00ff 1\n"));
}
