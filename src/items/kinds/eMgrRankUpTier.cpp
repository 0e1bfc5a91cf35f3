#include "items/kinds/eMgrRankUpTier.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eMgrRankUpTier)
{
    static const EnumTable names{{"NONE", -1}, {"MAX", 44}};
    return names;
}
