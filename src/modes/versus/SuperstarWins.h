// How many fights all players together have won for each wrestler of a cage tournament. Each has an account at the
// server, whose scores count them, one for each round. What it told last is kept: the table can be looked at without a
// network.
#pragma once

#include "engine/base/Event.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class PackedText;

class SuperstarWins
{
public:
    static constexpr int rounds = 3, superstars = 8;

    explicit SuperstarWins(std::string league);

    /// Asks for a round, unless that was just done, or what it came to is known.
    void Refresh(int round, int64_t roundEnds);
    /// A fight was won for him. The server counts it once it hears of it, unless that round is over by then.
    void Add(int round, int superstar, int currentRound);
    /// What it hasn't confirmed, now and then.
    void Tell(int currentRound);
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
    /// Until the server has confirmed it; its key tells it from all others.
    struct Untold
    {
        int round = 0, superstar = 0;
        std::string key;
        double sentAt = -1e9; // in seconds since the start
    };
    std::string BoardOf(int round) const;

    std::string m_league;
    std::array<Round, rounds> m_rounds{};
    std::vector<Untold> m_untold;
    Connection m_told, m_confirmed;
};
