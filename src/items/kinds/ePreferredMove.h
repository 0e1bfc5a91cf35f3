// The kind of move that a fighter does best.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(ePreferredMove, NONE, ALL, STRIKE, CHARGE, SPECIAL, SIGNATURE, SUBMISSION, NODQ)
