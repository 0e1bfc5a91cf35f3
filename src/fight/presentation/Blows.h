// A strike lands on the one whom it strikes, whatever the builds of the two: fist, elbow, knee or boot goes to the
// skin that the clip says, and the body behind it comes along as far as it must.
#pragma once

#include "engine/base/Math.h"

#include <map>
#include <string>

struct PlayedClip;

/// How far a striker is taken beside his pose. It neither comes nor goes in no time, so whoever draws him keeps it from
/// one picture to the next.
struct Lunge
{
    struct Reach
    {
        Vec3 place{0.0f};
        float weight = 0.0f; // 1: the limb ends there
    };
    Vec3 body{0.0f};
    std::map<std::string, Reach> limbs; // by their joints' names
    bool IsOver() const { return body == Vec3(0.0f) && limbs.empty(); }
};

/// Bends the striker's pose around the moments at which his clip strikes. On a guard that is up the blow ends there.
/// So many seconds have passed since the last picture.
void LandBlows(const PlayedClip& striker, const PlayedClip& struck, bool isBlocked, Lunge& lunge, float seconds);
