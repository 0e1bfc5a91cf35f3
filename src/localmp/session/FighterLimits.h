// What another device says of its fighter counts only as far as there can be such a one.
#pragma once

#include "localmp/protocol/FighterSpec.h"

/// Rank and level are held to those of the character's ladder; -1 stays "not told".
LocalMpProtocol::FighterSpec HeldToLimits(const LocalMpProtocol::FighterSpec& spec);
