#include "engine/net/WebResponse.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(WebFailure)
{
    static const EnumTable names{{"None", 0},      {"Unfinished", 1}, {"BadRequest", 2}, {"NoConnection", 3},
                                 {"NotSecure", 4}, {"TimedOut", 5},   {"Stalled", 6},    {"TooLarge", 7},
                                 {"Broken", 8},    {"NotWritten", 9}, {"Cancelled", 10}, {"Refused", 11}};
    return names;
}
