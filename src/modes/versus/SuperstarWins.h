// How many fights all players together have won for each wrestler of a cage tournament. Each wrestler has an account at
// the server, whose scores count the wins, one score for each round. The last known numbers are kept, so that the table
// can be shown without a network.
#pragma once

#include "engine/base/Ref.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class PackedText;
struct QV_GameScores;

class SuperstarWins : public Tracked
{
public:
    static constexpr int rounds = 3, superstars = 8;

    explicit SuperstarWins(std::string league);

    /// Asks the server for a round's wins, unless that was just done or the final numbers are known.
    void Refresh(int round, int64_t roundEnds);
    /// Counts a won fight for the wrestler. The server ignores it if the round is over when it hears of it.
    void Add(int round, int superstar, int currentRound);
    /// Sends the wins that the server hasn't confirmed. Call it regularly.
    void Send(int currentRound);
    int Of(int round, int superstar) const;
    /// Whether the known wins of the round are final: the server has reported them after the round's end.
    bool IsFinal(int round, int64_t roundEnds) const;

    void Pack(PackedText& f);

private:
    struct Round
    {
        std::array<int, superstars> wins{};
        int64_t askedAt = 0, toldAt = 0;
    };
    /// A win that the server hasn't confirmed yet. Its key is unique, so that the server counts it once.
    struct Untold
    {
        int round = 0, superstar = 0;
        std::string key;
        double sentAt = -1e9; // seconds from the start of the program until the win was last sent
    };
    std::string BoardOf(int round) const;
    void Take(int round, const QV_GameScores& told);
    void Confirm(const std::string& key);

    std::string m_league;
    std::array<Round, rounds> m_rounds{};
    std::vector<Untold> m_untold;
};
