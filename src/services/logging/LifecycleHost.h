// Writes the log to the disk when the game pauses or quits. Belongs to an object of its own that survives every scene
// load.
#pragma once

#include "engine/scene/Component.h"

class LifecycleHost : public Component
{
public:
    /// Made on the main thread only. Also switches whether the engine's own log is captured.
    static void EnsureExists(bool captureEngineLogs);
    static void SetEngineCaptureEnabled(bool isEnabled);

    void OnPause(bool isPaused) override;
    void OnQuit() override;
};
