/*
 * Builds the table of the managers' names on the first call and then shares it; its numbers must
 * match the enumeration, from Baron at 0 to MAX at 11.
 */
#include "items/kinds/eTeamManagerName.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eTeamManagerName)
{
    static const EnumTable names{{"NONE", -1},  {"Baron", 0},          {"Professor", 1}, {"Magpie", 2}, {"Duchess", 3},
                                 {"Fox", 4},    {"Colonel", 5},        {"Oracle", 6},    {"Banker", 7}, {"Siren", 8},
                                 {"Jester", 9}, {"DarkProfessor", 10}, {"MAX", 11}};
    return names;
}
