// Holds what another device says about its fighter to values that such a fighter can have.
#pragma once

#include "localmp/protocol/FighterSpec.h"

class CharacterDetails;

/// Limits rank, level and overdrive to those that the wrestler can reach. A rank or level of -1 means that the device
/// hasn't sent it.
LocalMpProtocol::FighterSpec HeldToLimits(const LocalMpProtocol::FighterSpec& spec, const CharacterDetails* who);
