// The computer where it leads a side, as the fight knows it: what he is told, and when he may think. He presses and
// holds through Decisions, like everybody else.
#pragma once

class AbstractInputController;
class SceneObject;
enum class eAbilityCategoryType : int;

class IComputerOpponent
{
public:
    virtual ~IComputerOpponent() = default;

    /// Installed by whoever thinks for the computer: adds one to the hub of the fight.
    static inline AbstractInputController& (*Make)(SceneObject& hub) = nullptr;
    /// Null where another kind of controller, or none, stands for the side.
    static IComputerOpponent* Of(int player);

    /// For the opponents of the current fight.
    virtual void InitializeMoveMapAI() = 0;

    // --- When he thinks

    /// Held, he has no will of his own, whatever happens to him meanwhile.
    virtual void Hold(bool isHeld) = 0;
    /// For so long he decides nothing. Of several pauses, the one that lasts longest counts.
    virtual void PauseDecisions(float seconds) = 0;
    /// For so long the computer attacks nobody, but defends itself.
    virtual void Breathe(float seconds) = 0;
    /// After the bell.
    virtual float SecondsBeforeStart() const = 0;
    /// After a special he takes a breath, and perhaps fights in another way from then on.
    virtual void RestAfterSpecial() = 0;
    virtual void CheckDifficultyArcAfterSpecial() = 0;

    // --- What he had in mind, and forgets

    virtual void ResetInputs() = 0;

    // --- What happens to him

    virtual void TakeDecisionForOpponentStun() = 0;
    virtual void TakeDecisionForOpponentTauntAbility() = 0;
    virtual void SetAbilityMovePref(int player, eAbilityCategoryType category) = 0;
    virtual void CancelAbilityMovePref(int player, eAbilityCategoryType category) = 0;
};
