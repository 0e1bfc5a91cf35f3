// The numbers in each ability's texts. A row names up to two numbers by letters:
//     V, S  the strength in percent; S is shown even where numbers are kept vague
//     L     the part that remains, in percent                 N     the health from which on it pins, in percent
//     T, U  the duration in seconds; U without colour         C     a probability
//     B, R  health, as for bleeding or for recovery           M     the same, of the character's own health
//     P     by how much the strength exceeds one, in percent
//     K     by how much it strengthens the character's critical hits, in percent
#pragma once

#include "fight/texts/AbilityTable.h"

namespace AbilityRows {

const AbilityTable& Running(); // Returns the table for abilities that begin and end.
const AbilityTable& AtStart(); // Returns the table for abilities that last for their move or for the match.
const AbilityTable& Passive(); // Returns the table for passive abilities.
// Returns the table for texts that only show the strength; in percent for abilities without a row.
const AbilityTable& Values();

}
