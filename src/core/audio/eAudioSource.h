// The channels that sounds play on.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eAudioSource, NONE = -1, ENEMY, ENEMY_STATE, PLAYER, PLAYER_STATE, ENVIRONMENT, MUSIC, AMBIENT, UI, UI_STATE,
           VOICE, VOICE_COMM1, VOICE_COMM2, CROWD, PROP1, PROP2, ENVIRONMENT_STATE)
