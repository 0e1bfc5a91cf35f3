/*
 * Lists the bone of a hit box and a fighter's boxes for Fields.
 */
#include "fight/engine/HitBoxesScript.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

void HitBox::Describe(Fields& f) { MEMBERS(f, position); }

void HitBoxesScript::Describe(Fields& f) { MEMBERS(f, hitBoxes); }
