/*
 * Passes loads on to QVAssetOnDemand and remembers them, so that they can be released in groups.
 * Assets are collected by release tag, scenes by name, and the names of tracked scenes are also
 * kept in a list. When the main scene changes, ReleaseAddressableAsset() compares the previous
 * state of the game with the current one and lets go of what belonged to the old one. GameManager
 * must therefore have set both states before that call.
 */
#include "game/assets/AssetBundleHandler.h"

#include "engine/base/program/Log.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/render/Texture.h"
#include "game/GameManager.h"

#include <algorithm>
#include <map>

// tag of the assets that a fight loads for its moves; all assets with a tag are released together
static constexpr const char* moveInfoTag = "MoveInfo";
// Unloaded when the game goes from the menus to a fight.
static constexpr const char* menuScene = "_MenuBackground";

static std::map<std::string, std::vector<std::shared_ptr<AssetOperation>>>& AsyncOperationCollection()
{
    // Created at the first use and never destroyed, so it can still be used while other static
    // objects are being destroyed at exit.
    static auto* collection = new std::map<std::string, std::vector<std::shared_ptr<AssetOperation>>>;
    return *collection;
}
static std::map<std::string, std::shared_ptr<SceneLoad>>& SceneInstanceCollection()
{
    static auto* collection = new std::map<std::string, std::shared_ptr<SceneLoad>>;
    return *collection;
}
static std::vector<std::string>& SceneTracker()
{
    static auto* tracker = new std::vector<std::string>;
    return *tracker;
}

std::shared_ptr<Texture> AssetBundleHandler::LoadTextureSync(const std::string& key, const std::string& releaseTag)
{
    auto load = LoadAssetAsync<Texture>(key, releaseTag);
    // Blocks the caller until the picture is there. Without a tag, nothing here holds it after the
    // return except the returned pointer.
    load->WaitForCompletion();
    return load->Result();
}

bool AssetBundleHandler::IsAssetExistSync(const std::string& label, const std::string& key)
{
    // only pictures can be looked for; for other kinds of assets, the answer is always no
    if (label != "Texture2D") return false;
    std::vector<std::string> keys = Resources::ListAll(typeid(Texture));
    // A part of the key is enough: looking for "Belt" also finds "GoldBelt".
    return std::any_of(keys.begin(), keys.end(), [&](const std::string& known) { return Text::Contains(known, key); });
}

void AssetBundleHandler::TrackOperationHandler(const std::string& releaseTag, std::shared_ptr<AssetOperation> handle)
{
    // Handles without a tag aren't stored, so ReleaseAllTrackOperations() doesn't reach them.
    if (!releaseTag.empty()) AsyncOperationCollection()[releaseTag].push_back(std::move(handle));
}

void AssetBundleHandler::ReleaseOperations(const std::string& releaseTag)
{
    // Takes the whole group out of the map before its handles are released. A second call with the
    // same tag finds nothing and returns. The extracted node also keeps its key alive, which
    // matters when ReleaseAllTrackOperations() passes a reference to that very key.
    auto group = AsyncOperationCollection().extract(releaseTag);
    if (group.empty()) return;
    for (const auto& handle : group.mapped()) handle->Release();
}

void AssetBundleHandler::ReleaseAllTrackOperations()
{
    while (!AsyncOperationCollection().empty()) ReleaseOperations(AsyncOperationCollection().begin()->first);
}

std::shared_ptr<SceneLoad> AssetBundleHandler::LoadSceneAsync(const std::string& sceneName, bool track, LoadMode mode)
{
    std::shared_ptr<SceneLoad> load = QVAssetOnDemand::LoadSceneAsync(sceneName, mode);
    // There is one entry for each name: a later load of the same scene replaces the earlier one.
    SceneInstanceCollection()[sceneName] = load;
    if (track) SceneTracker().push_back(sceneName);
    return load;
}

/// Unloads a scene that is still being loaded, as soon as it is complete.
static void UnloadOnceLoaded(const std::shared_ptr<SceneLoad>& load)
{
    // Posts itself to the main thread again until the load is done; the copied pointer keeps the
    // load alive meanwhile.
    if (!load->isDone) {
        MainThread::Post([load] { UnloadOnceLoaded(load); });
        return;
    }
    if (Scenes::Find(load->name))
        Scenes::Unload(load->name);
    else
        Log::Warning("AssetBundleHandler.UnloadScene: handle for '" + load->name +
                     "' was already invalid — skipping release. The scene isn't loaded.");
}

void AssetBundleHandler::UnloadScene(const std::string& sceneName)
{
    // The entry is removed at once, even if the scene is still loading, so a second call does
    // nothing. Names that were never loaded here are ignored.
    auto scene = SceneInstanceCollection().extract(sceneName);
    if (!scene.empty()) UnloadOnceLoaded(scene.mapped());
}

void AssetBundleHandler::UnloadSceneTracker()
{
    // Empties the list first and goes through the old contents. A name that was tracked twice does
    // no harm, since its second turn finds no entry.
    for (const std::string& sceneName : std::exchange(SceneTracker(), {})) UnloadScene(sceneName);
}

void AssetBundleHandler::ReleaseAddressableAsset()
{
    // Only the two ways between menu and fight release anything; other changes of state, such as
    // from INTRO, leave all as it is.
    eGameState from = GameManager::m_statePrev, to = GameManager::m_state;
    if (from == eGameState::GAME && to == eGameState::MENU) {
        ReleaseOperations(moveInfoTag);
        UnloadSceneTracker();
    } else if (from == eGameState::MENU && to == eGameState::GAME) {
        ReleaseMenuAddressableAssets();
    }
}

void AssetBundleHandler::ReleaseMenuAddressableTexture()
{
    for (const char* tag : {MenuEventCardTexture, MenuModeBGMaterial, MenuStoreTexture}) ReleaseOperations(tag);
}

void AssetBundleHandler::ReleaseMenuAddressableAssets()
{
    ReleaseMenuAddressableTexture();
    UnloadScene(menuScene);
}

std::shared_ptr<AssetDownload> AssetBundleHandler::DownloadDependenciesAsync(const std::string& key)
{
    return QVAssetOnDemand::DownloadDependenciesAsync(key);
}
std::shared_ptr<AssetDownload> AssetBundleHandler::GetDownloadSizeAsync(const std::string& key)
{
    return QVAssetOnDemand::GetDownloadSizeAsync(key);
}
std::shared_ptr<QVAsyncHandler> AssetBundleHandler::IsAllAssetPacksDownloaded()
{
    return QVAssetOnDemand::IsAllAssetPacksDownloaded();
}

std::string AssetBundleHandler::FormatSize(int64_t bytes, float progress)
{
    // 52,428,800 bytes at a progress of 0.25 give 50 in total and 12.5 done.
    constexpr float megabyte = 1024.0f * 1024.0f;
    float total = static_cast<float>(bytes) / megabyte;
    float done = static_cast<float>(bytes) * progress / megabyte;
    return Text::Format("{0:F2}{2}/{1:F2}{2}", done, total, "MB");
}
