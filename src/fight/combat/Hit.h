// One hit of a move: when and whom it can strike, and its effect. A move owns its hits.
#pragma once

#include "fight/kinds/CombatStances.h"
#include "fight/kinds/Sizes.h"
#include "fight/kinds/hits/HitConfirmType.h"
#include "fight/kinds/hits/HitStrengh.h"
#include "fight/kinds/hits/HitStunType.h"
#include "fight/kinds/hits/HitType.h"
#include "fight/moves/frames/HitTypeOptions.h"
#include "fight/moves/frames/HurtBox.h"
#include "fight/moves/frames/PlayerConditions.h"
#include "fight/moves/frames/PullIn.h"

#include "engine/base/Heap.h"

class MoveInfo;

class Hit : public HeapObject
{
public:
    int activeFramesBegin = 0;
    int activeFramesEnds = 0; // the last frame of the move in which the hit can strike
    HitConfirmType hitConfirmType = HitConfirmType::Hit;
    Ptr<MoveInfo> throwMove; // the attacker's move once a throw has got hold of the opponent
    // the attacker's move instead of `throwMove` if the opponent is throwing, too: then neither throw succeeds
    Ptr<MoveInfo> techMove;
    bool techable = true;
    bool continuousHit = false; // the hit strikes again in each of its frames
    bool unblockable = false;
    bool bDisableRootMotionOnHit = false;
    bool isComboEnder = false;
    Sizes spaceBetweenHits = Sizes::None;

    // The states in which an opponent can be hit
    bool groundHit = true;
    bool crouchingHit = true;
    bool airHit = true;
    bool stunHit = true;
    PlayerConditions opponentConditions;
    bool downHit = false;

    // Effects that can be seen and heard
    bool overrideHitEffects = false; // whether `hitEffects` replace the effects of the hit's strength
    HitTypeOptions hitEffects;
    bool overrideEffectSpawnPoint = false;
    HitEffectSpawnPoint spawnPoint = HitEffectSpawnPoint::StrokeHitBox;
    bool overrideHitAnimationBlend = false;
    float newHitBlendingIn = 0.0f;
    HitStrengh hitStrength = HitStrengh::Weak;

    // Stun, in frames or in seconds, and damage that the opponent suffers
    HitStunType hitStunType = HitStunType::Frames;
    float hitStunOnHit = 0.0f;
    float hitStunOnBlock = 0.0f;
    int frameAdvantageOnHit = 0;
    int frameAdvantageOnBlock = 0;
    float damageOnHit = 0.0f;
    float damageOnBlock = 0.0f;
    bool doesntKill = false;
    HitType hitType = HitType::Mid;

    // Changes of the opponent's stance
    bool m_stunOpponent = false;
    bool m_stunIfStunned = false;
    bool m_stunIfBlocked = false;
    CombatStances m_setStunStance = CombatStances::Stance1;
    int m_stunDutation = 0; // seconds for which the opponent is stunned

    // A visual effect that only this hit has
    bool m_overrideVfx = false;
    BodyPart m_hitEffectBodyPart = BodyPart::root;
    eVFXName m_hitVfx = eVFXName::None;
    bool m_hitEffectOnSelf = false;
    bool m_hitEffectOnAttackingPartner = false;
    bool m_hitEffectSticky = false;
    Vec3 m_hitEffectOffset{0.0f};

    // The hit's pushes: `pushForce` on the opponent, `appliedForce` on the attacker, and others for an opponent who
    // bounces off the ground or a wall. Where "reset" is true, an earlier push ends first
    bool resetPreviousHorizontalPush = false;
    bool resetPreviousVerticalPush = false;
    Vec2 pushForce{0.0f};
    bool resetPreviousHorizontal = false;
    bool resetPreviousVertical = false;
    Vec2 appliedForce{0.0f};
    // pushes the attacker back if the opponent stands at an end of the ring and can't be pushed any farther
    bool cornerPush = true;
    bool groundBounce = true;
    bool overrideForcesOnGroundBounce = false;
    bool resetGroundBounceHorizontalPush = false;
    bool resetGroundBounceVerticalPush = false;
    Vec2 groundBouncePushForce{0.0f};
    bool wallBounce = false;
    bool knockOutOnWallBounce = false;
    bool overrideForcesOnWallBounce = false;
    bool resetWallBounceHorizontalPush = false;
    bool resetWallBounceVerticalPush = false;
    Vec2 wallBouncePushForce{0.0f};

    std::vector<HurtBox> hurtBoxes; // the boxes that strike; empty: the hit never lands
    PullIn pullEnemyIn;
    PullIn pullSelfIn;

    bool disabled = false; // the hit has struck already

    void Describe(Fields& f) override;
};
