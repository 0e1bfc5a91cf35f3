// Finds the place from which a camera shows the fighters, if it is too close to a body, or has cut off a head or a
// trunk.
#pragma once

#include "engine/base/Math.h"
#include "fight/presentation/BodyVolume.h"

#include <span>

/// A fighter as the camera sees it: x points to the right, y up, and z towards the viewer. So z is negative for
/// everything in front of the camera.
struct SeenFighter
{
    SeenFighter() = default;
    static constexpr float usualMargin = 0.25f;
    /// `isThrown`: the opponent moves this fighter, who lands on the mat if lifted. `margin`: how many metres below the
    /// mat's surface the picture has to show where the fighter lies, so that some of the mat is seen in front.
    SeenFighter(const Mat4& view, Vec3 headInWorld, Vec3 topInWorld, Capsules bodyInWorld, bool isThrown,
                float margin = usualMargin);

    Vec3 head{0.0f};
    Vec3 top{0.0f}; // the end of the hair or hat
    Capsules body;  // also contains the trunk as it will lie on the mat, if the fighter falls or is lifted for a throw
};

/// Whether the picture shows the heads and trunks of all fighters, perhaps after the camera has moved a little.
bool CanShowAll(std::span<const SeenFighter> fighters, float fieldOfView, float aspect);

/// How far the camera must move to the right, up and back; zero while the picture is good.
Vec3 OffsetToShow(std::span<const SeenFighter> fighters, float fieldOfView, float aspect);

/// How far the camera can come closer, and to the middle of both fighters, while the picture still shows them whole.
Vec3 OffsetToApproach(std::span<const SeenFighter> fighters, float fieldOfView, float aspect);

/// How far a camera that has moved by `offset` must go aside, up or down in addition, so that both fighters are in the
/// middle of the free part of the picture, or almost.
Vec3 OffsetToCentre(std::span<const SeenFighter> fighters, Vec3 offset, float fieldOfView, float aspect);

/// How far the camera must move up and back so that the picture shows everything between two places, one above the
/// other, without health bars.
Vec3 OffsetToShowHeight(Vec3 top, Vec3 bottom, float fieldOfView);
