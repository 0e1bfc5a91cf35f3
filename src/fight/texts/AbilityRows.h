// The numbers in each ability's texts. A row names up to two, and how each is shown.
//     V, S  its strength in percent; S also where numbers are kept vague
//     L     what it leaves of a whole, in percent             N     from which health on it pins, in percent
//     T, U  its seconds; U without colour                     C     a chance
//     B, R  health, as bleeding or as recovery counts it      M     the same, of the character's own health
//     P     by how much its strength is more than one, in percent
//     K     by how much harder it makes his critical hits, in percent
#pragma once

#include "fight/texts/AbilityTable.h"

namespace AbilityRows {

const AbilityTable& Running(); // of abilities that begin and end
const AbilityTable& AtStart(); // that hold while their move runs, or for the match
const AbilityTable& Passive(); // that are always in force
const AbilityTable& Values();  // the strength alone; in percent without a row

}
