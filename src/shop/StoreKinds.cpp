/*
 * Supplies the names of the country tiers from a table built on the first call.
 */
#include "shop/StoreKinds.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eTierOfCountry)
{
    static const EnumTable names = EnumTable{{"NONE", 0}, {"DEFAULT", 6}}.AddNumbered("TIER", 5, 1);
    return names;
}
