// What the player's defenders earn while he is away: respect each half an hour, for some hours. Then it waits until he
// takes it, and they begin anew. However long the game was closed, they have earned by their end what they would have.
#pragma once

#include <cstdint>
#include <string>

class PackedText;

class SquadIncome
{
public:
    enum class eState : int
    {
        NONE = -1, // nobody defends
        ACTIVE,
        CLAIM = 2 // it can be taken
    };

    /// From now on the squad earns so much at each interval. None: it ends, and what there was is lost.
    void Intiate(int64_t now, double coins);
    /// What has been earned since. Whoever has changed earns by his new numbers from now on.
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
    int64_t m_collected = -1; // until when it is counted
    double m_coins = 0.0, m_coinsCollected = 0.0;
    eState m_state = eState::NONE;
};
