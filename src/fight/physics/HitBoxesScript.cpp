/*
 * Tests whether strikes, throws and block areas reach a fighter's body, and how far two bodies
 * overlap. Places are read from the bones at the time of each test and flattened to two dimensions
 * unless the settings ask for depth. A strike's test marks the box that it reached but leaves
 * isHit to its caller; once that is set, further strikes find nothing until ResetHit. Left and
 * right limbs exchange their bones when the figure is mirrored.
 */
#include "fight/physics/HitBoxesScript.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/tables/DeterminismRootMotionTable.h"

#include <algorithm>

namespace {

Vec3 PlaceOf(const HitBox& box)
{
    return box.position ? DeterminismRootMotionTable::HitBoxPosition(*box.position) : Vec3(0.0f);
}

/// Drops the depth of a place, since fights use two dimensions unless their settings say otherwise.
Vec3 InPlane(Vec3 place) { return KRN::config->detect3D_Hits ? place : Vec3(place.x, place.y, 0.0f); }

/// The box's rectangle in the world, in front of its fighter.
Rect Placed(const Rect& rect, Vec3 at, int mirror)
{
    // Rectangles are described for a fighter who looks right. With x = 1, a width of 2 and a
    // fighter at 10, it spans 11 to 13, or 7 to 9 when he looks left.
    const bool looksRight = mirror < 0;
    return {looksRight ? at.x + rect.x : at.x - rect.x - rect.width, at.y + rect.y, rect.width, rect.height};
}

float DistanceTo(const Rect& rect, Vec3 point)
{
    // Clamping gives the rectangle's nearest point, which is the point itself if it lies inside,
    // so the distance is then 0. For a 4 by 4 rectangle at the origin, the point (7, 8) is 5 away
    // from the corner (4, 4).
    const float x = std::clamp(point.x, rect.x, rect.x + rect.width);
    const float y = std::clamp(point.y, rect.y, rect.y + rect.height);
    return glm::distance(Vec2(point), Vec2(x, y));
}

bool Overlap(const Rect& a, const Rect& b)
{
    // Rectangles that share only an edge don't overlap, whereas round boxes count as touching at
    // exactly the sum of their radii.
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

/// Whether a striking box touches a box of the opponent's body. `mirror` is 1 or -1: the side to which the fighter who
/// may be struck faces. The striker faces the opposite side.
bool Touch(const HurtBox& hurt, Vec3 hurtAt, const HitBox& body, Vec3 bodyAt, int mirror)
{
    const bool isHurtRound = hurt.shape == HitBoxShape::circle, isBodyRound = body.shape == HitBoxShape::circle;
    if (isHurtRound && isBodyRound) return glm::distance(hurtAt, bodyAt) <= hurt.radius + body.radius;
    if (isHurtRound) return DistanceTo(Placed(body.rect, bodyAt, mirror), hurtAt) <= hurt.radius;
    const Rect striking = Placed(hurt.rect, hurtAt, -mirror);
    return isBodyRound ? DistanceTo(striking, bodyAt) <= body.radius
                       : Overlap(striking, Placed(body.rect, bodyAt, mirror));
}

// Throws meet only throw boxes, and strikes meet the others. Boxes that keep fighters apart can
// therefore be struck too.
bool CanMeet(const HitBox& box, HitConfirmType type)
{
    const bool isForThrows = box.collisionType == CollisionType::throwCollider;
    return !box.hide && box.collisionType != CollisionType::noCollider &&
           isForThrows == (type == HitConfirmType::Throw);
}

constexpr std::pair<BodyPart, BodyPart> limbs[] = {
    {BodyPart::leftUpperArm, BodyPart::rightUpperArm}, {BodyPart::leftForearm, BodyPart::rightForearm},
    {BodyPart::leftHand, BodyPart::rightHand},         {BodyPart::leftThigh, BodyPart::rightThigh},
    {BodyPart::leftCalf, BodyPart::rightCalf},         {BodyPart::leftFoot, BodyPart::rightFoot}};

}

/// A box's size is fixed: if it followed the drawn figure, an outfit could change a fight.
void HitBox::Describe(Fields& f)
{
    MEMBERS(f, defaultVisibility, bodyPart, type, shape, rect, radius, offSet, collisionType, position, isStruck, hide);
}

void HitBoxesScript::Describe(Fields& f)
{
    MEMBERS(f, hitBoxes, isHit, activeHurtBoxes, hitConfirmType, blockableArea, controlsScript, myMoveSetScript,
            currentMirror);
}

/// Makes new boxes for a copied figure, since the copied ones are still attached to the original's bones.
void HitBoxesScript::OnCreated()
{
    for (Ptr<HitBox>& box : hitBoxes) {
        if (!box) continue;
        // The copy must come first: otherwise the next line would attach the original figure's box
        // to this figure's bone.
        box = KRN::Objects().Copy(box);
        if (box->position) box->position = Object().FindDeep(box->position->Name());
    }
}

SceneObject* HitBoxesScript::GetTransform(BodyPart part) const
{
    for (const Ptr<HitBox>& box : hitBoxes)
        if (box->bodyPart == part) return box->position.Get();
    return nullptr;
}

// Gives the origin both for a part without a box and for a box without a bone, so a caller can't
// tell these cases from a real place there.
Vec3 HitBoxesScript::GetPosition(BodyPart part) const
{
    for (const Ptr<HitBox>& box : hitBoxes)
        if (box->bodyPart == part) return PlaceOf(*box);
    return Vec3(0.0f);
}

// The result shares the boxes with this fighter, so hiding them through it affects later tests.
std::vector<Ptr<HitBox>> HitBoxesScript::GetHitBoxes(const std::vector<BodyPart>& parts) const
{
    std::vector<Ptr<HitBox>> found;
    for (const Ptr<HitBox>& box : hitBoxes)
        if (Contains(parts, box->bodyPart)) found.push_back(box);
    return found;
}

void HitBoxesScript::ResetHit()
{
    for (const Ptr<HitBox>& box : hitBoxes) box->isStruck = false;
    isHit = false;
}

Ptr<HitBox> HitBoxesScript::GetStrokeHitBox() const
{
    // A block area's test marks boxes as well, so a mark counts as a hit only together with isHit.
    if (isHit)
        for (const Ptr<HitBox>& box : hitBoxes)
            if (box->isStruck) return box;
    return nullptr;
}

void HitBoxesScript::HideHitBoxes(bool hide) { HideHitBoxes(hitBoxes, hide); }

void HitBoxesScript::HideHitBoxes(const std::vector<Ptr<HitBox>>& boxes, bool hide)
{
    for (const Ptr<HitBox>& box : boxes) box->hide = hide;
}

void HitBoxesScript::InvertHitBoxes(bool mirror)
{
    // Exchanging the bones twice would undo it, so a call with the present side must change
    // nothing.
    if (std::exchange(currentMirror, mirror) == mirror) return;
    auto find = [&](BodyPart part) {
        auto found = std::ranges::find(hitBoxes, part, [](const Ptr<HitBox>& box) { return box->bodyPart; });
        return found == hitBoxes.end() ? nullptr : found->Get();
    };
    // Only the bones change places; part, size and type stay with the box. A pair that lacks one
    // side is left alone.
    for (const auto& [left, right] : limbs)
        if (HitBox* one = find(left), *other = find(right); one && other) std::swap(one->position, other->position);
}

HitBoxesScript::Contact HitBoxesScript::TestCollision(std::span<const HurtBox> hurtBoxes, HitConfirmType type)
{
    // One hit is enough until ResetHit. Throws are still tested.
    if (type == HitConfirmType::Hit && isHit) return {};
    for (const Ptr<HitBox>& box : hitBoxes) {
        if (!CanMeet(*box, type)) continue;
        // Clears an old mark, so that GetStrokeHitBox doesn't find it ahead of a box struck now.
        box->isStruck = false;
        const Vec3 bodyAt = InPlane(PlaceOf(*box));
        for (const HurtBox& hurt : hurtBoxes) {
            const Vec3 hurtAt = InPlane(hurt.position);
            if (!Touch(hurt, hurtAt, *box, bodyAt, controlsScript->m_mirror)) continue;
            box->isStruck = type == HitConfirmType::Hit;
            // The first contact in the order of the boxes ends the test. The third value is the
            // midpoint: for (2, 1) and (3, 1) it is (2.5, 1).
            return {hurtAt, bodyAt, (hurtAt + bodyAt) * 0.5f};
        }
    }
    return {};
}

// Tests the area as if it were a striking box, so it meets the same body boxes as a strike, and
// finds nothing while isHit is set.
HitBoxesScript::Contact HitBoxesScript::TestCollision(const BlockArea& area)
{
    HurtBox box;
    box.position = area.position;
    box.shape = area.shape;
    box.rect = area.rect;
    box.radius = area.radius;
    box.isBlock = true;
    return TestCollision({&box, 1}, HitConfirmType::Hit);
}

float HitBoxesScript::TestCollision(const std::vector<Ptr<HitBox>>& others) const
{
    float inside = 0.0f;
    for (const Ptr<HitBox>& mine : hitBoxes) {
        if (mine->collisionType != CollisionType::bodyCollider) continue;
        const Vec3 place = InPlane(PlaceOf(*mine));
        for (const Ptr<HitBox>& theirs : others)
            if (theirs->collisionType == CollisionType::bodyCollider)
                inside +=
                    std::max(mine->radius + theirs->radius - glm::distance(place, InPlane(PlaceOf(*theirs))), 0.0f);
    }
    return inside;
}
