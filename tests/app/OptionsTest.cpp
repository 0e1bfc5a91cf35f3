/*
 * Starts the program with options that it must refuse and expects exit code 2 each time. The
 * output must name the refused option or point to a usable one, and a file named by a refused
 * option must keep its contents.
 */
#include "engine/data/Files.h"
#include "support/GameProgram.h"

#include <gmock/gmock.h>

/// Options that can't be used must be reported. Otherwise, the game would start and only seem to do what was asked.
TEST(Options, ThatCannotBeAreTold)
{
    const TemporaryFolder data;
    // Each pair gets its own start, so one refusal can't hide another. Some values are only
    // slightly wrong: 77777 is above 65535, the highest port, and [::1]7777 lacks the colon before
    // the port.
    for (const auto& [option, value] : {std::pair("--server", "play.example.org"),
                                        {"--server", "http://play.example.org"},
                                        {"--content", "/no/such/folder"},
                                        {"--agent", "Balanced"},
                                        {"--learn", "/no/such/folder/experience"},
                                        {"--rules", "RANDOM"},
                                        {"--graphics", "4"},
                                        {"--shortcut", "STORE"},
                                        {"--link", "STORE"},
                                        {"--layout", "Gallery/NoSuch"},
                                        {"--scene", "NoSuch"},
                                        {"--join", "127.0.0.1:77777"},
                                        {"--join", "[::1]7777"}}) {
        GameProgram game({"--data", data.Path(), option, value});
        EXPECT_EQ(game.Wait(), 2) << option;
        EXPECT_THAT(game.Output(), testing::HasSubstr(std::string(option) + " can't be " + value));
    }
}

TEST(Options, ForPicturesAreRefusedWhereTheComputerPlaysByItself)
{
    // Each trial is a list because an option like --season brings its own value. The screenshot
    // options are appended to it.
    for (const std::vector<std::string>& trial : {std::vector<std::string>{"--match"}, {"--season", "1"}, {"--host"}}) {
        std::vector<std::string> options = trial;
        options.insert(options.end(), {"--screenshot", "/no/such/folder/picture.png"});
        GameProgram game(options);
        EXPECT_EQ(game.Wait(), 2) << trial.front();
        EXPECT_THAT(game.Output(), testing::HasSubstr("--scene Fight"));
    }
}

TEST(Options, ThatAreRefusedLeaveExperienceAlone)
{
    const TemporaryFolder folder;
    const std::string file = folder / "experience";
    ASSERT_TRUE(Files::Write(file, "weeks of training"));
    GameProgram game({"--learn", file}); // incomplete: the option must also name the agent to be trained
    EXPECT_EQ(game.Wait(), 2);
    // A deleted file reads as an empty text here and fails the test just like an overwritten one.
    EXPECT_EQ(Files::Read(file).ValueOr(""), "weeks of training");
}
