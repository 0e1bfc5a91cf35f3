#include "services/logging/LogLevel.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(LogLevel)
{
    static const EnumTable names{{"Trace", 0}, {"Debug", 1}, {"Info", 2}, {"Warn", 3}, {"Error", 4}, {"None", 99}};
    return names;
}
