#include "shop/StoreKinds.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(QVPurchaseType)
{
    static const EnumTable names{{"NONE", 0}, {"CONSUMABLE", 1}, {"NON_CONSUMABLE", 2}, {"SUBSCRIPTION", 3}};
    return names;
}
const EnumTable& NamesOf(eItemTimerType)
{
    static const EnumTable names{{"NONE", 0}, {"VISIBILITY", 1}, {"QUANTITY_BONUS", 2}, {"PRICE_DISCOUNT", 3}};
    return names;
}
const EnumTable& NamesOf(ePlayerSpendingType)
{
    static const EnumTable names{{"ALL", 0}, {"NPU", 1}, {"PU", 2}};
    return names;
}
const EnumTable& NamesOf(WeekDays)
{
    static const EnumTable names{{"None", -1},     {"Sunday", 0},   {"Monday", 1}, {"Tuesday", 2},
                                 {"Wednesday", 3}, {"Thursday", 4}, {"Friday", 5}, {"Saturday", 6}};
    return names;
}
const EnumTable& NamesOf(eTierOfCountry)
{
    static const EnumTable names = EnumTable{{"NONE", 0}, {"DEFAULT", 6}}.AddNumbered("TIER", 5, 1);
    return names;
}
const EnumTable& NamesOf(eStoreDisplay)
{
    static const EnumTable names{{"NONE", -1}, {"ITEMS", 0}, {"IAP", 1}, {"ALL", 2}};
    return names;
}
