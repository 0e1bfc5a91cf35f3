/*
 * Names the season and subscription passes, one overload for each enum; both count from 0, so
 * PASS_8 is 7.
 */
#include "items/kinds/ePasses.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eSeasonPassType)
{
    static const EnumTable names = EnumTable{{"NONE", -1}, {"MAX", 8}}.AddNumbered("PASS_", 8, 0);
    return names;
}
const EnumTable& NamesOf(eSubscriptionKravixPassType)
{
    static const EnumTable names = EnumTable{{"NONE", -1}, {"MAX", 2}}.AddNumbered("SUBSCRIPTION_PASS_", 2, 0);
    return names;
}
