#include "core/helpers/AnrContext.h"

#include "engine/scene/Scenes.h"
#include "services/crashreports/QVCrashlytics.h"

#include <map>

void AnrContext::Start()
{
    static Connection& sceneLoaded = *new Connection;
    sceneLoaded = Scenes::Loaded().Connect([](Scene& scene, LoadMode mode) {
        if (mode == LoadMode::Single) Set("zpl_scene", scene.Name());
    });
}

void AnrContext::Set(const std::string& key, const std::string& value)
{
    static auto& values = *new std::map<std::string, std::string>;
    auto [known, isNew] = values.try_emplace(key, "-");
    if (!isNew && known->second == value) return;
    QVCrashlytics::SetCustomKey(key, value); // this works even before crash reporting has started
    QVCrashlytics::AddBreadcrumb(key + " " + known->second + " -> " + value, "anr_ctx");
    known->second = value;
}
