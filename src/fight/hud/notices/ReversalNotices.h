// Tells the player how much energy a reversal needs, when it is missing for the first time, and that an ability forbids
// it. Players who have yet to learn reversals are also told why they have missed one.
#pragma once

enum class eButton : int;
enum class eRefusal : int;

class ReversalNotices
{
public:
    /// Shows a notice when it is due. `mayReverse`: a reversal is possible at the moment; `isNewToIt`: the player has
    /// yet to learn reversals. Called once a frame.
    void Follow(bool mayReverse, bool isNewToIt);
    /// Called when a press of the player has had no effect.
    void Hear(eButton button, eRefusal why);

private:
    bool m_mayReverse = false;
    const char* m_miss = nullptr;  // key of the text that says why the last press didn't reverse the special
    float m_secondsWithout = 0.0f; // seconds for which the fighter has been held without a possible reversal
};
