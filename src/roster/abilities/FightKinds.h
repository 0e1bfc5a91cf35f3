// Kinds that a character's record names, and that only the fight knows by their values. Whoever lists members of them
// needs their names, or else tables are read by number in some places and by name in others.
#pragma once

#include "engine/base/Enum.h"

enum class eCardIcon : int;
enum class eMoveType : int;
enum class eMyButton : int;
const EnumTable& NamesOf(eCardIcon);
const EnumTable& NamesOf(eMoveType);
const EnumTable& NamesOf(eMyButton);
