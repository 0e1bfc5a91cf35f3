// Runs actions on the main thread that the services pass on from other threads, and informs the services when the game
// pauses. There is one instance, on an object of its own that survives every scene load.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

class QVEngineMainThreadHelper : public Component
{
public:
    /// Creates the instance if there is none. Main thread only.
    static Ref<QVEngineMainThreadHelper> CreateInstance();
    static Ref<QVEngineMainThreadHelper> Instance() { return CreateInstance(); }

    /// Runs the action in the next frame, on the main thread. May be called from any thread. If there is no instance,
    /// the action is dropped, which is logged.
    static void ExecuteActionOnMainThread(std::function<void()> action);
    /// Runs an action that only writes log lines. If that isn't possible, the message is logged instead. At rest:
    /// nothing calls this yet.
    static void ExecuteLogsOnMainThread(std::function<void()> action, const std::string& logMsg);

    Event<bool> OnApplicationPaused; // raised with true when the game goes to the background
    /// Raised when one of the services begins to handle a pause, and when it has done so. Both pass the service's name.
    Event<const std::string&> OnApplicationPauseStart;
    Event<const std::string&> OnApplicationPauseEnd;

    void OnPause(bool isPaused) override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;
};
