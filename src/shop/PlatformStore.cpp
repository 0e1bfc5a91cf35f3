/*
 * Holds the one store that purchases go through, and provides a default that answers each request
 * without a receipt.
 */
#include "shop/PlatformStore.h"

#include "engine/net/MainThread.h"
#include "services/logging/GameLog.h"
#include "shop/StoreDataItem.h"

static std::unique_ptr<PlatformStore>& Store()
{
    static auto& store = *new std::unique_ptr<PlatformStore>(std::make_unique<PlatformStore>());
    return store;
}

PlatformStore& PlatformStore::Current() { return *Store(); }
void PlatformStore::SetStore(std::unique_ptr<PlatformStore> store)
{
    // Null is replaced by a new default, so Store() is never empty and Current() can dereference
    // it.
    Store() = store ? std::move(store) : std::make_unique<PlatformStore>();
}

void PlatformStore::Purchase(const StoreDataItem& product, int, Answer answer)
{
    GameLog::Warn("There is no store on this device that could sell " + product.m_ItemID);
    // Posted rather than called at once, so that the caller has finished its own work before the
    // answer arrives.
    MainThread::Post([answer = std::move(answer)] { answer(std::nullopt); });
}

void PlatformStore::AskForRenewal(const std::string&, Answer answer)
{
    MainThread::Post([answer = std::move(answer)] { answer(std::nullopt); });
}
