// The shape of a movement between its start and its end.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(Ease, Linear,
           In,    // starts slowly
           Out,   // ends slowly
           InOut, // starts and ends slowly
           BackIn,
           BackOut, // goes a little too far and returns
           ElasticOut, BounceOut)

/// How far the movement is, from 0 to 1, after `fraction` of its time. Back and Elastic go beyond 0 and 1 on their way.
float Eased(Ease ease, float fraction);
