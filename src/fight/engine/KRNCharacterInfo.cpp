/*
 * Lists the fields of a fighter's record and of its nested parts for the Fields visitor, and
 * decides whether a record can be used for a fight. A record's own list hands over its physics,
 * head look and moves as whole members, so each nested type keeps its own list.
 */
#include "fight/engine/KRNCharacterInfo.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/moves/BasicMoves.h"
#include "fight/presentation/QuickCharacterController.h"

#include <algorithm>

void PhysicsData::Describe(Fields& f)
{
    MEMBERS(f, moveForwardSpeed, moveBackSpeed, highMovingFriction, friction, cumulativeForce, weight,
            groundCollisionMass);
}

void BendingSegment::Describe(Fields& f)
{
    MEMBERS(f, firstTransform, lastTransform, bodyPart, thresholdAngleDifference, bendingMultiplier, maxAngleDifference,
            maxBendingAngle, responsiveness);
    SKIPPED(f, angleH, angleV, dirUp, referenceLookDir, referenceUpDir, chainLength, origRotations);
}

void NonAffectedJoints::Describe(Fields& f) { MEMBERS(f, joint, bodyPart, effect); }

void HeadLook::Describe(Fields& f)
{
    MEMBERS(f, enabled, segments, nonAffectedJoints, target, effect, overrideAnimation, disableOnHit);
}

// An empty list of stances is refused explicitly, because all_of is true for an empty range. With
// two stances of which one lacks an idle move, the result is false.
bool KRNCharacterInfo::IsFit() const
{
    const auto hasMoves = [](const MoveSetData& set) { return set.basicMoves && set.basicMoves->idle; };
    return !moves.empty() && std::ranges::all_of(moves, hasMoves);
}

void KRNCharacterInfo::Describe(Fields& f)
{
    // Settings and the running fight's values, such as currentLifePoints, share this one list.
    MEMBERS(f, characterName, enableAlternativeColor, alternativeColor, lifePoints, maxGaugePoints, m_charController,
            hitStreakTimeOut, characterPrefab, physics, headLook, executionTiming, possibleAirMoves, blendingTime,
            blockBlendTime_inBlock, blockBlendTime_inStand, animationType, applyRootMotion, animationFlow, moves,
            currentCombatStance, currentLifePoints, currentGaugePoints, playerNum);
}
