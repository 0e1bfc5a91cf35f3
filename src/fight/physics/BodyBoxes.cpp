#include "fight/physics/BodyBoxes.h"

#include "engine/scene/SceneObject.h"
#include "fight/engine/KRN.h"
#include "fight/physics/HitBoxesScript.h"

namespace {

struct Box
{
    const char* bone;
    BodyPart part;
    float radius; // metres
    HitBoxType type = HitBoxType::high;
    CollisionType collision = CollisionType::hitCollider;
};

/// Torsos keep fighters apart; all of a body can be struck.
constexpr Box boxes[] = {
    {"Head", BodyPart::head, 0.22f},
    {"Chest", BodyPart::upperTorso, 0.32f, HitBoxType::high, CollisionType::bodyCollider},
    {"Hips", BodyPart::lowerTorso, 0.3f, HitBoxType::high, CollisionType::bodyCollider},
    {"ArmL", BodyPart::leftUpperArm, 0.14f},
    {"ArmR", BodyPart::rightUpperArm, 0.14f},
    {"ForearmL", BodyPart::leftForearm, 0.12f},
    {"ForearmR", BodyPart::rightForearm, 0.12f},
    {"HandL", BodyPart::leftHand, 0.12f},
    {"HandR", BodyPart::rightHand, 0.12f},
    {"ThighL", BodyPart::leftThigh, 0.18f, HitBoxType::low},
    {"ThighR", BodyPart::rightThigh, 0.18f, HitBoxType::low},
    {"ShinL", BodyPart::leftCalf, 0.14f, HitBoxType::low},
    {"ShinR", BodyPart::rightCalf, 0.14f, HitBoxType::low},
    {"FootL", BodyPart::leftFoot, 0.12f, HitBoxType::low},
    {"FootR", BodyPart::rightFoot, 0.12f, HitBoxType::low},
    {"Root", BodyPart::root, 0.3f, HitBoxType::low, CollisionType::throwCollider},
};

}

std::vector<Ptr<HitBox>> BodyBoxes::Of(SceneObject& model)
{
    std::vector<Ptr<HitBox>> made;
    for (const Box& box : boxes) {
        SceneObject* bone = model.FindDeep(box.bone);
        if (!bone) continue;
        made.push_back(KRN::Objects().Make<HitBox>());
        made.back()->bodyPart = box.part;
        made.back()->type = box.type;
        made.back()->radius = box.radius;
        made.back()->collisionType = box.collision;
        made.back()->position = *bone;
    }
    return made;
}
