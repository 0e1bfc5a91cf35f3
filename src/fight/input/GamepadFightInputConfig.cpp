/*
 * Hands the action names, thresholds and times of the gamepad settings to Fields; a new setting
 * must be added to this list.
 */
#include "fight/input/GamepadFightInputConfig.h"

#include "engine/base/Fields.h"

void GamepadFightInputConfig::Describe(Fields& f)
{
    MEMBERS(f, leftStick, dpad, tap, swipe, taunt, block, charge, modifier, sp1, sp2, sp3, tag, manager, autoPlay,
            pause, cheat, pin, qteSwipeStick, stickThreshold, dpadThreshold, qteStickThreshold, dashHoldDelay,
            dashRepeatInterval, chargeArmHoldTime);
}
