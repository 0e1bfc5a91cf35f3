// The fight's view of a computer that controls a side. The computer presses and holds buttons through Decisions, as
// persons do.
#pragma once

class AbstractInputController;
class SceneObject;
enum class eAbilityCategoryType : int;

class IComputerOpponent
{
public:
    virtual ~IComputerOpponent() = default;

    /// Adds a computer opponent to `hub`, the object that runs the fight (see KRN). Installed by the code that
    /// implements computer opponents.
    static inline AbstractInputController& (*Make)(SceneObject& hub) = nullptr;
    /// Returns the computer that controls the side; null if there is none.
    static IComputerOpponent* Of(int player);

    /// Prepares the computer for the opponents of the current fight.
    virtual void InitializeMoveMapAI() = 0;

    // --- Pauses

    /// While held, the computer doesn't act by itself.
    virtual void Hold(bool isHeld) = 0;
    /// The computer decides nothing for this time. Of several pauses, the longest counts.
    virtual void PauseDecisions(float seconds) = 0;
    /// Lets the computer only defend its fighter for this time.
    virtual void OnlyDefendFor(float seconds) = 0;
    /// Seconds after the bell until the computer acts.
    virtual float SecondsBeforeStart() const = 0;
    /// Pauses after a special. The computer may fight with another difficulty from then on.
    virtual void RestAfterSpecial() = 0;
    virtual void CheckDifficultyArcAfterSpecial() = 0;

    // --- Plans to forget

    virtual void ResetInputs() = 0;

    // --- Events of the fight

    virtual void TakeDecisionForOpponentStun() = 0;
    virtual void TakeDecisionForOpponentTauntAbility() = 0;
    virtual void SetAbilityMovePref(int player, eAbilityCategoryType category) = 0;
    virtual void CancelAbilityMovePref(int player, eAbilityCategoryType category) = 0;
};
