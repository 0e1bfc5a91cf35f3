// Some numbers of a wrestler don't tell directly what they do in a fight. These functions convert them for fights and
// screens. For example, the number for blocking is a position between the least and the most that a block can stop.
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

/// Returns how much more effect the number has in a fight if something raises it by `part`. Both are parts of the value
/// before: 0.1 means 10 percent more.
float GainOf(const CharacterDetails& character, eCharStatTypeID number, float part);

}
