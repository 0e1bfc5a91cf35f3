// The parts of a body that boxes and effects hang on.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(BodyPart, none, head, upperTorso, lowerTorso, leftUpperArm, rightUpperArm, leftForearm, rightForearm,
           leftHand, rightHand, leftThigh, rightThigh, leftCalf, rightCalf, leftFoot, rightFoot, root, custom1, custom2,
           custom3, custom4, custom5, custom6, custom7, custom8, custom9)
