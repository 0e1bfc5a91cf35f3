#include "services/logging/LifecycleHost.h"

#include "engine/net/MainThread.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "services/logging/EngineLogCapture.h"
#include "services/logging/LogHub.h"
#include "services/logging/QVLogs.h"

static LogDeadline DeadlineOfQuitting(int milliseconds)
{
    return std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
}

void LifecycleHost::EnsureExists(bool captureEngineLogs)
{
    static Ref<LifecycleHost> instance; // only used on the main thread
    if (!MainThread::IsCurrent()) return;
    if (!instance && Loop::IsQuitting()) return;
    if (!instance) {
        SceneObject& object = SceneObject::Create("[QVLogs]");
        Scenes::KeepAcrossLoads(object);
        instance = object.Add<LifecycleHost>();
    }
    SetEngineCaptureEnabled(captureEngineLogs);
}

void LifecycleHost::SetEngineCaptureEnabled(bool isEnabled)
{
    isEnabled ? EngineLogCapture::Hook() : EngineLogCapture::Unhook();
}

void LifecycleHost::OnPause(bool isPaused)
{
    if (isPaused) QVLogs::FlushAsync(DeadlineOfQuitting(LogHub::PauseFlushTimeoutMs()));
}

void LifecycleHost::OnQuit() { LogHub::Flush(DeadlineOfQuitting(LogHub::QuitFlushTimeoutMs())); }
