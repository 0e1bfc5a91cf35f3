// Tells the player how much energy reverses a special, the first time that it lacks, and that an ability forbids it;
// and a player who has yet to learn it, that the moment for it has passed.
#pragma once

class ReversalNotices
{
public:
    /// Once a frame: whether he could just now, and whether he has yet to learn it.
    void Follow(bool mayReverse, bool isNewToIt);

private:
    bool m_mayReverse = false;
    float m_secondsWithout = 0.0f; // that he is held, and has none
};
