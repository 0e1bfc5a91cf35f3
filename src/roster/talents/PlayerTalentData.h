// The player's progress in the talent tree. Stored in the save.
#pragma once

#include "roster/kinds/eTalentCategoryType.h"
#include "roster/kinds/eTalentType.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

/// The talent that the player has chosen in a tier.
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
    // the chosen talents, in the order in which the player chose them
    std::vector<TierToTalentNodeInfoMap> m_TierToTalentBaseMaps;

    const TierToTalentNodeInfoMap* InTier(int tier) const;
};

class PlayerTalentData
{
public:
    int AvailableTalentPoints = 0;
    std::vector<CategoryToTalentTierMap> UnlockedTalents;
    // for each category of talents: the ids of entries that were marked as new until the player saw them
    std::array<std::vector<int>, 3> NewTagLists;

    /// Returns the player's talents of that category; null if there are none yet.
    CategoryToTalentTierMap* Find(eTalentCategoryType category);
    std::vector<int> GetUnlockedTierIndices(eTalentCategoryType category) const;
    const TierToTalentNodeInfoMap* GetUnlockedTalentInfoFromTalentType(eTalentType type, int tier) const;
    /// Notes that the player has seen an entry of the talent tree that was marked as new. Returns false if this was
    /// noted before, or if the section doesn't exist.
    bool AddNewTagToSection(int section, int id);

    std::string Pack() const;
    /// Reads all valid parts of the text. False if a part was invalid.
    bool Unpack(std::string_view packedData);
};
