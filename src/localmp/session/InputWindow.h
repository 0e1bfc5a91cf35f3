// Lets each numbered press through once, even if it arrives twice or late.
#pragma once

#include <cstdint>

class InputWindow
{
public:
    /// Whether this press should be applied. Numbers count from 1; a press with a lower number wasn't numbered, and is
    /// always accepted.
    bool Accepts(int64_t sequence);

    int64_t Last() const { return m_last; }     // number of the latest press; 0 before the first one
    int Repeated() const { return m_repeated; } // for tests: how many presses arrived more than once
    int Lost() const { return m_lost; }

private:
    int64_t m_last = 0;
    // bit k: whether the press has arrived whose number is lower than that of the latest press by k
    uint64_t m_seen = 0;
    int m_repeated = 0;
    int m_lost = 0;
};
