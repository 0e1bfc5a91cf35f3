/*
 * Describes a computer's opponent in plain fields and builds the playable character from them. The
 * fields come from a packed text, an existing character or another player's summary. MakeCharacter
 * then asks the roster for the character and applies rank, level, multiplier and abilities. Groups
 * passed to CacheDynamicAbilities must arrive before that call, since later ones have no effect
 * until the character is made again.
 */
#include "fight/episodes/OpponentData.h"

#include "core/data/PackedText.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "roster/CharacterDataSummary.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/master/CharMasterCollection.h"
#include "services/logging/GameLog.h"

#include <algorithm>

namespace {

// ends each field, including the last one; the digit tells it from the separators of other parts of an episode's text
constexpr std::string_view separator = "6;";

}

void OpponentData::Pack(PackedText& f)
{
    // The flag travels as a number. When reading, only 1 means true, so 2 gives false; when
    // writing, the flag gets its own value back.
    int isRandom = m_bRandomForEvents;
    // The order of these fields is the saved format, so a new one in the middle would shift the
    // values of older texts.
    f(m_eName);
    f(m_eRarityType);
    f(m_rank);
    f(m_level);
    f(m_health);
    f(m_aiBehaviour);
    f(m_aiDifficulty);
    f(m_statMultiplier);
    f(isRandom);
    f(m_overridenHealth);
    f(m_overridenDamage);
    f(m_OverDrivelevel);
    f(m_overrideType);
    f(m_aiDifficultyArc);
    f(m_eAppliedOutFit);
    m_bRandomForEvents = isRandom == 1;
}

std::string OpponentData::Pack() const { return PackedText::Write(separator, *this) + std::string(separator); }

void OpponentData::Load(std::string text)
{
    if (text.empty()) return;
    if (text.ends_with(separator)) text.resize(text.size() - separator.size());
    // A failure is only logged. The values that could be read are kept, and the steps below still
    // run.
    if (!PackedText::Read(text, separator, *this)) GameLog::Error("An opponent can't be read as a whole: " + text);
    m_aiDifficulty = std::max(m_aiDifficulty, 0);
    // The text has no scaled multiplier, yet that is the one MakeCharacter applies, so it starts
    // from the saved one.
    m_scaledStatMultiplier = m_statMultiplier;
}

std::string OpponentData::Pack_ExtendedStory() const { return std::to_string(m_aiDifficulty) + std::string(separator); }

void OpponentData::Load_ExtendedStory(const std::string& text)
{
    // Only the text before the first "6;" counts. A difficulty of 46 is saved as "466;", where
    // "6;" is first found at index 2, which leaves "46". Negative numbers become 0.
    if (!text.empty()) m_aiDifficulty = std::max(Utility::ParseStrToInt(text.substr(0, text.find(separator)), 0), 0);
}

void OpponentData::CacheDynamicAbilities(const DynamicAbilityGroup& group, bool isOfNode)
{
    if (group.m_isForOpponent) (isOfNode ? m_nodeAbilityList : m_episodeAbilityList).push_back(group);
}

OpponentData OpponentData::Of(std::shared_ptr<CharacterDetails> character, int difficulty)
{
    // The character must not be null. This reference stays valid after the move below, because the
    // new opponent then owns the object, and the move comes last, after all fields are read.
    const CharacterDetails& who = *character;
    return {.m_eName = who.m_eNames,
            .m_eRarityType = who.m_characterRarity,
            .m_eAppliedOutFit = who.m_eAppliedOutFit,
            .m_rank = who.m_currentRank,
            .m_level = who.m_currentLevel,
            .m_health = ToInt(who.m_Health),
            .m_aiBehaviour = who.m_aiType,
            .m_aiDifficulty = difficulty,
            .m_statMultiplier = who.m_statMultiplier,
            .m_OverDrivelevel = who.m_OverDriveLevel,
            .m_characterDetails = std::move(character)};
}

OpponentData OpponentData::Of(const CharacterDataSummary& summary, eAiBalanceInfo behaviour, int difficulty)
{
    // Both bonuses add up, so 1.5 and 0.25 give 1.75. The sum is stored in both multiplier fields,
    // for saving and for MakeCharacter, which also fills in the health.
    const float multiplier = summary.m_statsMultiplier + summary.m_classBonusMultiplier;
    OpponentData opponent{.m_eName = summary.m_eName,
                          .m_eRarityType = summary.m_eRarityType,
                          .m_rank = summary.m_rank,
                          .m_level = summary.m_level,
                          .m_aiBehaviour = behaviour,
                          .m_aiDifficulty = difficulty,
                          .m_statMultiplier = multiplier,
                          .m_OverDrivelevel = summary.m_OverDriveLevel,
                          .m_scaledStatMultiplier = multiplier};
    opponent.MakeCharacter();
    return opponent;
}

/// Limits rank and level to those that the character has, since the text that describes an episode may name others.
static void LimitRankAndLevel(OpponentData& opponent)
{
    const std::vector<CharacterRank>& ranks = opponent.m_characterDetails->m_characterRankList;
    if (ranks.empty()) return;
    // The rank comes first, because the highest level depends on it. With three ranks, rank 5
    // becomes 2, and the level is then limited to what ranks[2] allows. The limited values stay in
    // the record.
    opponent.m_rank = std::clamp(opponent.m_rank, 0, static_cast<int>(ranks.size()) - 1);
    opponent.m_level =
        std::clamp(opponent.m_level, 0, std::max(ranks[static_cast<size_t>(opponent.m_rank)].MaxLevel(), 0));
}

bool OpponentData::MakeCharacter()
{
    m_characterDetails = Warehouse::Current().m_CharMasterCollection.MakeCharacter(m_eName, m_eRarityType);
    // Apart from the null character, the fields keep their values on failure.
    if (!m_characterDetails) return false;
    LimitRankAndLevel(*this);
    CharacterDetails& who = *m_characterDetails;
    if (m_overrideType == eOpponentOverride::NONE)
        who.InitCharacterDetailsForRankAndLevel(m_rank, m_level, m_OverDrivelevel);
    else
        who.InitCharacterDetailsForRankAndLevel(m_rank, m_level, m_overridenHealth, m_overridenDamage, m_overrideType,
                                                m_OverDrivelevel);
    // The multiplier works on the stats that the initialization above has set, so it has to follow
    // it. A multiplier of 0 or less is ignored, and 1 would change nothing.
    if (m_scaledStatMultiplier > 0.0f && m_scaledStatMultiplier != 1.0f)
        who.ApplyStatMultiplier(m_scaledStatMultiplier);
    who.AddDynamicAbilityCachedData_Revamp(m_nodeAbilityList, m_episodeAbilityList);
    // Health is taken over only after multiplier and abilities, so that the record and the full
    // current health match the finished character.
    m_health = ToInt(who.m_Health);
    who.SetCurrentHealth(who.m_Health);
    // With None, the character keeps the outfit it was made with.
    if (m_eAppliedOutFit != eCharOutFitIDs::None) who.m_eAppliedOutFit = m_eAppliedOutFit;
    return true;
}

void OpponentData::Replace(eCharacterNames name, eRarity rarity)
{
    m_eName = name;
    m_eRarityType = rarity;
    m_rank = m_level = m_OverDrivelevel = 0;
    // The old opponent's multiplier and overrides must not carry over to the new character.
    // Behaviour, difficulty and the collected ability groups stay, and MakeCharacter applies those
    // groups again.
    m_statMultiplier = m_scaledStatMultiplier = 1.0f;
    m_overrideType = eOpponentOverride::NONE;
    MakeCharacter();
}

void OpponentData::Describe(Fields& f)
{
    MEMBERS(f, m_eName, m_eRarityType, m_eAppliedOutFit, m_rank, m_level, m_health, m_aiBehaviour, m_aiDifficulty,
            m_statMultiplier, m_aiDifficultyArc, m_overridenHealth, m_overridenDamage, m_overrideType, m_OverDrivelevel,
            m_bRandomForEvents);
    SKIPPED(f, m_scaledStatMultiplier, m_characterDetails, m_nodeAbilityList, m_episodeAbilityList);
}
