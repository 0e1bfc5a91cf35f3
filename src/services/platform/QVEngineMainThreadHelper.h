// Runs on the main thread what the services hand over from others, and tells them when the game pauses. One of it lives
// on an object of its own that survives every scene.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

class QVEngineMainThreadHelper : public Component
{
public:
    /// Made when there is none. On the main thread.
    static Ref<QVEngineMainThreadHelper> CreateInstance();
    static Ref<QVEngineMainThreadHelper> Instance() { return CreateInstance(); }

    /// From any thread; runs in the next frame. Without an instance the action is dropped, and the log says so.
    static void ExecuteActionOnMainThread(std::function<void()> action);
    /// For what only writes log lines; the message is written in its place when it has to be dropped.
    static void ExecuteLogsOnMainThread(std::function<void()> action, const std::string& logMsg);

    Event<bool> OnApplicationPaused; // true when the game goes to the background
    /// Before and after each service's own handling of a pause, with the service's name.
    Event<const std::string&> OnApplicationPauseStart;
    Event<const std::string&> OnApplicationPauseEnd;

    void OnPause(bool isPaused) override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;
};
