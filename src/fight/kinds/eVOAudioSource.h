// Which of the two commentators speaks.
#pragma once

#include "engine/base/Enum.h"

enum class eVOAudioSource : int
{
    VOICE_COMM1,
    VOICE_COMM2
};
const EnumTable& NamesOf(eVOAudioSource);
