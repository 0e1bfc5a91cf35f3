/*
 * Hands work from other threads to the main thread through one component, whose reference is
 * guarded by a lock. CreateInstance sets the reference and OnDestroyed clears it; in between,
 * actions are posted to MainThread together with the instance. OnPause tells listeners about a
 * pause by three events.
 */
#include "services/platform/QVEngineMainThreadHelper.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/net/MainThread.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "services/platform/DeviceInfoManager.h"

#include <mutex>

static constinit std::mutex s_lock;
static Ref<QVEngineMainThreadHelper> s_helper; // the only instance, while there is one; guarded by s_lock

// Returns a copy, so the lock is already free when the caller posts or logs.
static Ref<QVEngineMainThreadHelper> Current()
{
    std::lock_guard guard(s_lock);
    return s_helper;
}
static void SetCurrent(Ref<QVEngineMainThreadHelper> instance)
{
    std::lock_guard guard(s_lock);
    s_helper = instance;
}

// The check and the store take the lock separately, so only the main-thread rule prevents a second
// instance.
Ref<QVEngineMainThreadHelper> QVEngineMainThreadHelper::CreateInstance()
{
    if (!Current().IsSet()) {
        SceneObject& object = SceneObject::Create("QVEngineMainThreadHelper");
        Scenes::KeepAcrossLoads(object);
        SetCurrent(object.Add<QVEngineMainThreadHelper>());
    }
    return Current();
}

// From here on, actions are dropped until CreateInstance runs again.
void QVEngineMainThreadHelper::OnDestroyed() { SetCurrent({}); }

void QVEngineMainThreadHelper::ExecuteActionOnMainThread(std::function<void()> action)
{
    Ref<QVEngineMainThreadHelper> instance = Current();
    if (instance.IsSet())
        MainThread::Post(instance, std::move(action));
    else
        Log::Info("QVEngineMainThreadHelper->>ExecuteActionOnMainThread->>Not Initialized");
}

void QVEngineMainThreadHelper::ExecuteLogsOnMainThread(std::function<void()> action, const std::string& logMsg)
{
    Ref<QVEngineMainThreadHelper> instance = Current();
    // In the editor, the action runs at once on the calling thread, even without an instance.
    if (DeviceInfoManager::isEditor) {
        action();
    } else if (instance.IsSet()) {
        MainThread::Post(instance, std::move(action));
    } else {
        Log::Info("QVEngineMainThreadHelper->>ExecuteOnMainThread->>Not Initialized");
        Log::Info("QV_Logger: " + logMsg);
    }
}

void QVEngineMainThreadHelper::OnPause(bool isPaused)
{
    static const std::string name = "QVPlugins.Utilities.QVEngineMainThreadHelper";
    // The outer two events enclose the middle one, both when the game pauses and when it resumes.
    OnApplicationPauseStart.Raise(name);
    OnApplicationPaused.Raise(isPaused);
    OnApplicationPauseEnd.Raise(name);
}

// leaves this object out of the saved states of fights
void QVEngineMainThreadHelper::Describe(Fields& f) { SKIPPED(f, *this); }
