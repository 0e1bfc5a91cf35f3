// Wrestlers and team managers who bring more points in an event.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTeamManagerName.h"
#include "roster/kinds/eTeamManagerRank.h"

#include <string>
#include <vector>

class Json;
enum class eTeamManagerClass : int;

struct CharacterBonus
{
    int BonusPoint = 0; // bonus for each featured character in the team
    std::vector<eCharacterNames> eCharacterLst;
    std::vector<eRarity> eRarityLst; // rarity of each character, at the same index as the character
};

struct FeaturedCharacters
{
    std::string FeatureName; // At rest: code that reads it
    std::vector<CharacterBonus> featureBonusLst;

    FeaturedCharacters() = default;
    explicit FeaturedCharacters(const Json& data);
    bool IsValid() const { return !featureBonusLst.empty(); }
    bool Contains(eCharacterNames character, eRarity rarity) const;
};

template <class What> struct ManagerPoints
{
    What what{};
    int points = 0;
};

struct FeaturedManager
{
    std::vector<ManagerPoints<eTeamManagerName>> m_ManagerBonus;
    std::vector<ManagerPoints<eTeamManagerClass>> m_ManagerClassBonus;
    std::vector<ManagerPoints<eTeamManagerRank>> m_ManagerRankBonus;

    FeaturedManager() = default;
    explicit FeaturedManager(const Json& data);
    bool IsValid() const
    {
        return !m_ManagerBonus.empty() || !m_ManagerClassBonus.empty() || !m_ManagerRankBonus.empty();
    }
};
