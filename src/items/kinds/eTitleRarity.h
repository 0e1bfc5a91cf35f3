#pragma once

#include "engine/base/Enum.h"

/// How rare a title is: its colour and its icon say so.
enum class eTitleRarity : int
{
    NONE = -1,
    COMMON,
    UNCOMMON,
    RARE,
    EPIC,
    LEGENDARY
};
const EnumTable& NamesOf(eTitleRarity);
