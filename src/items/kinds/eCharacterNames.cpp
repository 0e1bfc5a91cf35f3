#include "items/kinds/eCharacterNames.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eCharacterNames)
{
    static const EnumTable names{{"None", -1}, {"MAX", 357}};
    return names;
}
