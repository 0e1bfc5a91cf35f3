/*
 * Fetches the price list in up to two requests: the first asks for its version, the second for all
 * items if that version or the stored file is missing here. Both paths end in Finish, which picks
 * a list in the background and then calls back. The service's items come before the stored file,
 * and that before the packaged list. The stored version and the file at CatalogPath belong
 * together, so the version is written only once the file has been.
 */
#include "services/pricing/PricingTool.h"

#include "engine/data/Text.h"
#include "engine/net/ThreadPool.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/QVEngineManager.h"
#include "services/pricing/PackagedPrices.h"
#include "services/utilities/Convert.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVJsonHelper.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

// noVersion is what StoredVersion returns on a device that has not stored a list yet, and what
// ForgetVersion writes back.
constexpr const char *KEY_VERSION = "QV_PRICING_DATA_VERSION", *noVersion = "0.0.0";
// Applies to each of the two requests separately.
constexpr int timeoutSeconds = 10;
// number of currencies, and of prices, that each item has; the number of its additional texts ("Extra_1") is lower by
// one
constexpr int slots = 11;

namespace {

struct Request
{
    std::string Action, GameId, UniqueIdentifier, GameVersion;
    void Describe(Fields& f) { MEMBERS(f, Action, GameId, UniqueIdentifier, GameVersion); }
};

/// An item in the format of the older service: a bool is the text "y" if it is true, and the numbers of currencies and
/// prices begin with 1, as in "Currency1" and "Price1".
struct Item
{
    std::string Category, newItem, HotSelling, ItemName, OnSale, IsDiscounted, DiscountValue;
    // Counted from 0 here but from 1 in the texts: extras[0] is "Extra_1" and extras[9] is
    // "Extra_10".
    std::array<std::string, slots - 1> extras;
    std::map<std::string, std::string> Currency;
    std::map<std::string, int> Price;
    int Order = 0, Quantity = 0;

    // Serves both the service's answer and the file on the device, so a change here also affects
    // files that were stored earlier.
    void Describe(Fields& f)
    {
        MEMBERS(f, Category, newItem, HotSelling, ItemName, OnSale, IsDiscounted, DiscountValue);
        for (size_t i = 0; i < extras.size(); ++i) f("Extra_" + std::to_string(i + 1), extras[i]);
        MEMBERS(f, Currency, Price, Order, Quantity);
    }
};
using Items = std::map<std::string, Item>;

struct ItemList
{
    std::vector<Item> Items;
    void Describe(Fields& f) { f("Items", Items).EachForItself(); }
};

// Any other text counts as no, including the empty one of a field that was absent.
bool IsYes(const std::string& answer) { return Text::EqualsIgnoringCase(answer, "y"); }

PricingItem ToPricingItem(const Item& old)
{
    PricingItem item;
    item.itemName = old.ItemName;
    item.categoryName = old.Category;
    item.discountAmount = old.DiscountValue;
    item.isNewItem = IsYes(old.newItem);
    item.isHotSale = IsYes(old.HotSelling);
    item.isOnSale = IsYes(old.OnSale);
    item.isDiscounted = IsYes(old.IsDiscounted);
    item.quantity = old.Quantity;
    item.itemOrder = old.Order;
    for (size_t i = 0; i < old.extras.size(); ++i) item.SetExtra("Extra_" + std::to_string(i + 1), old.extras[i]);
    // Joins the two maps by number: "Currency3" = "gold" and "Price3" = 50 become a price of 50 in
    // gold. Without "Price3" the price is 0; without a currency the number is skipped, even if it
    // has a price.
    for (int slot = 1; slot <= slots; ++slot) {
        auto currency = old.Currency.find("Currency" + std::to_string(slot));
        auto price = old.Price.find("Price" + std::to_string(slot));
        if (currency == old.Currency.end() || currency->second.empty()) continue;
        item.SetPrice(currency->second, price == old.Price.end() ? 0 : price->second);
    }
    return item;
}

std::string CatalogPath() { return QVEngineManager::GetQVPluginsDataFolderPath() + "/item_data.bin"; }

/// Reads the items from the service's answer, which may be a JSON text inside a JSON text. If two items have the same
/// name, the first one counts.
Items ParseServerResponse(const std::string& text)
{
    std::string_view plain = text;
    // Turns the escaped quotes of a nested text into plain ones before the outer quotes are
    // stripped. The result needs a variable of its own because "plain" only points into it.
    std::string unwrapped = Text::Replace(plain, "\\\"", "\"");
    plain = unwrapped;
    while (plain.starts_with('"')) plain.remove_prefix(1);
    while (plain.ends_with('"')) plain.remove_suffix(1);
    Items items;
    for (Item& item : QVJsonHelper::Deserialize<ItemList>(plain).value_or(ItemList()).Items) {
        // The key is a copy, so that the item keeps its ItemName, which ToPricingItem reads later.
        std::string name = item.ItemName;
        items.emplace(std::move(name), std::move(item));
    }
    return items;
}

std::shared_ptr<PricingItemCollection> ToPrices(const Items& items)
{
    // Null instead of an empty collection lets callers recognize a missing list by the pointer
    // alone.
    if (items.empty()) return nullptr;
    auto prices = std::make_shared<PricingItemCollection>();
    for (const auto& [name, item] : items)
        prices->items[name][PricingItemCollection::forEverybody] = ToPricingItem(item);
    return prices;
}

struct Outcome
{
    std::shared_ptr<PricingItemCollection> prices;
    bool isStored = false; // whether the service's list was stored on this device
};

// Runs in the background. An answer without items, as after a failed or skipped request, leads to
// the stored file.
Outcome ChooseNewestList(const std::string& answer)
{
    Outcome outcome;
    Items items = ParseServerResponse(CryptoUtil::DecryptData(answer).value_or(""));
    if (!items.empty()) {
        // If encrypting or writing fails, the new prices are still used now, but isStored stays
        // false and the version isn't recorded.
        std::optional<std::string> encrypted = CryptoUtil::EncryptData(QVJsonHelper::Serialize(items));
        outcome.isStored = encrypted && Util::WriteFile(CatalogPath(), *encrypted);
    } else {
        // The file holds the items as a map by name, not in the service's list format. Each step
        // that fails yields an empty map in the end.
        std::string stored = CryptoUtil::DecryptData(Util::ReadFile(CatalogPath()).value_or("")).value_or("");
        items = QVJsonHelper::Deserialize<Items>(stored).value_or(Items());
        // Deletes a damaged file, which would otherwise count as the service's current list.
        if (items.empty()) Util::DeleteFile(CatalogPath());
    }
    outcome.prices = items.empty() ? PricingTool::ReadPackaged() : ToPrices(items);
    return outcome;
}

std::string StoredVersion() { return QVPlayerPref::GetString(KEY_VERSION, noVersion); }

void Ask(const std::string& action, const std::string& path, std::function<void(const std::string& answer)> done)
{
    // The values are assigned by position, so they must follow the order of the members.
    // GameVersion receives the version of the stored price list.
    Request request{action, ProjectManager::GetInstance().GameId(), DeviceInfoManager::GetDeviceUniqueIdentifier(),
                    StoredVersion()};
    // A failed request is passed on as an empty text, so the chain continues to the stored or
    // packaged list.
    auto read = [done](const NetworkUtil::Answer& answer, const ResponseHeader&) { done(answer.value_or("")); };
    NetworkUtil::WebRequest_Post(ProjectManager::GetInstance().pricingToolUrl + path, QVJsonHelper::Serialize(request),
                                 timeoutSeconds, read, "PricingTool." + action + "()->>");
}

// An empty answer means that there is nothing new to store; an empty version leaves the recorded
// one unchanged.
void Finish(const std::string& answer, const std::string& version, const OnPrices& callback)
{
    ThreadPool::Run(
        {}, [answer] { return ChooseNewestList(answer); },
        [=](const Outcome& outcome) {
            if (outcome.isStored && !version.empty()) QVPlayerPref::SetString(KEY_VERSION, version);
            if (callback) callback(outcome.prices);
        });
}

}

std::shared_ptr<PricingItemCollection> PricingTool::ReadPackaged()
{
    const std::string list = PackagedPrices::Read("");
    std::shared_ptr<PricingItemCollection> prices = ToPrices(ParseServerResponse(list));
    if (!prices && !list.empty()) {
        // Parses the list a second time only to learn the reason for the message, since
        // ParseServerResponse drops it.
        const Result<Json> read = Json::Parse(list);
        Debug::LogError("The packaged price list has no prices: " + (read ? std::string("no items") : read.Error()));
    }
    return prices;
}

// Leaves the stored file in place, so it can still be used if the next request fails.
void PricingTool::ForgetVersion() { QVPlayerPref::SetString(KEY_VERSION, noVersion); }

void PricingTool::RefreshPricingData(OnPrices callback)
{
    // Goes through Finish even without a request, so that the callback still comes later, as
    // promised.
    if (ProjectManager::GetInstance().pricingToolUrl.empty()) return Finish("", "", callback);
    Ask("GetVersion", "getVersion", [callback](const std::string& answer) {
        Result<Json> told = Json::Parse(CryptoUtil::DecryptData(answer).value_or("{}"));
        // An empty version differs from noVersion and from whatever Finish stores, so the items
        // are requested all the same.
        std::string version = told ? Convert::ToText((*told)["Version"]) : "";
        // The version alone isn't enough, since ChooseNewestList may have deleted a damaged file
        // while its version is still recorded.
        bool isCurrent = version == StoredVersion() && Util::IsFileExist(CatalogPath());
        if (isCurrent) return Finish("", "", callback);
        Ask("GetAllItems", "getItemData", [=](const std::string& items) { Finish(items, version, callback); });
    });
}
