/*
 * Writes a player's profile numbers as text joined by "|" and reads them back through one shared
 * field list, whose order is therefore the format; empty text leaves the fields unchanged.
 */
#include "player/ProfileSelectData.h"

#include "core/data/PackedText.h"
#include "core/helpers/Utility.h"

void ProfileSelectData::Pack(PackedText& f)
{
    f(m_playerLevel, 0);
    f(m_goldCurrency, 0);
    f(m_superstarCount, 0);
    f(m_bestCharacter);
    f(m_TeamSelectShowType);
    f(m_playerPrestige, 0);
    f(m_numCharactersUsedForPrestige, 0);
    f(m_sumCharacterRatingForPrestige, 0);
    f.Unused();
}

std::string ProfileSelectData::Pack() const { return PackedText::Write("|", *this); }

void ProfileSelectData::Load(const std::string& dataString)
{
    if (!dataString.empty()) PackedText::Read(dataString, "|", *this);
}
