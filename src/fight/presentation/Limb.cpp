#include "fight/presentation/Limb.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"

Limb::Limb(const SceneObject& figure, const std::string& hand) : end(figure.FindDeep(hand))
{
    const bool isLeg = hand.starts_with("Foot");
    const std::string side(1, hand.back());
    upper = figure.FindDeep((isLeg ? "Thigh" : "Arm") + side);
    lower = figure.FindDeep((isLeg ? "Shin" : "Forearm") + side);
}

void Limb::Reach(Vec3 place) const { ReachFor(place, *upper, *lower, *end); }
