// What happens if a move touches the opponent: it strikes, or it begins a throw.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitConfirmType, Hit, Throw)
