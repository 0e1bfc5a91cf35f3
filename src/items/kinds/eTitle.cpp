/*
 * Generates the names of the 100 titles that the enumeration itself doesn't list.
 */
#include "items/kinds/eTitle.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eTitle)
{
    // TITLE_TEMP_01 gets 40 and TITLE_TEMP_60 gets 99, just below MAX.
    static const EnumTable names = EnumTable{{"NONE", -1}, {"MAX", 100}}
                                       .AddNumbered("TITLE_PERM_", 40, 0, 2)
                                       .AddNumbered("TITLE_TEMP_", 60, 40, 2);
    return names;
}
