// What a fight makes of those numbers of a character that aren't amounts themselves: of a block that is a place between
// the least and the most that anybody stops, for example. Fights count with this, and pages show it.
#pragma once

enum class eCharStatTypeID : int;
class CharacterDetails;

namespace InFight {

/// A place lies between 0 and 1.
float Between(float least, float most, float place);

/// The part of a blow that stays in his guard.
float BlockedPart(float blockPrevent);
/// For each hit of his.
float EnergyOfHit(float energyGain);
/// What a critical hit takes beyond an ordinary one, as a part of that.
float CriticalExtra(float critDamage);

/// How much better he gets at it when something raises that number of his by such a part.
float GainOf(const CharacterDetails& character, eCharStatTypeID number, float part);

}
