/*
 * Gives the table of the game's states; NULL_ is called "NULL" here, without its underscore.
 */
#include "game/kinds/eGameState.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eGameState)
{
    static const EnumTable names{{"NULL", 0},           {"LOAD", 1}, {"INTRO", 2},
                                 {"INITIALIZATION", 3}, {"MENU", 4}, {"GAME", 5}};
    return names;
}
