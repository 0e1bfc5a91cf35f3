// Logs the effects that a lockstep match shows, so that the logs of both devices can be compared: does one player see
// something that the other one doesn't?
#pragma once

#include "engine/base/Event.h"

#include <vector>

namespace LocalMpEffectCensus {

/// For as long as the connections are kept.
std::vector<Connection> Install();
/// Again and again: which effects and sounds have begun since, and how the picture's look has changed.
void Look();

}
