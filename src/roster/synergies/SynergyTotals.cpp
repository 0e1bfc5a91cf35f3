// Computes the bonuses that the members of a squad give each other, and those of a class against the opponent's.
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "game/GameManager.h"
#include "roster/stats/EnhancementData.h"
#include "roster/stats/StatRow.h"
#include "roster/synergies/SynergyCollection.h"
#include "roster/synergies/SynergyData.h"

#include <algorithm>
#include <cmath>

namespace {

using Squad = CharacterDetails::Squad;

// Squads may have empty slots, which are null and skipped here, so callers needn't check.
void ForEach(const Squad& squad, auto use)
{
    for (CharacterDetails* member : squad)
        if (member) use(*member);
}

/// Adds the percentage to all numbers that this kind of synergy raises.
void Raise(StatBoost& boost, eCharStatTypeID type, float percent)
{
    // The order must match the first six rows of Stats::all, because the loop uses the same index
    // for both. A type inserted in the wrong place would raise another number.
    const eCharStatTypeID plain[] = {eCharStatTypeID::Health,       eCharStatTypeID::Damage,
                                     eCharStatTypeID::CriticalPerc, eCharStatTypeID::CriticalDamage,
                                     eCharStatTypeID::EnergyGain,   eCharStatTypeID::BlockPrevent};
    for (size_t i = 0; i < std::size(plain); ++i)
        if (type == plain[i] || type == eCharStatTypeID::StatBoostAll) boost.*Stats::all[i].percent += percent;
    // StatBoostAll matches none of these rows: it raises the six plain numbers but no factor.
    for (const FactorRow& row : Stats::factors)
        if (type == row.type) boost.*row.percent += percent;
}

/// Adds the bonuses of a member's synergy to a wrestler who can benefit from it.
void Give(const SynergyConfig& synergy, CharacterDetails& receiver)
{
    if (!synergy.Valid(receiver)) return;
    const SynergyData& data = *synergy.m_SynergyData;
    // The receiver's rarity sets the strength, not that of the member who offers the synergy.
    const float part = std::clamp(receiver.getRarityLerpSynergyValue(), 0.0f, 1.0f);
    const auto count = static_cast<float>(synergy.m_ActiveCount);
    // Each active teammate counts in full: with boosts of 10 and 20, a part of 0.5 and two
    // teammates, the receiver gets 15 * 2 = 30 percent. Percentages from several synergies are
    // summed, not multiplied.
    receiver.m_MySynergyBoost.m_fRatingPercent += std::lerp(data.m_fRatingBoost, data.m_fRatingBoostMax, part) * count;
    Raise(receiver.m_MySynergyBoost, data.m_eStatType,
          std::lerp(data.m_fStatBoost, data.m_fStatBoostMax, part) * count);
}

/// Applies the percentages of all synergies to the numbers of a squad's member.
void Convert(CharacterDetails& member)
{
    StatBoost& boost = member.m_MySynergyBoost;
    boost.m_fCurrentHealth = member.m_CurrentHealth * boost.m_fHealthPercent / 100.0f;
    for (const StatRow& stat : Stats::all) {
        const float part = boost.*stat.percent / 100.0f;
        // A fraction takes the percentage directly: 0.2 with 10 percent becomes 0.3. Other numbers
        // grow in proportion: 1000 health with 10 percent gets 100 more. Starting from the plain
        // value keeps repeated calls from piling up.
        boost.*stat.amount = stat.isFraction ? part : member.*stat.plain * part;
        member.*stat.synergy = member.*stat.plain + boost.*stat.amount;
    }
    // 25 percent turns a neutral 1 into 1.25, and a neutral 0 of the computer opponent's
    // reductions into 0.25.
    for (const FactorRow& row : Stats::factors) member.*row.factor = row.neutral + boost.*row.percent / 100.0f;
}

float ClassBonusFactor(const CharacterDetails::Enhancements& chosen, eEnhancementPlayer side)
{
    const auto found =
        std::ranges::find(chosen, eEnhancementType::ENHANCE_CLASS_BONUS, &EnhancementData::enhancementType);
    // Without a matching enhancement for this side, the factor 1 leaves the configured class bonus
    // as it is.
    return found != chosen.end() && found->IsFor(side) ? found->value : 1.0f;
}

}

// --- Synergies

float CharacterDetails::getRarityLerpSynergyValue() const
{
    // The result is a place between a synergy's two boosts: for 10 and 20 percent, 0.5 gives 15
    // percent. HERO and RISING_STAR lie between two and three stars, and rarities not listed here
    // get the highest boost.
    switch (m_characterRarity) {
    case eRarity::STAR_1:
    case eRarity::STAR_2:
        return 0.0f;
    case eRarity::STAR_3:
        return 0.5f;
    case eRarity::STAR_4:
        return 0.7f;
    case eRarity::HERO:
        return 0.3f;
    case eRarity::RISING_STAR:
        return 0.4f;
    default:
        return 1.0f;
    }
}

/// Counts the teammates who activate each synergy. Two variants of a wrestler count as one, except for synergies of
/// classes, where each variant counts.
void CharacterDetails::UpdateMySynergies(const Squad& squad)
{
    for (SynergyConfig& synergy : m_SynergyList) {
        // The count is cleared before the checks, so that a synergy that is skipped doesn't keep
        // the count of an earlier squad or mode.
        synergy.m_ActiveCount = 0;
        if (SynergyCollection::AreOff() || !synergy.Valid(GameManager::Mode())) continue;
        const bool isOfClass = SynergyCollection::IsThisCharacterClassSpecificSynergy(synergy.m_eSynergyID);
        std::vector<eCharacterNames> counted;
        ForEach(squad, [&](const CharacterDetails& member) {
            const eCharacterNames name = isOfClass ? member.m_eNames : member.m_IsActualChar;
            const bool isKnown = Contains(counted, member.m_IsActualChar);
            // A wrestler never activates the own synergy, not even through another variant in the
            // squad, since variants share m_IsActualChar.
            if (member.m_IsActualChar == m_IsActualChar || isKnown || !synergy.m_Requirements.Contains(name)) return;
            counted.push_back(name);
            ++synergy.m_ActiveCount;
        });
    }
}

void CharacterDetails::ComputeTotalStatsFromSynergies(const Squad& squad)
{
    // Every member is reset before any bonus is given, because each one may receive bonuses from
    // all others. Resetting within the next loop would erase what earlier members had already
    // given.
    ForEach(squad, [&](CharacterDetails& member) {
        member.UpdateMySynergies(squad);
        member.m_MySynergyBoost.ResetAll();
        member.ResetSynergizedStats();
        member.ResetEnhancedStats();
    });
    // The receivers include the member who offers the synergy, if it meets the conditions.
    ForEach(squad, [&](const CharacterDetails& member) {
        for (const SynergyConfig& synergy : member.m_SynergyList)
            if (synergy.m_ActiveCount > 0) ForEach(squad, [&](CharacterDetails& receiver) { Give(synergy, receiver); });
    });
    // The conversion waits until all percentages are summed. The class layer is reset last, since
    // it takes its values from the synergy layer that Convert has just written.
    ForEach(squad, [](CharacterDetails& member) {
        Convert(member);
        member.ResetClassBonusStat();
    });
}

// --- Classes

int CharacterDetails::checkClassBonus(eCharacterColors own, eCharacterColors opponent)
{
    // number of classes: each has the advantage over the next one, and the last one over the first
    constexpr int classes = 6;
    const int mine = static_cast<int>(own), theirs = static_cast<int>(opponent);
    // Only values from 1 to 6 take part in the cycle; any other class neither has nor suffers an
    // advantage.
    if (std::min(mine, theirs) < 1 || std::max(mine, theirs) > classes) return 0;
    // Adding the number of classes avoids a negative remainder. Class 6 against 1 gives (1 - 6 +
    // 6) % 6 = 1, an advantage; class 1 against 6 gives 5, a disadvantage. Equal classes give 0.
    const int ahead = (theirs - mine + classes) % classes;
    return ahead == 1 ? 1 : ahead == classes - 1 ? -1 : 0;
}

void CharacterDetails::CalculateClassBonusStat(CharacterDetails& character, const CharacterDetails& opponent,
                                               float factor)
{
    const CLASS_BONUS_CONFIG& config = GameVariables::Instance().ClassBonusConfig;
    const int bonus = checkClassBonus(character.m_characterColors, opponent.m_characterColors);
    const StatBoost none, &boost = bonus > 0 ? config.PositiveBonus : bonus < 0 ? config.NegativeBonus : none;
    character.m_ClassBonus = bonus;
    // The factor scales the bonus, not the whole number: 1000 health with 20 percent and a factor
    // of 1.5 becomes 1300. Only these three numbers are written, so callers reset the class layer
    // first to fill in the others.
    for (const StatRow* stat : {&Stats::health, &Stats::damage, &Stats::rating})
        character.*stat->classBonus = character.*stat->synergy * (1.0f + boost.*stat->percent / 100.0f * factor);
}

void CharacterDetails::CalculatePlayerClassBonusStat_1v1(const Squad& squad, const CharacterDetails* opponent,
                                                         const Enhancements& chosen)
{
    const bool counts = opponent && GameManager::Mode() != eGameMode::PVP_EVENT;
    ForEach(squad, [&](CharacterDetails& member) {
        // The reset happens even if no bonus counts, so that members don't keep the numbers from
        // an earlier opponent.
        member.ResetClassBonusStat();
        if (counts) CalculateClassBonusStat(member, *opponent, ClassBonusFactor(chosen, eEnhancementPlayer::PLAYER));
    });
}

void CharacterDetails::CalculateOpponentClassBonusStat_1v1(CharacterDetails* opponent, const CharacterDetails* player,
                                                           const Enhancements& chosen)
{
    if (!opponent) return;
    // As for the squad, the layer is reset first; without a player to compare with, the opponent
    // keeps the numbers with synergies only.
    opponent->ResetClassBonusStat();
    if (player) CalculateClassBonusStat(*opponent, *player, ClassBonusFactor(chosen, eEnhancementPlayer::AI));
}

void EnhancementData::Describe(Fields& f) { MEMBERS(f, enhancementType, value, playerType); }
