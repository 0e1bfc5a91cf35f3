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
    bool m_isPlayer = false; // whether it belongs to player 1's side
    // fills as fast as the player's: the opponent is a person, or both sides are played by the computer
    bool m_isEven = false;
    float m_energy = 0.0f;
    float m_maxEnergy = 10.0f;
    float m_ftueMultiplier = 1.0f;        // factor set by a tutorial
    bool Fight321Complete = false;        // no energy is gained before the bell
    bool m_IsFullEnergyTriggered = false; // has been full since energy was last spent
    bool exhaustionActive = false;        // the opponent drains this energy: hits give none
    bool talentEnergyAbilityActive = false;
    /// Factor on gains and costs: more than 1 for fighters with a higher rating than the opponent, less for others. As
    /// calculated for the last gain.
    float m_ratingMismatchMultiplier = 1.0f;

    /// Sets the energy that the fighter gains by each action, with the fighter's own bonus.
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
    /// Exactly the given amount, without any factors.
    void IncrementEnergyInstantly(float value);
    void DecrementEnergyInstantly(float value);
    /// Whether an opponent's ability prevents all gains.
    bool IsLocked() const;
    /// Changes the energy bit by bit over the given time.
    void StartGradualEnergyChange(float energy, float seconds);
    /// Adds the energy of a hit once more, raised by the talent and spread over some seconds.
    void AddEnergyOnTalentCondition(eTalentType talent, float seconds);

    /// The work of a frame, done in the fixed step.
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
    void NoteFullEnergy(ControlsScript& fighter);
    void Defend(float gain);
    /// The factor on the energy of hits, from all stacks of such abilities.
    float HitFactor(eAbilityCategoryType category) const;
    /// Adds the energy with which the fighter begins the fight, if this ability gives any. The amount depends on the
    /// costs of the cards.
    void OnAbilityInit(int player, const AbilityBase& ability);
    void Tick(float step);
    /// Whether an ability has given or taken something.
    bool ApplyAbilities(ControlsScript& fighter, float step);
    /// Sets the rate to that of the fighter's taunt, if there is a taunt.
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
