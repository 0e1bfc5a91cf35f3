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

/// What the fight says of a blow.
struct Ruling
{
    enum class Outcome
    {
        Open,
        Counted,
        None
    };
    bool isBlocked = false;          // a guard is up, and it ends there
    Outcome outcome = Outcome::Open; // until it counts: then it is seen to land, from wherever he stands
};

/// Bends the striker's pose around the moments at which his clip strikes. So many seconds have passed since the last
/// picture.
void LandBlows(const PlayedClip& striker, const PlayedClip& struck, Ruling ruling, Lunge& lunge, float seconds);
