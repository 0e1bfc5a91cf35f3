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

    /// From any thread; runs in the next frame. Without an instance the action is dropped, and the log says so.
    static void ExecuteActionOnMainThread(std::function<void()> action);
    /// For actions that only write log lines. If the action can't be run, the message is written instead.
    static void ExecuteLogsOnMainThread(std::function<void()> action, const std::string& logMsg);

    Event<bool> OnApplicationPaused; // true when the game goes to the background
    /// Before and after each service's own handling of a pause, with the service's name.
    Event<const std::string&> OnApplicationPauseStart;
    Event<const std::string&> OnApplicationPauseEnd;

    void OnPause(bool isPaused) override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;
};
