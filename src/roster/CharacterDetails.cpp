/*
 * Builds fighters from a definition or from another fighter, tells their names, class and groups,
 * and forwards work on abilities to the current IAbilityMaker. The other constructors lead to the
 * default one, which creates the heap. ForQuickMatch builds on the copy constructor, adds values
 * that it leaves out, and then has the abilities created. Describe sorts the members into those
 * that a fight's saved states contain and those that they don't.
 */
#include "roster/CharacterDetails.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "fight/kinds/eMoveGender.h"
#include "roster/abilities/DynamicAbility.h"
#include "roster/abilities/IAbilityMaker.h"
#include "roster/abilities/eAbilityCategoryType.h"
#include "roster/kinds/eFightGender.h"

#include <algorithm>

namespace {

// The result is false if `wanted` is empty, so an empty list in the callers below matches nobody.
template <class T> bool HaveAnyInCommon(const std::vector<T>& own, const std::vector<T>& wanted)
{
    return std::ranges::any_of(wanted, [&](T value) { return Contains(own, value); });
}

}

// Each fighter gets a heap of its own, also a copy, because the other constructors delegate to
// this one.
CharacterDetails::CharacterDetails() : m_abilityHeap(std::make_unique<Heap>()) {}
CharacterDetails::CharacterDetails(const CharacterDefinition& definition) : CharacterDetails()
{
    // Assigns only the definition's part; ranks, current values and abilities stay as in a new
    // object.
    static_cast<CharacterDefinition&>(*this) = definition;
}
CharacterDetails::~CharacterDetails() = default;

// Takes over the definition and the values named below. Others aren't copied, such as the rating,
// the overdrive level, the outfit and the abilities, so a new member that copies need must be
// added here.
CharacterDetails::CharacterDetails(const CharacterDetails& original)
    : CharacterDetails(static_cast<const CharacterDefinition&>(original))
{
    // These values belong to the definition in the master table, so a copy starts without them.
    m_disButVisibleChar = m_ShowTicker = hide6StarFrameAnim = hide7StarFrameAnim = false;
    m_nickName.clear();
    // The counts came along with the definition's synergy list; the copy starts with no active
    // synergies.
    for (SynergyConfig& synergy : m_SynergyList) synergy.m_ActiveCount = 0;

    for (const CharacterRank& rank : original.m_characterRankList) m_characterRankList.push_back(rank.ForCopy());
    m_ActiveMode = original.m_ActiveMode;
    m_currentRank = original.m_currentRank;
    m_currentLevel = original.m_currentLevel;
    m_currentXp = original.m_currentXp;
    m_projectedRank = original.m_projectedRank;
    m_projectedXp = original.m_projectedXp;
    m_Health = original.m_Health;
    m_Damage = original.m_Damage;
    m_CritPercent = original.m_CritPercent;
    m_CritDamage = original.m_CritDamage;
    m_EnergyGain = original.m_EnergyGain;
    m_BlockPrevent = original.m_BlockPrevent;
    m_HealthRegen = original.m_HealthRegen;
    m_CurrentHealth = original.m_CurrentHealth;
    m_CurrentHealthFactor = original.m_CurrentHealthFactor;
    m_MySynergyBoost = original.m_MySynergyBoost;
    m_MyOverDriveBoost = original.m_MyOverDriveBoost;
    // The original's synergized stats and class bonus aren't taken over, though its two boosts
    // are.
    ResetSynergizedStats();
    ResetClassBonusStat();
}

std::shared_ptr<CharacterDetails> CharacterDetails::ForQuickMatch() const
{
    auto fighter = std::make_shared<CharacterDetails>(*this);
    // The copy constructor leaves out the members from here to the outfit.
    fighter->m_CharRating = m_CharRating;
    fighter->m_OverDriveLevel = m_OverDriveLevel;
    fighter->m_OverDrivePercent = m_OverDrivePercent;
    fighter->m_iCountAppliedSmashSkill = m_iCountAppliedSmashSkill;
    fighter->m_iCountAppliedStealSkill = m_iCountAppliedStealSkill;
    fighter->m_eAppliedOutFit = m_eAppliedOutFit;
    // Replaces the copied current health, so a fighter who had 40 of 100 left starts with 100
    // again.
    fighter->SetCurrentHealth(m_Health);
    fighter->ResetLayers();
    // Comes last, so that the ability maker receives the fighter with the values set above.
    fighter->InitializeCharAbilities_Revamp();
    return fighter;
}

// --- Who the wrestler is

bool CharacterDetails::HasRanksAndLevels() const
{
    auto isEmpty = [](const CharacterRank& rank) { return rank.GetLevelList().empty(); };
    // none_of is true for an empty list, so a fighter without any ranks needs the first test.
    return !m_characterRankList.empty() && std::ranges::none_of(m_characterRankList, isEmpty);
}

std::string CharacterDetails::GetLocalizedFirstName() const
{
    return m_nameFirst.empty() ? std::string() : Texts::Get(m_nameFirst);
}
std::string CharacterDetails::GetLocalizedLastName() const { return Texts::Get(m_nameLast); }

std::string CharacterDetails::NameDisplay() const
{
    const std::string first = GetLocalizedFirstName(), last = GetLocalizedLastName();
    // Without this, a wrestler who has only a last name would get a stray space.
    if (first.empty()) return last;
    return Texts::IsRightToLeft() ? last + " " + first : first + " " + last;
}

std::string CharacterDetails::GetNameDisplay() const { return m_nameLong ? GetLocalizedLastName() : NameDisplay(); }

std::string CharacterDetails::GetCharacterInfo() const { return Texts::Get("k_ABILITY_" + EnumText(m_eNames)); }

std::string CharacterDetails::GetCharacterClassText() const
{
    // TRANSPERENT and MAX themselves are no classes; for them the text stays empty.
    const bool hasClass =
        m_characterColors > eCharacterColors::TRANSPERENT && m_characterColors < eCharacterColors::MAX;
    if (!hasClass) return {};
    const bool isTechnician = m_characterColors == eCharacterColors::TECHNICAL;
    // The text key for TECHNICAL differs from the enumerator's name: k_LOOT_CLASS_TECHNICIAN.
    return Texts::Get("k_LOOT_CLASS_" + (isTechnician ? "TECHNICIAN" : EnumText(m_characterColors)));
}

int CharacterDetails::GetCharacterStars(eRarity rarity)
{
    // STAR_1 to STAR_4 count from 0, so STAR_3 has the value 2 and gives 3. HERO and RISING_STAR
    // have no number of stars, which -1 tells the caller.
    switch (rarity) {
    case eRarity::HERO:
    case eRarity::RISING_STAR:
        return -1;
    case eRarity::STAR_1:
    case eRarity::STAR_2:
    case eRarity::STAR_3:
    case eRarity::STAR_4:
        return static_cast<int>(rarity) + 1;
    default:
        // HERO stands between STAR_4 and STAR_5, so from there on the enumerator's value is the number of stars
        return static_cast<int>(rarity);
    }
}

/// At rest: waits for figures that are all modelled equally tall. The game's figures have their own heights.
float CharacterDetails::GetCharacterHeight(eCharacterHeightClass height, bool isMale)
{
    constexpr float perClass = 0.04f, lessForWomen = 0.1f;
    // A height with the value 3 gives 1 + 0.04 * 3 = 1.12 for a man and 1.02 for a woman. Values
    // out of range are limited first.
    const int steps = std::clamp(static_cast<int>(height), 0, static_cast<int>(eCharacterHeightClass::HEIGHT_LEVEL_5));
    return 1.0f + perClass * static_cast<float>(steps) - (isMale ? 0.0f : lessForWomen);
}

bool CharacterDetails::GetCharacterTag(const std::vector<eCharacterTag>& anyOf) const
{
    return HaveAnyInCommon(m_characterTagList, anyOf);
}
bool CharacterDetails::GetCharacterShow(const std::vector<eShowType>& anyOf) const
{
    return HaveAnyInCommon(m_ShowList, anyOf);
}
bool CharacterDetails::GetCharacterShow(const std::vector<int>& anyOf) const
{
    // The list holds the numeric values of eShowType, so renumbering that enumeration changes what
    // matches.
    return std::ranges::any_of(m_ShowList, [&](eShowType show) { return Contains(anyOf, static_cast<int>(show)); });
}
bool CharacterDetails::GetCharacterGender(eFightGender gender) const
{
    return m_IsMale == (gender != eFightGender::FEMALE);
}
bool CharacterDetails::GetCharacterGender(eMoveGender gender) const
{
    return m_IsMale == (gender != eMoveGender::FEMALE_ONLY);
}
bool CharacterDetails::GetCharacterGender(const std::vector<int>& anyOf) const
{
    // In these lists, 0 stands for men and 1 for women.
    return Contains(anyOf, m_IsMale ? 0 : 1);
}

void CharacterDetails::InitItem()
{
    StoreItem::InitItem(static_cast<int>(m_eNames), static_cast<int>(m_characterRarity));
}

// --- Abilities, which the fight creates

static IAbilityMaker nobodysMaker;
// Points to a default maker from the start, so that ability calls before another one is installed
// find an object.
IAbilityMaker* IAbilityMaker::installed = &nobodysMaker;

void CharacterDetails::InitializeCharAbilities_Revamp()
{
    IAbilityMaker::Current().InitializeCharAbilities_Revamp(*this);
}
void CharacterDetails::ModifyAbilities() { IAbilityMaker::Current().ModifyAbilities(*this); }

void CharacterDetails::AddDynamicAbility_Revamp(const DynamicAbilityGroup& group)
{
    IAbilityMaker::Current().AddDynamicAbility_Revamp(*this, group);
}
void CharacterDetails::AddDynamicAbilityCachedData_Revamp(const std::vector<DynamicAbilityGroup>& ofNode,
                                                          const std::vector<DynamicAbilityGroup>& ofEpisode)
{
    // The node's groups are passed on before the episode's; a group that is in both lists is
    // passed on twice.
    for (const DynamicAbilityGroup& group : ofNode) AddDynamicAbility_Revamp(group);
    for (const DynamicAbilityGroup& group : ofEpisode) AddDynamicAbility_Revamp(group);
}
void CharacterDetails::RemoveDynamicAbilities_Revamp()
{
    IAbilityMaker::Current().RemoveDynamicAbilities_Revamp(*this);
}

void CharacterDetails::AddManagerAbility_Revamp(const TeamManagerAbilities& abilities, float rankFactor,
                                                eTeamManagerName manager)
{
    IAbilityMaker::Current().AddManagerAbility_Revamp(*this, abilities, rankFactor, manager);
}
void CharacterDetails::RemoveManagerAbilities_Revamp()
{
    IAbilityMaker::Current().RemoveManagerAbilities_Revamp(*this);
}

void CharacterDetails::Describe(Fields& f)
{
    // A fight's saved states don't contain the definition, since fights don't change it.
    f.Skip("definition", static_cast<CharacterDefinition&>(*this));
    SKIPPED(f, m_characterRankList, m_MySynergyBoost, m_MyOverDriveBoost, m_abilityHeap, m_AbilityResistScratch);
    // From here on, the members are part of the saved states. One that changes during a fight and
    // isn't listed would be absent from them.
    CharacterStats::Describe(f);
    MEMBERS(f, m_ActiveMode, m_CurrentHealth, m_CurrentHealthFactor, m_statMultiplier, m_statLerpValue,
            RatingMultiplier, m_StatOverride);
    MEMBERS(f, m_toughShellStacks, m_toughShellBaseCritDamage, m_toughShellSeat2Stacks,
            m_toughShellSeat2BaseCritDamage);
    MEMBERS(f, m_currentRank, m_currentLevel, m_currentXp, m_projectedRank, m_projectedLevel, m_projectedXp,
            m_projectedHealth, m_projectedDamage, m_projectedRating, m_projectedCritRate, m_projectedCritDamage,
            m_projectedBlockPrevent, m_LevelUpCost, m_OverDriveLevel, m_OverDrivePercent);
    MEMBERS(f, m_iCountAppliedODMatsMyType, m_iCountAppliedODMatsTrans, m_iCountAppliedSmashSkill,
            m_iCountAppliedStealSkill, m_iCountAppliedFreeAgent, m_IsFreeAgentTypeActive, m_FreeAgentActivatedTimeStamp,
            m_FreeAgentActiveTimeStamp, m_FreeAgentDeactiveTimeStamp, m_FreeAgentTimeRemaining, m_eAppliedOutFit);
    MEMBERS(f, m_MyCharAbilities, m_MyCharAdvAbilities, m_StunAbility, m_TauntAbility, m_BlockerAbility,
            m_ActiveBuffsOnTagOut, m_DisalbedAbilitiesOpp, m_DisalbedAdvanceAbilitiesOpp, m_StealSigMoveAbility,
            enablePassiveAbilities);
}
