// Turns input into moves, and begins each as soon as possible.
#include "engine/scene/Time.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/hands/AbstractInputController.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"

#include <algorithm>

namespace {

/// A stored move waits until the fighter can begin it. If the fighter just stands there, it may only begin if it has
/// waited for no more than this number of frames.
constexpr int freshFrames = 2;

/// Stores the move until it can begin. Returns false if `move` is null.
bool Store(ControlsScript& fighter, const Ptr<MoveInfo>& move)
{
    if (!move) return false;
    fighter.storedMove = move;
    fighter.storedMoveTime = KRN::SecondsOf(KRN::config->executionBufferTime);
    return true;
}

bool IsFreeToAct(const ControlsScript& fighter)
{
    return !fighter.currentMove && !fighter.isBlocking && !fighter.stun.blockStunned &&
           fighter.currentSubState != SubStates::Stunned && !fighter.myPhysicsScript->isTakingOff;
}

bool IgnoresInput(const ControlsScript& fighter)
{
    return !fighter.introPlayed || !fighter.opControlsScript->introPlayed ||
           (KRN::config->lockInputs && !KRN::config->roundOptions.allowMovement) || KRN::config->lockMovements ||
           fighter.stun.m_isInPhysicalStun || fighter.isIdleMoveCoroutineRunning;
}

/// Handles one held direction: walking, and the blocks and parries that the settings assign to directions.
bool HoldAxis(ControlsScript& fighter, InputReferences& input, float direction)
{
    const BlockOptions& options = KRN::config->blockOptions;
    const PhysicsScript& physics = *fighter.myPhysicsScript;
    const BasicMoves& basicMoves = *fighter.myMoveSetScript->basicMoves;
    const bool isBack = (direction > 0.0f) == (fighter.m_mirror == 1);
    input.engineRelatedButton = isBack ? ButtonPress::Back : ButtonPress::Foward;
    const bool isFirstStep = input.heldDown == 0.0f;
    input.heldDown += Time::FixedDelta();
    if (isFirstStep &&
        Store(fighter, fighter.myMoveSetScript->GetMove({input.engineRelatedButton}, 0.0f, fighter.currentMove, false)))
        return true;

    if (fighter.currentState == PossibleStates::Stand && IsFreeToAct(fighter) && !physics.isLanding &&
        basicMoves.moveEnabled)
        fighter.myPhysicsScript->Move(direction, !isBack);
    if (isBack && options.blockType == BlockType::HoldBack && !physics.isTakingOff) fighter.potentialBlock = true;
    const bool isParry = options.parryType == (isBack ? ParryType::TapBack : ParryType::TapForward);
    if (isParry && isFirstStep && (fighter.potentialParry == 0.0f || options.easyParry) && IsFreeToAct(fighter) &&
        basicMoves.parryEnabled)
        fighter.potentialParry = options.parryTiming;
    return false;
}

bool ReleaseAxis(ControlsScript& fighter, InputReferences& input)
{
    if (input.engineRelatedButton == ButtonPress::Back && KRN::config->blockOptions.blockType == BlockType::HoldBack)
        fighter.potentialBlock = false;
    const float held = std::exchange(input.heldDown, 0.0f);
    return Store(fighter,
                 fighter.myMoveSetScript->GetMove({input.engineRelatedButton}, held, fighter.currentMove, true));
}

/// Turns a held direction into a move. Returns true if a move was stored: then nothing more is read in this step.
bool ReadAxis(ControlsScript& fighter, InputReferences& input, float direction)
{
    if (direction == 0.0f) return input.heldDown > 0.0f && ReleaseAxis(fighter, input);
    return input.inputType == InputType::HorizontalAxis && HoldAxis(fighter, input, direction);
}

void HoldButton(ControlsScript& fighter, InputReferences& input)
{
    const BasicMoves& basicMoves = *fighter.myMoveSetScript->basicMoves;
    const bool isFree = fighter.currentSubState != SubStates::Stunned && !fighter.myPhysicsScript->isTakingOff &&
                        !fighter.stun.blockStunned;
    if (MoveSetScript::CompareBlockButtons(input.engineRelatedButton) && isFree) {
        fighter.potentialBlock = true;
        fighter.CheckBlocking(true);
    }
    if (MoveSetScript::CompareParryButtons(input.engineRelatedButton) && input.heldDown == 0.0f &&
        fighter.potentialParry == 0.0f && IsFreeToAct(fighter) && basicMoves.parryEnabled)
        fighter.potentialParry = KRN::config->blockOptions.parryTiming;
    input.heldDown += Time::FixedDelta();
}

bool PressButton(ControlsScript& fighter, ButtonPress button)
{
    const Ptr<MoveInfo> move = fighter.myMoveSetScript->GetMove({button}, 0.0f, fighter.currentMove, false);
    if (!Store(fighter, move)) return false;
    if (!move->hits.empty()) fighter.ApplyComboEndStun(*move->hits.front());
    return true;
}

bool ReleaseButton(ControlsScript& fighter, InputReferences& input)
{
    input.heldDown = 0.0f;
    const ButtonPress button = input.engineRelatedButton;
    if (Store(fighter, fighter.myMoveSetScript->GetMove({button}, 0.0f, fighter.currentMove, true))) return true;
    if (MoveSetScript::CompareBlockButtons(button) && !fighter.myPhysicsScript->isTakingOff) {
        fighter.potentialBlock = false;
        fighter.CheckBlocking(false);
    }
    return false;
}

bool ReadButton(ControlsScript& fighter, const AbstractInputController& controller, const Ptr<InputReferences>& input)
{
    if (KRN::config->lockInputs) return false;
    if (controller.GetButton(input)) HoldButton(fighter, *input);
    if (controller.GetButtonDown(input) && PressButton(fighter, input->engineRelatedButton)) return true;
    return controller.GetButtonUp(input) && ReleaseButton(fighter, *input);
}

/// Counts down the time for which a stored move waits.
void CountBufferDown(ControlsScript& fighter)
{
    if (fighter.storedMoveTime > 0.0f) fighter.storedMoveTime -= Time::FixedDelta();
    if (fighter.storedMoveTime > 0.0f || !fighter.storedMove) return;
    fighter.storedMoveTime = 0.0f;
    if (KRN::config->executionBufferType != ExecutionBufferType::NoBuffer) fighter.storedMove = nullptr;
}

bool NeedsLink(const Ptr<MoveInfo>& current)
{
    if (!current) return false;
    return KRN::config->executionBufferType == ExecutionBufferType::OnlyMoveLinks ||
           (current->m_isOverrideExecutionBuffer &&
            current->m_executionBufferType == ExecutionBufferType::OnlyMoveLinks);
}

struct OpenLink
{
    bool isFound = false;
    bool ignoresConditions = false;
};

/// Finds a link in the current move by which the fighter can now go on with another move. If a link leads to `next`,
/// also notes in `next` at which frame it then begins.
OpenLink FindOpenLink(const MoveInfo& current, MoveInfo& next)
{
    OpenLink open;
    for (const Ptr<FrameLink>& link : current.frameLinks) {
        open.ignoresConditions |= link->ignorePlayerConditions;
        if (!link->cancelable && !link->counterCancelable && !open.isFound) continue;
        for (const Ptr<MoveInfo>& linked : link->linkableMoves)
            if (linked && linked->name == next.name) next.overrideStartupFrame = link->nextMoveStartupFrame - 1;
        open.isFound = true;
    }
    return open;
}

bool MayBeginFromStanding(const ControlsScript& fighter)
{
    return KRN::config->executionBufferType == ExecutionBufferType::AnyMove ||
           (!fighter.currentMove &&
            fighter.storedMoveTime >= KRN::SecondsOf(KRN::config->executionBufferTime - freshFrames));
}

float SimulateAxisByButtons(const ControlsScript& fighter, const AbstractInputController& controller)
{
    if (controller.GetButton(ButtonPress::Button1)) return static_cast<float>(-fighter.m_mirror);
    return controller.GetButton(ButtonPress::Button2) ? static_cast<float>(fighter.m_mirror) : 0.0f;
}

}

void ControlsScript::translateInputs(AbstractInputController& controller)
{
    if (IgnoresInput(*this)) return;
    const float direction = SimulateAxisByButtons(*this, controller);
    for (const Ptr<InputReferences>& input : controller.GetInputReferences()) {
        const bool isButton = input->inputType == InputType::Button;
        if (isButton ? ReadButton(*this, controller, input) : ReadAxis(*this, *input, direction)) return;
    }
}

void ControlsScript::resolveMove()
{
    if (myPhysicsScript->freeze) return;
    CountBufferDown(*this);
    if (currentMove && !storedMove && !opControlsScript->isDead) storedMove = myMoveSetScript->GetNextMove(currentMove);
    if (!storedMove || (currentMove && !currentMove->cancelable)) return;

    bool ignoresConditions = false;
    if (NeedsLink(currentMove)) {
        if (!currentMove->hits.empty()) ApplyComboEndStun(*currentMove->hits.front());
        const OpenLink open = FindOpenLink(*currentMove, *storedMove);
        if (!open.isFound) return;
        ignoresConditions = open.ignoresConditions;
    } else if (!MayBeginFromStanding(*this)) {
        return;
    }
    if (!ignoresConditions && !MoveSetScript::ValidateMoveStances(storedMove->selfConditions, *this)) return;
    const Ptr<MoveInfo> next = storedMove;
    KillCurrentMove(false);
    SetMove(next);
    storedMove = nullptr;
    storedMoveTime = 0.0f;
}

void ControlsScript::CastMove(Ptr<MoveInfo> move, bool overrideCurrentMove, bool forceGrounded)
{
    if (!move) return;
    const Ptr<MoveInfo> copy = myMoveSetScript->InstantiateMove(move);
    if (overrideCurrentMove) {
        KillCurrentMove(false);
        SetMove(copy);
        if (currentMove) currentMove->currentFrame = 0;
        if (currentMove) currentMove->currentTick = 0.0f;
    } else {
        storedMove = copy;
    }
    if (forceGrounded) myPhysicsScript->ForceGrounded();
}
