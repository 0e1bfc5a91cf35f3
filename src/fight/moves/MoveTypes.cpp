#include "fight/moves/MoveTypes.h"

#include "engine/scene/ComponentTypes.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/LegacyControl.h"

void RegisterMoveTypes() { ComponentTypes::Register<AnimatorControl, LegacyControl>(); }
