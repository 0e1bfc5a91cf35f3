#include "modes/story/FightSaveData.h"

#include "core/data/PackedText.h"
#include "fight/episodes/OpponentData.h"

#include <algorithm>

static constexpr std::string_view opponentFieldEnd = "6;", fightFieldEnd = "9;";

OpponentSaveData OpponentSaveData::Of(const OpponentData& opponent)
{
    return {.m_charIndex = opponent.m_eName,
            .m_rarity = opponent.m_eRarityType,
            .m_health = opponent.m_health,
            .m_statMultiplier = opponent.m_statMultiplier,
            .m_rank = opponent.m_rank,
            .m_level = opponent.m_level,
            .m_OverDrivelevel = opponent.m_OverDrivelevel,
            .m_OverrideType = opponent.m_overrideType};
}

/// Saves an opponent. Only the opponent's health is ever used again: everything else comes from the map, so a number
/// that can't be read does no harm.
void OpponentSaveData::Pack(PackedText& f)
{
    f(m_charIndex, eCharacterNames::None);
    f(m_rarity, eRarity::NONE);
    f(m_health, 0);
    f(m_statMultiplier, 0.0f);
    f(m_rank, 0);
    f(m_level, 0);
    f(m_OverDrivelevel, 0);
    f(m_OverrideType, eOpponentOverride::NONE);
    f.SkipField();
}

std::string OpponentSaveData::Pack() const { return PackedText::Write(opponentFieldEnd, *this); }
bool OpponentSaveData::Load(const std::string& text)
{
    return text.empty() || PackedText::Read(text, opponentFieldEnd, *this);
}

// --- A fight: the number of opponents, the opponents, an empty field, and the player's defeats

std::string FightSaveData::Pack() const
{
    PackedText f(fightFieldEnd);
    int count = static_cast<int>(m_opponentDataList.size()), lost = m_playerLost;
    f(count);
    for (const OpponentSaveData& opponent : m_opponentDataList) f.SkipField(opponent.Pack());
    f.SkipField();
    f(lost);
    f.SkipField();
    return f.Text();
}

bool FightSaveData::Load(const std::string& text)
{
    if (text.empty()) return true;
    constexpr int most = 3; // most opponents in a fight
    PackedText f(text, fightFieldEnd);
    int count = 0;
    f(count, 0);
    m_opponentDataList.clear();
    for (int i = 0; i < std::min(count, most) && f.HasMore(); ++i)
        f.Part([] { return std::string(); },
               [&](const std::string& opponent) { return m_opponentDataList.emplace_back().Load(opponent); });
    f.SkipField();
    f(m_playerLost, 0);
    return f.IsSound();
}
