#include "roster/CharacterDataSummary.h"

#include "core/data/PackedText.h"
#include "roster/CharacterDetails.h"

CharacterDataSummary::CharacterDataSummary(const CharacterDetails& character)
    : m_eName(character.m_eNames), m_eRarityType(character.m_characterRarity), m_rank(character.m_currentRank),
      m_level(character.m_currentLevel), m_rating(character.m_CharRating), m_OverDriveLevel(character.m_OverDriveLevel)
{}

void CharacterDataSummary::Pack(PackedText& f)
{
    f(m_eName, {});
    f(m_eRarityType, {});
    f(m_rank, 0);
    f(m_level, 0);
    f(m_rating, 0.0f);
    f(m_classBonusMultiplier, 0.0f);
    f(m_OverDriveLevel, 0);
    f.Unused(); // the text ends with a separator
}

static constexpr const char* separator = "91;";

std::string CharacterDataSummary::Pack() const { return PackedText::Write(separator, *this); }
void CharacterDataSummary::Load(const std::string& text)
{
    if (!text.empty()) PackedText::Read(text, separator, *this);
}
