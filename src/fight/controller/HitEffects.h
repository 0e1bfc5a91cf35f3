// Effects of a blow that can be seen, heard and felt. They don't change the fight.
#pragma once

#include "engine/base/Math.h"

#include <span>

class ControlsScript;
class Hit;
struct HitTypeOptions;
enum class HitStrengh : int;

namespace HitEffects {

/// Returns the effects of hits of this strength; null if the strength has no settings.
const HitTypeOptions* EffectsOfStrength(HitStrengh strength);
/// The hit's own effects, or those of its strength.
const HitTypeOptions& EffectsOfStrength(const Hit& hit);

/// Shows the effects of a hit. `location` is where the blow landed; empty if only the outcome is known.
void ShowHit(ControlsScript& struck, const Hit& hit, std::span<const Vec3> location = {});
void ShowBlock(ControlsScript& struck, const Hit& hit, std::span<const Vec3> location = {});

}
