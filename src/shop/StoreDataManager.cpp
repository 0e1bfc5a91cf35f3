/*
 * Loads the store's sections, completes their products from the price list, and answers which
 * products and sections a player gets to see. Loading goes in a fixed order: sections, changes
 * from the lite file, prices, pictures. Afterwards lookups run through FindItem(), while the
 * screens ask for sections by index. Section 0 is special: it gathers the featured products of all
 * sections. Running offers aren't part of the loaded lists; they are mixed into copies when the
 * groups of the offer section are requested.
 */
#include "shop/StoreDataManager.h"

#include "core/data/LiteFile.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/net/WebAddress.h"
#include "engine/scene/Wait.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/Givable.h"
#include "services/images/QVImageUtil.h"
#include "services/logging/GameLog.h"
#include "services/pricing/PricingItem.h"
#include "shop/StoreExtras.h"
#include "shop/offers/OfferManager.h"

#include <algorithm>
#include <limits>

void StoreSectionGroup::Describe(Fields& f) { MEMBERS(f, m_StoreGroupID, m_StoreDataItemList); }
void StoreSection::Describe(Fields& f)
{
    MEMBERS(f, m_StoreSectionIndex, m_StoreSectionID, m_StoreSectionDefault, m_StoreSectionOffer, m_StoreSectionDisplay,
            m_StoreSectionCharacter, m_minVipPassType, m_StoreSectionGroup);
}

bool StoreSection::ValidDisplay(eStoreDisplay display) const
{
    // ALL on either side fits everything. Otherwise both must be the same and not NONE, so a
    // section with NONE only appears when the caller asks for ALL.
    return display == eStoreDisplay::ALL || m_StoreSectionDisplay == eStoreDisplay::ALL ||
           (m_StoreSectionDisplay == display && display != eStoreDisplay::NONE);
}

// --- Loading

const StoreDataManager& StoreDataManager::Current()
{
    if (const auto* store = GameManager::Manager<StoreDataManager>()) return *store;
    // Until the game has a manager, callers share this store, which is loaded on first use. It has
    // no changes from the lite file and fetches no pictures, so nothing has to be waited for.
    static const StoreDataManager& packaged = *[] {
        auto* store = new StoreDataManager;
        store->InitializeNow();
        return store;
    }();
    return packaged;
}

Routine StoreDataManager::Initialize()
{
    m_StoreSectionList.Load();
    if (!LiteFile::IsOff("DISABLE_STORE_LITE")) {
        LiteFile lite("StoreData/StoreDataLite.txt");
        // Waiting comes before ApplyPrices(), because sections from the lite file replace loaded
        // ones and need their prices and extras as well.
        if (!lite.HasArrived()) co_await Until([&lite] { return lite.HasArrived(); });
        MergeLiteFileData(lite.Text());
    }
    ApplyPrices();
    FetchPictures();
}

void StoreDataManager::InitializeNow()
{
    m_StoreSectionList.Load();
    ApplyPrices();
}

void StoreDataManager::MergeLiteFileData(const std::string& json)
{
    DataTable<StoreSection> changed{"StoreData/StoreDataLite.txt", "m_StoreSectionList"};
    changed.Merge(json, &StoreSection::m_StoreSectionID);
    std::vector<StoreSection>& sections = m_StoreSectionList.All();
    // Sections are handled one after another, so each one is placed in a list that already
    // contains the changes before it.
    for (StoreSection& section : changed.All()) {
        auto known = std::ranges::find(sections, section.m_StoreSectionID, &StoreSection::m_StoreSectionID);
        // The place is taken before the section is erased, since erasing makes `known` invalid.
        // For a new section it is the end of the list.
        auto place = static_cast<size_t>(known - sections.begin());
        if (known != sections.end()) sections.erase(known);
        auto asked = static_cast<size_t>(section.m_StoreSectionIndex);
        // The index asked for wins if it lies within the list, which may be one shorter by now;
        // otherwise the old place stays. Of four sections, the one at 2 moves to the front with
        // index 0, but with index 3 or -1 it stays at 2. A new section with such an index goes to
        // the end.
        place = std::min(asked < sections.size() ? asked : place, sections.size());
        sections.insert(sections.begin() + static_cast<ptrdiff_t>(place), std::move(section));
    }
}

/// The product's place in the store's lists.
static int OrderOf(const StoreDataItem& product)
{
    std::shared_ptr<PricingItem> entry = product.PriceEntry();
    // Products without a price go to the end of the list.
    return entry ? entry->itemOrder : std::numeric_limits<int>::max();
}

/// Leaves out products that this version of the game doesn't know, since they are meant for newer versions.
static void LeaveOutUnknown(StoreSectionGroup& group)
{
    std::erase_if(group.m_StoreDataItemList, [](const StoreDataItem& product) {
        const bool isKnown = IsGivable({product.m_ItemCategory, product.m_subType1, product.m_subType2});
        if (!isKnown) GameLog::Error("The store has something that nobody knows: " + product.m_ItemID);
        return !isKnown;
    });
}

void StoreDataManager::ApplyPrices()
{
    prices.Load();
    for (StoreSection& section : m_StoreSectionList.All())
        for (StoreSectionGroup& group : section.m_StoreSectionGroup) {
            // The order matters: ApplyExtras() reads the price entry, which for products of a
            // chain only exists after ApplyPriceInChain(). Sorting comes last because it needs the
            // entries, too; products with the same itemOrder keep the catalogue's order.
            LeaveOutUnknown(group);
            for (StoreDataItem& product : group.m_StoreDataItemList) ApplyPriceInChain(product);
            ApplyExtras(group);
            std::ranges::stable_sort(group.m_StoreDataItemList, std::less<>(), OrderOf);
        }
}

/// Applies what the price list says about the products besides their prices, and removes products for which that is
/// invalid. A chained offer is a series of products, so it can be bought as often as it has products.
void StoreDataManager::ApplyExtras(StoreSectionGroup& group)
{
    std::erase_if(group.m_StoreDataItemList, [](StoreDataItem& product) {
        std::shared_ptr<PricingItem> entry = product.PriceEntry();
        // A product without an entry has nothing to apply and stays, whereas one whose extras are
        // invalid is removed.
        bool isSound = !entry || StoreExtras::Apply(product, *entry);
        if (!isSound) GameLog::Error("The price list makes no sense for a product: " + product.m_ItemID);
        // Set after the extras, so the length of the chain wins over any other limit: a chain of
        // three products can be bought three times.
        if (product.m_ItemCategory == eItemCategory::CHAINED_OFFER)
            product.m_PurchaseLimitCount = static_cast<int>(product.m_chainedOfferItemDataList.size());
        return !isSound;
    });
}

void StoreDataManager::ApplyPriceInChain(StoreDataItem& product) const
{
    // The search for a chain is only made for products that have no price yet.
    const StoreDataItem* chain = product.PriceEntry() ? nullptr : ChainOf(product);
    if (!chain) return;
    const std::vector<ChainedOfferData>& steps = chain->m_chainedOfferItemDataList;
    // The result of the search is used unchecked, because ChainOf() only returns a chain that
    // contains this very id.
    product.m_priceInChain = std::ranges::find(steps, product.m_ItemID, &ChainedOfferData::m_BundleID)->Price();
}

static void AddPictures(std::vector<std::string>& pictures, const StoreDataItem& product)
{
    pictures.insert(pictures.end(), {product.m_Icon, product.m_IconWidget});
    std::ranges::copy(product.containerBundleImageList, std::back_inserter(pictures));
    std::ranges::copy(product.containerBundleBannerImageList, std::back_inserter(pictures));
    std::ranges::transform(product.m_chainedOfferItemDataList, std::back_inserter(pictures),
                           &ChainedOfferData::m_BGImage);
}

/// Loads the pictures of products on sale from the web, so that they are ready when the player opens the store.
void StoreDataManager::FetchPictures() const
{
    std::vector<std::string> pictures;
    // The function never accepts a product, so FindItem() visits all of them and serves as a plain
    // loop.
    FindItem([&](const StoreDataItem& it) {
        const std::shared_ptr<PricingItem> entry = it.PriceEntry();
        if (entry && entry->isOnSale) AddPictures(pictures, it);
        return false;
    });
    // Icons may also be names of sprites or empty, so entries for which OnlySafe() returns nothing
    // are dropped before the download.
    std::erase_if(pictures, [](const std::string& each) { return WebAddress::OnlySafe(each).empty(); });
    QVImageUtil::DownloadImagesFromUrl(std::move(pictures));
}

// --- Products

template <class Fits> const StoreDataItem* StoreDataManager::FindItem(const Fits& fits) const
{
    // Goes through sections, groups and products in their order, so the first match wins. The
    // result points into the store's own lists; it becomes invalid when these are merged, sorted
    // or shortened.
    for (const StoreSection& section : Sections())
        for (const StoreSectionGroup& group : section.m_StoreSectionGroup)
            for (const StoreDataItem& product : group.m_StoreDataItemList)
                if (fits(product)) return &product;
    return nullptr;
}

const StoreDataItem* StoreDataManager::GetStoreDataItem(const std::string& productId) const
{
    return FindItem([&](const StoreDataItem& it) { return it.m_ItemID == productId; });
}

std::vector<StoreDataItem*> StoreDataManager::Products()
{
    std::vector<StoreDataItem*> products;
    for (StoreSection& section : m_StoreSectionList.All())
        for (StoreSectionGroup& group : section.m_StoreSectionGroup)
            for (StoreDataItem& product : group.m_StoreDataItemList) products.push_back(&product);
    return products;
}

void StoreDataManager::Reveal(const std::string& productId)
{
    // Changes every product with this id, while GetStoreDataItem() would only find the first.
    for (StoreDataItem* product : Products())
        if (product->m_ItemID == productId) product->m_HideItem = false;
}

void StoreDataManager::RestoreWrestlers(const StoreDataProgression& seen)
{
    for (StoreDataItem* product : Products()) {
        const std::vector<GachaItem>& wrestlers = product->Wrestlers();
        const auto last = static_cast<size_t>(seen.GetRefreshCharCurrentIndex(product->m_ItemID));
        // Skips products without a choice of wrestlers, whose list is empty, as well as saved
        // indexes that are negative or beyond the end of the pool. A negative one has become a
        // huge number by the conversion.
        if (last >= wrestlers.size()) continue;
        product->m_subType1 = wrestlers[last].m_subType1;
        product->m_subType2 = wrestlers[last].m_subType2;
    }
}

void StoreDataManager::ChangeWrestler(const StoreDataItem& product)
{
    StoreDataProgression& seen = PlayerProgressionData::Current().m_StoreData;
    const std::vector<GachaItem>& wrestlers = product.Wrestlers();
    const auto isShown = [&](const GachaItem& who) {
        return who.m_subType1 == product.m_subType1 && who.m_subType2 == product.m_subType2;
    };
    const auto next = [&] { return seen.GetNextUniqueCharIndex(product.m_ItemID, static_cast<int>(wrestlers.size())); };
    // Also true for an empty list. So the loop below has at least one wrestler to find that
    // differs from the one shown; without this check it could run forever or read from an empty
    // list.
    if (std::ranges::all_of(wrestlers, isShown)) return;
    // Each test draws the next index, so the body has nothing to do. It repeats until the wrestler
    // isn't the one that the product shows now.
    while (isShown(wrestlers[static_cast<size_t>(next())])) {
    }
    seen.SetRefreshCharCooldown(product.m_ItemID, product.m_RefreshCharCooldownHrs);
    // Products take their wrestler from the saved index, the same way as when progress is
    // restored, so this needs no second way to change them.
    RestoreWrestlers(seen);
}

const StoreDataItem* StoreDataManager::GetStoreDataItem(const ItemInfo& item) const
{
    return FindItem([&](const StoreDataItem& it) {
        // Compares all three parts of the item. Products sold as part of a chain are passed over;
        // that test comes second because ChainOf() searches the whole store.
        bool isIt = it.m_ItemCategory == item.Item && it.m_subType1 == item.Subtype1 && it.m_subType2 == item.Subtype2;
        return isIt && !ChainOf(it);
    });
}

const StoreDataItem* StoreDataManager::ChainOf(const StoreDataItem& step) const
{
    return FindItem([&](const StoreDataItem& it) {
        return std::ranges::count(it.m_chainedOfferItemDataList, step.m_ItemID, &ChainedOfferData::m_BundleID) > 0;
    });
}

std::vector<const StoreDataItem*> StoreDataManager::GetHomeWidgetOffers() const
{
    std::vector<const StoreDataItem*> offers;
    FindItem([&](const StoreDataItem& it) {
        // Hidden products are allowed here, so an offer can appear on the home screen without
        // being listed in the store.
        if (it.m_IsHomeWidgetOffer && it.GetItemValid(false, true)) offers.push_back(&it);
        return false;
    });
    return offers;
}

bool StoreDataManager::IsValidStoreNewsFeed(int newsFeed) const
{
    // An id of 0 means that a product has no news, so without the first test it would match all
    // those products. Announced products whose sale hasn't begun don't count.
    return newsFeed > 0 && FindItem([newsFeed](const StoreDataItem& it) {
               return it.m_NewsFeedID == newsFeed && it.GetItemValid(false, true) && it.CurrentSale().isOpen;
           });
}

bool StoreDataManager::IsUnlimited(const std::string& key) const
{
    // The key is the product's id without the application's identifier: with the identifier "app",
    // the key "pass" looks for "app.pass". A product without a price doesn't count as unlimited.
    const StoreDataItem* product = GetStoreDataItem(Utility::GetBundleIdentifier() + "." + key);
    return product && product->PriceEntry() && product->m_PurchaseLimitCount < 0;
}

// --- Locks

std::optional<StoreLock> StoreDataManager::GetLock(const StoreDataItem& product) const
{
    // A product that comes from an offer carries a payload and isn't subject to the lock of its
    // section, only to its own. For others the section's lock is reported first.
    std::optional<size_t> section = product.m_devPayload.empty() ? GetStoreSection(product.m_ItemID) : std::nullopt;
    std::optional<StoreLock> lock = section ? Sections()[*section].GetLock() : std::nullopt;
    return lock ? lock : product.GetLock();
}

// --- Sections

/// Adds the products of running offers to the first group, and removes these products from all other groups.
static void AddOffers(std::vector<StoreSectionGroup>& groups)
{
    for (StoreDataItem& offer : OfferManager::Instance().GetStoreOffers()) {
        // Removing the id everywhere first keeps the product from appearing twice. This includes
        // offers added in earlier rounds, so of two offers with the same product the later one
        // stays.
        for (StoreSectionGroup& group : groups)
            std::erase_if(group.m_StoreDataItemList,
                          [&](const StoreDataItem& product) { return product.m_ItemID == offer.m_ItemID; });
        // The groups can be empty when the section has none to show, but the offers still need one
        // to go into.
        if (groups.empty()) groups.push_back({.m_StoreGroupID = "offers"});
        groups.front().m_StoreDataItemList.push_back(std::move(offer));
    }
    // Offers were appended at the end; sorting moves them to the places that the price list gives
    // them.
    if (!groups.empty()) std::ranges::stable_sort(groups.front().m_StoreDataItemList, std::less<>(), OrderOf);
}

std::vector<StoreSectionGroup> StoreDataManager::GetStoreSectionGroups(size_t section, eStoreDisplay display) const
{
    std::vector<StoreSectionGroup> groups;
    // The featured section becomes a single group, with copies of products from all sections. Its
    // own groups aren't kept apart.
    if (section == 0 && !Sections().empty()) {
        groups.push_back({.m_StoreGroupID = Sections().front().m_StoreSectionID});
        for (const StoreDataItem* product : GetValidItems(section, display))
            groups.front().m_StoreDataItemList.push_back(*product);
    } else if (section < Sections().size() && Sections()[section].ValidDisplay(display)) {
        // Works on a copy, so filtering and adding offers leave the loaded store as it is.
        groups = Sections()[section].m_StoreSectionGroup;
        for (StoreSectionGroup& group : groups)
            std::erase_if(group.m_StoreDataItemList,
                          [](const StoreDataItem& product) { return !product.GetItemValid(); });
    }
    // Offers come before empty groups are removed: they can fill a first group that has nothing
    // else, and can take the last product from another.
    if (section == GetStoreSectionOffer()) AddOffers(groups);
    std::erase_if(groups, [](const StoreSectionGroup& group) { return group.m_StoreDataItemList.empty(); });
    return groups;
}

std::vector<const StoreDataItem*> StoreDataManager::GetValidItems(size_t section, eStoreDisplay display) const
{
    std::vector<const StoreDataItem*> products;
    bool isFeatured = section == 0;
    for (size_t i = 0; i < Sections().size(); ++i) {
        // For section 0 the loop takes in all sections, and GetItemValid() then only lets featured
        // products through. The display is checked for each section where a product comes from,
        // not for section 0 alone.
        if (!(isFeatured || i == section) || !Sections()[i].ValidDisplay(display)) continue;
        for (const StoreSectionGroup& group : Sections()[i].m_StoreSectionGroup)
            for (const StoreDataItem& product : group.m_StoreDataItemList)
                if (product.GetItemValid(isFeatured)) products.push_back(&product);
    }
    return products;
}

bool StoreDataManager::GetStoreSectionValid(size_t section, eStoreDisplay display) const
{
    if (!GetValidItems(section, display).empty()) return true;
    // The offer section counts as valid with offers alone. The size is checked because
    // GetStoreSectionOffer() returns 1 even if there are fewer than two sections.
    return section < Sections().size() && section == GetStoreSectionOffer() &&
           OfferManager::Instance().IsAnyOfferAvailable();
}

/// Returns the first section that `fits` accepts; if there is none, the first one that isn't empty.
template <class Fits> size_t StoreDataManager::FirstSection(eStoreDisplay display, const Fits& fits) const
{
    for (size_t i = 0; i < Sections().size(); ++i)
        if (fits(Sections()[i]) && GetStoreSectionValid(i, display)) return i;
    // Starts at 1, so the section of featured products is only chosen if `fits` accepts it. If
    // nothing is valid, the result is 1 without any check, so callers can't rely on that section
    // having products.
    for (size_t i = 1; i < Sections().size(); ++i)
        if (GetStoreSectionValid(i, display)) return i;
    return 1;
}

size_t StoreDataManager::GetStoreSectionDefault(eStoreDisplay display) const
{
    return FirstSection(display, [](const StoreSection& section) { return section.m_StoreSectionDefault; });
}
size_t StoreDataManager::GetStoreSectionByID(const std::string& id, eStoreDisplay display) const
{
    return FirstSection(display, [&](const StoreSection& section) { return section.m_StoreSectionID == id; });
}

size_t StoreDataManager::GetStoreSectionOffer() const
{
    auto section = std::ranges::find(Sections(), true, &StoreSection::m_StoreSectionOffer);
    // If no section is marked for offers, they go to the one after the featured section.
    return section == Sections().end() ? 1 : static_cast<size_t>(section - Sections().begin());
}

std::optional<size_t> StoreDataManager::GetStoreSection(const std::string& productId) const
{
    // Looks at the loaded products whether or not the player can see them, so a lock can be found
    // for hidden ones, too.
    for (size_t i = 0; i < Sections().size(); ++i)
        for (const StoreSectionGroup& group : Sections()[i].m_StoreSectionGroup)
            if (std::ranges::count(group.m_StoreDataItemList, productId, &StoreDataItem::m_ItemID) > 0) return i;
    return std::nullopt;
}

std::optional<size_t> StoreDataManager::GetStoreSection(eItemCategory category, int subType) const
{
    std::optional<size_t> closed;
    for (size_t i = 0; i < Sections().size(); ++i)
        for (const StoreSectionGroup& group : Sections()[i].m_StoreSectionGroup)
            for (const StoreDataItem& product : group.m_StoreDataItemList) {
                // A negative subtype stands for any item of the category.
                if (product.m_ItemCategory != category || (subType >= 0 && product.m_subType1 != subType)) continue;
                if (product.GetItemValid()) return i;
                // Remembers the first section whose match isn't offered to the player, as a second
                // choice. If section 2 has such a match and section 4 a valid one, the result is
                // 4; without the latter it is 2.
                if (!closed) closed = i;
            }
    return closed;
}

bool StoreDataManager::Sells(eItemCategory category, int subType) const
{
    const std::optional<size_t> section = GetStoreSection(category, subType);
    // The section found may only contain a match that this player isn't offered, so the valid
    // products are searched again for it.
    return section && std::ranges::any_of(GetValidItems(*section, eStoreDisplay::ALL), [&](const auto* product) {
               return product->m_ItemCategory == category && product->m_subType1 == subType;
           });
}
