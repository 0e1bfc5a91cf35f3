// The devices that the game's services tell apart. A desktop counts as an Android device.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(Plateform, None, Android, IOS, WebGL, Amazon, TVOS_IOS, TIZEN)
