// Which of the two commentators speaks.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eVOAudioSource, VOICE_COMM1, VOICE_COMM2)
