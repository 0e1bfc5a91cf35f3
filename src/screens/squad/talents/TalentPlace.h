// A place in the talent tree: its name, its effect, and the player's progress with it. Used by the tree and by the
// popup.
#pragma once

#include "roster/kinds/eTalentCategoryType.h"
#include "roster/kinds/eTalentType.h"

#include <string>

struct TalentPlace
{
    eTalentType TalentType = eTalentType::NONE;
    int TalentTier = 0;
    eTalentCategoryType category = eTalentCategoryType::OFFENSE;

    int Level() const; // The level that the player has; 0: the player doesn't have the talent
    int MaxLevel() const;
    bool IsTaken() const { return Level() > 0; }
    /// Whether the player has the talent, or could take it now. The player can have one talent of each tier, and has to
    /// take the tiers in their order.
    bool IsOpen() const;
    /// Why the player can't take the talent; empty if it is open.
    std::string WhyClosed() const;
    int Cost() const; // How many talent points each level costs.

    std::string Title() const;
    /// Describes what the talent does at this level.
    std::string Description(int level) const;

    /// The sprite of a category.
    static const char* IconOf(eTalentCategoryType category);
    /// The first tier of which the player has no talent yet.
    static int NextTier(eTalentCategoryType category);
    /// Whether the player can reach the tier, but hasn't looked at it yet.
    static bool IsNewTier(eTalentCategoryType category, int tier);
    /// Whether the player has enough points for a further level of some talent.
    static bool CanTakeAny();
};
