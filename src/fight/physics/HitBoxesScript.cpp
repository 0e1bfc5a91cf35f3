#include "fight/physics/HitBoxesScript.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveSetScript.h"

#include <algorithm>

void HitBox::Describe(Fields& f)
{
    MEMBERS(f, defaultVisibility, bodyPart, type, shape, rect, radius, offSet, collisionType, position, isStruck, hide);
}

void HitBoxesScript::Describe(Fields& f)
{
    MEMBERS(f, hitBoxes, isHit, activeHurtBoxes, hitConfirmType, blockableArea, hasBlockableArea, controlsScript,
            myMoveSetScript, currentMirror);
}

SceneObject* HitBoxesScript::GetTransform(BodyPart part) const
{
    for (const Ptr<HitBox>& box : hitBoxes)
        if (box->bodyPart == part) return box->position.Get();
    return nullptr;
}

Vec3 HitBoxesScript::GetPosition(BodyPart part) const
{
    const SceneObject* bone = GetTransform(part);
    return bone ? bone->Position() : Vec3(0.0f);
}

std::vector<Ptr<HitBox>> HitBoxesScript::GetHitBoxes(const std::vector<BodyPart>& parts) const
{
    std::vector<Ptr<HitBox>> found;
    for (const Ptr<HitBox>& box : hitBoxes)
        if (std::ranges::find(parts, box->bodyPart) != parts.end()) found.push_back(box);
    return found;
}

void HitBoxesScript::ResetHit()
{
    for (const Ptr<HitBox>& box : hitBoxes) box->isStruck = false;
    isHit = false;
}

Ptr<HitBox> HitBoxesScript::GetStrokeHitBox() const
{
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
