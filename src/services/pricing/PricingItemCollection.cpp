#include "services/pricing/PricingItemCollection.h"

#include "engine/base/Fields.h"

void PricingItemCollection::Describe(Fields& f)
{
    MEMBERS(f, userCohortIds, serverItemVersion);
    f("isError", isError).Key("error");
    MEMBERS(f, shouldMergeWithLocalData, items);
}

PricingItem* PricingItemCollection::GetItem(const std::string& itemName)
{
    auto named = items.find(itemName);
    if (named == items.end()) return nullptr;
    auto& variants = named->second;
    auto variant = variants.end();
    for (size_t i = 0; i < userCohortIds.size() && variant == variants.end(); ++i)
        if (userCohortIds[i] != 0) variant = variants.find(std::to_string(userCohortIds[i]));
    if (variant == variants.end()) variant = variants.find(forEverybody);
    if (variant == variants.end()) return nullptr;
    variant->second.itemName = itemName;
    return &variant->second;
}

void PricingItemCollection::Merge(PricingItemCollection newer)
{
    userCohortIds = std::move(newer.userCohortIds);
    serverItemVersion = newer.serverItemVersion;
    isError = newer.isError;
    for (auto& [name, variants] : newer.items) items[name] = std::move(variants);
}
