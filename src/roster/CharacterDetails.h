// A fighter of the roster as he stands now: his numbers at his rank and level, what a fight puts on top of them, and
// his abilities. The master table keeps an original of everybody; whoever is owned, fights or is shown is a copy of
// one.
#pragma once

#include "core/balancing/StatBoost.h"
#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "game/kinds/eGameMode.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "roster/CharacterDefinition.h"
#include "roster/kinds/eOpponentOverride.h"
#include "roster/ranks/CharacterRank.h"
#include "roster/stats/CharacterStats.h"
#include "roster/teams/SquadInfo.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

class AbilityBase;
class COwnedCharacter;
class CharOutfit;
struct DynamicAbilityGroup;
struct EnhancementData;
struct StatRow;
struct TeamManagerAbilities;
enum class eAbilityCategoryType : int;
enum class eFightGender : int;
enum class eMoveGender : int;
enum class eTeamManagerName : int;

/// A place on a ladder.
struct CharUpgradeInfo
{
    int Rank = 0;
    int Level = 0;
};

struct CharacterBaseStatInfo
{
    float Health = 0.0f;
    float Damage = 0.0f;
    float BlockPrevent = 0.0f;
    float CritRate = 0.0f;
    float CritDamage = 0.0f;
};

class CharacterDetails : public HeapObject, public CharacterDefinition, public CharacterStats
{
public:
    using Abilities = std::vector<Ptr<AbilityBase>>;
    using Squad = std::vector<CharacterDetails*>; // empty places are null

    CharacterDetails();
    /// At the bottom of his ladder, without abilities: one of the Init functions makes him ready.
    explicit CharacterDetails(const CharacterDefinition& definition);
    /// A working copy: his definition, ladder, rank and numbers, but nothing that was applied to the original.
    CharacterDetails(const CharacterDetails& original);
    ~CharacterDetails() override;
    /// A copy for a fight, of which nothing lasts: with his overdrive, skills and outfit, in full health, and with his
    /// own abilities only.
    std::shared_ptr<CharacterDetails> ForQuickMatch() const;

    /// With the old level and the new one, each time that he gets experience.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, int, int> OnLevelUpFromTo;
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&> OnRankUp;
    /// The player's own fighter has done something that quests count.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, eAbilityTriggerType> OnActionDone;

    std::vector<CharacterRank> m_characterRankList; // his ladder
    eGameMode m_ActiveMode = eGameMode::NONE;       // whose squad he stands in

    // --- How strong he is, beside his numbers

    float m_CurrentHealth = 0.0f;
    float m_CurrentHealthFactor = 1.0f; // of his health, that he brings into the fight
    float m_statMultiplier = 1.0f;
    float m_statLerpValue = 1.0f; // where his rating lies in its range
    float RatingMultiplier = 1.0f;
    eOpponentOverride m_StatOverride = eOpponentOverride::NONE;

    // --- The talent that lowers his critical damage for a time, by whose talent it is

    int m_toughShellStacks = 0;
    float m_toughShellBaseCritDamage = -1.0f; // before it began
    int m_toughShellSeat2Stacks = 0;
    float m_toughShellSeat2BaseCritDamage = -1.0f;

    // --- How far he has come; the projected ones are a preview of an upgrade

    int m_currentRank = 0;
    int m_currentLevel = 0;
    int m_currentXp = 0; // in this level
    int m_projectedRank = 0;
    int m_projectedLevel = 0;
    int m_projectedXp = 0;
    float m_projectedHealth = 0.0f;
    float m_projectedDamage = 0.0f;
    float m_projectedRating = 0.0f;
    float m_projectedCritRate = 0.0f;
    float m_projectedCritDamage = 0.0f;
    float m_projectedBlockPrevent = 0.0f;
    int m_LevelUpCost = 0;
    int m_OverDriveLevel = 0;
    float m_OverDrivePercent = 0.0f;
    StatBoost m_MySynergyBoost; // what his team and his overdrive came to
    StatBoost m_MyOverDriveBoost;

    // --- What the player has applied to him

    int m_iCountAppliedODMatsMyType = 0; // overdrive materials of his class, and of none
    int m_iCountAppliedODMatsTrans = 0;
    int m_iCountAppliedSmashSkill = 0;
    int m_iCountAppliedStealSkill = 0;
    int m_iCountAppliedFreeAgent = 0;
    bool m_IsFreeAgentTypeActive = false;
    int64_t m_FreeAgentActivatedTimeStamp = 0; // all of them in seconds of the server's clock
    int64_t m_FreeAgentActiveTimeStamp = 0;
    int64_t m_FreeAgentDeactiveTimeStamp = 0;
    int64_t m_FreeAgentTimeRemaining = 0;
    eCharOutFitIDs m_eAppliedOutFit = eCharOutFitIDs::None;

    // --- His abilities

    Abilities m_MyCharAbilities;
    Abilities m_MyCharAdvAbilities; // that wait for a sequence
    Ptr<AbilityBase> m_StunAbility; // for an opponent without health
    Ptr<AbilityBase> m_TauntAbility;
    Ptr<AbilityBase> m_BlockerAbility;
    Abilities m_ActiveBuffsOnTagOut;                          // that ran when he left the ring
    std::vector<eAbilityCategoryType> m_DisalbedAbilitiesOpp; // that he forbids his opponent
    std::vector<int> m_DisalbedAdvanceAbilitiesOpp;           // the numbers of their designs
    SignatureMoveAbility m_StealSigMoveAbility;               // of the signature that he took over
    bool enablePassiveAbilities = true;
    Abilities m_AbilityResistScratch; // kept, so that a step allocates nothing

    // --- Who he is

    SquadInfo Info() const { return {m_eNames, m_characterRarity}; }
    std::string GetLocalizedFirstName() const;
    std::string GetLocalizedLastName() const;
    std::string NameDisplay() const;
    std::string GetNameDisplay() const;
    std::string GetCharacterInfo() const;
    std::string GetCharacterClassText() const;
    static int GetCharacterStars(eRarity rarity); // -1 for those without
    int GetCharacterStars() const { return GetCharacterStars(m_characterRarity); }
    /// A factor of his size.
    static float GetCharacterHeight(eCharacterHeightClass height, bool isMale);
    float GetCharacterHeight() const { return GetCharacterHeight(m_heightClass, m_IsMale); }

    bool GetCharacterTag(const std::vector<eCharacterTag>& anyOf) const;
    bool GetCharacterShow(const std::vector<eShowType>& anyOf) const;
    bool GetCharacterShow(const std::vector<int>& anyOf) const;
    // What is for both counts as a man's.
    bool GetCharacterGender(eFightGender gender) const;
    bool GetCharacterGender(eMoveGender gender) const;
    /// As filters have it: 0 for men, 1 for women.
    bool GetCharacterGender(const std::vector<int>& anyOf) const;

    std::string GetCharacterIcon(bool useOutfit) const;
    std::string GetCharacterPrefab(bool useOutfit) const;
    std::string GetCharacterPrefab(eCharOutFitIDs outfit) const; // as he would look in it
    /// None for the look of his own. One that doesn't fit him changes nothing.
    void SetOutfit(const CharOutfit* outfit);

    void InitItem();
    int MaxRank() const { return static_cast<int>(m_characterRankList.size()) - 1; }
    int MostOverdrive() const; // by duplicates and materials
    /// Without ranks, and levels in each of them, he has no numbers.
    bool HasLadder() const;
    int GetAppliedODMats() const { return m_iCountAppliedODMatsMyType + m_iCountAppliedODMatsTrans; }

    // --- Numbers by rank and level

    /// The value of one of his ranges, at that place of his ladder.
    float GetUpgraded(const StatRow& stat, int rank, int level) const;
    float WithOverdrive(const StatRow& stat, int rank, int level) const;
    float GetUpgradedRating(int rank, int level) const;

    /// His numbers anew, from his rank and level on. Those of the player's own characters have his boosts and talents;
    /// those of somebody else's are given with that character.
    void CalculateCharStatsForCurrentRankLevel(bool isOwned, int overdriveLevel = 0,
                                               const COwnedCharacter* otherUserCharacter = nullptr);
    void CalculateCharStatsWithForcedHealthAndDamage(float health, float damage, eOpponentOverride overrideType,
                                                     bool isOwned, int overdriveLevel);
    // All of these make him ready: numbers and abilities.
    void InitCharacterDetails(bool isOwned, const COwnedCharacter* otherUserCharacter = nullptr);
    void InitCharacterDetailsForRankAndLevel(int rank, int level, int overdriveLevel = 0);
    /// Once he is ready: makes an opponent stronger or weaker than his rank and level.
    void ApplyStatMultiplier(float multiplier);
    void InitCharacterDetailsForRankAndLevel(int rank, int level, float health, float damage,
                                             eOpponentOverride overrideType, int overdriveLevel);
    void InitCharacterDetailsForMaxRankAndLevel();
    /// The rank, level and overdrive whose rating is that many times his lowest. His numbers stay as they are.
    void CalculateStatMultipliedRankAndLevel(float multiplier);
    CharacterBaseStatInfo GetBaseStatsBeforeTalentBoosts(int rank, int level) const;

    void SetOverDriveLevel(const COwnedCharacter* otherUserCharacter);
    /// Never above his health.
    void SetCurrentHealth(float health);
    void UpdateCurrentAndSlotHealthInRatio(float ratio);
    float GetPreferredMoveMultiplier() const;
    void ApplyTalentStatModifiers(float critDamage, float critRate, float block);

    // --- Ratings and progress

    /// His rating becomes that of the last place looked at, until his numbers are computed anew.
    CharUpgradeInfo GetRankAndLevelClosestToRating(float rating);
    /// At least 1 where a rating is aimed at.
    static int GetOverdriveClosestToRating(float rating, float targetRating);
    static float GetTeamRating(const Squad& team);
    static float GetTeamRatingOpponent(const Squad& team);

    /// The preview of an upgrade.
    void CalculateProjectedCharStats(int rank, int level);
    void ProjectedUpgradeLevel(int totalXP);

    /// Whether his level rose.
    bool UpgradeLevel(int totalXP);
    int GetRequiredXPToLevelFromCurrent(int level) const;
    bool IsMaxedOut() const;
    bool IsRankUpAvailable(bool withMaterials) const;
    bool IsRankUpConditionSatisfied() const;
    /// Takes the materials; false, and nothing is taken, where he can't rise.
    bool CheckAndUpgradeCharacterRank();

    // --- Synergies and classes

    /// Adds what the squad's members give each other.
    static void ComputeTotalStatsFromSynergies(const Squad& squad);
    void UpdateMySynergies(const Squad& squad);
    /// How far a synergy's bonus lies between its lowest and its highest value for him.
    float getRarityLerpSynergyValue() const;
    /// 1: the first class has the advantage, -1: the second one.
    static int checkClassBonus(eCharacterColors own, eCharacterColors opponent);
    static void CalculateClassBonusStat(CharacterDetails& character, const CharacterDetails& opponent, float factor);
    using Enhancements = std::vector<EnhancementData>;
    // Of a fight of one against one, with the enhancements that were chosen for it. Opponents may be null.
    static void CalculatePlayerClassBonusStat_1v1(const Squad& squad, const CharacterDetails* opponent,
                                                  const Enhancements& chosen);
    static void CalculateOpponentClassBonusStat_1v1(CharacterDetails* opponent, const CharacterDetails* player,
                                                    const Enhancements& chosen);

    // --- His abilities: what they do in a fight stands in fight/abilities/character

    /// What they are made on.
    Heap& AbilityHeap() { return *m_abilityHeap; }
    /// Once nobody points to what was there.
    void RenewAbilityHeap() { m_abilityHeap = std::make_unique<Heap>(); }

    /// From his definition. What a node, a manager or a fight gave him is gone.
    void InitializeCharAbilities_Revamp();
    void AddDynamicAbility_Revamp(const DynamicAbilityGroup& group);
    void AddDynamicAbilityCachedData_Revamp(const std::vector<DynamicAbilityGroup>& ofNode,
                                            const std::vector<DynamicAbilityGroup>& ofEpisode);
    void RemoveDynamicAbilities_Revamp();
    /// From the manager's lowest rank, 0, to his highest, 1.
    void AddManagerAbility_Revamp(const TeamManagerAbilities& abilities, float rankFactor, eTeamManagerName manager);
    void RemoveManagerAbilities_Revamp();

    void Describe(Fields& f) override;

private:
    void TakeOverdrive(bool isOwned, int overdriveLevel, const COwnedCharacter* otherUserCharacter);
    void StandAt(int rank, int level);
    const CharacterRank& CurrentRank() const;
    static void ApplyTalents(float& health, float& damage, float& critDamage, float& critRate, float& block);
    void ModifyAbilities();
    void ResetLayers();

    std::unique_ptr<Heap> m_abilityHeap;
};
