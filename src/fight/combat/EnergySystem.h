// The energy that one side saves up for its special moves, whoever of the team is in the ring: it fills by itself, and
// by what both do to each other.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class AbilityBase;
class ControlsScript;
enum class eAbilityCategoryType : int;
enum class eTalentType : int;

class EnergySystem : public Component
{
public:
    bool m_isPlayer = false; // of player 1's side
    bool m_isEven = false;   // fills as fast as the player's: the opponent is no computer, or both are
    float m_energy = 0.0f;
    float m_maxEnergy = 10.0f;
    float m_ftueMultiplier = 1.0f;        // of a tutorial
    bool Fight321Complete = false;        // nothing comes before the bell
    bool m_IsFullEnergyTriggered = false; // since it was spent last
    bool exhaustionActive = false;        // the opponent drains it: hits give nothing
    bool talentEnergyAbilityActive = false;
    /// Fighters of a higher rating than the opponent's gain and spend more, others less: as at the last gain.
    float m_ratingMismatchMultiplier = 1.0f;

    /// What the fighter gains by each thing, from his own bonus.
    void SetCharEnergyVariables(float classBonus);
    void AssignEnergySystemMax();

    void AddEnergyOnHit();
    void AddEnergyGotHit();
    void AddEnergyOnBlock();
    void AddEnergyOnDodge();
    void ConsumeEnergyOnBlock() { Change(-m_energyLossOnBlock); }
    void ConsumeEnergyOnMiss() { Change(-m_energyOnMiss); }
    void ConsumeEnergy(float value);
    void fillEnergy() { m_energy = m_maxEnergy; }
    /// With all that makes gains larger and smaller; those of abilities don't depend on ratings.
    void IncrementEnergyVal(float value, bool isEnergyAbility) { Change(value, isEnergyAbility); }
    /// Just so much.
    void IncrementEnergyInstantly(float value);
    void DecrementEnergyInstantly(float value);
    /// The opponent lets it gain nothing.
    bool IsLocked() const;
    /// Bit by bit.
    void StartGradualEnergyChange(float energy, float seconds);
    /// What a hit gives, once more and more of it, over some seconds.
    void AddEnergyOnTalentCondition(eTalentType talent, float seconds);

    /// What a frame does, on the fixed step.
    void DeterminismFixedTick();
    void OnFrame() override;
    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    ControlsScript* Fighter() const;
    bool HasPlayersRates() const { return m_isPlayer || m_isEven; }
    float RatingFactor() const;
    void Change(float value, bool isEnergyAbility = false);
    /// Whether the opponent's abilities let this side gain anything.
    bool MayGain(const ControlsScript& fighter) const;
    void NoteFullEnergy(ControlsScript& fighter);
    void Defend(float gain);
    /// Stacks of such an ability multiply what hits give.
    float HitFactor(eAbilityCategoryType category) const;
    /// The energy that a fighter starts with, by his cards.
    void OnAbilityInit(int player, const AbilityBase& ability);
    void Tick(float step);
    /// Whether an ability has given or taken something.
    bool ApplyAbilities(ControlsScript& fighter, float step);
    /// The rate is then that of his taunt.
    bool GainByTaunt(ControlsScript& fighter, float step, float& rate);
    void Fill(const ControlsScript& fighter, float step);

    float m_energyOnMiss = 0.0f;
    float m_energyLossOnBlock = 0.0f;
    float m_energyGainOnBlock = 0.0f;
    float m_energyOnHit = 0.0f;
    float m_energyGotHit = 0.0f;
    float m_energyOnDodge = 0.0f;
    Connection m_abilityBegins;
};
