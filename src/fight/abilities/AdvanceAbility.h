// An ability that begins when its fighter's side has done, or suffered, a sequence of actions, such as a block and then
// a tap. A hit taken in between breaks the sequence. The ability is made on the same memory heap as its character.
#pragma once

#include "engine/base/Event.h"
#include "fight/abilities/AbilityBase.h"
#include "roster/abilities/AdvanceAbilityData.h"

class AdvanceAbility : public AbilityBase
{
public:
    AdvanceAbility() = default;
    /// Makes the ability with the index `place` from a design, a record that lists several. The design belongs to the
    /// character's record and outlives the ability.
    AdvanceAbility(const AdvanceAbilityData& design, size_t place, const AbilityDefinition& definition);

    const AdvanceAbilityData& Design() const { return *m_design; }
    // The ability's first parameter at the character's lowest rank and at the highest one. Only used if the design has
    // a list of parameters.
    float m_Param1Min = 0.0f;
    float m_Param1Max = 0.0f;
    float m_ParamPassive = 0.0f;
    /// Whether the ability is shown with the design's own name and icon, which only the design's first ability can be.
    bool HasOwnIcon() const { return m_isFirst && m_design->m_OverrideIcon; }
    bool IsShown() const;
    bool IsFirst() const { return m_isFirst; }
    /// Whether the match belongs to one of the shows that the design names.
    bool IsInItsShow() const;
    /// Whether both fighters have the health that the design asks for. Null stands for an absent fighter.
    bool SuitsHealth(const ControlsScript* mine, const ControlsScript* theirs) const;
    int index = 0; // number of the sequence's actions that have happened

    /// Sets the ability's values to those for the character's rank.
    void SetAdvanceProbabilities();

    // --- Events of the fight

    /// Reports an action of a fighter. The other side's abilities get it as an action of the opponent.
    static void Capture(eAdvanceAbilityTriggerType done, int player);
    /// Reports an action like Capture, but by the name that all kinds of abilities use for their triggers.
    static void CaptureTrigger(eAbilityTriggerType done, int player);
    static void CaptureHit(int struckPlayer);
    /// Raised with a fighter's action and the fighter's player, for other observers of the fight.
    [[clang::no_destroy]] static inline constinit Event<eAdvanceAbilityTriggerType, int> OnCapturedMoveEvent;
    /// Raised with a fighter's action, the fighter's player, and the kind and number of the ability stacks that run.
    [[clang::no_destroy]] static inline constinit Event<eAdvanceAbilityTriggerType, int, eCharacterAbility, int>
        OnCapturedStackEvent; // At rest: nothing listens to this event yet

    void Describe(Fields& f) override;

private:
    void VerifySequence(eAdvanceAbilityTriggerType event, int player);
    void Complete(eAdvanceAbilityTriggerType event, int player);
    bool MayBegin(eAdvanceAbilityTriggerType event, const ControlsScript& mine, const ControlsScript& theirs) const;

    const AdvanceAbilityData* m_design = nullptr;
    bool m_isFirst = false;
};
