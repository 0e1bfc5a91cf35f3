/*
 * Keeps one set of options for the whole program; SetOptions replaces them all.
 */
#include "engine/base/program/EngineOptions.h"

static EngineOptions& Current()
{
    static auto* options = new EngineOptions;
    return *options;
}

const EngineOptions& Engine::Options() { return Current(); }
void Engine::SetOptions(const EngineOptions& options) { Current() = options; }
