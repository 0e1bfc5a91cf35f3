// The kinds of devices that the game's services distinguish. A desktop counts as an Android device.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(Plateform, None, Android, IOS, WebGL, Amazon, TVOS_IOS, TIZEN)
