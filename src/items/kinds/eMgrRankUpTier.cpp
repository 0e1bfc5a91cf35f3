/*
 * Builds the card names by joining each manager's name with four grades.
 */
#include "items/kinds/eMgrRankUpTier.h"

#include "engine/base/EnumTable.h"
#include "items/kinds/eTeamManagerName.h"

const EnumTable& NamesOf(eMgrRankUpTier)
{
    static const EnumTable names = [] {
        EnumTable all{{"NONE", -1}};
        // Counts on through all managers, so they must be listed in ascending order without gaps:
        // the gold card of manager 1 is 1 * 4 + 1 = 5.
        int card = 0;
        for (const auto& [manager, number] : NamesOf(eTeamManagerName()).All())
            if (number >= 0 && number < static_cast<int>(eTeamManagerName::MAX))
                for (const char* grade : {"_SILVER", "_GOLD", "_PLATINUM", "_DIAMOND"})
                    all.Add(manager + grade, card++);
        all.Add("MAX", card);
        return all;
    }();
    return names;
}
