// A strike lands on the one whom it strikes, whatever the builds of the two: fist, elbow, knee or boot goes to the
// skin that the clip says, and the body behind it comes along as far as it must.
#pragma once

struct PlayedClip;

/// Bends the striker's pose around the moments at which his clip strikes. On a guard that is up the blow ends there.
void LandBlows(const PlayedClip& striker, const PlayedClip& struck, bool isBlocked);
