// Tells the player why a reversal isn't possible: the fighter has too little energy, which is only explained the first
// time, or an ability of the opponent forbids it. Players who have yet to learn reversals are also told why they have
// missed one.
#pragma once

enum class eButton : int;
enum class eRefusal : int;

class ReversalNotices
{
public:
    /// Shows a notice when it is due. `mayReverse`: a reversal is possible at the moment; `isNewToIt`: the player has
    /// yet to learn reversals. Called once a frame.
    void ShowIfDue(bool mayReverse, bool isNewToIt);
    /// Called when a press of the player has had no effect.
    void OnPressLost(eButton button, eRefusal why);

private:
    bool m_mayReverse = false;
    float m_secondsInSpecial = 0.0f; // seconds since the opponent's special has begun; 0: there is none
    const char* m_miss = nullptr;    // key of the text that says why the last press didn't reverse the special
    // seconds for which the opponent's special has been running while the player can't reverse it
    float m_secondsWithout = 0.0f;
};
