// The opponents' remaining health in one fight of a node. There are no records until a fight has hurt somebody or the
// health is asked for; until then the map's definition holds.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "roster/kinds/eOpponentOverride.h"

#include <string>
#include <vector>

struct OpponentData;
class PackedText;

struct OpponentSaveData
{
    eCharacterNames m_charIndex = eCharacterNames::None;
    eRarity m_rarity = eRarity::NONE;
    int m_health = 0;
    float m_statMultiplier = 1.0f;
    int m_rank = 0;
    int m_level = 0;
    int m_OverDrivelevel = 0;
    eOpponentOverride m_OverrideType = eOpponentOverride::NONE;

    /// Makes the record of an opponent with full health.
    static OpponentSaveData Of(const OpponentData& opponent);
    std::string Pack() const;
    bool Load(const std::string& text);
    void Pack(PackedText& f);
};

struct FightSaveData
{
    std::vector<OpponentSaveData> m_opponentDataList;
    int m_playerLost = 0;

    std::string Pack() const;
    bool Load(const std::string& text);
};
