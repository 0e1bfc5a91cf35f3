// The boxes of one fighter's body, each attached to a bone, and their collisions. Sits on the fighter's model beside
// its animator.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/kinds/hits/BodyPart.h"
#include "fight/kinds/hits/CollisionType.h"
#include "fight/kinds/hits/HitBoxShape.h"
#include "fight/kinds/hits/HitBoxType.h"
#include "fight/kinds/hits/HitConfirmType.h"
#include "fight/moves/frames/BlockArea.h"
#include "fight/moves/frames/HurtBox.h"

#include <span>
#include <vector>

class ControlsScript;
class MoveSetScript;

class HitBox : public HeapObject
{
public:
    bool defaultVisibility = true;
    BodyPart bodyPart = BodyPart::none;
    HitBoxType type = HitBoxType::high;
    HitBoxShape shape = HitBoxShape::circle;
    Rect rect{0.0f, 0.0f, 4.0f, 4.0f}; // the box's rectangle, relative to the bone
    float radius = 0.5f;
    Vec2 offSet{0.0f};
    CollisionType collisionType = CollisionType::bodyCollider;
    Ref<SceneObject> position; // the bone to which the box is attached
    bool isStruck = false;
    bool hide = false; // whether nothing can touch the box

    void Describe(Fields& f) override;
};

class HitBoxesScript : public Component
{
public:
    /// Where a striking box touches a box of the body: the place of the striking box, that of the struck one, and the
    /// point halfway between both. Empty if they don't touch.
    using Contact = std::vector<Vec3>;

    std::vector<Ptr<HitBox>> hitBoxes;
    bool isHit = false;
    std::vector<HurtBox> activeHurtBoxes; // the striking boxes of the current move
    HitConfirmType hitConfirmType = HitConfirmType::Hit;
    // the area around the running attack in which an opponent raises a guard; empty while there is none
    BlockArea blockableArea;
    Ref<ControlsScript> controlsScript;
    Ref<MoveSetScript> myMoveSetScript;
    bool currentMirror = false;

    Vec3 GetPosition(BodyPart part) const;
    SceneObject* GetTransform(BodyPart part) const;
    std::vector<Ptr<HitBox>> GetHitBoxes(const std::vector<BodyPart>& parts) const;
    void ResetHit();
    Ptr<HitBox> GetStrokeHitBox() const;
    void HideHitBoxes(bool hide);
    void HideHitBoxes(const std::vector<Ptr<HitBox>>& boxes, bool hide);
    /// Exchanges left and right limbs when the model is mirrored.
    void InvertHitBoxes(bool mirror);
    /// Returns where these striking boxes touch the body. A fighter who was just hit can't be hit again until ResetHit.
    Contact TestCollision(std::span<const HurtBox> hurtBoxes, HitConfirmType type);
    Contact TestCollision(const BlockArea& area);
    /// How far the two bodies overlap.
    float TestCollision(const std::vector<Ptr<HitBox>>& others) const;

    void Describe(Fields& f) override;
    void OnCreated() override;
};
