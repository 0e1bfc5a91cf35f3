/*
 * Ties crash reporting to a scene object that survives scene loads. Start sets up the handlers,
 * reports how the last run ended, and only then marks this run as active and begins to watch for
 * crashes and log lines. After that, the log listener turns errors into reports, while scene,
 * pause and focus events become breadcrumbs. The mark lives in Preferences, is cleared on pause
 * and quit, and is read at the next start.
 */
#include "services/crashreports/CrashlyticsLifecycleHost.h"

#include "engine/base/Fields.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "services/crashreports/CrashlyticsEngine.h"
#include "services/crashreports/NativeCrashCapture.h"
#include "services/crashreports/QVCLog.h"
#include "services/crashreports/QVCrashlytics.h"

#include <cmath>

constexpr const char* SessionKey = "qv_crashlytics_session_active";

static void MarkSession(bool isActive)
{
    Preferences::SetInt(SessionKey, isActive ? 1 : 0);
    // Saved at once, since a game that crashes gets no later chance to do it.
    Preferences::Save();
}

/// Reports the lines of the engine's log that the configuration wants.
static void Capture(CrashlyticsEngine& engine, LogKind kind, std::string_view message, std::string_view stack)
{
    const QVCrashlyticsConfig& config = engine.Config();
    bool isException = kind == LogKind::Exception;
    // Each kind of line needs its own bit in captureMode. Other kinds, such as Assert, get None
    // and are dropped below.
    int mode = isException                ? CaptureMode::UnhandledExceptions
               : kind == LogKind::Error   ? CaptureMode::EngineLogErrors
               : kind == LogKind::Warning ? CaptureMode::EngineLogWarnings
                                          : CaptureMode::None;
    // Skips the lines of crash reporting itself: a handler's logged failure would otherwise cause
    // a new report, which could fail and be logged again, without end.
    if (!(config.captureMode & mode) || message.starts_with(QVCLog::prefix)) return;
    engine.Record({.kind = ReportKind::EngineLogError,
                   .severity = isException ? ErrorSeverity::Fatal : ErrorSeverity::Error,
                   .message = std::string(message),
                   .stackTrace = std::string(stack),
                   .isFatal = isException && config.reportUncaughtExceptionsAsFatal});
}

void CrashlyticsLifecycleHost::Start(CrashlyticsEngine& engine)
{
    SceneObject& object = SceneObject::Create("[QVCrashlytics]");
    Scenes::KeepAcrossLoads(object);
    auto& host = object.Add<CrashlyticsLifecycleHost>();
    host.m_engine = &engine;
    // Must come before ReportLastRun, which may already pass reports to the handlers.
    engine.InitializeHandlers(host);
    // Must come before the next steps: MarkSession would overwrite the last run's mark, and
    // Install puts this run's crash file into the folder that is searched here.
    host.ReportLastRun();
    MarkSession(true);
    const QVCrashlyticsConfig& config = engine.Config();
    if (config.captureMode & CaptureMode::NativeCrashRecovery)
        NativeCrashCapture::Install(config.captureMode & CaptureMode::AppDomainExceptions);
    host.m_logListener = Log::AddListener([&engine](LogKind kind, std::string_view message, std::string_view stack) {
        Capture(engine, kind, message, stack);
    });
    // Without autoContext, m_sceneLoaded stays unconnected, which OnPause and OnFocus take as the
    // sign to record no breadcrumbs.
    if (!config.autoContext) return;
    // The active scene was loaded before the listener below is connected, so its name is set by
    // hand.
    QVCrashlytics::SetCustomKey("qv_scene", Scenes::Active().Name());
    host.m_sceneLoaded =
        Scenes::Loaded().Connect([&host](Scene& scene, LoadMode mode) { host.OnSceneLoaded(scene, mode); });
}

/// Reports how the game ended the last time: by its crash report, or if there is none, by the mark that stays if the
/// game doesn't end normally.
void CrashlyticsLifecycleHost::ReportLastRun()
{
    auto crashes = NativeCrashCapture::Find();
    // Each file is deleted only when its report has been handled or rejected. If the game ends
    // before that, the next start finds the crash again.
    for (const NativeCrashCapture::Crash& crash : crashes)
        m_engine->RecordNativeCrash({.kind = ReportKind::NativeCrash,
                                     .severity = ErrorSeverity::Fatal,
                                     .category = ErrorCategory::Platform,
                                     .message = "Native crash on " + crash.time.ToText("yyyy-MM-dd HH:mm:ss'Z'"),
                                     .stackTrace = crash.text,
                                     .isFatal = true,
                                     .timestamp = crash.time.ToText("O")},
                                    [file = crash.file] { Storage::Delete(file); });
    if (crashes.empty() && Preferences::GetInt(SessionKey) == 1)
        QVCrashlytics::RecordError("Previous session ended without clean exit", ErrorCategory::Platform,
                                   ErrorSeverity::Warning);
}

void CrashlyticsLifecycleHost::OnSceneLoaded(Scene& scene, LoadMode mode)
{
    // An additive load leaves the current scene in place, so it adds a breadcrumb but doesn't
    // change the key.
    bool isAlone = mode == LoadMode::Single;
    if (isAlone) QVCrashlytics::SetCustomKey("qv_scene", scene.Name());
    QVCrashlytics::AddBreadcrumb((isAlone ? "scene: " : "scene (additive): ") + scene.Name(), "scene");
}

void CrashlyticsLifecycleHost::OnPause(bool isPaused)
{
    // removes the mark of a running game, since the device may end a paused game without notice
    if (isPaused) MarkSession(false);
    if (!m_sceneLoaded) return;
    double now = Time::RealSinceStart();
    std::string suffix;
    // Paused at 100.0 and resumed at 112.6, this gives "resume after 13 s". A resume without a
    // noted pause gets no duration.
    if (!isPaused && m_pausedAt) suffix = Text::Format(" after {0} s", std::lrint(now - *m_pausedAt));
    m_pausedAt = isPaused ? std::optional(now) : std::nullopt;
    QVCrashlytics::AddBreadcrumb(isPaused ? "pause" : "resume" + suffix, "app");
}

void CrashlyticsLifecycleHost::OnFocus(bool hasFocus)
{
    // Stores the new state and compares the old one with it, so a repeated event adds no second
    // breadcrumb.
    if (!m_sceneLoaded || std::exchange(m_hasFocus, hasFocus) == hasFocus) return;
    QVCrashlytics::AddBreadcrumb(hasFocus ? "focus gained" : "focus lost", "app");
}

void CrashlyticsLifecycleHost::OnQuit() { MarkSession(false); }

void CrashlyticsLifecycleHost::OnDestroyed()
{
    Log::RemoveListener(m_logListener);
    // Deletes this run's crash file, and does nothing if Install never opened one.
    NativeCrashCapture::Uninstall();
}

// leaves this object out of the saved states of fights
void CrashlyticsLifecycleHost::Describe(Fields& f) { SKIPPED(f, *this); }
