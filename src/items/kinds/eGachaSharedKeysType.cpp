/*
 * Names the shared keys: SHARED_KEYS_1 to 60 have the numbers 1 to 60, between STAR5_S_KEYS and
 * STAR6_S_KEYS.
 */
#include "items/kinds/eGachaSharedKeysType.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eGachaSharedKeysType)
{
    static const EnumTable names =
        EnumTable{{"NONE", -1}, {"STAR5_S_KEYS", 0}, {"STAR6_S_KEYS", 61}, {"STAR7_S_KEYS", 62}, {"MAX", 63}}
            .AddNumbered("SHARED_KEYS_", 60, 1);
    return names;
}
