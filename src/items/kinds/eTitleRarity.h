#pragma once

#include "engine/base/NamedEnum.h"

/// The rarity of a title, which determines its colour and icon.
NAMED_ENUM(eTitleRarity, NONE = -1, COMMON, UNCOMMON, RARE, EPIC, LEGENDARY)
