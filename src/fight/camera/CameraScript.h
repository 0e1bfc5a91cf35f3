// The camera of a fight: keeps both fighters in the picture, or goes where a move sends it. Sits on the fighters' root
// object and moves the main camera with the fixed steps.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>

class Camera;
class ControlsScript;
class LegacyAnimation;

class CameraScript : public Component
{
public:
    Ref<SceneObject> player1; // the fighters who are in the ring
    Ref<SceneObject> player2;
    Ref<Camera> camRef;
    Vec3 arenaOffset{0.0f}; // the arena's offset, which is added to the camera's place

    // The place to which a move sends the camera, relative to the camera's parent.
    Vec3 targetPosition{0.0f};
    Quat targetRotation{1.0f, 0.0f, 0.0f, 0.0f};
    float targetFieldOfView = 0.0f;
    float freeCameraSpeed = 0.0f;
    std::string lastOwner; // the fighter whose move sent the camera

    Vec3 currentLookAtPosition{0.0f};
    float movementSpeed = 0.0f;
    float rotationSpeed = 0.0f;
    // Places between the ring's left and right end, in metres. If the fight moves beyond one of them, the camera's
    // offset changes towards the one for that end.
    float edgeRight = 0.0f;
    float edgeLeft = 0.0f;
    float standardDistance = 0.0f; // metres between the fighters at the beginning of the fight
    bool disableFixedUpdate = true;
    bool killCamMove = false;
    bool cinematicFreeze = false; // a move has stopped the bodies of both fighters

    void SetupCamera();
    /// Finds the fighters who are in the ring now, after a tag.
    void FindPlayers();
    /// Called once in a fixed step, before the fighters.
    void DoFixedUpdate();
    /// Moves the camera at once to the place and direction that it would reach by itself.
    void ResetCam();
    /// Whether the camera follows both fighters, and may come closer: no move, intro or partner who comes in has taken
    /// it over, and there is no drill, whose panels need space.
    bool FollowsBoth() const;
    Vec3 GetResetPosition() const;
    Vec3 GetResetLookAt() const;
    /// In training, moves the camera gradually from the arena's intro, which still plays, to the fight.
    void BeginPracticeIntroBlend(LegacyAnimation* introAnim);

    /// Moves the camera for a move of that fighter. Angles are in degrees.
    void MoveCameraToLocation(Vec3 targetPos, Vec3 targetRot, float targetFOV, float speed, const std::string& owner);
    void ReleaseCam();

    void OnLateFrame() override;
    void Describe(Fields& f) override;
    void OnDestroyed() override;

private:
    float Distance() const;
    Vec3 Middle() const;
    float Zoom() const;
    void ReturnToRig(float seconds);
    void FollowMove(float seconds);
    void FollowNearAndFar(float seconds);
    void FollowFighters(float seconds);
    void LookAt(Vec3 place, float share);
    void LeadOverFromIntro();
    void LookAtRising(const ControlsScript& fighter);

    Ref<LegacyAnimation> practiceIntroAnim; // the intro that still moves the camera while it goes over to the fight
    std::string practiceIntroState;
};
