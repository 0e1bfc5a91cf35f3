// Has the log written out when the game pauses or quits. On an object of its own that survives every scene.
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
