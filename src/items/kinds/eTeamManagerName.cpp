#include "items/kinds/eTeamManagerName.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eTeamManagerName)
{
    static const EnumTable names{{"NONE", -1}, {"MAX", 11}};
    return names;
}
