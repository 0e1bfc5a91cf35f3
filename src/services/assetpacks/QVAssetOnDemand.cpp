#include "services/assetpacks/QVAssetOnDemand.h"

#include "engine/data/JsonRecords.h"
#include "engine/net/MainThread.h"
#include "engine/net/WebRequest.h"
#include "services/analytics/Reports.h"
#include "services/assetpacks/AssetPackBackupManager.h"
#include "services/platform/Device.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/ServiceSettings.h"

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

// --- Packs

namespace {

/// The answer of a content server to /packs/KRAVIX-VERSION.
struct AssetPackBundleConfig
{
    std::vector<QVAssetPack> packs;

    void Describe(Fields& f) { f("packs", packs).EachForItself(); }
};

std::vector<QVAssetPack>& MissingPacks()
{
    static auto& missing = *new std::vector<QVAssetPack>;
    return missing;
}

/// Returns the running download, even if no screen shows it any more.
std::weak_ptr<QVAsyncOperationHandler>& LoadUnderWay()
{
    static auto& load = *new std::weak_ptr<QVAsyncOperationHandler>;
    return load;
}

/// Reads the list of packs; absent if the answer contains none. A login page or an error page also arrives as a
/// success, and must not delete any packs.
std::optional<std::vector<QVAssetPack>> PacksIn(const WebResponse& response)
{
    const Json told = response.IsSuccess() ? Json::Parse(response.body).ValueOr({}) : Json();
    if (!told["packs"].IsList()) return std::nullopt;
    std::vector<QVAssetPack> packs = ParseRecord<AssetPackBundleConfig>(response.body).ValueOr({}).packs;
    std::erase_if(packs, [](const QVAssetPack& pack) { return !pack.IsSound(); });
    return packs;
}

void Answer(QVAsyncHandler& handler, std::vector<QVAssetPack> missing)
{
    QVAsyncHandler::Sizes sizes;
    for (const QVAssetPack& pack : missing) sizes[pack.name] = pack.size;
    MissingPacks() = std::move(missing);
    handler.OnOperationComplete(std::move(sizes));
    s_remainingDownloadSize = handler.TotalDownloadSize();
}

}

bool QVAssetOnDemand::HasAddress() { return !ServiceSettings::Get().contentNetworkUrl.empty(); }

std::shared_ptr<QVAsyncHandler> QVAssetOnDemand::IsAllAssetPacksDownloaded()
{
    auto handler = std::make_shared<QVAsyncHandler>();
    if (!HasAddress()) {
        MainThread::Post([handler] { Answer(*handler, {}); });
        return handler;
    }
    constexpr float longestWait = 5.0f; // longest time that the game's start waits for the server's answer, in seconds
    WebRequest request = WebRequest::Get(ServiceSettings::Get().contentNetworkUrl + "/packs/" + Device::BuildVersion());
    request.timeoutSeconds = longestWait;
    request.Send({}, [handler](const WebResponse& response) {
        std::optional<std::vector<QVAssetPack>> packs = PacksIn(response);
        if (!packs) return Answer(*handler, {});
        AssetPackBackupManager::ApplyServerList(*packs);
        std::erase_if(*packs, AssetPackBackupManager::IsAssetPackExistInBackupFolder);
        // While another download is running, the answer is that no packs are missing. Packs that it doesn't bring are
        // loaded after it.
        if (const auto load = LoadUnderWay().lock(); load && !load->IsDone()) packs->clear();
        Reports::Record("SendQVAForDownloadStatusCheck", {{"isDownloaded", packs->empty()}});
        Answer(*handler, std::move(*packs));
    });
    return handler;
}

std::shared_ptr<QVAsyncOperationHandler> QVAssetOnDemand::DownloadAllOnDemandAssetPacks()
{
    auto handler = std::make_shared<QVAsyncOperationHandler>(std::exchange(MissingPacks(), {}));
    LoadUnderWay() = handler;
    Reports::Record("SendDownloadStartQVAEvent", {{"packs", handler->Packs()}});
    handler->Start();
    return handler;
}

constexpr const char* consentShown = "QV_ASSET_BUNDLE_CONSENT_POPUP";

/// Whether the player must be asked before a download, whatever network they use. At rest: questions only for players
/// on a mobile network, which a desktop doesn't recognise.
bool QVAssetOnDemand::CanShowConsentPopupForDownload()
{
    return QVPlayerPref::GetInt(consentShown, 0) == 0 &&
           GameBalancingPlugin::GetVariableValue("QV_AB_DOWNLOAD_CONSENT_POPUP").empty();
}
void QVAssetOnDemand::SetConsentPopupShownToUser() { QVPlayerPref::SetInt(consentShown, 1); }

int64_t QVAssetOnDemand::TotalDownloadSize() { return s_remainingDownloadSize; }
