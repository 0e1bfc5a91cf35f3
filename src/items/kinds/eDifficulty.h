// How hard a fight of an episode or event is.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eDifficulty, EASY, MEDIUM, HARD, INSANE, EPIC, LEGENDARY, UNDISPUTED, INSANE_4, INSANE_5, INSANE_6, INSANE_7,
           INSANE_8, INSANE_9, MAX)
