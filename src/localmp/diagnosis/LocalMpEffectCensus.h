// Logs the effects that a lockstep match shows, so that the logs of both devices can be compared: does one player see
// something that the other one doesn't?
#pragma once

#include "engine/base/Event.h"

#include <vector>

namespace LocalMpEffectCensus {

/// Starts the log. It is written for as long as the returned connections exist.
std::vector<Connection> Install();
/// Called regularly: logs which effects and sounds have begun since the last call, and how the picture's look has
/// changed.
void Look();

}
