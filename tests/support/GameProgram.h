// The program itself, as players start it but without a window. It ends with its test at the latest.
//
//     GameProgram game({"--scene", "Services", "--data", data.Path()});
//     EXPECT_TRUE(game.Says("Country: AT"));
//     EXPECT_EQ(game.End(), 0);
#pragma once

#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"

#include <vector>

class GameProgram
{
public:
    enum class Without : int
    {
        Nothing,
        Internet, // whatever asks for a connection ends the program
        Locks     // as on file systems that have none
    };
    explicit GameProgram(const std::vector<std::string>& arguments, Without what = Without::Nothing);

    /// All that it has written so far.
    std::string Output() const;
    /// Whether it writes that in time.
    bool Says(const std::string& text, double seconds = 10.0) const;

    /// For one that ends by itself. Returns its exit code.
    int Wait() { return m_process.Wait(); }
    /// As the system asks a program to end. Returns its exit code.
    int End();
    /// By a fault of its own.
    void Crash();

private:
    TemporaryFolder m_folder; // for what it writes
    GameProcess m_process;
};
