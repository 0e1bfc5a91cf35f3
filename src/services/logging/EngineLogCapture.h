// Feeds the engine's own log lines into the log hub, as records of the category "Engine".
#pragma once

#include "engine/base/program/Log.h"
#include "services/logging/LogLevel.h"

namespace EngineLogCapture {

/// May be called any number of times.
void Hook();
void Unhook();
LogLevel MapLevel(LogKind kind);

/// While one lives, engine lines written on its thread aren't captured: around what logging itself writes there.
class Suppression
{
public:
    Suppression();
    ~Suppression();
    Suppression(const Suppression&) = delete;
    Suppression& operator=(const Suppression&) = delete;
};

}
