// An ability of a fighter. It may begin when its event happens, and changes the fight as long as it lasts. Most
// abilities do nothing themselves: the fight's calculations look up which ones are active. An ability belongs to its
// character's heap. The class's sources are sorted by subject, as its operations are below.
#pragma once

#include "engine/base/Heap.h"
#include "fight/abilities/AbilityDefinition.h"
#include "fight/abilities/AbilityTimer.h"
#include "fight/abilities/MoveTally.h"
#include "roster/abilities/AbilityModifier.h"
#include "roster/abilities/eAbilityPowerTriggerType.h"

#include <span>
#include <string>
#include <vector>

class CharacterDetails;
class ControlsScript;
struct SharedAbility;
struct SignatureMoveAbility;
enum class eMyButton : int;
enum class eRarity : int;

/// Factors on an ability's duration, its probability, and its parameter, which is the strength of its effect.
struct AbilityFactors
{
    float duration = 1.0f;
    float probability = 1.0f;
    float param = 1.0f;

    void Describe(Fields& f);
};

class AbilityBase : public HeapObject, public AbilityDefinition
{
public:
    using Abilities = std::vector<Ptr<AbilityBase>>;

    AbilityBase() = default;
    /// Makes an ability of the kind that `definition` describes. `definition` may be another ability; its current state
    /// isn't copied.
    explicit AbilityBase(const AbilityDefinition& definition);
    AbilityBase(const AbilityBase&) = delete;
    AbilityBase& operator=(const AbilityBase&) = delete;

    // --- Owner and origin

    Ptr<CharacterDetails> a_charRef;
    int m_PlayerNum = 0;              // 1 or 2: the player whose fighter has the ability
    std::string AbilityName;          // name of an ability that comes from a manager; empty for others
    bool m_bIsAdvanceAbility = false; // the ability begins after a sequence of actions (AdvanceAbility)
    bool m_isDynamicAbility = false;  // comes from a story node or an episode
    bool m_isManagerAbility = false;  // comes from the team's manager
    bool isPassive = false;           // the ability begins with the fight
    bool m_IsDefaultPassiveAbility = false;
    bool isPowerAbility = false;     // the ability's strength follows a value of the fight, such as a fighter's health
    bool isCharTypeTrigger = false;  // begins at the start of the fight, against certain kinds of opponents
    bool m_IsSigMoveAbility = false; // the ability comes with a signature move
    eMyButton m_SigMoveAbilityBtn{};
    bool m_TriggerSigMoveStart = false; // begins when the signature move begins, not when it has hit
    bool isStolenAbility = false;       // a copy of another fighter's ability
    bool isStolenAbilityNotToRemove = false;
    bool forceRemove = false; // the character drops the ability at the end of the step

    // --- Conditions for the beginning

    Ptr<AbilityBase> m_ParentAbility;                        // the ability that must begin before this one may
    bool m_StartChildAbility = false;                        // the ability that follows this one may begin
    eCharacterAbility m_StackType = eCharacterAbility::NONE; // the kind of ability whose stacks this one needs
    int m_StackCount = 0;
    bool m_ConsumeStacks = false;
    int m_TriggerAbilityCount = 1; // how often the ability tries to begin at each event
    bool m_Unstoppable = false;    // the opponent can't resist the ability
    float pityValue = 0.0f;        // percent added to the ability's probability, because it has failed to begin before
    float pityValueMultiplier = 0.0f;
    // probability at the lowest rank, if a signature move sets its own for the ability; 0: none
    float m_SigProbability = 0.0f;
    float m_SigProbabilityMax = 0.0f;
    // probability at the lowest rank if no signature move sets its own, with all factors
    float m_probabilityCalc = 0.0f;
    float m_probabilityMaxCalc = 0.0f;
    int TempMaxStackCount = 0; // number of starts so far, since some abilities may only begin a few times

    // --- Current values, before the factors

    float m_durationLerped = 0.0f;
    float m_probabilityLerped = 0.0f;
    float m_AbilityParam1Lerped = 0.0f;
    AbilityFactors enhance;
    AbilityFactors synergy;
    float m_durationModifer = 1.0f; // factor on the duration, set by abilities that shorten others
    // Whether talents have changed the ability's duration, and the duration before that.
    bool isDurationReductionTalentActive = false;
    float durationBeforeTalentApplication = 0.0f;
    float m_raisedByTalents = 1.0f; // factor by which the talents of the fighter's player raise the parameter
    bool isSaltInTheWoundTalentActive = false;
    float m_saltInTheWound = 1.0f; // factor by which the opponent's talent weakens this ability's healing

    // --- Running

    bool m_IsActive = false;
    bool isDisabled = false;   // switched off by the opponent
    bool isRemoved = false;    // switched off for the rest of the fight
    bool isPersistent = false; // once begun, the ability lasts for the whole fight
    bool m_isEndlessAbility = false;
    std::vector<AbilityTimer> m_ActiveTimers; // the remaining time of each stack, the oldest stack first
    /// The longest time that the ability's notice is shown.
    static constexpr float notificationSeconds = 4.0f;

    // --- Growth: its cause, its extent and the resulting values

    eAbilityPowerTriggerType m_eAbilityPowerTriggerType = eAbilityPowerTriggerType::NONE;
    eAbilityTriggerType m_eAbilityPowerSpecificTriggerType = eAbilityTriggerType::NONE;
    int powerCount = 1;
    int powerCountMax = 0;
    float powerParam = 0.0f;
    float powerDuration = 0.0f;

    // --- Random abilities: the original kind, and the one that was drawn

    eCharacterAbility randomType = eCharacterAbility::NONE;
    eAbilityCategoryType randomCategoryType = eAbilityCategoryType::NONE;
    Ptr<AbilityBase> randomAbilityRef;
    Ptr<AbilityBase> randomAbilityStealRef;
    bool m_IsAbilityMasked = false;

    // --- Modifiers and their counts

    std::vector<AbilityModifier> AbilityModifierList;
    int TempDamageHitCount = 0;
    MoveMemory memory;
    int repeatMoveCount = 0;
    int m_IntervalMultipler = 0; // how often `m_AbilityParam1Lerped` was raised so far: once in each interval
    bool isParamIncreased = false;

    // --- Its values (AbilityBase.cpp)

    /// Takes over the current values of another ability with the same definition.
    void CopyValuesFrom(const AbilityBase& other);

    static ControlsScript& FighterOf(int player);
    ControlsScript& Owner() const { return FighterOf(m_PlayerNum); }
    ControlsScript& Opponent() const { return FighterOf(m_PlayerNum == 1 ? 2 : 1); }

    /// The seconds over which an ability without a duration spreads its whole effect.
    static constexpr float passiveSeconds = 7.5f;
    float Duration() const;
    float Probability() const;
    float Param1() const;
    /// The character's rank: 0 for the lowest rank, 1 for the highest.
    float RankPart() const;
    bool hasModifier() const { return !AbilityModifierList.empty(); }
    const AbilityModifier* FindModifier(eAbilityModifierTypes type) const;
    bool IsActive() const { return m_IsActive && !isDisabled; }
    bool IsEnhanced() const;
    /// Whether the ability runs without a timer.
    bool IsWithoutEnd() const;
    /// Whether the ability ends by itself, and so can be shortened.
    bool IsTimed() const { return !isPassive && !m_isEndlessAbility && !m_IsDefaultPassiveAbility && !isPowerAbility; }
    /// The number of stacks that run.
    int ActiveCount() const { return IsWithoutEnd() ? 1 : static_cast<int>(m_ActiveTimers.size()); }
    /// The timer that lasts longest; null if there is none.
    const AbilityTimer* LatestActiveTimer() const;
    AbilityTimer* LatestActiveTimer();
    float Timer() const; // seconds until the ability ends
    float TimerFactor() const;
    /// Whether the ability rests for some seconds, in which it has no effect.
    bool IsPaused() const;
    bool GetIsBuff() const { return GetIsBuff(m_eAbilityType); }
    bool GetIsDeBuff() const { return GetIsDeBuff(m_eAbilityType); }
    static bool GetIsBuff(eAbilityCategoryType category);
    static bool GetIsDeBuff(eAbilityCategoryType category);
    /// The player on whose side the ability is shown: a debuff is shown on its victim's side.
    static int GetAbilityPlayer(eAbilityCategoryType category, int player);

    // --- Made for a character (AbilitySetUp.cpp)

    void Init(CharacterDetails& character);
    void ModifyAbilityParams();
    void SetProbabilities(eRarity rarity);
    void SetEnhanceDuration(float factor);
    void SetEnhanceProbability(float factor);
    void SetEnhanceParam(float factor);
    void AdjustSynergyDuration(float factor);
    void AdjustSynergyProbability(float factor);
    void AdjustSynergyParam(float factor);
    void SetVariables(const SharedAbility& place);
    void SetVariablesPowerAbility(const SharedAbility& place, float param, float duration, int countMax);
    void SetVariablesPassiveAbility();
    void SetVariablesPassiveAbility_Revamp(bool isDefaultPassive);
    void SetVariablesSigMove(const SignatureMoveAbility& place);
    void SetSignatureMoveParam(const SignatureMoveAbility& place);
    void SetManagerAbilityValues(float duration, float param, float probability);
    void SetDuration(float seconds) { m_durationLerped = seconds; }
    /// Resets `m_AbilityParam1Lerped` to the value for the character's rank.
    void resetModifierparam();

    // --- Talents (AbilityTalents.cpp)

    /// The ability's values as the talents of both players change them. `player` is the player whose fighter has the
    /// ability.
    float DurationWithTalents(int player, float seconds) const;
    float ParamWithTalents(int player, float param) const;

    // --- Growing (AbilityPower.cpp)

    int PowerCount() const { return isPowerAbility ? powerCount : 1; }
    void SetPowerCount(int count);
    void updatePowerHealth(float healthPart);
    void updatePowerEnergy(float energy, float maxEnergy);
    void updatePowerCombo(float combo);
    void updatePowerAbilityCount(int abilities);
    void updatePowerFights(int index);
    void updatePowerDifficultyIndex(int index);
    void updatePowerTrigger();

    // --- Beginning and each step (AbilityTrigger.cpp)

    /// Called when the ability's event has happened: draws whether the ability begins.
    void CheckForAbilityTrigger(int player);
    void DoFixedUpdate();
    void ResetPityValue() { pityValue = 0.0f; }
    // Lets the ability's icon light up once. The two functions below let it flash for some seconds, or stay lit.
    void LightUp();
    void FlashFor(float seconds);
    void StayLit();
    /// Lights up the icon of a passive ability that has just acted.
    void Glow();

    // --- Start and stop (AbilityStart.cpp, AbilityStartEffects.cpp, AbilityStop.cpp)

    void StartAbility();
    void StartAbilityForced(int player);
    /// Adds one more stack: another start while the ability still runs.
    void ReStartAbility();
    /// Applies effects that begin and end at once, such as a burst of energy. `onTrigger`: called because the ability's
    /// own event has happened, not because the ability begins. Some abilities only act at that event.
    void AbilityEffectOnStart(bool onTrigger);
    /// Ends the ability. `forceEnd` tells that something else has ended it, not its own time.
    void StopAbility(bool forceEnd);

    // --- Stacks (AbilityStacks.cpp)

    /// Removes this many stacks, the newest first. If there are fewer, removes none and returns false.
    bool RemoveAbilityStacks(int count);
    void CheckAbilityStacks();

    // --- Standing for others (AbilityRandom.cpp, AbilitySteal.cpp)

    /// Draws the index of one of `count` abilities; -1 if there are none. For a single one, no random number is drawn.
    static int GetRandomAbilityIndex(int count);
    /// Notes which ability was drawn, if this one stands for a random one. `masked` is the drawn ability, which is then
    /// shown.
    void SetMaskVariables(Ptr<AbilityBase> masked);
    /// Called when an ability of this player's fighter has stunned the other one. If the fighter is the computer's, the
    /// computer now decides what to do with the stunned opponent.
    static void OnOpponentStunned(int player);

    void Describe(Fields& f) override;

private:
    // Functions that decide at the ability's event whether it begins
    bool DrawsToBegin();
    bool IsResisted() const;
    bool IsAtItsLimit() const;
    bool CanStack() const;

    // Functions that tell whether something keeps the ability from beginning
    bool IsPreventedByPeacemaker();
    bool IsPreventedForPassives() const;
    bool DrawRandomKind();
    bool BeginsAsPassive();
    bool IsPreventedByModifiers();
    bool IsBannedByOpponent() const;
    bool IsCancelledByTalent() const;
    bool LetOpponentReflect();

    // Functions for what the ability does when it begins
    void ApplyDurationReducers();
    void SendBackOpponentsDebuffs();
    void CopyPartnersBuffs();
    void RestartOpponentsBlockAbility();
    void ShowNotice();
    void Announce();
    /// Writes to the log, for developers.
    void Log(bool isStart) const;
    void TriggerOthers();
    void ApplyStartEffects();
    void ShortenOpponents();
    void ForceMoves();
    void RaiseOwnProbabilities();
    void SetOpponentsProbabilities(float probability);
    void BanBuff();
    void StealAbility();
    void EndOthersAbilities();
    void RemoveOpponents();
    void CountRegeneration();
    void FlipPassives();
    void StunOpponent(float seconds, bool isFirst);
    bool BurstEnergy();
    bool BurstHealth();

    // Functions for effects that last until the ability ends
    void SetHealthRules(bool isStart);
    void BanMoves(bool isStart);
    void UndoChanges();
    void RestoreProbabilities();

    // Functions for stacks: each start of an ability that is still running
    void AddStack();
    void StepTimers(float step);

    // Functions for the players' talents (AbilityTalents.cpp)
    void ApplyDurationTalents();
    void WeakenHealing(bool isStart);
    void StartTalents();
    void StopTalents();

    // Functions for abilities that draw or copy others, and for those that switch others off
    void SetRandomVariables();
    void ResetRandomVariables();
    void ResetDisabledAbilities();
    /// Switches on again what this ability has switched off. With `clearReference`, it won't switch off anything else.
    void ResetBlockerAbilityParameters(bool clearReference);
    void BlockerAbilityReroll();
    Abilities GetAbilitiesToSteal() const;
    /// Makes a copy for the receiver, which lasts until the fight is over.
    Ptr<AbilityBase> CreateStolenAbility(const AbilityBase& original, ControlsScript& receiver) const;
    static Ptr<AbilityBase> Join(ControlsScript& fighter, const AbilityDefinition& definition);
    /// Whether this ability changes the probability of `other`.
    bool ChangesProbabilityOf(const AbilityBase& other) const;
    /// Returns all of the character's abilities that come from the same design, a record that may list several; only
    /// this one if it has no design.
    Abilities OfSameDesign();

    bool IsStun() const;
    bool IsPinRule() const;
};
