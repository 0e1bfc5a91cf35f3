// How many fights all players together have won for each wrestler of a cage tournament. Each wrestler has an account at
// the server, whose scores count the wins, one score for each round. The last known numbers are kept, so that the table
// can be shown without a network.
#pragma once

#include "engine/base/Ref.h"
#include "modes/versus/CageTimes.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class PackedText;
struct QV_GameScores;

class SuperstarWins : public Tracked
{
public:
    static constexpr int rounds = CageTimes::rounds, superstars = 8;
    using Ends = std::array<int64_t, rounds>; // when each round ends

    explicit SuperstarWins(std::string league);

    /// Asks the server for a round's wins, unless that was just done or the final numbers are known.
    void Refresh(int round, int64_t roundEnds);
    /// Counts a fight for the wrestler that was won before the round's end. If the server hears of it too late, it
    /// doesn't count for anybody.
    void Add(int round, int superstar, const Ends& roundEnds);
    /// Sends the wins that the server hasn't confirmed. Call it regularly.
    void Send(const Ends& roundEnds);
    int WinsOf(int round, int superstar) const;
    /// Whether the known wins of the round are final: the server has reported them after the round's end.
    bool IsFinal(int round, int64_t roundEnds) const;

    void Pack(PackedText& f);

private:
    struct Round
    {
        std::array<int, superstars> wins{};
        int64_t askedAt = 0;
        // when the server was asked before it last told the wins: if they were final; if they weren't
        int64_t toldAt = 0, openAt = 0;
    };
    /// A win that the server hasn't confirmed yet. Its key is unique, so that the server counts it once.
    struct Untold
    {
        int round = 0, superstar = 0;
        std::string key;
        double sentAt = -1e9; // seconds from the start of the program until the win was last sent
    };
    std::string BoardOf(int round) const;
    std::optional<bool> DoesWinCount(int round, int64_t roundEnds) const;
    void ReceiveWins(int round, const QV_GameScores& told);
    void OnConfirmed(const std::string& key);

    std::string m_league;
    std::array<Round, rounds> m_rounds{};
    std::vector<Untold> m_untold;
};
