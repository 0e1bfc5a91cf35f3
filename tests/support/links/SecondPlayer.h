// For tests with two players, whose fights need a process each: runs the current test a second time beside this one.
#pragma once

#include "support/GameProcess.h"

#include <optional>

class SecondPlayer
{
public:
    /// Starts the second process and passes it this message.
    explicit SecondPlayer(const std::string& message);

    bool HasEnded();
    /// Whether the second process's test has passed. Only valid once it has ended.
    bool HasPassed() const { return m_code == 0; }

    /// In the second process, returns the message that the first one has passed to it; in the first process, null.
    static const char* Message();

private:
    GameProcess m_process;
    std::optional<int> m_code; // exit code, once the process has ended
};
