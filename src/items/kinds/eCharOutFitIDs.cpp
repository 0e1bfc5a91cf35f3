/*
 * Names the outfits; None is 0, so real outfits start at 1.
 */
#include "items/kinds/eCharOutFitIDs.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eCharOutFitIDs)
{
    static const EnumTable names{{"None", 0}, {"TitanCrimson", 1}, {"FalconNight", 2}, {"JuniperRoyal", 3}, {"Max", 4}};
    return names;
}
