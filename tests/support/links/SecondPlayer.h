// For tests with two players, who need a fight each and so a process each: the running test runs once more beside this
// one.
#pragma once

#include "support/GameProcess.h"

#include <optional>

class SecondPlayer
{
public:
    /// Starts it. The text tells it what it has to know.
    explicit SecondPlayer(const std::string& message);

    bool HasEnded();
    /// Once it has ended: its own test passed.
    bool HasPassed() const { return m_code == 0; }

    /// The message in the second process; null in the first.
    static const char* Message();

private:
    GameProcess m_process;
    std::optional<int> m_code; // once it has ended
};
