#include "player/profile/ProfileSelectData.h"

#include "core/data/PackedText.h"
#include "core/helpers/Utility.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/kinds/eShowType.h"

void ProfileSelectData::CalculatePlayerPrestige()
{
    auto best = PlayerData::Current().GetTopCharacters(NUM_CHARACTERS_FOR_MEMBER_PRESTIGE);
    m_numCharactersUsedForPrestige = static_cast<int>(best.size());
    m_sumCharacterRatingForPrestige = 0;
    for (const auto& character : best) m_sumCharacterRatingForPrestige += character->CharacterRating();
    if (!best.empty()) m_playerPrestige = m_sumCharacterRatingForPrestige / m_numCharactersUsedForPrestige;
}

void ProfileSelectData::Pack(PackedText& f)
{
    f(m_playerLevel, 0);
    f(m_goldCurrency, 0);
    f(m_superstarCount, 0);
    f(m_bestCharacter);
    f.Part([&] { return EnumText(m_TeamSelectShowType); },
           [&](const std::string& name) {
               m_TeamSelectShowType = Utility::ParseEnum(static_cast<eShowType>(-1), Text::Trim(name));
           });
    f(m_playerPrestige, 0);
    f(m_numCharactersUsedForPrestige, 0);
    f(m_sumCharacterRatingForPrestige, 0);
    f.SkipField();
}

std::string ProfileSelectData::Pack() const
{
    ProfileSelectData now = *this;
    now.CalculatePlayerPrestige();
    return PackedText::Write("|", now);
}

void ProfileSelectData::Load(const std::string& dataString)
{
    if (!dataString.empty()) PackedText::Read(dataString, "|", *this);
}
