// What is seen, heard and felt of a blow, beside what it does to the fight.
#pragma once

#include "engine/base/Math.h"

#include <span>

class ControlsScript;
class Hit;
struct HitTypeOptions;
enum class HitStrengh : int;

namespace HitEffects {

/// Null for a strength that the settings don't know.
const HitTypeOptions* Of(HitStrengh strength);
/// Its own, or those of its strength.
const HitTypeOptions& Of(const Hit& hit);

/// Where the blow met him; nowhere, if only its outcome is known.
void ShowHit(ControlsScript& struck, const Hit& hit, std::span<const Vec3> location = {});
void ShowBlock(ControlsScript& struck, const Hit& hit, std::span<const Vec3> location = {});

}
