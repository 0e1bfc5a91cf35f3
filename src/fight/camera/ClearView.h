// Finds the side from which a camera sees the most of two fighters who hold each other: their faces, and the trunks
// that the other's back may hide.
#pragma once

#include "engine/base/Math.h"
#include "fight/presentation/BodyVolume.h"

#include <array>

/// A fighter's face and chest, and what may be in front of them.
struct ShownBody
{
    Vec3 face, ahead; // `ahead` points to where the face is seen best from, with a length of 1
    Vec3 chest;
    Capsules volume;
};

/// How much of this body's face is seen from there, from 0 to 1.
float FaceShown(const std::array<ShownBody, 2>& bodies, size_t which, Vec3 eye);

/// How much the picture from this place shows: 0 if both fighters are hidden, 1 if both faces and chests are seen.
float Clearness(const std::array<ShownBody, 2>& bodies, Vec3 eye);

/// The middle between both chests.
Vec3 MiddleOf(const std::array<ShownBody, 2>& bodies);

/// A way round the middle of both fighters, in degrees: x upwards, y to the side.
using ViewTurn = Vec2;

/// The rotation of a camera that looks at the middle of both fighters from the end of `way`, and goes round it.
Quat RotationFor(ViewTurn turn, Vec3 way);

/// Returns how a camera at this place should go round the middle of both fighters: at most `widest` to the side, and
/// only if the picture gains by it. The camera stays on its side of the ring, so that left remains left. If `before` is
/// the direction in which another camera has seen them, the new view is clearly another one.
ViewTurn TurnToSee(const std::array<ShownBody, 2>& bodies, Vec3 eye, float widest, Vec3 before = Vec3(0.0f));
