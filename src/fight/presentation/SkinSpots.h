// Places on the skin that moves name, such as "Chest.back", for every figure. tools/art/spots.py writes them.
#pragma once

#include "engine/base/Math.h"

#include <map>
#include <string>
#include <string_view>

class SceneObject;

namespace SkinSpots {

/// Seen from the joint that a spot's name begins with.
using Spots = std::map<std::string, Vec3, std::less<>>;

/// None for figures that nobody has measured.
const Spots& Of(std::string_view figure);
const Spots& Of(const SceneObject& figure);

/// The joint itself where the spot is unknown.
Vec3 PlaceOn(const Spots& skin, const std::string& spot);
/// The same spot or joint on the other half of the body.
std::string OtherSide(std::string spot);

}
