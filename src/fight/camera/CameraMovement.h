// A camera movement during a move, from one of the move's frames on.
#pragma once

#include "engine/base/Math.h"
#include "fight/camera/CinematicType.h"

#include <memory>

class Clip;
class Fields;
class ObjectTemplate;

struct CameraMovement
{
    CinematicType cinematicType = CinematicType::CameraEditor;
    std::shared_ptr<Clip> animationClip;
    std::shared_ptr<ObjectTemplate> prefab;
    float camAnimationSpeed = 1.0f;
    Vec3 position{0.0f}; // the camera's place, relative to the fighter
    Vec3 rotation{0.0f}; // the camera's rotation in degrees
    int castingFrame = 0;
    float duration = 0.0f; // seconds that the movement takes
    float fieldOfView = 0.0f;
    float camSpeed = 2.0f;
    bool freezePhysics = false;
    // How fast both fighters move during the camera's movement, in percent.
    float myAnimationSpeed = 100.0f;
    float opAnimationSpeed = 100.0f;
    bool casted = false;
    bool over = false;
    float time = 0.0f; // seconds since the movement began

    void Describe(Fields& f);
};
