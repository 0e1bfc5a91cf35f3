/*
 * Maps versus boosts to numbers; NONE is 0, so VS_BOOST_1 to VS_BOOST_9 keep their own number, on
 * which `VersusBoostBase::GetBoostTier` relies.
 */
#include "items/kinds/eVSBoostID.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eVSBoostID)
{
    static const EnumTable names{{"NONE", 0},       {"VS_BOOST_1", 1}, {"VS_BOOST_2", 2}, {"VS_BOOST_3", 3},
                                 {"VS_BOOST_4", 4}, {"VS_BOOST_5", 5}, {"VS_BOOST_6", 6}, {"VS_BOOST_7", 7},
                                 {"VS_BOOST_8", 8}, {"VS_BOOST_9", 9}, {"MAX", 10}};
    return names;
}
