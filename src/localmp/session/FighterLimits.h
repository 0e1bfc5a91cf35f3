// What another device says of its fighter counts only as far as there can be such a one.
#pragma once

#include "localmp/protocol/FighterSpec.h"

class CharacterDetails;

/// Rank and level are held to those of his ladder, -1 stays "not told"; and his overdrive to what anybody reaches.
LocalMpProtocol::FighterSpec HeldToLimits(const LocalMpProtocol::FighterSpec& spec, const CharacterDetails* who);
