// How a camera has drawn a picture: from where, in which direction, and how wide.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

class Camera;
class SceneObject;

struct CameraShot
{
    static CameraShot Of(const Camera& camera);
    /// Lets the camera show the same again.
    void ShowAgain(Camera& camera) const;

    Ref<SceneObject> parent;
    Pose pose;
    float fieldOfView = 0.0f;                // zero before the first picture
    Vec3 place{0.0f}, ahead{0.0f}, up{0.0f}; // in the world
    Vec3 middle{0.0f};                       // between both fighters
};

/// Turns the object's z and y axes to these directions, also if its parent is mirrored.
void LookAlong(SceneObject& object, Vec3 ahead, Vec3 up);
