// Passes the lines of the engine's log to the log hub, as records of the category "Engine".
#pragma once

#include "engine/base/program/Log.h"
#include "services/logging/LogLevel.h"

namespace EngineLogCapture {

/// Further calls have no effect.
void Hook();
void Unhook();
LogLevel MapLevel(LogKind kind);

/// While an object exists, lines that its thread writes to the engine's log aren't captured. For lines that logging
/// itself writes there.
class Suppression
{
public:
    Suppression();
    ~Suppression();
    Suppression(const Suppression&) = delete;
    Suppression& operator=(const Suppression&) = delete;
};

}
