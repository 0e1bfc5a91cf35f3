// Logs what players see and hear in a lockstep match: notices, abilities, visual effects and sounds. By comparing the
// logs of both devices, developers find what only one player gets.
#pragma once

#include "engine/base/Event.h"

#include <vector>

namespace LocalMpEffectCensus {

/// Starts the log. It is written for as long as the returned connections exist.
std::vector<Connection> Install();
/// Called regularly: logs which effects and sounds have begun since the last call, and how the picture's look has
/// changed.
void LogNewEffects();
}
