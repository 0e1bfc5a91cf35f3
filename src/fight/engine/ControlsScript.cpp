/*
 * Destroys the camera rigs that a fighter has left behind, by comparing a rig captured earlier
 * with the one in use now, and lists the fields of the fighter's component for Fields.
 */
#include "fight/engine/ControlsScript.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/combat/HealthManager.h"
#include "fight/engine/HitBoxesScript.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"

namespace {

// Climbs from the object through its parents, so the object itself counts as held too; a null
// reference gives false.
bool Holds(const SceneObject& root, const Ref<SceneObject>& object)
{
    for (const SceneObject* at = object.Get(); at; at = at->Parent())
        if (at == &root) return true;
    return false;
}

}

int ControlsScript::DeterminismDestroyOrphanedRig(const Rig& before, bool& cameraRescued)
{
    cameraRescued = false;
    int destroyed = 0;
    const Rig now = DeterminismCaptureRig();
    auto destroy = [&](const Ref<SceneObject>& object, const Ref<SceneObject>& current) {
        // An old object stays if it is unchanged or is an ancestor of anything in use now, since
        // destroying it would take the current rig along.
        if (!object || object == current || Holds(*object, now.Cam) || Holds(*object, now.RefFrame)) return;
        if (Camera* camera = Camera::Main(); camera && Holds(*object, &camera->Object())) {
            camera->Object().SetParent(nullptr);
            cameraRescued = true;
        }
        object->Destroy();
        ++destroyed;
    };
    destroy(before.Cam, now.Cam);
    destroy(before.RefFrame, now.RefFrame);
    return destroyed;
}

Ptr<MoveMapBase> ControlsScript::GetMyMoveMap() const { return nullptr; }

void ControlsScript::DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const {}

void ControlsScript::Describe(Fields& f)
{
    MEMBERS(f, character, myMoveSetScript, myHitBoxesScript, m_healthManager, playerNum);
}
