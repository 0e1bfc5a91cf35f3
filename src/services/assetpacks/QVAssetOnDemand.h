// Assets and scenes by key, wherever they come from. All of them ship with the game on a desktop, so a key is the path
// of a packaged resource and nothing is left to download.
#pragma once

#include "engine/scene/Scenes.h"
#include "services/assetpacks/AssetDownload.h"
#include "services/assetpacks/AssetOperation.h"
#include "services/assetpacks/QVAsyncHandler.h"

// At rest: asset packs that a store delivers after the installation.
namespace QVAssetOnDemand {

template <class T> std::shared_ptr<AssetLoad<T>> LoadAssetsAsync(std::vector<std::string> keys)
{
    auto load = std::make_shared<AssetLoad<T>>(std::move(keys));
    load->Start();
    return load;
}
template <class T> std::shared_ptr<AssetLoad<T>> LoadAssetAsync(const std::string& key)
{
    return LoadAssetsAsync<T>({key});
}
std::shared_ptr<AssetDownload> DownloadDependenciesAsync(const std::string& key);
std::shared_ptr<AssetDownload> GetDownloadSizeAsync(const std::string& key);
std::shared_ptr<SceneLoad> LoadSceneAsync(const std::string& sceneName, LoadMode mode);

std::shared_ptr<QVAsyncHandler> IsAllAssetPacksDownloaded();
/// Bytes still to come; -1 before anybody asked for the packs.
int64_t TotalDownloadSize();

}
