// Writes into the log of a match in lockstep what is shown of it, so that the logs of both devices can be laid side by
// side: who sees something that the other one doesn't?
#pragma once

#include "engine/base/Event.h"

#include <vector>

namespace LocalMpEffectCensus {

/// For as long as the connections are kept.
std::vector<Connection> Install();
/// Again and again: which effects and sounds have begun since, and how the picture's look has changed.
void Look();

}
