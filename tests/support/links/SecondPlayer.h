// For tests with two players, who need a fight each and so a process each: the running test runs once more beside this
// one.
#pragma once

#include <string>
#include <sys/types.h>

class SecondPlayer
{
public:
    /// Starts it. The text tells it what it has to know.
    explicit SecondPlayer(const std::string& message);
    ~SecondPlayer();
    SecondPlayer(const SecondPlayer&) = delete;
    SecondPlayer& operator=(const SecondPlayer&) = delete;

    bool HasEnded();
    /// Once it has ended: its own test passed.
    bool HasPassed() const { return m_status == 0; }

    /// The message in the second process; null in the first.
    static const char* Message();

private:
    pid_t m_process = 0;
    int m_status = -1;
};
