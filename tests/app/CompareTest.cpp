/*
 * Runs the game with --compare on pairs of recorded runs and checks both its exit code and the
 * verdict that it prints.
 */
#include "engine/data/Files.h"
#include "support/GameProgram.h"

#include <gmock/gmock.h>

TEST(Compare, TellsWhereTwoRunsPart)
{
    TemporaryFolder folder;
    const std::string run = folder / "run.txt", other = folder / "other.txt";
    ASSERT_TRUE(Files::Write(run, "# det mode=record\n# roundBeganAt=1\nh 1 aa 0\nh 2 bb 3\n# end\n"));
    // Frames count from roundBeganAt: frame 6 here and frame 2 above are both R+1, where bb and bc
    // differ.
    ASSERT_TRUE(Files::Write(other, "# det mode=replay\n# roundBeganAt=5\nh 5 aa 0\nh 6 bc 3\n# end\n"));
    struct
    {
        std::string with, says;
        int code;
    } cases[] = {{run, "identical over 2 frames", 0},
                 {other, "first divergence at R+1", 1},
                 {folder / "none.txt", folder / "none.txt" + ": ", 2}};
    for (const auto& [with, says, code] : cases) {
        GameProgram game({"--compare", run, with});
        EXPECT_EQ(game.Wait(), code) << with;
        EXPECT_THAT(game.Output(), testing::HasSubstr(says));
    }
}
