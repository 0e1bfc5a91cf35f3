// What the player's defenders earn while the player is away: respect every half hour, for some hours. Then the respect
// waits until the player claims it, and the next period starts. The defenders earn the same whether the game runs or
// not.
#pragma once

#include <cstdint>
#include <string>

class PackedText;

class SquadIncome
{
public:
    enum class eState : int
    {
        NONE = -1, // the player has no defenders
        ACTIVE,
        CLAIM = 2 // the period is over, and the income can be claimed
    };

    /// Starts a period in which the squad earns `coins` at each interval. With 0 coins, the period ends and the income
    /// is lost.
    void Intiate(int64_t now, double coins);
    /// Adds what was earned since the last update. From now on the squad earns `coins` at each interval.
    void Update(int64_t now, double coins);

    eState State() const { return m_state; }
    int64_t TotalIncome() const { return static_cast<int64_t>(m_coinsCollected); }
    int64_t End() const { return m_end; }

    std::string Pack() const;
    bool Load(const std::string& text);
    void Pack(PackedText& f);

private:
    void CountFrom(int64_t now);

    int64_t m_end = -1, m_start = 0;
    int64_t m_collected = -1; // time up to which the defenders' income is counted
    double m_coins = 0.0, m_coinsCollected = 0.0;
    eState m_state = eState::NONE;
};
