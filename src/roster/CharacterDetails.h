// A fighter of the roster as he stands now. Belongs to the heap of his team.
#pragma once

#include "engine/base/Heap.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <string>
#include <vector>

class AbilityBase;
enum class eAbilityCategoryType : int;
enum class eAbilityTriggerType : int;
enum class eCharacterAbility : int;
enum class ePreferredMove : int;

// At rest: ranks and stats, and everything about abilities: he has none.
class CharacterDetails : public HeapObject
{
public:
    std::string m_name;
    std::string m_nameFirst; // a key of the texts, as below
    std::string m_nameLast;
    eCharacterNames m_eNames{};
    bool m_IsMale = true;
    eRarity m_characterRarity = eRarity::STAR_1;
    eCharacterColors m_characterColors = eCharacterColors::TRANSPERENT;
    int m_heightClass = 0;       // from the smallest on
    std::string m_charAssetName; // of the record of his body and moves
    std::string m_prefabName;    // of his model
    std::string m_currentDeckKey;
    int m_currentRank = 0;
    int m_maxRank = 0;

    // Stats with everything that adds to them
    float m_Health = 0.0f;
    float m_Damage = 0.0f;
    float m_HealthClassBonus = 0.0f;
    float m_DamageClassBonus = 0.0f;
    float m_EnergyGainClassBonus = 0.0f;
    float m_BlockPreventClassBonus = 0.0f;
    float m_CritPercentClassBonus = 0.0f; // how many of his hits are critical, and what that adds
    float m_CritDamageClassBonus = 0.0f;
    float m_CharRatingClassBonus = 0.0f;
    float m_CurrentHealthFactor = 1.0f; // of his health, that he brings into the fight

    // Factors of his damage, by the kind of the move
    float m_enhanceDamageCharType = 1.0f;
    float m_enhanceDamageAll = 1.0f;
    float m_enhanceDamageT2T = 1.0f;
    float m_enhanceDamageCharge = 1.0f;
    float m_enhanceDamageSpecial = 1.0f;
    float m_enhanceDamageSignature = 1.0f;
    float m_enhanceDamageSuper = 1.0f;
    float m_enhanceDamageSubmission = 1.0f;
    // And of everything else that he has learned
    float m_enhanceCriticalRate = 1.0f;
    float m_enhanceCriticalDamage = 1.0f;
    float m_enhanceCriticalDamageMiss = 1.0f; // hits that could be critical, but aren't
    float m_enhanceBlock = 1.0f;
    float m_enhanceEnergy = 1.0f;
    ePreferredMove m_PreferredMove{};
    int m_iCountAppliedSmashSkill = 0;
    int m_iCountAppliedStealSkill = 0;

    float m_AbilityDuration = 0.5f; // skill with abilities, from 0 to 1; so below
    float m_AbilityParam = 0.0f;
    float m_AbilityProb = 0.5f;

    using Abilities = std::vector<Ptr<AbilityBase>>;
    Abilities m_MyCharAbilities;
    Abilities m_MyCharAdvAbilities;
    Abilities GetActiveAbilitiesByKey_Revamp(eCharacterAbility kind) const { return {}; }

    std::string NameDisplay() const { return m_name; }
    int MaxRank() const { return m_maxRank; }
    int GetCharacterStars() const;

    // Abilities. A player's number says whose they are.
    void AbilitiesUpdate(int player) {}
    void ResetPityValueForAbilities(int player) {}
    /// Lets those begin that wait for it; also for what the opponent has done.
    void CheckForAbilityTriggers(int player, eAbilityTriggerType trigger, bool isOpponentsSuccess = false) {}
    /// Of one kind, without those that need a rest.
    Abilities GetAbilitiesByCategory(eAbilityCategoryType category) const { return {}; }
    Ptr<AbilityBase> GetRunningAbilityByCategory(eAbilityCategoryType category) const { return nullptr; }
    Abilities GetAllAbilities() const { return {}; }
    bool getHasTimeIntervalAbility() const { return false; }
    /// Whether the opponent is stunned now that his health is gone.
    bool attemptTriggerStunAbility(int player) { return false; }
    void CancelAllAbilitiesOnTagOut() {}
    void CancelDebuffAbilitiesOnTagOut() {}
    void removeStolenAbility() {}

    void Describe(Fields& f) override;
};
