// Writes the log to the disk when the game pauses or quits. Belongs to an object of its own that survives every scene
// load.
#pragma once

#include "engine/scene/Component.h"

class LifecycleHost : public Component
{
public:
    /// Creates the object if there is none, but only on the main thread. Also sets whether the engine's log is
    /// captured.
    static void EnsureExists(bool captureEngineLogs);
    static void SetEngineCaptureEnabled(bool isEnabled);

    void OnPause(bool isPaused) override;
    void OnQuit() override;
};
