// Converts numbers of a wrestler that aren't amounts into what they mean in a fight. For example, the number for
// blocking is a position between the least and the most that a block can stop. Both fights and screens use these
// functions.
#pragma once

enum class eCharStatTypeID : int;
class CharacterDetails;

namespace InFight {

/// Returns the value at a `place` between 0, which stands for `least`, and 1, which stands for `most`.
float Between(float least, float most, float place);

/// The part of a hit's damage that the wrestler's block stops.
float BlockedPart(float blockPrevent);
/// The energy that the wrestler gets for each hit.
float EnergyOfHit(float energyGain);
/// The additional damage of a critical hit, as a part of an ordinary hit's damage.
float CriticalExtra(float critDamage);

/// If something raises this number of the wrestler by the given part, returns by which part its effect in a fight
/// grows.
float GainOf(const CharacterDetails& character, eCharStatTypeID number, float part);

}
