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
const EnumTable& NamesOf(eSubscriptionVipPassType)
{
    static const EnumTable names{{"NONE", 0},
                                 {"VIP_PASS_BASIC", 1},
                                 {"VIP_PASS_PLUS", 2},
                                 {"VIP_PASS_PREMIUM", 3},
                                 {"VIP_PASS_BASIC_EXT", 4},
                                 {"VIP_PASS_PLUS_EXT", 5},
                                 {"VIP_PASS_PREMIUM_EXT", 6},
                                 {"MAX", 7}};
    return names;
}
