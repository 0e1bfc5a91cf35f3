#include "fight/camera/CameraScript.h"

#include "engine/anim/LegacyAnimation.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"

#include <algorithm>

namespace {

constexpr float narrowScreen = 1.5f; // width by height; on a narrower screen the camera stays farther away
constexpr float narrowOffset = 1.2f; // metres by which the camera is farther away on a narrow screen
constexpr float freeCameraPace = 1.8f;
constexpr float nearestInTraining = -4.2f; // the camera's nearest z in drills, whose panels need space

const CameraOptions& Options() { return KRN::config->cameraOptions; }
const StageOptions& Stage() { return *KRN::config->stages.front(); }

float Share(float part) { return std::clamp(part, 0.0f, 1.0f); }

bool IsInTraining() { return GameManager::Mode() == eGameMode::TRAINING; }

bool AwaitsPartner(const ControlsScript* fighter)
{
    return fighter && fighter->currentMove && fighter->AwaitsPartner(*fighter->currentMove);
}

float WithinTraining(float z) { return IsInTraining() ? std::min(z, nearestInTraining) : z; }

/// The camera's offset from the fight. It changes more and more as the fight comes nearer to the left or right edge of
/// the ring.
Vec3 OffsetAt(float x, float edgeLeft, float edgeRight)
{
    const CameraOptions& o = Options();
    if (x > edgeRight)
        return glm::mix(o.initialDistance, o.initialDistanceRight,
                        Share((x - edgeRight) / (Stage().rightBoundary - edgeRight)));
    if (x < edgeLeft)
        return glm::mix(o.initialDistance, o.initialDistanceLeft,
                        Share((x - edgeLeft) / (Stage().leftBoundary - edgeLeft)));
    return o.initialDistance;
}

}

void CameraScript::SetupCamera()
{
    FindPlayers();
    camRef = Camera::Main();
    KRN::freeCamera = false;
    movementSpeed = Options().movementSpeed;
    rotationSpeed = Options().rotationSpeed;
    edgeRight = Stage().rightBoundary - Options().edgeThreshold;
    edgeLeft = Stage().leftBoundary + Options().edgeThreshold;
    standardDistance = Distance() - (Screen::Aspect() <= narrowScreen ? narrowOffset : 0.0f);
}

void CameraScript::FindPlayers()
{
    const TagManager& teams = TagManager::Current();
    player1 = teams.m_playerTagTeam ? teams.m_playerTagTeam->GetActivePlayerObject() : nullptr;
    player2 = teams.m_opponentTagTeam ? teams.m_opponentTagTeam->GetActivePlayerObject() : nullptr;
}

float CameraScript::Distance() const { return glm::distance(player1->Position(), player2->Position()); }
Vec3 CameraScript::Middle() const { return (player1->Position() + player2->Position()) * 0.5f; }

float CameraScript::Zoom() const
{
    const float wanted = Options().initialDistance.z - Distance() + standardDistance;
    return std::max(std::min(wanted, -Options().minZoom), -Options().maxZoom);
}

void CameraScript::DoFixedUpdate()
{
    if (camRef && camRef->Object().Parent()) ReturnToRig(Time::FixedDelta());
    if (killCamMove || disableFixedUpdate || !camRef || !player1 || !player2) return;
    if (KRN::freeCamera)
        FollowMove(Time::FixedDelta());
    else if (Options().customCameraOptions)
        FollowNearAndFar(Time::FixedDelta());
    else
        FollowFighters(Time::FixedDelta());
}

/// Moves the camera back to its place on the rig (the object that carries it during a move) after a blow has pushed it
/// away.
void CameraScript::ReturnToRig(float seconds)
{
    constexpr float pace = 9.0f;
    SceneObject& camera = camRef->Object();
    camera.SetLocalPosition(camera.LocalPosition() * (1.0f - Share(seconds * pace)));
}

void CameraScript::FollowMove(float seconds)
{
    SceneObject& camera = camRef->Object();
    const float share = Share(seconds * freeCameraSpeed * freeCameraPace);
    camRef->fieldOfView = glm::mix(camRef->fieldOfView, targetFieldOfView, share);
    camera.SetLocalPosition(glm::mix(camera.LocalPosition(), targetPosition, share));
    camera.SetLocalRotation(glm::slerp(camera.LocalRotation(), targetRotation, share));
}

/// Lets the camera follow player 1 if the fighters are close, otherwise the middle between them.
void CameraScript::FollowNearAndFar(float seconds)
{
    const CameraOptions& o = Options();
    const Vec3 one = player1->Position(), other = player2->Position();
    const float apart = std::abs(one.x - other.x);
    const float t = Share((apart - o.nearDistance) / (o.farDistance - o.nearDistance));
    const Vec3 offset = glm::mix(o.nearPosition, o.farPosition, t);
    const Vec3 away(0.0f, 0.0f, std::max(0.0f, apart - o.farDistance));
    const Vec3 target = t < 1.0f ? one + offset : Middle() + Vec3(0.0f, offset.y, offset.z) - away;

    SceneObject& camera = camRef->Object();
    const float share = Share(seconds * o.lerpSpeed);
    camera.SetPosition(glm::mix(camera.Position(), target, share));
    const Vec3 nearLook = glm::mix(one, other, o.nearLookAt / 100.0f) + o.nearLookAtOffset;
    const Vec3 farLook = glm::mix(one, other, o.farLookAt / 100.0f) + o.farLookAtOffset;
    LookAt(glm::mix(nearLook, farLook, t), share);
    const float zoomShare = Share(seconds * o.blendCurve.At(t) * 100.0f * o.lerpSpeed);
    camRef->fieldOfView = glm::mix(camRef->fieldOfView, glm::mix(o.nearFieldOfView, o.farFieldOfView, t), zoomShare);
}

void CameraScript::FollowFighters(float seconds)
{
    const CameraOptions& o = Options();
    const Vec3 middle = Middle(), offset = OffsetAt(middle.x, edgeLeft, edgeRight) + arenaOffset;
    const float x = std::clamp(middle.x, Stage().leftBoundary, Stage().rightBoundary);
    SceneObject& camera = camRef->Object();
    const float share = Share(seconds * movementSpeed);
    camRef->fieldOfView = glm::mix(camRef->fieldOfView, o.initialFieldOfView, share);
    const Vec3 target(x + offset.x, middle.y + offset.y, WithinTraining(Zoom() + offset.z));
    camera.SetPosition(glm::mix(camera.Position(), target, share));
    camera.SetLocalRotation(
        glm::slerp(camera.LocalRotation(), FromEuler(o.initialRotation), Share(seconds * o.movementSpeed)));
    if (o.enableLookAt) LookAt(middle + o.rotationOffSet, Share(seconds * rotationSpeed));
}

void CameraScript::LookAt(Vec3 place, float share)
{
    currentLookAtPosition = glm::mix(currentLookAtPosition, place, share);
    camRef->Object().LookAt(currentLookAtPosition);
}

bool CameraScript::FollowsBoth() const
{
    return camRef && !IsInTraining() && !camRef->Object().Parent() && !disableFixedUpdate && !killCamMove &&
           !KRN::freeCamera && !practiceIntroAnim && !AwaitsPartner(KRN::GetControlsScript(1)) &&
           !AwaitsPartner(KRN::GetControlsScript(2));
}

Vec3 CameraScript::GetResetPosition() const
{
    const Vec3 middle = Middle(), offset = Options().initialDistance + arenaOffset;
    return {middle.x + offset.x, middle.y + offset.y, WithinTraining(Zoom() + offset.z)};
}

Vec3 CameraScript::GetResetLookAt() const { return Middle() + Options().rotationOffSet; }

void CameraScript::ResetCam()
{
    practiceIntroAnim = nullptr;
    if (!camRef || !player1 || !player2) return;
    camRef->Object().SetPosition(GetResetPosition());
    LookAt(GetResetLookAt(), 1.0f);
    camRef->fieldOfView = Options().initialFieldOfView;
}

/// Moves the camera in the two cases that don't depend on the fight's steps: while a fighter waits for a partner who
/// comes in, and on the way from the intro to the fight.
void CameraScript::OnLateFrame()
{
    for (int player : {1, 2}) {
        const ControlsScript* fighter = KRN::GetControlsScript(player);
        if (AwaitsPartner(fighter) && camRef) LookAtRising(*fighter->opControlsScript);
    }
    if (practiceIntroAnim) LeadOverFromIntro();
}

/// Shows only the fighter who gets up, from close by. Afterwards, the player sees the whole ring again, and doesn't
/// notice how the partners have changed.
void CameraScript::LookAtRising(const ControlsScript& fighter)
{
    const SceneObject* head = fighter.character->FindDeep("Head");
    if (!head) return;
    const Vec3 place = fighter.Object().Position();
    // the side away from the opponent
    const float side = place.x < fighter.opControlsScript->Object().Position().x ? -1.0f : 1.0f;
    camRef->Object().SetPosition(place + Vec3(side * -0.3f, 1.3f, -2.1f));
    camRef->Object().LookAt(head->Position() + Vec3(side * 0.3f, -0.15f, 0.0f));
}

// --- Out of the intro of a training

void CameraScript::BeginPracticeIntroBlend(LegacyAnimation* introAnim)
{
    practiceIntroAnim = nullptr;
    if (!IsInTraining() || !introAnim) return;
    for (const auto& [name, state] : introAnim->States()) {
        if (!introAnim->IsPlaying(name)) continue;
        practiceIntroAnim = introAnim;
        practiceIntroState = name;
        return;
    }
}

/// Leads the camera over from the intro to the fight: the intro still poses it in every frame, but with less and less
/// influence.
void CameraScript::LeadOverFromIntro()
{
    const LegacyState* intro = practiceIntroAnim->State(practiceIntroState);
    if (!intro || !practiceIntroAnim->IsEnabled() || !camRef || !player1 || !player2) {
        practiceIntroAnim = nullptr;
        return;
    }
    const float share = glm::smoothstep(0.0f, 1.0f, intro->NormalizedTime());
    const Vec3 place = GetResetPosition();
    SceneObject& camera = camRef->Object();
    camera.SetRotation(glm::slerp(camera.Rotation(), TurnTowards(GetResetLookAt() - place), share));
    camera.SetPosition(glm::mix(camera.Position(), place, share));
}

// --- Moves that control the camera

void CameraScript::MoveCameraToLocation(Vec3 targetPos, Vec3 targetRot, float targetFOV, float speed,
                                        const std::string& owner)
{
    targetPosition = targetPos;
    targetRotation = FromEuler(targetRot);
    targetFieldOfView = targetFOV;
    freeCameraSpeed = speed;
    lastOwner = owner;
    KRN::freeCamera = true;
}

void CameraScript::ReleaseCam()
{
    if (camRef) camRef->SetEnabled(true);
    cinematicFreeze = false;
    lastOwner.clear();
    KRN::freeCamera = false;
}

/// Detaches the camera if it is attached to a fighter, since it must outlive the fighters.
void CameraScript::OnDestroyed()
{
    if (camRef && camRef->Object().IsBelow(Object())) camRef->Object().SetParent(nullptr);
}

void CameraScript::Describe(Fields& f)
{
    MEMBERS(f, player1, player2, camRef, arenaOffset, targetPosition, targetRotation, targetFieldOfView,
            freeCameraSpeed, lastOwner, currentLookAtPosition, movementSpeed, rotationSpeed, edgeRight, edgeLeft,
            standardDistance, disableFixedUpdate, killCamMove, cinematicFreeze);
    SKIPPED(f, practiceIntroAnim, practiceIntroState);
}
