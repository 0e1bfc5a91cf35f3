// A strike lands on the one whom it strikes, whatever the builds of the two: fist, elbow, knee or boot goes to the
// skin that the clip says, and the body behind it comes along as far as it must.
#pragma once

#include "engine/base/Math.h"

struct PlayedClip;

/// Bends the striker's pose around the moments at which his clip strikes. On a guard that is up the blow ends there.
/// His body comes along by the lunge, which neither begins nor ends in no time: the caller keeps it from one picture to
/// the next, so many seconds later.
void LandBlows(const PlayedClip& striker, const PlayedClip& struck, bool isBlocked, Vec3& lunge, float seconds);
