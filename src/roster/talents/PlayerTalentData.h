// How far the player has come in the tree of talents. The save keeps it.
#pragma once

#include "roster/kinds/eTalentCategoryType.h"
#include "roster/kinds/eTalentType.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

/// The talent that he took in a tier.
struct TierToTalentNodeInfoMap
{
    static constexpr int MaxLevel = 5;

    int TierIndex = 0;
    eTalentType TalentType = eTalentType::NONE;
    int Level = 0;
};

struct CategoryToTalentTierMap
{
    eTalentCategoryType TalentCategoryType = eTalentCategoryType::OFFENSE;
    std::vector<TierToTalentNodeInfoMap> m_TierToTalentBaseMaps; // in the order in which he took them

    const TierToTalentNodeInfoMap* InTier(int tier) const;
};

class PlayerTalentData
{
public:
    int AvailableTalentPoints = 0;
    std::vector<CategoryToTalentTierMap> UnlockedTalents;
    std::array<std::vector<int>, 3> NewTagLists; // by category: the marks of new things that he has seen

    /// Null for a category that he hasn't begun.
    CategoryToTalentTierMap* Find(eTalentCategoryType category);
    std::vector<int> GetUnlockedTierIndices(eTalentCategoryType category) const;
    const TierToTalentNodeInfoMap* GetUnlockedTalentInfoFromTalentType(eTalentType type, int tier) const;
    /// False for one that was there, and for a section that isn't.
    bool AddNewTagToSection(int section, int id);

    std::string Pack() const;
    /// Reads what makes sense of it; false where some didn't.
    bool Unpack(std::string_view packedData);
};
