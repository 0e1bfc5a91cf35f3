// The energy that one side saves up for its special moves, shared by the whole team. It fills by itself, and by the
// actions of both fighters.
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
    bool m_isPlayer = false; // whether this energy belongs to player 1's side
    // this side's energy fills as fast as player 1's, since its player is a person, or the computer plays both sides
    bool m_isEven = false;
    float m_energy = 0.0f;
    float m_maxEnergy = 10.0f;
    float m_ftueMultiplier = 1.0f;        // factor on gains of energy, set by a tutorial
    bool Fight321Complete = false;        // whether the bell has rung; no energy is gained before
    bool m_IsFullEnergyTriggered = false; // whether the energy has been full since it was last spent
    bool exhaustionActive = false;        // an opponent's ability drains the energy: hits, blocks and dodges give none
    bool talentEnergyAbilityActive = false;
    /// Factor on gains and costs: more than 1 for fighters with a higher rating than the opponent, less for others. As
    /// calculated for the last gain.
    float m_ratingMismatchMultiplier = 1.0f;

    /// Sets how much energy each action gives the fighter or costs. `classBonus` tells where the fighter's values lie
    /// between the lowest and the highest possible ones.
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
    /// Changes the energy with all factors on gains; gains by abilities don't depend on ratings.
    void IncrementEnergyVal(float value, bool isEnergyAbility) { Change(value, isEnergyAbility); }
    /// Changes the energy at once and without any factors. Adds nothing while the opponent's abilities prevent gains.
    void IncrementEnergyInstantly(float value);
    void DecrementEnergyInstantly(float value);
    /// Whether an opponent's ability prevents all gains.
    bool IsLocked() const;
    /// Changes the energy bit by bit over the given time.
    void StartGradualEnergyChange(float energy, float seconds);
    /// Adds the energy that the fighter gets for one hit, raised by the talent, bit by bit over these seconds.
    void AddEnergyOnTalentCondition(eTalentType talent, float seconds);

    /// Called in each fixed step of a run: does what an ordinary fight does once a frame.
    void DeterminismFixedTick();
    void OnFrame() override;
    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    ControlsScript* Fighter() const;
    bool HasPlayersRates() const { return m_isPlayer || m_isEven; }
    float RatingFactor() const;
    void Change(float value, bool isEnergyAbility = false);
    /// Whether the opponent's abilities let this side gain energy.
    bool MayGain(const ControlsScript& fighter) const;
    void TriggerFullEnergy(ControlsScript& fighter);
    void GainByDefence(float gain);
    /// The factor by which a running ability of this category changes the energy of hits. If the ability has several
    /// stacks, which are starts that still last, its factor is multiplied once for each.
    float HitFactor(eAbilityCategoryType category) const;
    /// Adds the energy with which the fighter begins the fight, if this ability gives any. The amount depends on the
    /// costs of the cards.
    void OnAbilityInit(int player, const AbilityBase& ability);
    void Tick(float step);
    /// Applies the abilities that give or take energy. False if there are none.
    bool ApplyAbilities(ControlsScript& fighter, float step);
    /// If the fighter taunts, adds the energy for this step and sets `rate` to the energy a second; otherwise returns
    /// false.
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
