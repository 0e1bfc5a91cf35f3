// Passes the lines of the engine's log to the log hub, as records of the category "Engine".
#pragma once

#include "engine/base/program/Log.h"
#include "services/logging/LogLevel.h"

namespace EngineLogCapture {

/// Begins to pass on the lines. Further calls have no effect.
void Hook();
void Unhook();
LogLevel MapLevel(LogKind kind);

/// While such an object exists, lines that its thread writes to the engine's log aren't passed on. For lines that come
/// from the log hub itself.
class Suppression
{
public:
    Suppression();
    ~Suppression();
    Suppression(const Suppression&) = delete;
    Suppression& operator=(const Suppression&) = delete;
};

}
