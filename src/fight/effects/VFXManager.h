// Plays the visual effects of a fight by their names.
#pragma once

#include "engine/base/Math.h"
#include "fight/kinds/eVFXName.h"

class SceneObject;

// At rest: effects.
class VFXManager
{
public:
    /// Where the object is, and with it while it sticks; for so many seconds.
    static void PlayVFX(eVFXName name, SceneObject& at, int mirror, Vec3 offset, bool isSticky, float seconds) {}
    /// Of trails, with slow motion; 1 is their own.
    static void SetTrailVFXSpeed(float speed) {}
};
