// The numbers in each ability's texts. A row names up to two numbers by letters:
//     V  the ability's strength, in percent
//     S  the same, but shown even where the texts have vague words instead of numbers
//     L  the part that the ability leaves over, in percent
//     N  the opponent's health below which the ability lets the character pin, in percent
//     T  the ability's duration, in seconds
//     U  the same, but not coloured
//     C  a probability
//     B  health that is lost, as by bleeding
//     R  health that is gained, as by recovery
//     M  a part of the character's own health, in points
//     P  by how much the strength exceeds one, in percent
//     K  by how much the ability strengthens the character's critical hits, in percent
#pragma once

#include "fight/texts/AbilityTable.h"

namespace AbilityRows {

const AbilityTable& Running(); // Returns the table for abilities that begin and end.
// Returns the table for abilities that begin with a move or with the match, and last as long as it does.
const AbilityTable& AtStart();
const AbilityTable& Passive(); // Returns the table for passive abilities.
// Returns the table for texts that show only an ability's strength. If an ability has no row in it, the strength is
// shown in percent.
const AbilityTable& Values();

}
