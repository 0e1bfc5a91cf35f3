// Loads assets and scenes by key, wherever they are stored. On a desktop, all of them are shipped with the game, so a
// key is the path of a packaged resource. A content server may offer packs with newer ones, which then take precedence.
#pragma once

#include "engine/scene/Scenes.h"
#include "services/assetpacks/AssetDownload.h"
#include "services/assetpacks/AssetOperation.h"
#include "services/assetpacks/QVAsyncHandler.h"
#include "services/assetpacks/QVAsyncOperationHandler.h"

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

/// Whether a content server is set.
bool HasAddress();
/// Asks the server which packs are missing. The answer is none if there is no content server, if it can't be reached,
/// or while a download is running. Packs that the server no longer offers are deleted.
std::shared_ptr<QVAsyncHandler> IsAllAssetPacksDownloaded();
/// Downloads the packs that were missing according to the last answer.
std::shared_ptr<QVAsyncOperationHandler> DownloadAllOnDemandAssetPacks();
/// Whether the player must be asked before a download: only until the player has agreed once, and only if the remote
/// variable "QV_AB_DOWNLOAD_CONSENT_POPUP" is empty.
bool CanShowConsentPopupForDownload();
void SetConsentPopupShownToUser();
/// Returns how many bytes remain to be downloaded; -1 before the server was first asked.
int64_t TotalDownloadSize();

}
