#include "fight/moves/BasicMoves.h"

#include "engine/base/Fields.h"

void BasicMoveInfo::Describe(Fields& f) { MEMBERS(f, invincible); }

void BasicMoves::Describe(Fields& f) { MEMBERS(f, idle, moveForward, moveBack); }
