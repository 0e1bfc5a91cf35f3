// A fighter's moves other than attacks: standing, walking, being hit. They don't change during a fight.
#pragma once

#include "engine/anim/WrapMode.h"
#include "engine/base/Heap.h"
#include "fight/kinds/BasicMoveReference.h"
#include "fight/moves/frames/ParticleInfo.h"

#include <span>
#include <string>

class AudioClip;
class Clip;

class BasicMoveInfo : public HeapObject
{
public:
    static constexpr int firstNumberOfClip = 4; // the first clip in `clip` is called "idle_4"

    std::vector<std::shared_ptr<Clip>> clip; // the move's alternative clips by number; some are empty
    std::shared_ptr<Clip> clip1;             // the move's first clip, without which the move isn't valid
    std::shared_ptr<Clip> clip2;
    std::shared_ptr<Clip> clip3;
    std::shared_ptr<Clip> stunClip;
    WrapMode wrapMode = WrapMode::Default;
    bool autoSpeed = true;
    float animationSpeed = 1.0f;
    float restingClipInterval = 6.0f; // seconds between changes of the idle clip
    bool overrideBlendingIn = false;
    bool overrideBlendingOut = false;
    float blendingIn = 0.0f;
    float blendingOut = 0.0f;
    bool invincible = false;
    bool disableHeadLook = false;
    bool applyRootMotion = false;
    bool isBlockMove = false;
    std::vector<std::shared_ptr<AudioClip>> soundEffects;
    ParticleInfo particleEffect;
    BasicMoveReference reference = BasicMoveReference::Idle;
    std::string name; // name by which the move's main clip is played

    /// Returns the name by which the clip with this number, 1 to 58, is played; if there is no such clip, that of the
    /// main clip.
    std::string ClipName(int number) const;

    void Describe(Fields& f) override;
};

class BasicMoves : public HeapObject
{
public:
    Ptr<BasicMoveInfo> idle;
    Ptr<BasicMoveInfo> moveForward;
    Ptr<BasicMoveInfo> moveBack;
    Ptr<BasicMoveInfo> takeOff;
    Ptr<BasicMoveInfo> jumpStraight;
    Ptr<BasicMoveInfo> jumpBack;
    Ptr<BasicMoveInfo> jumpForward;
    Ptr<BasicMoveInfo> fallStraight;
    Ptr<BasicMoveInfo> fallBack;
    Ptr<BasicMoveInfo> fallForward;
    Ptr<BasicMoveInfo> landing;
    Ptr<BasicMoveInfo> crouching;
    Ptr<BasicMoveInfo> blockingCrouchingPose;
    Ptr<BasicMoveInfo> blockingCrouchingHit;
    Ptr<BasicMoveInfo> blockingHighPose;
    Ptr<BasicMoveInfo> blockingHighHit;
    Ptr<BasicMoveInfo> blockingLowHit;
    Ptr<BasicMoveInfo> blockingAirPose;
    Ptr<BasicMoveInfo> blockingAirHit;
    Ptr<BasicMoveInfo> parryCrouching;
    Ptr<BasicMoveInfo> parryHigh;
    Ptr<BasicMoveInfo> parryLow;
    Ptr<BasicMoveInfo> parryAir;
    Ptr<BasicMoveInfo> groundBounce;
    Ptr<BasicMoveInfo> standingWallBounce;
    Ptr<BasicMoveInfo> standingWallBounceKnockdown;
    Ptr<BasicMoveInfo> airWallBounce;
    Ptr<BasicMoveInfo> fallingFromGroundBounce;
    Ptr<BasicMoveInfo> fallingFromAirHit;
    Ptr<BasicMoveInfo> fallDown;
    Ptr<BasicMoveInfo> airRecovery;
    Ptr<BasicMoveInfo> getHitCrouching;
    Ptr<BasicMoveInfo> getHitHigh;
    Ptr<BasicMoveInfo> getHitLow;
    Ptr<BasicMoveInfo> getHitHighKnockdown;
    Ptr<BasicMoveInfo> getHitMidKnockdown;
    Ptr<BasicMoveInfo> getHitAir;
    Ptr<BasicMoveInfo> getHitCrumple;
    Ptr<BasicMoveInfo> getHitKnockBack;
    Ptr<BasicMoveInfo> getHitSweep;
    Ptr<BasicMoveInfo> standUp;
    Ptr<BasicMoveInfo> standUpFromAirHit;
    Ptr<BasicMoveInfo> standUpFromKnockBack;
    Ptr<BasicMoveInfo> standUpFromStandingHighHit;
    Ptr<BasicMoveInfo> standUpFromStandingMidHit;
    Ptr<BasicMoveInfo> standUpFromCrumple;
    Ptr<BasicMoveInfo> standUpFromSweep;
    Ptr<BasicMoveInfo> standUpFromStandingWallBounce;
    Ptr<BasicMoveInfo> standUpFromAirWallBounce;
    Ptr<BasicMoveInfo> standUpFromGroundBounce;
    bool moveEnabled = true;
    bool parryEnabled = true;

    struct Slot
    {
        Ptr<BasicMoveInfo> BasicMoves::* move;
        const char* name; // name of the move's clip
        BasicMoveReference reference;
    };
    static std::span<const Slot> Slots();

    void Describe(Fields& f) override;
};
