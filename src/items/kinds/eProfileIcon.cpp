/*
 * Names the pictures with two digits: PROFILE_01 is 0, PROFILE_90 is 89.
 */
#include "items/kinds/eProfileIcon.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eProfileIcon)
{
    static const EnumTable names = EnumTable{{"NONE", -1}, {"MAX", 90}}.AddNumbered("PROFILE_", 90, 0, 2);
    return names;
}
