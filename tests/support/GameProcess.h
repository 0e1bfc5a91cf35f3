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
    /// The child gets the argument by calling Argument().
    GameProcess(const std::string& test, const std::string& dataFolder, const std::string& argument = {});
    /// Runs another program: the child calls `become`, which replaces the child by that program.
    explicit GameProcess(const std::function<void()>& become);
    ~GameProcess() { Kill(); }
    GameProcess(const GameProcess&) = delete;
    GameProcess& operator=(const GameProcess&) = delete;

    /// Returns the exit code: 0 if the test passed. -1 if a signal ended the process; then prints the signal, and the
    /// place of a crash.
    int Wait();
    /// Returns false once the process has ended.
    bool IsRunning() const;
    void Signal(int signal) const;
    /// Kills the process at once, so that it can't finish or save anything.
    void Kill();

    // Returns the text that was given to the constructor as `argument`. Called in the child process.
    static std::string Argument();
    /// The child's data folder; empty in a process that wasn't started by this class.
    static std::string DataFolder();

private:
    pid_t m_id = 0; // 0 once the process has ended
    std::string m_dataFolder;
};
