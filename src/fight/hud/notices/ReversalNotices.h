// Tells the player how much energy a reversal needs, when it is missing for the first time, and that an ability forbids
// it. Players who have yet to learn reversals are also told when they were too late.
#pragma once

class ReversalNotices
{
public:
    /// Called once a frame: whether a reversal is possible at the moment, and whether the player has yet to learn it.
    void Follow(bool mayReverse, bool isNewToIt);

private:
    bool m_mayReverse = false;
    float m_secondsWithout = 0.0f; // seconds for which the fighter has been held without a possible reversal
};
