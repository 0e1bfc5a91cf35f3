// What the sponsor of an event learns of the players who have entered their address, so that the best get their prizes.
#pragma once

#include "server/Call.h"

namespace Servers::Sponsors {

/// Notes the player's present score in the league, if it is a sponsored one and the player has entered an address. The
/// sponsor's prizes follow from this score, not from what a game tells.
void NoteScore(Documents& documents, const Json& player, const std::string& league);

}
