/*
 * Names the baskets: BASKET_1 is 0 and BASKET_12 is 11.
 */
#include "items/kinds/eBasketCollectionType.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eBasketCollectionType)
{
    static const EnumTable names = EnumTable{{"NONE", -1}, {"MAX", 12}}.AddNumbered("BASKET_", 12, 0);
    return names;
}
