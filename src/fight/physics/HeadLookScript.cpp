#include "fight/physics/HeadLookScript.h"

#include "engine/base/Fields.h"

void HeadLookScript::Describe(Fields& f) { MEMBERS(f, segments, nonAffectedJoints, target, effect, overrideAnimation); }
