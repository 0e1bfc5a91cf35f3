#pragma once

#include "engine/base/NamedEnum.h"

/// How rare a title is: its colour and its icon say so.
NAMED_ENUM(eTitleRarity, NONE = -1, COMMON, UNCOMMON, RARE, EPIC, LEGENDARY)
