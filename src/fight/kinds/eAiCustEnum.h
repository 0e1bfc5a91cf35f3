// The situations to which the computer opponent reacts: how far away the other fighter is, or what has just happened
// between the two.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eAiCustEnum, None, CloseRange, MediumRange, FarRange,
           BlockSuccess, // the computer's fighter has blocked
           BlockSuccessEnder, HitSuccess, HitBlocked, GotHit, GotHitEnder, OppStun, BlockSuccessSpecial, MAX)
