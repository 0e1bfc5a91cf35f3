// Places on the skin that clips name, such as "Chest.back", for every figure. They are written by tools/art/spots.py.
#pragma once

#include "engine/base/Math.h"

#include <map>
#include <string>
#include <string_view>

class SceneObject;

namespace SkinSpots {

/// Places relative to the joint with which the spot's name begins.
using Spots = std::map<std::string, Vec3, std::less<>>;

/// Empty for figures that haven't been measured.
const Spots& Of(std::string_view figure);
const Spots& Of(const SceneObject& figure);

/// The place of the spot; that of the joint if the spot is unknown.
Vec3 PlaceOn(const Spots& skin, const std::string& spot);
/// The corresponding spot or joint on the other side of the body.
std::string OtherSide(std::string spot);

}
