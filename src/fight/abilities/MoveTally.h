// How often a fighter has made each kind of move, or hit with it, since an ability began to count.
#pragma once

class Fields;
enum class eMoveType : int;

struct MoveTally
{
    int Tap = 0;
    int Swipe = 0;
    int Charge = 0;
    int SP1 = 0; // number of the cheapest specials; SP2 counts signatures, and SP3 supers
    int SP2 = 0;
    int SP3 = 0;
    int Taunt = 0;
    int Any = 0;

    /// Returns the counter for a kind of move; null for kinds that aren't counted. NONE stands for any move.
    int* CounterOf(eMoveType type);
    int Count(eMoveType type) const
    {
        const int* count = const_cast<MoveTally*>(this)->CounterOf(type);
        return count ? *count : 0;
    }

    void Describe(Fields& f);
};

/// What an ability with modifiers remembers of both fighters' moves while it runs.
struct MoveMemory
{
    MoveTally moves;
    MoveTally hits;
    MoveTally oppMoves;
    MoveTally oppHits;
    // whether the ability counts hits at the moment, and for how many more seconds
    bool isAbilityModifierHitCountActive = false;
    float hitCountDuration = 0.0f;
    // whether the ability has another strength during the fighters' next moves, and how many moves these are
    bool isAbilityModifierNextXMovesActive = false;
    int moveCountLimit = 0;
    bool lastMoveWasAerial = false;
    bool m_ActivateHighFly_Bonus = false;
    int m_HighLowBonusCount = 0;
    bool m_ActivateComboMoveBonus = false;

    void Step(float step);
    /// Resets all counts, except those of hits with light attacks (taps and swipes).
    void ResetHitCounts();
    void Describe(Fields& f);
};
