// Starts the engine's systems in their order, runs frames until the game quits, and ends everything.
#pragma once

#include "engine/base/program/EngineOptions.h"

#include <functional>

namespace Engine {

/// Starts the engine. False if there can be no window or no drawing, or if another game uses the data folder; the log
/// tells which.
[[nodiscard]] bool Start(const EngineOptions& options);
/// Starts only what programs without a window need, such as the servers. They call EndWithoutWindow at the end.
[[nodiscard]] bool StartWithoutWindow(const std::string& dataFolder);
void EndWithoutWindow();
/// Runs frames until the game quits. Returns the program's exit code.
int Run();
void End();
/// Quits, and starts the program again with the same arguments once everything has ended.
void Restart();
/// Runs `action` when the game ends, after the last frame and all background work. Callable from any thread; the action
/// that was given last runs first.
void AtEnd(std::function<void()> action);

}
