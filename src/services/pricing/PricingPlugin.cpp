#include "services/pricing/PricingPlugin.h"

#include "engine/net/MainThread.h"
#include "services/pricing/PricingItem.h"

// At rest: the price list.

void PricingPlugin::RefreshPricingItems(std::function<void()> callback, int)
{
    if (callback) MainThread::Post(std::move(callback));
}
bool PricingPlugin::IsInitialized() { return false; }
std::shared_ptr<PricingItem> PricingPlugin::GetItem(const std::string&) { return nullptr; }
