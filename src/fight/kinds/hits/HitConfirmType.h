// What a contact starts.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitConfirmType, Hit, Throw)
