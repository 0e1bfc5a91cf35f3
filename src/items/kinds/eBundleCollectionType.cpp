/*
 * Pairs bundle names, which count from 1, with numbers from 0: BUNDLE_5 is 4.
 */
#include "items/kinds/eBundleCollectionType.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eBundleCollectionType)
{
    static const EnumTable names{{"BUNDLE_1", 0}, {"BUNDLE_2", 1}, {"BUNDLE_3", 2},
                                 {"BUNDLE_4", 3}, {"BUNDLE_5", 4}, {"MAX", 3002}};
    return names;
}
