#include "services/assetpacks/QVAssetOnDemand.h"

#include "engine/net/MainThread.h"

static int64_t s_remainingDownloadSize = -1;

std::shared_ptr<AssetDownload> QVAssetOnDemand::DownloadDependenciesAsync(const std::string& key)
{
    auto download = std::make_shared<AssetDownload>();
    download->Start();
    return download;
}
std::shared_ptr<AssetDownload> QVAssetOnDemand::GetDownloadSizeAsync(const std::string& key)
{
    return DownloadDependenciesAsync(key);
}

std::shared_ptr<SceneLoad> QVAssetOnDemand::LoadSceneAsync(const std::string& sceneName, LoadMode mode)
{
    return Scenes::Load(sceneName, mode);
}

std::shared_ptr<QVAsyncHandler> QVAssetOnDemand::IsAllAssetPacksDownloaded()
{
    auto handler = std::make_shared<QVAsyncHandler>();
    MainThread::Post([handler] {
        s_remainingDownloadSize = 0;
        handler->OnOperationComplete({});
    });
    return handler;
}

int64_t QVAssetOnDemand::TotalDownloadSize() { return s_remainingDownloadSize; }
