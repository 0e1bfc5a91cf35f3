// Runs the game in its own process, so that a test can end it at any moment and start the next one with the same data.
// The process runs another test of the same program, whose name begins with DISABLED_ so that it never runs alone:
//
//     EXPECT_EQ(GameProcess("Save.DISABLED_IsWritten", data.Path()).Wait(), 0);
#pragma once

#include <functional>
#include <string>
#include <sys/types.h>

class GameProcess
{
public:
    /// The child finds the argument with Argument().
    GameProcess(const std::string& test, const std::string& dataFolder, const std::string& argument = {});
    /// Runs another program: the child calls `become`, which may not return.
    explicit GameProcess(const std::function<void()>& become);
    ~GameProcess() { Kill(); }
    GameProcess(const GameProcess&) = delete;
    GameProcess& operator=(const GameProcess&) = delete;

    /// Returns the exit code: 0 if the test passed. -1 if a signal ended the process; then prints the signal, and the
    /// place of a crash.
    int Wait();
    /// False if the process has ended by itself.
    bool IsRunning() const;
    void Signal(int signal) const;
    /// At once, without any chance to put things in order.
    void Kill();

    // In the child of a test.
    static std::string Argument();
    /// Empty in a process that wasn't started this way.
    static std::string DataFolder();

private:
    pid_t m_id = 0; // 0 once the process has ended
    std::string m_dataFolder;
};
