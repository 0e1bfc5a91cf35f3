// An object that a move throws at the opponent, with its own hit.
// At rest: no move throws anything yet.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "fight/kinds/Sizes.h"
#include "fight/kinds/hits/BodyPart.h"
#include "fight/kinds/hits/DamageType.h"
#include "fight/kinds/hits/HitStrengh.h"
#include "fight/kinds/hits/HitType.h"
#include "fight/moves/frames/BlockArea.h"
#include "fight/moves/frames/HitTypeOptions.h"
#include "fight/moves/frames/HurtBox.h"

class MoveInfo;

struct Projectile
{
    // --- The flight
    int castingFrame = 1;
    std::shared_ptr<ObjectTemplate> projectilePrefab;
    std::shared_ptr<ObjectTemplate> impactPrefab;
    BodyPart bodyPart = BodyPart::none; // the part of the thrower's body from which the projectile starts
    Vec3 castingOffSet{0.0f};
    int speed = 20;
    int directionAngle = 0; // the flight's direction in degrees; from where they count isn't settled yet
    float duration = 0.0f;  // seconds of the flight
    float impactDuration = 1.0f;
    bool fixedZAxis = false;

    // --- What the projectile can hit, and how often
    bool projectileCollision = false; // the projectile can hit other projectiles
    bool unblockable = false;
    HurtBox hurtBox;
    BlockArea blockableArea;
    Sizes spaceBetweenHits = Sizes::None;
    int totalHits = 1;
    bool groundHit = false;
    bool airHit = false;
    bool downHit = false;

    // --- The effect on the opponent
    bool resetPreviousHitStun = true;
    int hitStunOnHit = 0; // frames for which a hit stuns the opponent
    int hitStunOnBlock = 0;
    bool overrideHitEffects = false;
    bool armorBreaker = false;
    HitTypeOptions hitEffects;
    DamageType damageType = DamageType::Percentage;
    float damageOnHit = 0.0f;
    float damageOnBlock = 0.0f;
    bool damageScaling = false;
    bool obeyDirectionalHit = true;
    bool hitEffectsOnHit = true;
    Vec2 pushForce{0.0f};
    HitStrengh hitStrength = HitStrengh::Weak;
    HitType hitType = HitType::Mid;

    // --- The attacker's next move, after a hit, a block or a parry
    Ptr<MoveInfo> moveLinkOnStrike;
    Ptr<MoveInfo> moveLinkOnBlock;
    Ptr<MoveInfo> moveLinkOnParry;
    bool forceGrounded = false;
    bool casted = false;

    void Describe(Fields& f);
};
