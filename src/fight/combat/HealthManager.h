// A fighter's health, how a hit is changed before it lowers the health, and what heals and harms over time. Sits on the
// fighter's root object; members of a team keep theirs while they are outside the ring. The class's sources are sorted
// by subject.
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
    /// Raised with the damage that this device's player has dealt, and with the player's fighter. Quests count it.
    [[clang::no_destroy]] static inline constinit Event<float, const CharacterDetails&> OnDamageDone;

    float m_CurrentHealth = 0.0f;
    float m_FullHealth = 0.0f;
    /// Additional health above the full value, given by an ability; hits take it first.
    float m_AbilityTemporaryMaxHealth = 0.0f;
    float m_AbilityTemporaryCurrentHealth = 0.0f;
    float m_charBlockPercent = 0.0f; // part of a hit that a block stops
    // factor on the damage of a hit, by the result of the damage bar (a quick-time event)
    float m_QTEDamageBarMult = 1.0f;
    float m_ftueMultiplier = 1.0f; // factor on the damage of the hits that the fighter takes, set by a tutorial
    int TagTeamIndex = 0;
    std::vector<DamageModifier> damageModifierList_Self;

    // Values of the last hit that the fighter has taken
    float m_TotalDamage = 0.0f;
    float m_TotalDamageCached = 0.0f;  // the damage before any of it was sent back or held off
    float critDamageDone = 0.0f;       // the part added because the hit was critical
    float blockDamagePrevented = 0.0f; // the part of the hit that a block has stopped
    bool m_isCriticalDmg = false;

    // Sums of the damage that this fighter has taken since the round began
    float m_DamageInFight = 0.0f;
    float m_DamageWhenDown = 0.0f; // damage of the hits that left the fighter without health
    float m_totalCritDamage = 0.0f;
    int m_totalNoOfCrits = 0;

    // Values that abilities store
    // damage that this fighter has blocked; an ability adds it to the fighter's next charge
    float m_StoredDmg = 0.0f;
    // health that this fighter has lost since an ability began that makes the fighter's hits stronger by it
    float m_HealthLostDuringAbility = 0.0f;
    int healthRegenCount = 0; // number of starts of healing abilities by both fighters
    // For an ability that makes each further tap, or each further swipe, in a row stronger: how many this fighter has
    // landed, when the last one landed, and the kind of the last one that this fighter has taken.
    int m_t2tChainBonusCount = 0;
    float m_chainbonusCountTimer = 0.0f;
    eMoveType m_hitChainOppPreviousMove = eMoveType::MAX;
    int m_SpecialChainBonusCount = 0;
    // this fighter has struck an opponent whose ability makes the opponent's next hit stronger in return
    bool b_AbilityT2TChargeHit = false;
    float m_abilityT2TChargeHitTimer = 0.0f;

    // --- Set-up, and changes other than by hits (HealthManager.cpp)

    void SetCharacterControllers(ControlsScript& own);
    void InitHealth(int tagTeamIndex);
    void SetTagTeamIndex(int index) { TagTeamIndex = index; }
    void RoundStart();
    float FactorHealth() const { return m_FullHealth > 0.0f ? m_CurrentHealth / m_FullHealth : 0.0f; }
    float FactorAbilityHealth() const;
    /// Whether at most a hundredth of the health is left, so that the fighter gives up in a hold and can't keep anybody
    /// from climbing a ladder.
    static bool IsBeaten(float factor) { return factor <= 0.01f; }
    bool IsBeaten() const { return IsBeaten(FactorHealth()); }
    /// Whether no health is left, apart from what rounding leaves.
    bool HasNothingLeft() const { return m_CurrentHealth <= 0.01f; }
    void IncrementHealthInstantly(float amount);
    void DecrementHealthInstantly(float amount);
    void SetHealthForTraining(float health);
    static bool IsTrainingHealthLocked();
    void RegisterDamageModifier(const DamageModifier& modifier);
    /// Gives the fighter additional health above the full value, if an ability does that. If several abilities do, only
    /// the last one counts.
    void ProcessFullHealth();
    void resetFullHealth();

    // --- Hits (DamageIntake.cpp, CriticalAndBlock.cpp)

    /// Lowers the health by a move's damage, as the attacker's card, a block, critical hits and abilities change it.
    /// The result stays in m_TotalDamage, and `damage` is used up. Forced damage needs no move, and isn't changed by
    /// the card. False if there is no move, or if the damage was sent back.
    bool DamageMe(float& damage, Ptr<MoveInfo> attack, Ptr<Hit> hit, bool isBlocking, bool isCriticalValid,
                  bool isForced, bool isDrain);
    /// Takes exactly this much health, in the next step at the earliest; a negative amount heals.
    void ApplyDirectDamage(float amount, bool isShown = true, float delaySeconds = 0.0f);

    /// The probability that the next hit on this fighter is critical, from 0 to 1.
    float CriticalRate() const;

    // --- Over time (HealthOverTime.cpp)

    /// Called when the fighter moves, since poison may then do damage.
    void ProcessPoison();
    /// Ends the effects of a critical hit until the next one.
    void DisarmCriticalBleed();
    void DisarmCriticalRegeneration();
    void StartHealthTalentRegen(float seconds, eTalentType talent, float delaySeconds);
    void ShowTick(float amount) const;

    /// Resets what this fighter, and for some categories the opponent too, has stored for abilities of that category,
    /// such as the number of hits in a row.
    void resetAbilityVariables(eAbilityCategoryType category);

    /// Called in each fixed step of a run: does what an ordinary fight does once a frame.
    void DeterminismFixedTick();
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    /// An effect that lasts for some seconds after a critical hit.
    struct CriticalEffect
    {
        static constexpr float seconds = 7.5f;

        bool isArmed = false;
        float secondsLeft = seconds;

        /// Whether the effect still acts in this step.
        bool Acts(AbilityBase& ability, float step);
        void Describe(Fields& f);
    };
    /// Adds up small changes, which are displayed from time to time.
    struct Ticker
    {
        float seconds = 0.0f;
        float amount = 0.0f;

        void Describe(Fields& f);
    };

    ControlsScript& OwnFighter() const { return *m_myControlScript; }
    ControlsScript& Attacker() const;
    CharacterDetails& OwnCharacter() const;
    CharacterDetails& OpponentsCharacter() const;

    // Functions for the steps of a hit (DamageIntake.cpp)
    void ModifyRawDamage(float& damage, const MoveInfo* attack) const;
    Ptr<Card> AttackingCard() const;
    void ScaleByCard(bool isFixed, bool isHold);
    bool TryBlock(bool isBlocking);
    void TriggerBigDamage() const;
    void ReportDamageToQuests() const;
    void LowerHealth();
    void TriggerLowHealth();
    void Change(float amount);
    void KeepUnhurt();
    void TriggerDamageThreshold() const;
    void TakeDirectDamage(float amount, bool isShown);
    void UpdateHealthBarUI(float amount) const;
    void Show(bool withNumber) const;

    // Functions for blocks and critical hits (CriticalAndBlock.cpp)
    void Block();
    void BlockPerfectly();
    void TryCritical();
    float CriticalDamage() const;
    void ArmCriticalEffects();

    // Functions for the ways in which abilities change a hit (DamageAbilities.cpp)
    void ApplyDamageAbilities();
    void ApplyReductions();
    void ApplyChain();
    void ApplySpecialChain();
    void StrengthenPayback();
    void IncreaseDamageBy(eAbilityCategoryType category, bool condition = true);
    void ReduceDamageBy(eAbilityCategoryType category, bool condition);
    bool SendBackBlocked(bool isBlocked, bool isShown);
    void StoreAndRelease(bool isBlocked);
    void ApplyHealthLost();
    void LimitDamage();
    void RaiseChildAbilities();
    void ApplyFightingSpirit();

    // Functions that are called in each step (HealthOverTime.cpp)
    void Tick(float step);
    void Regenerate(float step);
    void Bleed(float step);
    void Count(Ticker& ticker, float rate, float step) const;
    float PartnersHealth() const;

    Ref<ControlsScript> m_myControlScript;
    CriticalEffect m_bleed; // the loss of health that the opponent's critical hits cause
    CriticalEffect m_regeneration;
    Ticker m_healed;
    Ticker m_bled;
    bool m_hasFastHealerNotificationShown = false;
    // the fighter's damage bonus before it was raised by a talent of the player, which works while less than half of
    // the health is left; below 0: it isn't raised now
    float m_OriginalDamageClassBonus = -1.0f;
};
