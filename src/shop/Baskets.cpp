/*
 * Finds the basket that a remote variable names, and withholds it as soon as one of its products
 * can't be bought any more.
 */
#include "shop/Baskets.h"

#include "items/tables/ItemTables.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "shop/StoreDataManager.h"

#include <algorithm>

const BasketItem* Baskets::Active()
{
    auto type = EnumFrom<eBasketCollectionType>(GameBalancingPlugin::GetVariableValue("ACTIVE_BASKET_OFFER"));
    // A value that names no basket type gives null here, so a misspelt variable just means that no
    // basket is offered.
    const BasketItem* basket =
        type ? ItemTables::Current().m_BasketCollection.Find(&BasketItem::m_eBasketCollectionType, *type) : nullptr;
    return basket && IsBasketAllItemValid(*basket) ? basket : nullptr;
}

std::vector<const StoreDataItem*> Baskets::GetBasketItemsList(const BasketItem& basket)
{
    std::vector<const StoreDataItem*> products;
    // Ids that the store doesn't know are skipped, so they have no say in IsBasketAllItemValid()
    // either.
    for (const std::string& id : basket.m_BItemIDs)
        if (const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(id))
            products.push_back(product);
    return products;
}

bool Baskets::IsBasketAllItemValid(const BasketItem& basket)
{
    return std::ranges::all_of(GetBasketItemsList(basket),
                               [](const StoreDataItem* product) { return product->PurchasesLeft().value_or(0) > 0; });
}
