/*
 * Keeps one shared list of the fighters in the ring and finds, for a bone's object, its fighter
 * and its index there. EnsureFighters rebuilds the list when either player's hit-box component has
 * changed. BoneRefFor does so itself when it meets an unknown bone, but FighterOf searches only
 * the present list, so EnsureFighters has to run before it. Pointers from BoneRefFor become
 * invalid with a rebuild or Clear, while shared fighters live on with their holders.
 */
#include "fight/tables/TableFighters.h"

#include "engine/anim/Animator.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/physics/HitBoxesScript.h"

#include <algorithm>
#include <optional>
#include <unordered_map>

namespace {

struct Ring
{
    Ref<HitBoxesScript> one, other;
    std::vector<std::shared_ptr<const TableFighter>> fighters;
    // the bones of the fighters' hit boxes, by the serial numbers of their objects
    std::unordered_map<uint32_t, BoneRef> bones;
};
Ring ring;

/// Returns the path from the root to the object; absent if the object isn't below the root.
std::optional<std::string> PathUnder(const SceneObject& root, const SceneObject& object)
{
    std::string path;
    // Climbs from the object and puts each parent's name in front: a Hand below an Arm below the
    // root gives "Arm/Hand".
    for (const SceneObject* at = &object; at != &root; at = at->Parent()) {
        if (!at) return std::nullopt;
        path = path.empty() ? at->Name() : at->Name() + "/" + path;
    }
    return path;
}

void AddFighter(HitBoxesScript* hitBoxes)
{
    if (!hitBoxes) return;
    auto fighter = std::make_shared<TableFighter>();
    fighter->Mc = hitBoxes->Get<AnimatorControl>();
    fighter->animator = hitBoxes->Get<Animator>();
    fighter->Model = hitBoxes->Object();
    if (!fighter->Mc || !fighter->animator) return;
    fighter->controller = fighter->Mc->controller;
    ring.fighters.push_back(fighter);
    for (Ptr<HitBox> hitBox : hitBoxes->hitBoxes) {
        Ref<SceneObject> bone = hitBox ? hitBox->position : nullptr;
        // Several hit boxes may sit on one bone; the first adds it and the others are skipped.
        if (!bone || ring.bones.contains(bone->Serial())) continue;
        std::optional<std::string> path = PathUnder(*fighter->Model, *bone);
        if (!path) continue;
        // The index is the size before the bone is added, so it must be taken before the two lines
        // below. It then fits both Bones and Paths.
        ring.bones[bone->Serial()] = {fighter, static_cast<int>(fighter->Bones.size())};
        fighter->Bones.push_back(bone);
        fighter->Paths.push_back(*path);
    }
}

Ref<HitBoxesScript> HitBoxesOf(Ref<ControlsScript> fighter) { return fighter ? fighter->myHitBoxesScript : nullptr; }

}

bool TableFighters::EnsureFighters()
{
    Ref<HitBoxesScript> one = HitBoxesOf(KRN::p1ControlsScript), other = HitBoxesOf(KRN::p2ControlsScript);
    if (one == ring.one && other == ring.other) return false;
    // Empties the list and stores the new components before AddFighter appends to it.
    ring = {one, other, {}, {}};
    AddFighter(one.Get());
    AddFighter(other.Get());
    return true;
}

const BoneRef* TableFighters::BoneRefFor(const SceneObject& bone)
{
    auto known = ring.bones.find(bone.Serial());
    if (known == ring.bones.end() && EnsureFighters()) known = ring.bones.find(bone.Serial());
    return known == ring.bones.end() ? nullptr : &known->second;
}

std::shared_ptr<const TableFighter> TableFighters::FighterOf(const AnimatorControl* mc)
{
    auto found = std::find_if(ring.fighters.begin(), ring.fighters.end(), [&](auto& each) { return each->Mc == mc; });
    return found == ring.fighters.end() ? nullptr : *found;
}

void TableFighters::Clear() { ring = {}; }
