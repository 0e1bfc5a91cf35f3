// The numbers in each ability's texts. A row names up to two: how one is shown, and the factors of AbilityNumbers that
// make it up.
//     V, S  percent; S also where numbers are kept vague      T, U  seconds; U without colour
//     B, R  health, as bleeding or as recovery counts it      M, G  the same, of the character's health
//     C     a chance                                          P     by how much it is more than one
#pragma once

#include "fight/texts/AbilityTable.h"

namespace AbilityRows {

const AbilityTable& Running(); // of abilities that begin and end
const AbilityTable& AtStart(); // that hold while their move runs, or for the match
const AbilityTable& Passive(); // that are always in force
const AbilityTable& Values();  // the strength alone; its own in percent without a row
const AbilityTable& Times();   // the duration alone; with all that is added to it without a row

}
