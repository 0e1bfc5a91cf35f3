// Places on the skin that clips name, such as "Chest.back", and the volumes of all bones, for every figure. They are
// written by tools/art/spots.py.
#pragma once

#include "engine/base/Math.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

class SceneObject;

namespace SkinSpots {

/// Named spots on the skin, with their places. Each place is relative to the joint with which the spot's name begins.
using Spots = std::map<std::string, Vec3, std::less<>>;

/// The flesh around a bone: everything nearer than the radius to the line. The ends are relative to the joint.
struct Flesh
{
    std::string joint;
    Vec3 from, to;
    float radius;
};

/// Returns the spots on a figure's skin; empty for figures that haven't been measured.
const Spots& Of(std::string_view figure);
const Spots& Of(const SceneObject& figure);
const std::vector<Flesh>& FleshOf(const SceneObject& figure);

/// The place of the spot; that of the joint if the spot is unknown.
Vec3 PlaceOn(const Spots& skin, const std::string& spot);
/// The place of the spot in the world; that of the figure if it has no such joint.
Vec3 PlaceOn(const SceneObject& figure, const std::string& spot);
/// The corresponding spot or joint on the other side of the body.
std::string OtherSide(std::string spot);

}
