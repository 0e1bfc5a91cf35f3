/*
 * Links the training materials' names to 0, 1 and 2, with LAST as end marker.
 */
#include "items/kinds/eTrainingTypes.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eTrainingTypes)
{
    static const EnumTable names{{"BASIC", 0}, {"ADVANCED", 1}, {"CHAR_COLOR", 2}, {"LAST", 3}};
    return names;
}
