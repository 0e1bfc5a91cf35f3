// A run of the game in a process of its own, so that a test can break it off at any moment and start the next one on
// the same data. What happens in it is another test of the same program, named DISABLED_... so that it never runs
// alone:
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
    /// Becomes another program: the child calls this, which may not return.
    explicit GameProcess(const std::function<void()>& become);
    ~GameProcess() { Kill(); }
    GameProcess(const GameProcess&) = delete;
    GameProcess& operator=(const GameProcess&) = delete;

    /// Its exit code: 0 when the test passed. -1 when a signal ended it: then it tells which, and where a crash was.
    int Wait();
    /// It hasn't ended by itself.
    bool IsRunning() const;
    void Signal(int signal) const;
    /// At once, without any chance to put things in order.
    void Kill();

    // In the child of a test.
    static std::string Argument();
    /// Empty when this is no child.
    static std::string DataFolder();

private:
    pid_t m_id = 0; // 0 once it has ended
    std::string m_dataFolder;
};
