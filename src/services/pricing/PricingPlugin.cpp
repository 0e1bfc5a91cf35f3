#include "services/pricing/PricingPlugin.h"

#include "services/logging/Debug.h"
#include "services/pricing/PricingTool.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/utilities/ProjectManager.h"

static std::shared_ptr<PricingItemCollection> s_prices;

/// Returns whether the older pricing service is used. This is decided only once while the program runs, since the lists
/// of the two services can't be mixed.
static bool ShouldUseOldPlugin()
{
    static const bool shouldUse = [] {
        const ProjectManager& project = ProjectManager::GetInstance();
        if (project.pricingToolUrl_v2.empty()) return true;
        if (project.pricingToolUrl.empty()) return false;
        std::string value = GameBalancingPlugin::GetVariableValue("QV_SHOULD_USE_NEW_PRICING_PLUGIN");
        return !Text::EqualsIgnoringCase(value, "true");
    }();
    return shouldUse;
}

void PricingPlugin::RefreshPricingItems(std::function<void()> callback, int timeoutInSeconds)
{
    auto finish = [callback = std::move(callback)](std::shared_ptr<PricingItemCollection> prices) {
        s_prices = std::move(prices);
        if (callback) callback();
    };
    if (ShouldUseOldPlugin())
        PricingTool::RefreshPricingData(finish);
    else
        Pricing::RefreshPricingItems(finish, timeoutInSeconds);
}

bool PricingPlugin::IsInitialized() { return s_prices && s_prices->IsValid(); }

std::shared_ptr<PricingItem> PricingPlugin::GetItem(const std::string& itemName)
{
    if (!IsInitialized()) {
        Debug::Log("QVPricingPlugins.GetItem->>PricingPlugin is not initialized");
        return nullptr;
    }
    PricingItem* item = s_prices->GetItem(itemName);
    if (!item) Debug::LogFormat("PricingItemCollection->>GetItem->>item not exist in pricing data list: {0}", itemName);
    // this pointer keeps the whole price list in memory, to which the item belongs
    return item ? std::shared_ptr<PricingItem>(s_prices, item) : nullptr;
}
