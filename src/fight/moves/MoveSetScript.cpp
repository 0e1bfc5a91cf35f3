#include "fight/moves/MoveSetScript.h"

#include "engine/base/Fields.h"
#include "fight/engine/ControlsScript.h"
#include "fight/engine/HitBoxesScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/LegacyControl.h"
#include "fight/moves/MoveInfo.h"

void MoveSetScript::Describe(Fields& f)
{
    MEMBERS(f, basicMoves, attackMoves, totalAirMoves, animationPaused, overrideNextBlendingValue, intro, outro,
            controlsScript, hitBoxesScript, lastButtonPresses, lastTimePress, animatorControl, legacyControl,
            bIsDamageBarQTEShowing);
}

void ButtonSequenceRecord::Describe(Fields& f) { MEMBERS(f, buttonPress, chargeTime); }
