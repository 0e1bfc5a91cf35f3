// The names of the enumerations that describe wrestlers.
#include "engine/base/EnumTable.h"
#include "roster/kinds/eAiBalanceInfo.h"
#include "roster/kinds/eCharStatTypeID.h"
#include "roster/kinds/eCharacterHeightClass.h"
#include "roster/kinds/eCharacterTag.h"
#include "roster/kinds/eEnhancementPlayer.h"
#include "roster/kinds/eEnhancementType.h"
#include "roster/kinds/eFightGender.h"
#include "roster/kinds/eOpponentOverride.h"
#include "roster/kinds/eRankConfigName.h"
#include "roster/kinds/eShowType.h"
#include "roster/kinds/eSynergyID.h"
#include "roster/kinds/eSynergyMultiplierType.h"
#include "roster/kinds/eTalentCategoryType.h"
#include "roster/kinds/eTalentNotification.h"
#include "roster/kinds/eTalentType.h"

// Builds the table of names for the tags of wrestlers once, on the first call, and hands out the
// same table afterwards. The numbered names start at TAG_1 with the value 1.
const EnumTable& NamesOf(eCharacterTag)
{
    // 230 names from 1 on end at TAG_230, so MAX is 231; raise both together.
    static const EnumTable names = EnumTable{{"NONE", 0}, {"MAX", 231}}.AddNumbered("TAG_", 230, 1);
    return names;
}
