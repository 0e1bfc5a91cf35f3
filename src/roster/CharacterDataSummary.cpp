/*
 * Reduces a fighter to a few values, converts them to and from text, and recomputes the rating of
 * a received fighter. One field list serves both writing and reading, so both keep the same order.
 * Load leaves the values as received; ComputeWithinLimits then corrects them by the master
 * collection.
 */
#include "roster/CharacterDataSummary.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>

CharacterDataSummary::CharacterDataSummary(const CharacterDetails& character)
    : m_eName(character.m_eNames), m_eRarityType(character.m_characterRarity), m_rank(character.m_currentRank),
      m_level(character.m_currentLevel), m_rating(character.m_CharRating), m_OverDriveLevel(character.m_OverDriveLevel)
{}

void CharacterDataSummary::ComputeWithinLimits()
{
    const CharacterDetails* character =
        Warehouse::Current().m_CharMasterCollection.GetCharacter(m_eName, m_eRarityType);
    // Set first, so that an unknown fighter or one without ranks ends with 0 and not with the
    // received rating.
    m_rating = 0.0f;
    if (!character || character->m_characterRankList.empty()) return;
    m_rank = std::clamp(m_rank, 0, character->MaxRank());
    // The highest level depends on the rank, which must be limited first to be a valid index.
    m_level = std::clamp(m_level, 0, character->m_characterRankList[static_cast<size_t>(m_rank)].MaxLevel());
    m_OverDriveLevel = std::clamp(m_OverDriveLevel, 0, character->MostOverdrive());
    // With 5 percent per level and overdrive 3, this is 0.15, so the rating is multiplied by 1.15.
    const float overdrive =
        GameVariables::Instance().CharData.OVERDRIVE_LEVEL_PERCENT / 100.0f * static_cast<float>(m_OverDriveLevel);
    m_rating = character->GetUpgradedRating(m_rank, m_level) * (1.0f + overdrive);
}

void CharacterDataSummary::Pack(PackedText& f)
{
    f(m_eName, {});
    f(m_eRarityType, {});
    f(m_rank, 0);
    f(m_level, 0);
    f(m_rating, 0.0f);
    f(m_classBonusMultiplier, 0.0f);
    f(m_OverDriveLevel, 0);
    f.SkipField(); // the text ends with a separator, so an empty field follows
}

static constexpr const char* separator = "91;";

std::string CharacterDataSummary::Pack() const { return PackedText::Write(separator, *this); }
void CharacterDataSummary::Load(const std::string& text)
{
    if (!text.empty()) PackedText::Read(text, separator, *this);
}
