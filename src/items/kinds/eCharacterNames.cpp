#include "items/kinds/eCharacterNames.h"

const EnumTable& NamesOf(eCharacterNames)
{
    static const EnumTable names{{"None", -1}, {"MAX", 357}};
    return names;
}
