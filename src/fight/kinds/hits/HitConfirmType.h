// The effect of a contact.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitConfirmType, Hit, Throw)
