// Limits the values that another device reports for its fighter to those that such a fighter can have.
#pragma once

#include "localmp/protocol/FighterSpec.h"

class CharacterDetails;

/// Limits rank, level and overdrive to those that the wrestler can reach. A rank or level of -1 means that the device
/// hasn't sent it.
LocalMpProtocol::FighterSpec HeldToLimits(const LocalMpProtocol::FighterSpec& spec, const CharacterDetails* who);
