/*
 * Gives each enum its table of names; the numbers repeat the enumerators' own values, so both must
 * be changed together.
 */
#include "localmp/transports/LocalTransportKind.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(LocalTransportKind)
{
    static const EnumTable names{{"Wifi", 0}, {"Bluetooth", 1}, {"Nearby", 2}, {"ApplePeer", 3}};
    return names;
}

const EnumTable& NamesOf(LocalOsFamily)
{
    static const EnumTable names{{"Unknown", 0}, {"Android", 1}, {"Ios", 2}, {"Windows", 3}, {"Other", 4}};
    return names;
}
