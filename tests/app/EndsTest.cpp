// The ways in which the program ends, and how the next start deals with them.
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "support/GameProgram.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <gmock/gmock.h>
#include <thread>

TEST(Ends, AnEarlyRequestToEndIsNoCrash)
{
    TemporaryFolder data;
    for (int milliseconds : {10, 30, 60, 100, 150, 250, 400}) {
        GameProgram game({"--data", data.Path()});
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
        game.End();
        auto preferences = KeptFiles::Read(data / "Preferences.json", Json::ParseObject);
        if (preferences) EXPECT_EQ((*preferences)["qv_crashlytics_session_active"].Int(), 0) << milliseconds;
    }
}

TEST(Ends, ACopyThatWaitsForAnotherEndsWhenAsked)
{
    for (const auto& [how, says] : {std::pair("--host", "waiting for joiner"), {"--join", "Discovering hosts"}}) {
        TemporaryFolder data;
        GameProgram game({how, "--data", data.Path()});
        EXPECT_TRUE(game.Says(says));
        EXPECT_EQ(game.End(), 1) << how << " has played no match";
    }
}

TEST(Ends, AFolderWithoutLocksServesLikeAnyOther)
{
    TemporaryFolder data;
    GameProgram game({"--data", data.Path(), "--frame", "1"}, GameProgram::Without::Locks);
    EXPECT_TRUE(game.Says("knows no locks"));
    EXPECT_EQ(game.Wait(), 0);
}

/// The game writes its save again after the player has deleted the data folder. Without the device's ids, servers
/// wouldn't recognise the player of that save.
TEST(Ends, ADeletedDataFolderGetsItsIdsAgain)
{
    const TemporaryFolder data;
    const auto ids = [&] {
        return std::pair(Files::Read(data / "device-id").ValueOr(""), Files::Read(data / "device-secret").ValueOr(""));
    };
    GameProgram game({"--data", data.Path()});
    ASSERT_TRUE(game.Says("scene_loaded"));
    const auto before = ids();
    EXPECT_FALSE(before.second.empty());
    // set if the folder can't be removed, because the game has just written another file into it; then this tries again
    std::error_code hasMore;
    do std::filesystem::remove_all(data.Path(), hasMore);
    while (hasMore);
    EXPECT_EQ(game.End(), 0);
    EXPECT_EQ(ids(), before);
}

TEST(Ends, AMatchThatHasNoDataFolderIsNoCrash)
{
    GameProgram game({"--match", "--data", "/proc/no/folder"});
    EXPECT_EQ(game.Wait(), 1);
    EXPECT_THAT(game.Output(), testing::HasSubstr("A match needs a data folder"));
}

TEST(Ends, WhatTheComputerPlaysByItselfLeavesThePlayersProgressAlone)
{
    TemporaryFolder players;
    setenv("XDG_DATA_HOME", players.Path().c_str(), 1);
    for (const std::vector<std::string>& trial : {std::vector<std::string>{"--match"}, {"--season", "1"}}) {
        GameProgram game(trial);
        EXPECT_EQ(game.Wait(), 0) << game.Output();
    }
    unsetenv("XDG_DATA_HOME");
    EXPECT_TRUE(std::filesystem::is_empty(players.Path()));
}

/// A match between computers runs without a window, which would only stay black and slow it down.
TEST(Ends, AMatchOfTheComputerNeedsNoWindow)
{
    TemporaryFolder data;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kravix");
    const std::string command = "env -u DISPLAY -u WAYLAND_DISPLAY " + program + " --match --data " + data.Path();
    EXPECT_EQ(std::system((command + " >/dev/null 2>&1").c_str()), 0);
}

/// If the output can't be written completely, the program must report a failure. Otherwise, a script that plays
/// thousands of matches wouldn't notice missing lines.
TEST(Ends, AnIncompleteOutputIsAFailure)
{
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kravix");
    for (const char* output : {"/dev/full", "&-"})
        EXPECT_NE(std::system((program + " --help 2>/dev/null >" + output).c_str()), 0) << output;
}
