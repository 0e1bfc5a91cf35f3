// Where a fighter's moves send the camera.
#include "determinism/services/Det.h"
#include "determinism/snapshot/FightObjects.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/camera/CameraScript.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/PhysicsScript.h"

namespace {

void FreezeBodies(ControlsScript& fighter, bool isFrozen)
{
    KRN::freezePhysics = isFrozen;
    fighter.myPhysicsScript->freeze = fighter.opPhysicsScript->freeze = isFrozen;
}

void ChooseVariation(MoveInfo& move)
{
    if (!move.m_hasCameraVariations || move.cameraMovements.empty() || move.altCameraMovements.empty()) return;
    if (std::exchange(move.m_cameraVariationExecuted, true)) return;
    if (Det::Rng().Range(0, 100) > 49) move.cameraMovements = move.altCameraMovements;
}

/// Seen from the fighter, who may face either side.
void SendCamera(ControlsScript& fighter, const CameraMovement& movement)
{
    const auto side = static_cast<float>(-fighter.mirror());
    fighter.PausePlayAnimation(true, movement.myAnimationSpeed * 0.01f);
    fighter.opControlsScript->PausePlayAnimation(true, movement.opAnimationSpeed * 0.01f);
    FreezeBodies(fighter, movement.freezePhysics);
    fighter.cameraScript->cinematicFreeze = movement.freezePhysics;
    const Vec3 place = fighter.Object().ToWorld(movement.position * Vec3(side, 1.0f, 1.0f));
    fighter.cameraScript->MoveCameraToLocation(place, movement.rotation * Vec3(1.0f, side, side), movement.fieldOfView,
                                               movement.camSpeed, fighter.Name());
}

SceneObject& ReferenceFrame(ControlsScript& fighter)
{
    if (!fighter.cameraRefFrame) {
        SceneObject& frame = SceneObject::Create("Camera Reference Frame");
        if (fighter.playerNum == 2) frame.SetLocalScale({-1.0f, 1.0f, 1.0f});
        fighter.cameraRefFrame = frame;
        FightObjects::Add(frame);
    }
    fighter.cameraRefFrame->SetParent(&fighter.Object(), false);
    fighter.cameraRefFrame->SetLocalPosition(fighter.character->LocalPosition());
    fighter.cameraRefFrame->SetLocalRotation(fighter.character->LocalRotation());
    return *fighter.cameraRefFrame;
}

/// It belongs to the fight's state, and the fight's steps move its clip.
void TakeRig(ControlsScript& fighter, SceneObject& rig)
{
    fighter.emulatedCam = rig;
    fighter.emulatedCamAnim = rig.GetInChildren<LegacyAnimation>();
    if (fighter.emulatedCamAnim) fighter.emulatedCamAnim->SetEnabled(false);
    FightObjects::Add(rig);
}

/// The camera hangs on a rig that plays a clip of its own.
void PlayCinematic(ControlsScript& fighter, CameraMovement& movement)
{
    // At rest: the arena's lights and big screen, and the flash as it begins.
    fighter.cameraScript->disableFixedUpdate = true;
    fighter.isInSpecialMoveFlow = fighter.opControlsScript->isInSpecialMoveFlow = true;
    fighter.cameraScript->lastOwner = fighter.Name();
    if (!movement.animationClip || !fighter.cameraScript->camRef) return;
    SceneObject& rig = SceneObject::Create(fighter.playerNum == 1 ? "spcam" : "opcam", &ReferenceFrame(fighter));
    auto& animation = rig.Add<LegacyAnimation>();
    const std::string& clip = movement.animationClip->Name();
    animation.AddClip(movement.animationClip, clip).speed = movement.camAnimationSpeed;
    animation.Play(clip);
    movement.duration = movement.animationClip->Length() / movement.camAnimationSpeed;
    TakeRig(fighter, rig);

    Camera& camera = *fighter.cameraScript->camRef;
    camera.Object().SetParent(&rig, false);
    camera.Object().SetLocalPosition(Vec3(0.0f));
    camera.Object().SetLocalRotation(FromEuler({0.0f, 270.0f, 0.0f}));
    camera.fieldOfView = movement.fieldOfView;
}

void FollowTemplate(ControlsScript& fighter, const CameraMovement& movement)
{
    fighter.cameraScript->lastOwner = fighter.Name();
    if (movement.prefab) TakeRig(fighter, movement.prefab->InstantiateAt(fighter.Object().Position()));
}

void Begin(ControlsScript& fighter, CameraMovement& movement)
{
    movement.casted = true;
    switch (movement.cinematicType) {
    case CinematicType::CameraEditor:
        return SendCamera(fighter, movement);
    case CinematicType::AnimationFile:
        return PlayCinematic(fighter, movement);
    case CinematicType::Prefab:
        return FollowTemplate(fighter, movement);
    }
}

}

void ControlsScript::HandleCameraMovement(MoveInfo& move)
{
    if (!cameraScript) return;
    if (emulatedCamAnim) emulatedCamAnim->Step(Time::FixedDelta());
    ChooseVariation(move);
    for (CameraMovement& movement : move.cameraMovements) {
        if (movement.over) continue;
        if (movement.casted && movement.time >= movement.duration && KRN::freeCamera) {
            movement.over = true;
            ReleaseCam();
        }
        if (move.currentFrame < movement.castingFrame) continue;
        movement.time += Time::FixedDelta();
        if (!movement.casted) Begin(*this, movement);
    }
}

void ControlsScript::ReleaseCam()
{
    if (!cameraScript || cameraScript->lastOwner != Name()) return;
    if (Camera* camera = cameraScript->camRef.Get()) camera->Object().SetParent(nullptr);
    if (emulatedCam) FightObjects::Remove(*emulatedCam);
    opControlsScript->myMoveSetScript->RestoreAnimationSpeed();
    myMoveSetScript->RestoreAnimationSpeed();
    cameraScript->ReleaseCam();
    FreezeBodies(*this, false);
}
