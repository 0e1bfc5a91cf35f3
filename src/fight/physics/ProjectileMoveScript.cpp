/*
 * Destroys a flagged projectile only when IsDestroyed is called, so its owner must keep asking.
 */
#include "fight/physics/ProjectileMoveScript.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

bool ProjectileMoveScript::IsDestroyed()
{
    if (destroyMe) Object().DestroyNow();
    return destroyMe;
}

void ProjectileMoveScript::Describe(Fields& f) { MEMBERS(f, destroyMe); }
