// Plays a fighter's clips by their names. The fighter's animation type decides which component plays them:
// AnimatorControl or LegacyControl.
#include "determinism/run/DeterminismMode.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/CallBackManager.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/LegacyControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"

#include <algorithm>
#include <cmath>

bool MoveSetScript::IsAnimationPlaying(std::string_view animationName, float weight) const
{
    return animatorControl ? animatorControl->IsPlaying(animationName, weight)
                           : legacyControl->IsPlaying(animationName);
}

float MoveSetScript::GetAnimationLengh(std::string_view animationName) const
{
    return animatorControl ? animatorControl->GetAnimationData(animationName)->length
                           : legacyControl->GetAnimationData(animationName)->length;
}

bool MoveSetScript::AnimationExists(std::string_view animationName) const
{
    return animatorControl ? animatorControl->GetAnimationData(animationName) != nullptr
                           : legacyControl->GetAnimationData(animationName) != nullptr;
}

void MoveSetScript::PlayAnimation(std::string_view animationName, float blendingTime, float normalizedTime)
{
    const bool isMirrored = controlsScript->mirror() >= 1 && KRN::config->characterRotationOptions.autoMirror;
    if (animatorControl)
        animatorControl->Play(animationName, animatorControl->SecondsToClipLengths(blendingTime), normalizedTime,
                              isMirrored);
    else
        legacyControl->Play(animationName, blendingTime, normalizedTime);
}

Vec2 MoveSetScript::GetDeltaPosition()
{
    return animatorControl ? animatorControl->GetDeltaPosition() : legacyControl->GetDeltaPosition();
}

float MoveSetScript::GetCurrentClipPosition() const
{
    return animatorControl ? animatorControl->GetCurrentClipPosition() : legacyControl->GetCurrentClipPosition();
}

void MoveSetScript::SetAnimationPosition(std::string_view, float normalizedTime)
{
    animatorControl ? animatorControl->SetCurrentClipPosition(normalizedTime)
                    : legacyControl->SetCurrentClipPosition(normalizedTime);
}

void MoveSetScript::SetAnimatorMirror(bool toggle)
{
    const float seconds = KRN::config->characterRotationOptions.mirrorBlending;
    animatorControl->SetMirror(toggle, animatorControl->SecondsToClipLengths(seconds), true);
}

// --- Speed

void MoveSetScript::SetAnimationSpeed(float speed)
{
    if (speed < 1.0f) animationPaused = true;
    animatorControl ? animatorControl->SetSpeed(speed) : legacyControl->SetSpeed(speed);
}

void MoveSetScript::SetAnimationSpeed(std::string_view animationName, float speed)
{
    animatorControl ? animatorControl->SetSpeed(animationName, speed) : legacyControl->SetSpeed(animationName, speed);
}

void MoveSetScript::SetAnimationNormalizedSpeed(std::string_view animationName, float normalizedSpeed)
{
    animatorControl ? animatorControl->SetNormalizedSpeed(animationName, normalizedSpeed)
                    : legacyControl->SetNormalizedSpeed(animationName, normalizedSpeed);
}

float MoveSetScript::GetAnimationSpeed() const
{
    return animatorControl ? animatorControl->GetSpeed() : legacyControl->GetSpeed();
}

float MoveSetScript::GetAnimationSpeed(std::string_view animationName) const
{
    return animatorControl ? animatorControl->GetSpeed(animationName) : legacyControl->GetSpeed(animationName);
}

void MoveSetScript::RestoreAnimationSpeed()
{
    animatorControl ? animatorControl->RestoreSpeed() : legacyControl->RestoreSpeed();
    animationPaused = false;
    const Ptr<MoveInfo> move = controlsScript->currentMove;
    const bool isShown =
        move && (animatorControl ? animatorControl->IsPlaying(move->name) : legacyControl->IsPlaying(move->name));
    if (!isShown) return;
    const float frame = std::nearbyint(GetCurrentClipPosition() * static_cast<float>(move->totalFrames));
    move->currentFrame = static_cast<int>(frame);
    move->currentTick = frame;
}

// --- Basic moves

bool MoveSetScript::IsBasicMovePlaying(const BasicMoveInfo& basicMove) const
{
    if (basicMove.clip1 && IsAnimationPlaying(basicMove.name)) return true;
    const int last = BasicMoveInfo::firstNumberOfClip + static_cast<int>(basicMove.clip.size());
    for (int number = 2; number < last; ++number)
        if (const std::string clip = basicMove.ClipName(number); clip != basicMove.name && IsAnimationPlaying(clip))
            return true;
    return false;
}

void MoveSetScript::PlayBasicMove(Ptr<BasicMoveInfo> basicMove, const std::string& clipName, bool replay)
{
    const bool isForced = overrideNextBlendingValue > -1.0f;
    float seconds = basicMove->overrideBlendingIn ? basicMove->blendingIn : controlsScript->myInfo->blendingTime;
    if (isForced) seconds = std::exchange(overrideNextBlendingValue, -1.0f);
    PlayBasicMove(basicMove, clipName, seconds, replay || isForced);
    if (basicMove->overrideBlendingOut) overrideNextBlendingValue = basicMove->blendingOut;
}

void MoveSetScript::PlayBasicMove(Ptr<BasicMoveInfo> basicMove, const std::string& clipName, float blendingTime,
                                  bool replay)
{
    if (!replay && IsAnimationPlaying(clipName)) return;
    PlayAnimation(clipName, blendingTime);
    ControlsScript& fighter = *controlsScript;
    fighter.ToggleHeadLook(!basicMove->disableHeadLook);
    fighter.applyRootMotion = basicMove->applyRootMotion;
    fighter.isBlockMove = basicMove->isBlockMove;
    using enum BasicMoveReference;
    const bool isWalking = basicMove->reference == MoveForward || basicMove->reference == MoveBack;
    // a fighter who walks or stands has finished the last move
    if (isWalking || clipName.find("idle") != std::string::npos) {
        fighter.OnMoveUsed(nullptr, false);
        if (fighter.m_callBackMgr) fighter.m_callBackMgr->OnIdle();
    }
    KRN::PlaySound(basicMove->soundEffects);
    fighter.currentBasicMove = basicMove->reference;
    ShowBodyParts();
    ShowEffect(*basicMove);
    hitBoxesScript->HideHitBoxes(basicMove->invincible);
}

void MoveSetScript::PlayStruck(Ptr<BasicMoveInfo> reaction, const std::string& clipName, bool replay)
{
    constexpr float struckSeconds = 0.08f; // seconds from the clip's beginning at which the reaction starts
    if (!replay && IsAnimationPlaying(clipName)) return;
    MotionSmoother* smoother = DeterminismMode::IsResimulating() ? nullptr : Object().GetInParents<MotionSmoother>();
    if (smoother) smoother->EndGlide();
    PlayBasicMove(reaction, clipName, 0.0f, true);
    SetAnimationPosition(clipName, struckSeconds / std::max(GetAnimationLengh(clipName), struckSeconds));
}

void MoveSetScript::ShowBodyParts()
{
    for (Ptr<HitBox> box : hitBoxesScript->hitBoxes)
        if (box->bodyPart != BodyPart::none && box->position) box->position->SetActive(box->defaultVisibility);
}

void MoveSetScript::ShowEffect(const BasicMoveInfo& basicMove)
{
    const ParticleInfo& effect = basicMove.particleEffect;
    if (!effect.prefab || DeterminismMode::IsResimulating()) return;
    const Vec3 offset = effect.offSet * Vec3(static_cast<float>(-controlsScript->mirror()), 1.0f, 1.0f);
    const Vec3 place = hitBoxesScript->GetPosition(effect.bodyPart) + offset;
    effect.prefab->InstantiateAt(place, {1.0f, 0.0f, 0.0f, 0.0f}, effect.stick ? &Object() : nullptr)
        .DestroyAfter(effect.duration);
}

// --- Frames and clips

float MoveSetScript::GetAnimationNormalizedTime(int animFrame, Ptr<MoveInfo> move) const
{
    if (!move) return 0.0f;
    const float part = static_cast<float>(animFrame) / static_cast<float>(move->totalFrames);
    return move->animationSpeed < 0.0f ? part + 1.0f : part;
}
