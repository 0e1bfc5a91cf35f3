// What has just happened between the two fighters, as the computer opponent sees it.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eAiCustEnum, None, CloseRange, MediumRange, FarRange,
           BlockSuccess, // the computer's fighter has blocked
           BlockSuccessEnder, HitSuccess, HitBlocked, GotHit, GotHitEnder, OppStun, BlockSuccessSpecial, MAX)
