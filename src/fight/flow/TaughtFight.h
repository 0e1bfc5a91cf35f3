// What a lesson or a drill changes in the fight: what the player may do, whether the opponent acts independently, the
// gain of energy, the cost of reversals, and the speed of time. It is applied at the beginning of each step. When this
// object is destroyed, everything is as usual again.
#pragma once

#include "engine/base/Event.h"
#include "fight/hands/Hands.h"

#include <array>
#include <initializer_list>
#include <vector>

enum class eButton : int;

class TaughtFight
{
public:
    using Deed = Hands::Deed;

    TaughtFight();
    TaughtFight(const TaughtFight&) = delete;
    ~TaughtFight();

    /// Allows the player only these actions.
    void Allow(std::initializer_list<Deed> deeds);
    void AllowAll() { m_forbidden.fill(false); }
    static bool Forbids(Deed deed);
    /// The player can't play these specials, and their buttons don't light up.
    void ForbidSpecials(const std::vector<eButton>& specials) { m_forbiddenSpecials = specials; }
    static bool Forbids(eButton special);
    /// Hides the specials and the energy of these players, until the lesson has introduced them.
    void HideSpecials(const std::vector<int>& players) { m_withoutSpecials = players; }
    static bool HidesSpecials(int player);
    /// Keeps the computer opponent from acting by itself: it then only does what Order says.
    void HoldOpponent(bool isHeld);
    static void PressForOpponent(eButton button);
    /// The factor on a side's gain of energy; 1 is normal.
    void SetEnergyGain(int player, float factor);
    /// Keeps the second reversal in a row as cheap as the first.
    void KeepReversalsCheap() { m_keepsCheap = true; }
    static bool AreReversalsCheap();
    /// Stops the round's clock, so that nobody wins on time.
    void StopClock() { m_isClockStopped = true; }
    /// Sets the speed of the fight; 1 is normal. At 0 the fight stands still, while panels above it go on.
    void SetPace(float pace);
    void RestoreFight();

private:
    void BeginStep();
    void KeepPace();

    // all objects of this class that exist, and so change the fight
    static inline auto& s_all = *new std::vector<const TaughtFight*>;
    std::array<bool, 8> m_forbidden{}; // for each Deed, whether it is forbidden
    std::vector<eButton> m_forbiddenSpecials;
    std::vector<int> m_withoutSpecials;
    std::array<float, 2> m_energyGain{1.0f, 1.0f};
    bool m_keepsCheap = false;
    bool m_isHeld = false;
    bool m_isClockStopped = false;
    float m_pace = 1.0f;
    Connection m_steps, m_pauses;
};
