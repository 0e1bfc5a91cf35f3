#include "fight/moves/MoveSetScript.h"

#include "engine/base/Fields.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/LegacyControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/physics/HitBoxesScript.h"

void MoveSetScript::Describe(Fields& f)
{
    MEMBERS(f, basicMoves, attackMoves, totalAirMoves, animationPaused, overrideNextBlendingValue, intro, outro,
            controlsScript, hitBoxesScript, lastButtonPresses, lastTimePress, animatorControl, legacyControl,
            bIsDamageBarQTEShowing);
}

void ButtonSequenceRecord::Describe(Fields& f) { MEMBERS(f, buttonPress, chargeTime); }
