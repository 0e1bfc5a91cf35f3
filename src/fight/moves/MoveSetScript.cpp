#include "fight/moves/MoveSetScript.h"

#include "engine/base/Fields.h"
#include "fight/moves/AnimatorControl.h"

void MoveSetScript::Describe(Fields& f) { MEMBERS(f, animatorControl, basicMoves); }
