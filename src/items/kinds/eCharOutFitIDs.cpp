#include "items/kinds/eCharOutFitIDs.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eCharOutFitIDs)
{
    static const EnumTable names{{"None", 0}};
    return names;
}
