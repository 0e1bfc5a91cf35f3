// A place in the tree of talents, and how the player stands with it. What it is called and what it does belong here
// too, for the tree as for the popup.
#pragma once

#include "roster/kinds/eTalentCategoryType.h"
#include "roster/kinds/eTalentType.h"

#include <string>

struct TalentPlace
{
    eTalentType TalentType = eTalentType::NONE;
    int TalentTier = 0;
    eTalentCategoryType category = eTalentCategoryType::OFFENSE;

    int Level() const; // 0 until he has taken it
    int MaxLevel() const;
    bool IsTaken() const { return Level() > 0; }
    /// The player has the talent, or may take it: in each tier one, and only behind the last one that he has.
    bool IsOpen() const;
    /// Empty where it is open.
    std::string WhyClosed() const;
    int Cost() const; // of each level

    std::string Title() const;
    /// With what it does at that level.
    std::string Description(int level) const;

    /// The sprite of a category.
    static const char* IconOf(eTalentCategoryType category);
    /// The first tier of which he has nothing yet.
    static int NextTier(eTalentCategoryType category);
    /// The player can reach the tier, and hasn't looked at it yet.
    static bool IsNewTier(eTalentCategoryType category, int tier);
    /// The player's points are enough for a level of some talent: once he has them all, more points have no use.
    static bool CanTakeAny();
};
