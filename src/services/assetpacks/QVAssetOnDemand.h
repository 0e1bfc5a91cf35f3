// Assets and scenes by key, wherever they come from. All of them ship with the game on a desktop, so a key is the path
// of a packaged resource. A content address may have packs of newer ones, which the game then looks into first.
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

/// Whether anybody has packs for this build.
bool HasAddress();
/// Nothing is missing without an address, while it can't be reached, and while some still load. What it has withdrawn
/// is deleted.
std::shared_ptr<QVAsyncHandler> IsAllAssetPacksDownloaded();
/// Loads the packs that the last answer has named as missing.
std::shared_ptr<QVAsyncOperationHandler> DownloadAllOnDemandAssetPacks();
/// Whether he is to be asked before anything comes down: until he has agreed once, where the remote variable
/// "QV_AB_DOWNLOAD_CONSENT_POPUP" doesn't say otherwise.
bool CanShowConsentPopupForDownload();
void SetConsentPopupShownToUser();
/// Bytes still to come; -1 before anybody asked for the packs.
int64_t TotalDownloadSize();

}
