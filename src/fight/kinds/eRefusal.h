// Why a press has no effect.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eRefusal,
           OTHER_REVERSES, // only other specials reverse the one that holds the fighter
           FORBIDDEN,      // an ability or a lesson forbids it
           UNPAID,         // the energy isn't enough
           CHANGING,       // partners change places
           AFTER_BLOCK,    // the fighter's last blow was blocked just now
           DAZED, BEING_HIT, TAUNTING,
           BUSY) // the fighter is in another move or special
