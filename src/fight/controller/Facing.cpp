// Fighters turn to each other. When a fighter faces the other side, the clips and hit boxes are mirrored, too.
#include "determinism/services/Det.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "services/logging/GameLog.h"

#include <glm/gtc/quaternion.hpp>

namespace {

// Unit quaternions whose dot product is above this limit count as the same rotation. The limit
// corresponds to an angle of about 0.16 degrees.
constexpr float sameRotation = 0.999999f;

Quat TurnedBy(float degrees) { return Det::Math().AngleAxis(degrees, {0.0f, 1.0f, 0.0f}); }

bool MayTurn(const ControlsScript& fighter)
{
    const CharacterRotationOptions& options = KRN::config->characterRotationOptions;
    if (KRN::freezePhysics || fighter.currentState == PossibleStates::Down) return false;
    // A move holds the fighter's direction until its window opens: with frameWindowRotation 10,
    // frames 0 to 9 forbid turning and frame 10 allows it.
    if (const Ptr<MoveInfo>& move = fighter.currentMove)
        if (!move->autoCorrectRotation || move->currentFrame < move->frameWindowRotation) return false;
    return (!fighter.myPhysicsScript->IsJumping() || options.rotateWhileJumping) &&
           (fighter.currentSubState != SubStates::Stunned || options.fixRotationWhenStunned) &&
           (!fighter.isBlocking || options.fixRotationWhenBlocking) &&
           (!options.rotateOnMoveOnly || !fighter.myMoveSetScript->IsAnimationPlaying("idle"));
}

}

// A mirror of 0 means that no side is set yet, so the first call only stores the side and
// schedules no ResetData.
void ControlsScript::SetMirror(int side)
{
    // The fighters have run through each other, so both take their places again.
    if (m_mirror != 0 && m_mirror != side) {
        GameLog::Error("Mirror is Changing: ");
        KRN::DelaySynchronizedSteps({this, &ControlsScript::ResetData, false}, 1);
    }
    m_mirror = side;
}

void ControlsScript::testCharacterRotation(float rotationSpeed, bool forceMirror)
{
    if (KRN::IsInSpecial() || KRN::IsInCinematicMode()) return;
    const float mine = Object().Position().x, theirs = opponent->Position().x;
    // The side changes when it contradicts the positions: with m_mirror -1, mine 2 and theirs -1,
    // the mirror becomes 1 and standardYRotation changes its sign. At equal positions neither turn
    // happens.
    const bool turnsLeft = (m_mirror == -1 || forceMirror) && mine > theirs;
    const bool turnsRight = !turnsLeft && (m_mirror == 1 || forceMirror) && mine < theirs;
    if (turnsLeft || turnsRight) {
        SetMirror(turnsLeft ? 1 : -1);
        if (turnsRight) potentialBlock = false;
        standardYRotation = -standardYRotation;
        if (KRN::config->characterRotationOptions.autoMirror) ForceMirror(turnsLeft);
    }
    // The cap keeps a long step or a high speed from turning the model past its target.
    const float part = std::min(Time::FixedDelta() * rotationSpeed, 1.0f);
    character->SetLocalRotation(Det::Math().Slerp(character->LocalRotation(), TurnedBy(standardYRotation), part));
}

void ControlsScript::ForceMirror(bool toggle)
{
    if (myInfo->animationType == AnimationType::Animator) {
        myHitBoxesScript->InvertHitBoxes(toggle);
        myMoveSetScript->SetAnimatorMirror(toggle);
    } else {
        // Here toggle isn't read: each call flips the sign, so a second call undoes the first.
        const Vec3 scale = character->LocalScale();
        character->SetLocalScale({-scale.x, scale.y, scale.z});
    }
}

void ControlsScript::fixCharacterRotation()
{
    if (currentState == PossibleStates::Down) return;
    const Quat target = TurnedBy(standardYRotation);
    if (glm::dot(character->LocalRotation(), target) <= sameRotation) character->SetLocalRotation(target);
}

void ControlsScript::validateRotation()
{
    // In the air, in a move or while frozen, the model snaps to its standard rotation. This comes
    // first, so a change of side found below still begins as a gradual turn.
    if (!myPhysicsScript->IsGrounded() || KRN::freezePhysics || currentMove) fixCharacterRotation();
    if (MayTurn(*this)) testCharacterRotation(KRN::config->characterRotationOptions.rotationSpeed);
}
