/*
 * Loads the settings when the first scene is about to load and starts logging with them. A missing
 * or unreadable file doesn't prevent the start: the default configuration is used instead.
 * Register only connects Init to the loop's event; Init does the work.
 */
#include "services/logging/QVPluginLoggingBootstrap.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/TextAsset.h"
#include "engine/scene/Loop.h"
#include "services/logging/QVLogs.h"
#include "services/logging/QVLogsConfigAsset.h"
#include "services/logging/filters/NativeLogExclusion.h"

static constexpr const char* DefaultResourcePath = "QVLogsConfig";

static void LogBootstrap(std::string_view message)
{
    // Uses the engine's own log, since these messages are written before QV Logs has started.
    if constexpr (Engine::isDevelopmentBuild) Log::Info("[QVLogs] " + std::string(message));
}

static void InitializeFromResources(const std::string& path)
{
    std::shared_ptr<TextAsset> asset = Resources::Load<TextAsset>(path);
    if (!asset) {
        LogBootstrap("No QVLogsConfig asset found, using default config");
        QVLogs::EnsureInitialized();
        return;
    }
    LogBootstrap("Initializing from Resources/" + path);
    Result<QVLogsConfigAsset> settings = ParseRecord<QVLogsConfigAsset>(asset->Text());
    // A file that can't be parsed is reported in every build, unlike a missing one, which is
    // mentioned in development builds only.
    if (!settings) Log::Error(path + ": " + settings.Error());
    QVLogs::Initialize(settings ? settings->ToConfig() : QVLogsConfig::CreateDefault());
}

void QVPluginLoggingBootstrap::Init()
{
    LogBootstrap("QVPluginLoggingBootstrap.Init (BeforeSceneLoad) called");
    InitializeFromResources(DefaultResourcePath);
    NativeLogExclusion::Install();
}

void QVPluginLoggingBootstrap::Register()
{
    // Static, so that the connection outlives this call. A further call assigns a new one to it.
    static Connection beforeFirstScene;
    beforeFirstScene = Loop::BeforeFirstScene().Connect(Init);
}
