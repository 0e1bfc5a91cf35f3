// How many fights all players together have won for each wrestler of a cage tournament. Each has an account at the
// server, whose scores count them, one for each round. What it told last is kept: the table can be looked at without a
// network.
#pragma once

#include "engine/base/Event.h"

#include <array>
#include <cstdint>
#include <string>

class PackedText;

class SuperstarWins
{
public:
    static constexpr int rounds = 3, superstars = 8;

    explicit SuperstarWins(std::string league);

    /// Asks for a round, unless that was just done, or what it came to is known.
    void Refresh(int round, int64_t roundEnds);
    /// A fight was won for him. One that came too late is told, too, and counts nothing.
    void Add(int round, int superstar, bool isLate) const;
    int Of(int round, int superstar) const;
    /// The server has told it since its end.
    bool IsFinal(int round, int64_t roundEnds) const;

    void Pack(PackedText& f);

private:
    struct Round
    {
        std::array<int, superstars> wins{};
        int64_t askedAt = 0, toldAt = 0;
    };
    std::string BoardOf(int round) const;

    std::string m_league;
    std::array<Round, rounds> m_rounds{};
    Connection m_told;
};
