// What a contact starts.
#pragma once

#include "engine/base/Enum.h"

enum class HitConfirmType : int
{
    Hit,
    Throw
};
const EnumTable& NamesOf(HitConfirmType);
