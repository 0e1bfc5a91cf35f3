/*
 * Supplies the table that pairs each button's name with its number.
 */
#include "fight/kinds/eButton.h"

#include "engine/base/EnumTable.h"

// The parameter has no name because only its type matters: it selects the overload for eButton.
const EnumTable& NamesOf(eButton)
{
    // The numbers are written out by hand and must keep to the order in eButton.h. The static
    // table is built on the first call, so the returned reference stays valid afterwards.
    static const EnumTable names{{"RIGHT_SWIPE", 0},
                                 {"TAP", 1},
                                 {"MOVE_1", 2},
                                 {"MOVE_2", 3},
                                 {"MOVE_3", 4},
                                 {"CHARGE", 5},
                                 {"DUMMY_1", 6},
                                 {"BLOCK", 7},
                                 {"DASH_BACK", 8},
                                 {"DASH_FORWARD", 9},
                                 {"RIGHT_SWIPE_FAR", 10},
                                 {"DASH_FORWARD_FAR", 11},
                                 {"TAUNT", 12},
                                 {"TAG", 13},
                                 {"MAX", 14}};
    return names;
}
