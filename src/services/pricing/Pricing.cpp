#include "services/pricing/Pricing.h"

#include "engine/net/ThreadPool.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/QVEngineManager.h"
#include "services/pricing/PackagedPrices.h"
#include "services/pricing/PricingTool.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVJsonHelper.h"
#include "services/utilities/Util.h"

namespace {

using Prices = std::shared_ptr<PricingItemCollection>; // a price list; null if there is none

struct ServerRequest
{
    std::string gameId;
    double serverItemVersion = -1.0;
    std::string deviceId;

    void Describe(Fields& f) { MEMBERS(f, gameId, serverItemVersion, deviceId); }
};

Prices Parse(const std::optional<std::string>& text)
{
    auto prices = QVJsonHelper::Deserialize<PricingItemCollection>(text.value_or(""));
    return prices ? std::make_shared<PricingItemCollection>(std::move(*prices)) : nullptr;
}

std::string StoredPath() { return QVEngineManager::GetQVPluginsDataFolderPath() + "/items_data_v2.bin"; }

Prices ReadStored()
{
    Prices stored = Parse(CryptoUtil::DecryptData(Util::ReadFile(StoredPath()).value_or("")));
    return stored && stored->IsValid() ? stored : nullptr;
}

Prices ReadAnswer(const NetworkUtil::Answer& answer)
{
    std::optional<std::string> packed = answer ? CryptoUtil::DecryptBytes(*answer) : std::nullopt;
    return Parse(packed ? Util::DecompressBytes(*packed) : std::nullopt);
}

void Store(const PricingItemCollection& prices)
{
    std::optional<std::string> encrypted = CryptoUtil::EncryptData(QVJsonHelper::Serialize(prices));
    bool isStored = encrypted && Util::WriteFile(StoredPath(), *encrypted);
    Debug::LogFormat("QVPricingPlugins->>SavePricingDataToLocalStorage->>Status: {0}", isStored);
}

Prices Choose(Prices offered, const Prices& stored)
{
    if (offered && !offered->isError && offered->shouldMergeWithLocalData && stored) {
        stored->Merge(std::move(*offered));
        offered = stored;
    }
    if (offered && offered->IsValid()) {
        Store(*offered);
        return offered;
    }
    Debug::Log("QVPricingPlugins->>ParseJsonToPricingItems->>Now parsing local pricing data");
    if (stored) return stored;
    Prices packaged = Parse(PackagedPrices::Read("_v2"));
    return packaged ? packaged : PricingTool::ReadPackaged();
}

void Send(const Prices& stored, const OnPrices& callback, int timeoutInSeconds)
{
    ServerRequest request{.gameId = ProjectManager::GetInstance().GameId(),
                          .deviceId = DeviceInfoManager::GetDeviceUniqueIdentifier()};
    if (stored) request.serverItemVersion = stored->serverItemVersion;
    auto finish = [callback](const Prices& chosen) {
        if (callback) callback(chosen);
    };
    auto choose = [=](const NetworkUtil::Answer& answer, const ResponseHeader&) {
        ThreadPool::Run({}, [=] { return Choose(ReadAnswer(answer), stored); }, finish);
    };
    NetworkUtil::WebRequest_Post(ProjectManager::GetInstance().pricingToolUrl_v2 + "getItemData2.0",
                                 QVJsonHelper::Serialize(request), timeoutInSeconds, choose,
                                 "QVPricingPlugins->>RefreshPricingItems");
}

}

void Pricing::RefreshPricingItems(OnPrices callback, int timeoutInSeconds)
{
    ThreadPool::Run({}, ReadStored, [=](const Prices& stored) { Send(stored, callback, timeoutInSeconds); });
}
