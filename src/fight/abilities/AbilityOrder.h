// The order in which a match's abilities begin: those that resist, stop or steal others must run before the others.
#pragma once

class CharacterDetails;

bool BeginsBefore(const CharacterDetails& player, const CharacterDetails& opponent);
