// The camera of a fight. Sits on the hub's object and moves the main camera.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>

// At rest: following the fighters.
class CameraScript : public Component
{
public:
    Vec3 targetPosition{};
    Vec3 currentLookAtPosition{};
    Quat targetRotation = Quat(1, 0, 0, 0);
    float targetFieldOfView = 0.0f;
    float movementSpeed = 0.0f;
    float rotationSpeed = 0.0f;
    float freeCameraSpeed = 0.0f;
    float edgeRight = 0.0f;
    float edgeLeft = 0.0f;
    std::string lastOwner; // the fighter whose move leads the camera
    float standardDistance = 0.0f;
    float standardGroundHeight = 0.0f;
    bool disableFixedUpdate = false;
    bool killCamMove = false;
    bool cinematicFreeze = false;

    void SetupCamera() {}
    /// Once in a fixed step, before the fighters.
    void DoFixedUpdate() {}
    /// Back to where a round begins.
    void ResetCam() {}
    void ReleaseCam() {}
    /// After a tag: who is in the ring now.
    void FindPlayers() {}

    void Describe(Fields& f) override;
};
