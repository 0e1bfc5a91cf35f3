// Runs the game's program as players start it, but without a window. It ends with its test at the latest.
//
//     GameProgram game({"--scene", "Services", "--data", data.Path()});
//     EXPECT_TRUE(game.Says("Country: AT"));
//     EXPECT_EQ(game.End(), 0);
#pragma once

#include "engine/data/TemporaryFolder.h"
#include "support/GameProcess.h"

#include <vector>

class GameProgram
{
public:
    enum class Without : int
    {
        Nothing,
        Internet, // the program has no internet: it is ended if it asks for a connection
        Locks     // the program can't lock files: this fails, as on file systems that don't support it
    };
    explicit GameProgram(const std::vector<std::string>& arguments, Without what = Without::Nothing);

    /// Everything that the program has printed so far.
    std::string Output() const;
    /// Whether the program prints the text in time.
    bool Says(const std::string& text, double seconds = 10.0) const;

    /// Waits for a program that ends by itself, and returns its exit code.
    int Wait() { return m_process.Wait(); }
    /// Asks the program to end, as the system does when it shuts down. Returns the exit code.
    int End();
    /// Makes the program crash.
    void Crash();

private:
    TemporaryFolder m_folder; // holds the program's output
    GameProcess m_process;
};
