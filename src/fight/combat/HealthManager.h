// A fighter's health, what becomes of a hit before it lowers that, and what heals and harms him over time. Sits on the
// fighter's root object; a team's member keeps his while he is outside. One class, whose sources are sorted by subject.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/scene/Component.h"
#include "fight/combat/DamageModifier.h"
#include "fight/kinds/eMoveType.h"

#include <array>

class AbilityBase;
class Card;
class CharacterDetails;
class ControlsScript;
class Hit;
class MoveInfo;
enum class eAbilityCategoryType : int;
enum class eTalentType : int;

class HealthManager : public Component
{
public:
    /// What this device's player has dealt, and with which fighter: quests count it.
    [[clang::no_destroy]] static inline constinit Event<float, const CharacterDetails&> OnDamageDone;

    float m_CurrentHealth = 0.0f;
    float m_FullHealth = 0.0f;
    /// Health beyond the full one, which an ability gives; hits take it first.
    float m_AbilityTemporaryMaxHealth = 0.0f;
    float m_AbilityTemporaryCurrentHealth = 0.0f;
    float m_charBlockPercent = 0.0f; // what a block takes off a hit
    float m_QTEDamageBarMult = 1.0f; // of the damage bar's result
    float m_ftueMultiplier = 1.0f;   // of a tutorial
    int TagTeamIndex = 0;
    std::vector<DamageModifier> damageModifierList_Self;

    // The last hit taken
    float m_TotalDamage = 0.0f;
    float m_TotalDamageCached = 0.0f;  // before it was sent back or held off
    float critDamageDone = 0.0f;       // of it, because it was critical
    float blockDamagePrevented = 0.0f; // what a block took off
    bool m_isCriticalDmg = false;

    // All since the round began
    float m_DamageInFight = 0.0f;
    float m_DamageWhenDown = 0.0f; // of it, what left him with nothing
    float m_totalCritDamage = 0.0f;
    int m_totalNoOfCrits = 0;

    // What abilities remember
    float m_StoredDmg = 0.0f;               // blocked, to be given back
    float m_HealthLostDuringAbility = 0.0f; // which makes his own hits stronger
    int healthRegenCount = 0;               // starts of healing abilities, of both fighters
    // Hits of the same kind in a row: how many he has made, of which kind the last one was that he took, and since
    // when.
    int m_t2tChainBonusCount = 0;
    float m_chainbonusCountTimer = 0.0f;
    eMoveType m_hitChainOppPreviousMove = eMoveType::MAX;
    int m_SpecialChainBonusCount = 0;
    bool b_AbilityT2TChargeHit = false; // the next hit pays a blow back
    float m_abilityT2TChargeHitTimer = 0.0f;

    // --- Set-up, and changes that are no hits (HealthManager.cpp)

    void SetCharacterControllers(ControlsScript& own);
    void InitHealth(int tagTeamIndex);
    void SetTagTeamIndex(int index) { TagTeamIndex = index; }
    void RoundStart();
    float FactorHealth() const { return m_FullHealth > 0.0f ? m_CurrentHealth / m_FullHealth : 0.0f; }
    float FactorAbilityHealth() const;
    /// At most a hundredth of his health is left: he gives up in a hold, and can't keep anybody from climbing a ladder.
    static bool IsBeaten(float factor) { return factor <= 0.01f; }
    bool IsBeaten() const { return IsBeaten(FactorHealth()); }
    /// What rounding leaves over doesn't count.
    bool HasNothingLeft() const { return m_CurrentHealth <= 0.01f; }
    void IncrementHealthInstantly(float amount);
    void DecrementHealthInstantly(float amount);
    void SetHealthForTraining(float health);
    static bool IsTrainingHealthLocked();
    void RegisterDamageModifier(const DamageModifier& modifier);
    /// From his abilities; the last one counts.
    void ProcessFullHealth();
    void resetFullHealth();

    // --- Hits (DamageIntake.cpp, CriticalAndBlock.cpp)

    /// From a move's damage to that of its card in this attacker's hands. What it counted as stays in m_TotalDamage;
    /// the damage itself is used up. A forced one counts as it is. False without a move, and where it was sent back.
    bool DamageMe(float& damage, Ptr<MoveInfo> attack, Ptr<Hit> hit, bool isBlocking, bool isCriticalValid,
                  bool isForced, bool isDrain);
    /// Just so much, in the next step at the earliest; less than nothing heals.
    void ApplyDirectDamage(float amount, bool isShown = true, float delaySeconds = 0.0f);

    /// How likely the attacker's next one is critical, from 0 to 1.
    float CriticalRate() const;

    // --- Over time (HealthOverTime.cpp)

    /// The fighter moves, which may hurt him.
    void ProcessPoison();
    /// Effects that a critical hit has set going wait for the next one.
    void DisarmCriticalBleed();
    void DisarmCriticalRegeneration();
    void StartHealthTalentRegen(float seconds, eTalentType talent, float delaySeconds);
    void ShowTick(float amount) const;

    /// What an ability of that category has counted is forgotten.
    void resetAbilityVariables(eAbilityCategoryType category);

    /// What a frame does, on the fixed step.
    void DeterminismFixedTick();
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    /// An effect that a critical hit sets going for some seconds.
    struct CriticalEffect
    {
        static constexpr float seconds = 7.5f;

        bool isArmed = false;
        float secondsLeft = seconds;

        /// Whether it still acts in this step.
        bool Acts(AbilityBase& ability, float step);
        void Describe(Fields& f);
    };
    /// Adds up what is shown now and then.
    struct Ticker
    {
        float seconds = 0.0f;
        float amount = 0.0f;

        void Describe(Fields& f);
    };

    ControlsScript& Own() const { return *m_myControlScript; }
    ControlsScript& Attacker() const;
    CharacterDetails& Mine() const;
    CharacterDetails& Theirs() const;

    // The steps of a hit (DamageIntake.cpp)
    void ModifyRawDamage(float& damage, const MoveInfo* attack) const;
    Ptr<Card> AttackingCard() const;
    void ScaleByCard(bool isFixed, bool isHold);
    bool TryBlock(bool isBlocking);
    void NoteBigDamage() const;
    void TellQuests() const;
    void LowerHealth();
    void NoteLowHealth();
    void Change(float amount);
    void KeepUnhurt();
    void NoteThreshold() const;
    void TakeDirectDamage(float amount, bool isShown);
    void UpdateHealthBarUI(float amount) const;
    void Show(bool withNumber) const;

    // Blocks and critical hits (CriticalAndBlock.cpp)
    void Block();
    void BlockPerfectly();
    void TryCritical();
    float CriticalDamage() const;
    void ArmCriticalEffects();

    // What abilities make of it (DamageAbilities.cpp)
    void ApplyDamageAbilities();
    void ApplyReductions();
    void ApplyChain();
    void ApplySpecialChain();
    void PayBack();
    void Increase(eAbilityCategoryType category, bool condition = true);
    void Reduce(eAbilityCategoryType category, bool condition);
    bool IsSentBack(bool isBlocked, bool isShown);
    void StoreAndRelease(bool isBlocked);
    void ApplyHealthLost();
    void HoldOff();
    void GrowChildren();
    void ApplyFightingSpirit();

    // Each step (HealthOverTime.cpp)
    void Tick(float step);
    void Regenerate(float step);
    void Bleed(float step);
    void Count(Ticker& ticker, float rate, float step) const;
    float PartnersHealth() const;

    Ref<ControlsScript> m_myControlScript;
    CriticalEffect m_bleed; // from the opponent's critical hits
    CriticalEffect m_regeneration;
    Ticker m_healed;
    Ticker m_bled;
    bool m_hasFastHealerNotificationShown = false;
    float m_OriginalDamageClassBonus = -1.0f; // before a talent raised it; less than 0: it hasn't
};
