// An ability that begins when its fighter's side has done, or suffered, a sequence of things, such as a block and then
// a tap. A hit taken in between breaks it. Belongs to its character's heap, as every ability.
#pragma once

#include "engine/base/Event.h"
#include "fight/abilities/AbilityBase.h"
#include "roster/abilities/AdvanceAbilityData.h"

class AdvanceAbility : public AbilityBase
{
public:
    AdvanceAbility() = default;
    /// The one at that place of the design's list. The design belongs to the character's record and outlives it.
    AdvanceAbility(const AdvanceAbilityData& design, size_t place, const AbilityDefinition& definition);

    const AdvanceAbilityData& Design() const { return *m_design; }
    // Of its own, where the design has a list.
    float m_Param1Min = 0.0f;
    float m_Param1Max = 0.0f;
    float m_ParamPassive = 0.0f;
    /// Its first ability may have a name and an icon of its own; the others show none.
    bool HasOwnIcon() const { return m_isFirst && m_design->m_OverrideIcon; }
    bool IsShown() const;
    bool IsFirst() const { return m_isFirst; }
    /// The match belongs to one of the shows that its design names.
    bool IsInItsShow() const;
    /// Both fighters have as much health left as its design asks for; null for who isn't there.
    bool SuitsHealth(const ControlsScript* mine, const ControlsScript* theirs) const;
    int index = 0; // of the sequence, so many are done

    /// Sets the values of the character's rank.
    void SetAdvanceProbabilities();

    // --- What the fight tells

    /// A fighter has done it; the other side hears of it as his opponent's.
    static void Capture(eAdvanceAbilityTriggerType done, int player);
    /// The same, of what abilities of every kind wait for.
    static void CaptureTrigger(eAbilityTriggerType done, int player);
    static void CaptureHit(int struckPlayer);
    /// For whoever else follows the fight: what, and for which player.
    [[clang::no_destroy]] static inline constinit Event<eAdvanceAbilityTriggerType, int> OnCapturedMoveEvent;
    /// And the stacks of an ability that a player has running.
    [[clang::no_destroy]] static inline constinit Event<eAdvanceAbilityTriggerType, int, eCharacterAbility, int>
        OnCapturedStackEvent;

    void Describe(Fields& f) override;

private:
    void VerifySequence(eAdvanceAbilityTriggerType event, int player);
    void Complete(eAdvanceAbilityTriggerType event, int player);
    bool MayBegin(eAdvanceAbilityTriggerType event, const ControlsScript& mine, const ControlsScript& theirs) const;

    const AdvanceAbilityData* m_design = nullptr;
    bool m_isFirst = false;
};
