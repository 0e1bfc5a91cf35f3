// The shape of a movement between its start and its end.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(Ease, Linear,
           In,    // starts slowly
           Out,   // ends slowly
           InOut, // both
           BackIn,
           BackOut, // goes a little too far and returns
           ElasticOut, BounceOut)

/// How far along the movement is after that fraction of its time. Back and Elastic leave 0 to 1 on their way.
float Eased(Ease ease, float fraction);
