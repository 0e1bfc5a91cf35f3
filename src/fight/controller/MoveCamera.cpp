// How a fighter's moves control the camera.
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "determinism/snapshot/FightObjects.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/camera/CameraFade.h"
#include "fight/camera/CameraScript.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/PhysicsScript.h"
#include "fight/presentation/DrawnEntrance.h"
#include "fight/teams/TagManager.h"
#include "roster/CharacterDetails.h"

namespace {

using Screen = ArenaEvents::BigScreenState;

constexpr Color white{1.0f, 1.0f, 1.0f, 1.0f};
constexpr float flashSeconds = 0.75f;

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

/// Sends the camera to the movement's place, which is relative to the fighter, and mirrored if the fighter faces left.
/// The movement also sets the speed of both fighters' clips, and may stop their bodies.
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
    if (!fighter.rig.cameraRefFrame) {
        SceneObject& frame = SceneObject::Create("Camera Reference Frame");
        if (fighter.playerNum == 2) frame.SetLocalScale({-1.0f, 1.0f, 1.0f});
        fighter.rig.cameraRefFrame = frame;
        FightObjects::Add(frame);
    }
    fighter.rig.cameraRefFrame->SetParent(&fighter.Object(), false);
    fighter.rig.cameraRefFrame->SetLocalPosition(fighter.character->LocalPosition());
    fighter.rig.cameraRefFrame->SetLocalRotation(fighter.character->LocalRotation());
    return *fighter.rig.cameraRefFrame;
}

/// Makes the rig (the object that carries the camera during a move) a part of the fight's state, so that the fight's
/// steps move its clip.
void TakeRig(ControlsScript& fighter, SceneObject& rig)
{
    fighter.rig.emulatedCam = rig;
    fighter.rig.emulatedCamAnim = rig.GetInChildren<LegacyAnimation>();
    if (fighter.rig.emulatedCamAnim) fighter.rig.emulatedCamAnim->SetEnabled(false);
    FightObjects::Add(rig);
}

bool IsOnLadder(const Ptr<Card>& card) { return card && card->m_isMatchSpecificMove == eMatchType::LADDER; }

/// The big screen's picture of the team member who is in the ring.
Screen BigScreenPictureOf(const ControlsScript& fighter)
{
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(fighter.playerNum);
    const int index = team ? team->m_currentPlayerIndex : 0;
    const Screen first = fighter.playerNum == 1 ? Screen::PLAYER1_0 : Screen::PLAYER2_0;
    return static_cast<Screen>(static_cast<int>(first) + (index == 1 || index == 2 ? index : 0));
}

Screen BigScreenPictureOf(const ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (IsOnLadder(card)) return Screen::LADDER;
    if (card && card->m_isTandemTagMove) return Screen::TANDEMTAG;
    // this move belongs to the fighter whose special is reversed
    if (move.m_reversalType == eReversalResult::REVERSE)
        return KRN::IsLocal(fighter.playerNum) ? Screen::REVERSAL1 : Screen::REVERSAL2;
    return BigScreenPictureOf(fighter);
}

/// Whether a special begins with this move. One that reverses the opponent's begins with its throw.
bool BeginsSpecial(const ControlsScript& fighter, const MoveInfo& move)
{
    return move.m_reversalType == eReversalResult::INIT_2 ||
           (move.m_reversalType == eReversalResult::SUCCESS && fighter.special.bHasReversed);
}

void BeginSpecialMoment(ControlsScript& fighter, const MoveInfo& move)
{
    const bool isOnLadder = IsOnLadder(fighter.GetCurrentCard());
    if (fighter.m_lastCard) {
        // the winner's pose and the replay don't count as a special
        const bool isSpecial = !fighter.outroPlayed && !fighter.isReplaying;
        ArenaEvents::OnSetSPMomentEvent(true, fighter.m_CharacterDetailsRef->m_characterRarity,
                                        isSpecial ? fighter.m_lastCard->m_specialTier : eCardTier::NONE);
        const bool isSuper = isSpecial && fighter.m_lastCard->m_specialTier == eCardTier::SP_SUPER;
        if (isSuper && BeginsSpecial(fighter, move) && DeterminismMode::ShowsNow("Super", fighter.playerNum))
            ArenaEvents::OnSuperEvent(fighter.playerNum, Texts::Get(fighter.m_lastCard->m_name));
    }
    ArenaEvents::OnSetBigScreenEvent(BigScreenPictureOf(fighter, move), false);
    if (isOnLadder && move.m_reversalType != eReversalResult::WIN)
        ArenaEvents::OnAnimateModifierEvent("BriefcaseIdleLadder");
    if (move.m_reversalType != (isOnLadder ? eReversalResult::INIT_1 : eReversalResult::INIT_2)) return;
    if (!DeterminismMode::IsResimulating()) CameraFade::StartAlphaFade(white, flashSeconds);
    fighter.SetUnitCharacterScale();
}

/// Attaches the camera to a rig, an object that a clip of its own moves.
void PlayCinematic(ControlsScript& fighter, const MoveInfo& move, CameraMovement& movement)
{
    fighter.cameraScript->disableFixedUpdate = true;
    if (move.m_reversalType != eReversalResult::INTRO)
        fighter.special.isInSpecialMoveFlow = fighter.opControlsScript->special.isInSpecialMoveFlow = true;
    BeginSpecialMoment(fighter, move);
    fighter.cameraScript->lastOwner = fighter.Name();
    if (move.m_reversalType == eReversalResult::INTRO)
        if (const auto own = DrawnEntrance::ClipOf(fighter, "cameras")) movement.animationClip = own;
    if (!movement.animationClip || !fighter.cameraScript->camRef) return;
    SceneObject& rig = SceneObject::Create(fighter.playerNum == 1 ? "spcam" : "opcam", &ReferenceFrame(fighter));
    SceneObject& mount = SceneObject::Create("Camera", &rig); // the object that the clip moves
    mount.Add<MotionSmoother>();
    auto& animation = rig.Add<LegacyAnimation>();
    const std::string& clip = movement.animationClip->Name();
    animation.AddClip(movement.animationClip, clip).speed = movement.camAnimationSpeed;
    animation.Play(clip);
    animation.Sample();
    movement.duration = movement.animationClip->Length();
    TakeRig(fighter, rig);

    Camera& camera = *fighter.cameraScript->camRef;
    camera.Object().SetParent(&mount, false);
    camera.Object().SetLocalPosition(Vec3(0.0f));
    camera.Object().SetLocalRotation(FromEuler({0.0f, 270.0f, 0.0f}));
    camera.fieldOfView = movement.fieldOfView;
}

/// Detaches the camera from its rig (the object that carries it during a move). The camera keeps its view. The second
/// player's rig is mirrored, so the scale must be reset.
void TakeOffRig(SceneObject& camera)
{
    if (!camera.Parent()) return;
    const Vec3 ahead = camera.ToWorld({0.0f, 0.0f, 1.0f}) - camera.Position();
    camera.SetParent(nullptr);
    camera.SetLocalScale(Vec3(1.0f));
    camera.SetLocalRotation(TurnTowards(ahead));
}

void TakeRigOfTemplate(ControlsScript& fighter, const CameraMovement& movement)
{
    fighter.cameraScript->lastOwner = fighter.Name();
    if (movement.prefab) TakeRig(fighter, movement.prefab->InstantiateAt(fighter.Object().Position()));
}

/// The speed of the camera's clip, which slow motion may have changed.
float FollowSpeed(const ControlsScript& fighter, const CameraMovement& movement)
{
    if (!fighter.rig.emulatedCamAnim || !movement.animationClip) return 1.0f;
    LegacyState* state = fighter.rig.emulatedCamAnim->State(movement.animationClip->Name());
    if (state) state->speed = movement.camAnimationSpeed;
    return state ? movement.camAnimationSpeed : 1.0f;
}

void Begin(ControlsScript& fighter, const MoveInfo& move, CameraMovement& movement)
{
    movement.casted = true;
    switch (movement.cinematicType) {
    case CinematicType::CameraEditor:
        return SendCamera(fighter, movement);
    case CinematicType::AnimationFile:
        return PlayCinematic(fighter, move, movement);
    case CinematicType::Prefab:
        return TakeRigOfTemplate(fighter, movement);
    }
}

}

void ControlsScript::HandleCameraMovement(MoveInfo& move)
{
    if (!cameraScript) return;
    // While a blow holds up the fighter's clip, the camera's clip is held up, too, since its cuts belong to moments of
    // the move.
    const bool isStopped = rig.emulatedCamAnim && myMoveSetScript->animationPaused;
    const float passed = Time::FixedDelta() * (isStopped ? myMoveSetScript->GetAnimationSpeed() : 1.0f);
    if (rig.emulatedCamAnim) rig.emulatedCamAnim->Step(passed);
    ChooseVariation(move);
    for (CameraMovement& movement : move.cameraMovements) {
        if (movement.over) continue;
        const float speed = FollowSpeed(*this, movement);
        if (movement.casted && movement.time >= movement.duration && KRN::freeCamera) {
            movement.over = true;
            ReleaseCam();
        }
        if (move.currentFrame < movement.castingFrame) continue;
        movement.time += passed * speed;
        if (!movement.casted) Begin(*this, move, movement);
    }
}

void ControlsScript::ReleaseCam()
{
    if (!cameraScript || cameraScript->lastOwner != Name()) return;
    if (outroPlayed && KRN::config->roundOptions.freezeCamAfterOutro) return;
    if (cameraScript->camRef) TakeOffRig(cameraScript->camRef->Object());
    if (rig.emulatedCam) FightObjects::Remove(*rig.emulatedCam);
    opControlsScript->myMoveSetScript->RestoreAnimationSpeed();
    myMoveSetScript->RestoreAnimationSpeed();
    cameraScript->ReleaseCam();
    FreezeBodies(*this, false);
    if (!KRN::IsInSpecial()) ArenaEvents::EndSpecialMoment();
}
