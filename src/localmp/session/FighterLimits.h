// Holds what another device says about its fighter to values that such a fighter can have.
#pragma once

#include "localmp/protocol/FighterSpec.h"

class CharacterDetails;

/// Rank and level are limited to those that the wrestler can reach, and -1 means "not told"; the overdrive is limited
/// to the highest one that the wrestler can reach.
LocalMpProtocol::FighterSpec HeldToLimits(const LocalMpProtocol::FighterSpec& spec, const CharacterDetails* who);
