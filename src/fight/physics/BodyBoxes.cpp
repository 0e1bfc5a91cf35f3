/*
 * Turns a fixed table of bone names into the boxes by which a fighter is struck, thrown or kept
 * apart from the other. Each bone is looked up in the model, and each one found gets a new box
 * bound to it. The result keeps the table's order, which matters to HitBoxesScript: its searches
 * stop at the first match, so a strike that reaches both head and chest counts for the head.
 */
#include "fight/physics/BodyBoxes.h"

#include "engine/scene/SceneObject.h"
#include "fight/engine/KRN.h"
#include "fight/physics/HitBoxesScript.h"

namespace {

struct Box
{
    const char* bone;
    BodyPart part;
    float radius; // radius of the box in metres
    // Rows that leave out the last two values get a box that can be struck, of the high type.
    CollisionType collision = CollisionType::hitCollider;
    HitBoxType type = HitBoxType::high;
};

/// Torsos keep fighters apart. Forearms and hands can't be struck, since a reeling fighter holds them far forward.
constexpr Box boxes[] = {
    {"Head", BodyPart::head, 0.22f},
    {"Chest", BodyPart::upperTorso, 0.32f, CollisionType::bodyCollider},
    {"Hips", BodyPart::lowerTorso, 0.3f, CollisionType::bodyCollider},
    {"ArmL", BodyPart::leftUpperArm, 0.14f},
    {"ArmR", BodyPart::rightUpperArm, 0.14f},
    {"ForearmL", BodyPart::leftForearm, 0.12f, CollisionType::noCollider},
    {"ForearmR", BodyPart::rightForearm, 0.12f, CollisionType::noCollider},
    {"HandL", BodyPart::leftHand, 0.12f, CollisionType::noCollider},
    {"HandR", BodyPart::rightHand, 0.12f, CollisionType::noCollider},
    {"ThighL", BodyPart::leftThigh, 0.18f, CollisionType::hitCollider, HitBoxType::low},
    {"ThighR", BodyPart::rightThigh, 0.18f, CollisionType::hitCollider, HitBoxType::low},
    {"ShinL", BodyPart::leftCalf, 0.14f, CollisionType::hitCollider, HitBoxType::low},
    {"ShinR", BodyPart::rightCalf, 0.14f, CollisionType::hitCollider, HitBoxType::low},
    {"FootL", BodyPart::leftFoot, 0.12f, CollisionType::noCollider, HitBoxType::low},
    {"FootR", BodyPart::rightFoot, 0.12f, CollisionType::noCollider, HitBoxType::low},
    {"Root", BodyPart::root, 0.3f, CollisionType::throwCollider, HitBoxType::low},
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
        // The box refers to the bone itself and not to its present place, so it moves along with
        // the pose.
        made.back()->position = *bone;
    }
    return made;
}
