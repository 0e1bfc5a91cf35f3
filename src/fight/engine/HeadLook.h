// Which bones turn a fighter's head to the opponent, and how far. Angles are in degrees.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "fight/kinds/hits/BodyPart.h"

#include <vector>

class Fields;
class SceneObject;

/// A chain of bones that bends. The last five members are working values that are kept from frame to frame.
struct BendingSegment
{
    Ref<SceneObject> firstTransform;
    Ref<SceneObject> lastTransform;
    BodyPart bodyPart = BodyPart::head;
    float thresholdAngleDifference = 0.0f;
    float bendingMultiplier = 0.7f;
    float maxAngleDifference = 30.0f;
    float maxBendingAngle = 80.0f;
    float responsiveness = 4.0f;
    float angleH = 0.0f;
    float angleV = 0.0f;
    Vec3 dirUp{0.0f};
    Vec3 referenceLookDir{0.0f};
    Vec3 referenceUpDir{0.0f};
    int chainLength = 0;
    std::vector<Quat> origRotations;

    void Describe(Fields& f);
};

/// A joint that keeps some of its pose while the chain above it bends.
struct NonAffectedJoints
{
    Ref<SceneObject> joint;
    BodyPart bodyPart = BodyPart::none;
    float effect = 0.0f;

    void Describe(Fields& f);
};

struct HeadLook
{
    bool enabled = false;
    std::vector<BendingSegment> segments;
    std::vector<NonAffectedJoints> nonAffectedJoints;
    BodyPart target = BodyPart::head; // the part of the opponent's body at which the fighter looks
    float effect = 1.0f;
    bool overrideAnimation = true;
    bool disableOnHit = true;

    void Describe(Fields& f);
};
