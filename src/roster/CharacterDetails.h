// The current state of a wrestler: the numbers at the current rank and level, what a fight adds to them, and the
// abilities. The master table keeps an original of every wrestler; those that players own, that fight or that are shown
// are copies.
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

/// A rank of a wrestler, and a level within this rank.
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
    using Squad = std::vector<CharacterDetails*>; // the wrestlers of a team; null for an empty place

    CharacterDetails();
    /// Creates a wrestler at the lowest rank and level, without abilities. One of the Init functions must be called
    /// next.
    explicit CharacterDetails(const CharacterDefinition& definition);
    /// Creates a working copy: it has the original's definition, ranks and numbers, but nothing that the player has
    /// applied to the original.
    CharacterDetails(const CharacterDetails& original);
    ~CharacterDetails() override;
    /// A copy for a single fight, with full health. It has the wrestler's overdrive, outfit and skill materials, and
    /// only the wrestler's own abilities. Changes to it don't affect the original.
    std::shared_ptr<CharacterDetails> ForQuickMatch() const;

    /// Raised with the old and the new level, each time that the wrestler gets experience.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, int, int> OnLevelUpFromTo;
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&> OnRankUp;
    /// Raised when one of the player's own fighters has done something that quests count.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, eAbilityTriggerType> OnActionDone;

    std::vector<CharacterRank> m_characterRankList; // the ranks that the wrestler can reach, each with its levels
    eGameMode m_ActiveMode = eGameMode::NONE;       // the mode in whose squad the wrestler is

    // --- Health and strength, besides the numbers in CharacterStats

    float m_CurrentHealth = 0.0f;
    float m_CurrentHealthFactor = 1.0f; // health at the start of the fight, as a part of the full health
    float m_statMultiplier = 1.0f;
    // the place of the wrestler's rating between the lowest possible one (0) and the highest (1)
    float m_statLerpValue = 1.0f;
    float RatingMultiplier = 1.0f;
    eOpponentOverride m_StatOverride = eOpponentOverride::NONE;

    // --- A talent that lowers the wrestler's critical damage for a time; Seat2: the other player's talent

    int m_toughShellStacks = 0;
    float m_toughShellBaseCritDamage = -1.0f; // critical damage before the talent Tough Shell changed it
    int m_toughShellSeat2Stacks = 0;
    float m_toughShellSeat2BaseCritDamage = -1.0f;

    // --- The wrestler's progress; the projected values are a preview of an upgrade

    int m_currentRank = 0;
    int m_currentLevel = 0;
    int m_currentXp = 0; // experience that the wrestler has earned in the current level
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
    StatBoost m_MySynergyBoost; // what the synergies of the team add to the wrestler's numbers
    StatBoost m_MyOverDriveBoost;

    // --- What the player has applied to the wrestler

    // how many overdrive materials of the wrestler's own class were used on the wrestler; the next member counts those
    // that fit all classes
    int m_iCountAppliedODMatsMyType = 0;
    int m_iCountAppliedODMatsTrans = 0;
    int m_iCountAppliedSmashSkill = 0;
    int m_iCountAppliedStealSkill = 0;
    int m_iCountAppliedFreeAgent = 0;
    bool m_IsFreeAgentTypeActive = false;
    // The next three are times in seconds of the server's clock. This is when the free agent's contract was activated.
    int64_t m_FreeAgentActivatedTimeStamp = 0;
    int64_t m_FreeAgentActiveTimeStamp = 0;
    int64_t m_FreeAgentDeactiveTimeStamp = 0;
    int64_t m_FreeAgentTimeRemaining = 0;
    eCharOutFitIDs m_eAppliedOutFit = eCharOutFitIDs::None;

    // --- Abilities

    Abilities m_MyCharAbilities;
    Abilities m_MyCharAdvAbilities; // abilities that wait for a sequence of events
    Ptr<AbilityBase> m_StunAbility; // the ability that stuns an opponent who has no health left
    Ptr<AbilityBase> m_TauntAbility;
    Ptr<AbilityBase> m_BlockerAbility;
    Abilities m_ActiveBuffsOnTagOut;                          // the buffs that ran when the wrestler left the ring
    std::vector<eAbilityCategoryType> m_DisalbedAbilitiesOpp; // kinds of abilities that the opponent can't use
    /// The opponent's abilities that this wrestler has switched off, among those that wait for a sequence of events.
    /// Each is named by its number, AdvanceAbilityData::m_eAdvanceAbility.
    std::vector<int> m_DisalbedAdvanceAbilitiesOpp;
    /// The ability of the signature move that was stolen from the opponent.
    SignatureMoveAbility m_StealSigMoveAbility;
    bool enablePassiveAbilities = true;
    // a list for temporary results; it is a member so that a fight's steps don't allocate memory
    Abilities m_AbilityResistScratch;

    // --- Who the wrestler is

    SquadInfo Info() const { return {m_eNames, m_characterRarity}; }
    std::string GetLocalizedFirstName() const;
    std::string GetLocalizedLastName() const;
    std::string NameDisplay() const;
    std::string GetNameDisplay() const;
    std::string GetCharacterInfo() const;
    std::string GetCharacterClassText() const;
    static int GetCharacterStars(eRarity rarity); // returns the number of stars; -1 for rarities without stars
    int GetCharacterStars() const { return GetCharacterStars(m_characterRarity); }
    /// Returns the factor for the size of a wrestler's figure.
    static float GetCharacterHeight(eCharacterHeightClass height, bool isMale);
    float GetCharacterHeight() const { return GetCharacterHeight(m_heightClass, m_IsMale); }

    bool GetCharacterTag(const std::vector<eCharacterTag>& anyOf) const;
    bool GetCharacterShow(const std::vector<eShowType>& anyOf) const;
    bool GetCharacterShow(const std::vector<int>& anyOf) const;
    // Whether the wrestler has the gender that the fight or the move asks for. If both genders are allowed, this is
    // only true for men, so callers must check that case first.
    bool GetCharacterGender(eFightGender gender) const;
    bool GetCharacterGender(eMoveGender gender) const;
    /// Whether the wrestler's gender is among these numbers of a filter: 0 for men, 1 for women.
    bool GetCharacterGender(const std::vector<int>& anyOf) const;

    std::string GetCharacterIcon(bool useOutfit) const;
    std::string GetCharacterPrefab(bool useOutfit) const;
    std::string GetCharacterPrefab(eCharOutFitIDs outfit) const;
    /// Dresses the wrestler in the outfit; null restores the standard look. An outfit that doesn't fit the wrestler
    /// changes nothing.
    void SetOutfit(const CharOutfit* outfit);

    void InitItem();
    int MaxRank() const { return static_cast<int>(m_characterRankList.size()) - 1; }
    int MostOverdrive() const; // Returns the highest overdrive that copies and materials together can give.
    /// Whether the wrestler has ranks to climb, and each rank has levels. Without them, the wrestler's numbers can't be
    /// computed.
    bool HasRanksAndLevels() const;
    int GetAppliedODMats() const { return m_iCountAppliedODMatsMyType + m_iCountAppliedODMatsTrans; }

    // --- Numbers by rank and level

    /// Returns one of the wrestler's numbers, such as the health, as it is at that rank and level.
    float GetUpgraded(const StatRow& stat, int rank, int level) const;
    float WithOverdrive(const StatRow& stat, int rank, int level) const;
    float GetUpgradedRating(int rank, int level) const;

    /// Computes the wrestler's numbers from the rank and level. If this device's player owns the wrestler, the player's
    /// boosts and talents are included; for a wrestler of another player, pass that player's copy.
    void CalculateCharStatsForCurrentRankLevel(bool isOwned, int overdriveLevel = 0,
                                               const COwnedCharacter* otherUserCharacter = nullptr);
    void CalculateCharStatsWithForcedHealthAndDamage(float health, float damage, eOpponentOverride overrideType,
                                                     bool isOwned, int overdriveLevel);
    // Each of these functions prepares the wrestler completely: computes the numbers and creates the abilities.
    void InitCharacterDetails(bool isOwned, const COwnedCharacter* otherUserCharacter = nullptr);
    void InitCharacterDetailsForRankAndLevel(int rank, int level, int overdriveLevel = 0);
    /// Makes an opponent stronger or weaker than its rank and level. One of the Init functions must be called before.
    void ApplyStatMultiplier(float multiplier);
    void InitCharacterDetailsForRankAndLevel(int rank, int level, float health, float damage,
                                             eOpponentOverride overrideType, int overdriveLevel);
    void InitCharacterDetailsForMaxRankAndLevel();
    /// Sets the rank, level and overdrive at which the rating is `multiplier` times the wrestler's lowest rating. The
    /// other numbers aren't changed.
    void CalculateStatMultipliedRankAndLevel(float multiplier);
    CharacterBaseStatInfo GetBaseStatsBeforeTalentBoosts(int rank, int level) const;

    void SetOverDriveLevel(const COwnedCharacter* otherUserCharacter);
    /// Sets the wrestler's health, but never above the full health.
    void SetCurrentHealth(float health);
    void UpdateCurrentAndSlotHealthInRatio(float ratio);
    float GetPreferredMoveMultiplier() const;
    void ApplyTalentStatModifiers(float critDamage, float critRate, float block);

    // --- Ratings and progress

    /// Returns the rank and level whose rating is closest to this one. This changes the wrestler's own rating, which
    /// must be computed again afterwards.
    CharUpgradeInfo GetRankAndLevelClosestToRating(float rating);
    /// Returns the overdrive that raises a wrestler from `rating` to `targetRating`: at least 1, or 0 if there is no
    /// target.
    static int GetOverdriveClosestToRating(float rating, float targetRating);
    static float GetTeamRating(const Squad& team);
    static float GetTeamRatingOpponent(const Squad& team);

    /// These two functions compute the numbers that the wrestler would have after an upgrade, so that the player can
    /// see them before deciding. The wrestler isn't upgraded.
    void CalculateProjectedCharStats(int rank, int level);
    void ProjectedUpgradeLevel(int totalXP);

    /// Adds experience. Returns whether the level has risen.
    bool UpgradeLevel(int totalXP);
    int GetRequiredXPToLevelFromCurrent(int level) const;
    bool IsMaxedOut() const;
    bool IsRankUpAvailable(bool withMaterials) const;
    bool IsRankUpConditionSatisfied() const;
    /// Raises the rank and uses up the materials. Returns false if the wrestler can't rise; then nothing is used up.
    bool CheckAndUpgradeCharacterRank();

    // --- Synergies and classes

    /// Adds the bonuses that the squad's members give each other.
    static void ComputeTotalStatsFromSynergies(const Squad& squad);
    void UpdateMySynergies(const Squad& squad);
    /// Returns where the wrestler's bonus from a synergy lies between the lowest and the highest one, from 0 to 1.
    float getRarityLerpSynergyValue() const;
    /// Returns 1 if the first class has the advantage, -1 if the second one has it, and otherwise 0.
    static int checkClassBonus(eCharacterColors own, eCharacterColors opponent);
    static void CalculateClassBonusStat(CharacterDetails& character, const CharacterDetails& opponent, float factor);
    using Enhancements = std::vector<EnhancementData>;
    // These two functions compute the bonus that a class gives against the opponent's class, for a fight of one against
    // one. `chosen`: the node's rules for this fight, which may change the bonus. Opponents may be null.
    static void CalculatePlayerClassBonusStat_1v1(const Squad& squad, const CharacterDetails* opponent,
                                                  const Enhancements& chosen);
    static void CalculateOpponentClassBonusStat_1v1(CharacterDetails* opponent, const CharacterDetails* player,
                                                    const Enhancements& chosen);

    // --- Abilities. Their effects in a fight are in src/fight/abilities/character

    /// The memory in which the wrestler's abilities are created.
    Heap& AbilityHeap() { return *m_abilityHeap; }
    /// Replaces the memory for abilities by an empty one. No pointers to the old abilities may be left.
    void RenewAbilityHeap() { m_abilityHeap = std::make_unique<Heap>(); }

    /// Creates the abilities of the wrestler's definition. Those added by a node, a manager or a fight are removed.
    void InitializeCharAbilities_Revamp();
    void AddDynamicAbility_Revamp(const DynamicAbilityGroup& group);
    void AddDynamicAbilityCachedData_Revamp(const std::vector<DynamicAbilityGroup>& ofNode,
                                            const std::vector<DynamicAbilityGroup>& ofEpisode);
    void RemoveDynamicAbilities_Revamp();
    /// Adds the abilities that a manager gives. `rankFactor` is 0 for the manager's lowest rank, and 1 for the highest.
    void AddManagerAbility_Revamp(const TeamManagerAbilities& abilities, float rankFactor, eTeamManagerName manager);
    void RemoveManagerAbilities_Revamp();

    void Describe(Fields& f) override;

private:
    void ApplyOverdrive(bool isOwned, int overdriveLevel, const COwnedCharacter* otherUserCharacter);
    void ApplyRankAndLevel(int rank, int level);
    const CharacterRank& CurrentRank() const;
    static void ApplyTalents(float& health, float& damage, float& critDamage, float& critRate, float& block);
    void ModifyAbilities();
    void ResetLayers();

    std::unique_ptr<Heap> m_abilityHeap;
};
