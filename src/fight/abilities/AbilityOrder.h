// Whose abilities begin first in a match: those that resist, stop or steal others have to be there before them.
#pragma once

class CharacterDetails;

bool BeginsBefore(const CharacterDetails& player, const CharacterDetails& opponent);
