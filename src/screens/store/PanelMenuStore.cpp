#include "screens/store/PanelMenuStore.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/TouchArea.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/store/PanelMenuStoreGroupObject.h"
#include "screens/store/PanelMenuStoreItem.h"
#include "screens/store/StoreWords.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/Badge.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"

#include <algorithm>
#include <set>

LISTED_COMPONENT(PanelMenuStore);

static constexpr eStoreDisplay display = eStoreDisplay::ITEMS;

void PanelMenuStore::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollGroups, objGroups, objGuest, objFriends);
    SKIPPED(f, m_sections, _state, _statePrev, groupObjects, m_shown, m_untilCheck);
}

void PanelMenuStore::InitializePanel()
{
    constexpr size_t INIT_GROUPS = 3;
    groupObjects = Templates::MakeMany<PanelMenuStoreGroupObject>("03_UI_Assets/Prefabs/Menu/PanelMenuStoreGroupObject",
                                                                  *objGroups, INIT_GROUPS, "{0:D2}_Group");
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::STORE), this, &PanelMenuStore::OnStoreBack);
    untilDestroyed.Add(OfferManager::OnOffer, this, &PanelMenuStore::OnOffer);
    if (!PlayerData::Exists()) return;
    // begins with the section of offers: it has tiles of all kinds, which are thus created before the store opens
    _state = StoreDataManager::Current().GetStoreSectionOffer();
    LoadGroups();
    _state = 0;
}

/// Returns the name of a section or group. Some ids are themselves keys of texts; others are part of one.
static std::string NameOf(const std::string& id)
{
    return Texts::Get(id.starts_with("k_") ? id : "k_STORE_" + Text::ToUpper(id));
}

void PanelMenuStore::PrepareEnablePanel(bool)
{
    LoadNav();
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    const Vec2 seen = scrollGroups->Progress();
    ChangeState(_state);
    // the player may come back from a loot case that was opened here, so the scroll position is restored
    if (UIManager::IsGoingBack()) scrollGroups->SetProgress(seen);
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) { Refresh(); });
}

void PanelMenuStore::PrepareDisablePanel(bool) { _statePrev.reset(); }

/// Handles the button that leads back. If a link in another section of the store has led to this section, shows that
/// other section again. Otherwise, shows the screen from which the player came to the store; but if a free loot case
/// was opened there, that is over by now, and the home screen is shown.
void PanelMenuStore::OnStoreBack()
{
    using enum UIManager::MenuState;
    if (_statePrev) return ShowSection(*std::exchange(_statePrev, std::nullopt));
    const bool isOver = UIManager::GetWayBack() == LOOT && PanelMenuLoot::HasLeftFreeCase();
    isOver ? UIManager::OnMenuUITransitionEvent(HOME) : UIManager::GoBack();
}

void PanelMenuStore::ShowSection(size_t section)
{
    _state = section;
    LoadNav();
    ChangeState(_state);
}

// --- New and free things

static constexpr const char* seenOffers = "SeenOffers";

/// Identifies a temporary offer by its product and the hour in which it ends, so that it counts as new when it comes
/// again. Empty for permanent products.
static std::string OfferOf(const StoreDataItem& product)
{
    constexpr int64_t hour = 3600;
    const std::optional<int64_t> left = product.CurrentSale().secondsLeft;
    return left ? Text::Format("{0}@{1}", product.m_ItemID, (GameManager::TimeInSeconds() + *left + hour / 2) / hour)
                : "";
}

static std::set<std::string> OffersIn(size_t section)
{
    std::set<std::string> offers;
    for (const StoreSectionGroup& group : StoreDataManager::Current().GetStoreSectionGroups(section, display))
        for (const StoreDataItem& product : group.m_StoreDataItemList)
            if (std::string offer = OfferOf(product); !offer.empty()) offers.insert(std::move(offer));
    return offers;
}

/// The ids of the temporary offers that the player has seen, as returned by `OfferOf`.
static std::vector<std::string> SeenOffers() { return Text::Split(PlayerPrefsManager::GetString(seenOffers), ","); }

/// Marks a section's offers as seen, and forgets those that are over.
static void SetSeen(size_t section)
{
    const std::vector<std::string> before = SeenOffers();
    const std::set<std::string> shown = OffersIn(section);
    std::set<std::string> seen;
    for (size_t i = 0; i < StoreDataManager::Current().Sections().size(); ++i)
        for (const std::string& offer : OffersIn(i))
            if (shown.contains(offer) || Contains(before, offer)) seen.insert(offer);
    PlayerPrefsManager::SetString(seenOffers, Text::Join(std::vector(seen.begin(), seen.end()), ","));
}

/// Returns how many products of a section need the player's attention: new offers, and free cases and gifts of
/// subscriptions that can be taken now. The first section has none of its own, since it repeats products of the others.
static int BadgeOf(size_t section)
{
    if (section == 0) return 0;
    const std::vector<std::string> seen = SeenOffers();
    int count = 0;
    for (const StoreSectionGroup& group : StoreDataManager::Current().GetStoreSectionGroups(section, display))
        for (const StoreDataItem& product : group.m_StoreDataItemList) {
            const std::string offer = OfferOf(product);
            const bool isForATime = !offer.empty() && !Contains(seen, offer);
            const bool isThere = product.IsFreeCase() || product.IsSubscribed();
            count += isForATime || (isThere && !StoreWords::ObstacleOf(product)) ? 1 : 0;
        }
    return count;
}

int PanelMenuStore::GetNavBadge()
{
    int count = 0;
    for (size_t i = 0; i < StoreDataManager::Current().Sections().size(); ++i) count += BadgeOf(i);
    return count;
}

// --- Sections

void PanelMenuStore::LoadNav()
{
    const StoreDataManager& store = StoreDataManager::Current();
    m_sections.clear();
    std::vector<std::string> names;
    for (size_t i = 0; i < store.Sections().size(); ++i) {
        if (!store.GetStoreSectionValid(i, display)) continue;
        m_sections.push_back(i);
        names.push_back(NameOf(store.Sections()[i].m_StoreSectionID));
    }
    if (!m_sections.empty() && std::ranges::count(m_sections, _state) == 0) _state = m_sections.front();
    const auto selected = std::ranges::find(m_sections, _state) - m_sections.begin();
    auto onTab = [this](int index) {
        ChangeState(m_sections[static_cast<size_t>(index)]);
        return true;
    };
    PanelMenuSubNavigation::OnSubNavigationNavEvent(m_sections.empty() ? -1 : static_cast<int>(selected), names, onTab);
    for (size_t tab = 0; tab < m_sections.size(); ++tab)
        PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(tab),
                                                                 Badge::Dot(BadgeOf(m_sections[tab])));
}

void PanelMenuStore::ChangeState(size_t section)
{
    _state = section;
    if (section < StoreDataManager::Current().Sections().size())
        Reports::Record(
            "StoreTabButtonClicks",
            {{"section", StoreDataManager::Current().Sections()[section].m_StoreSectionID}, {"index", section}});
    if (section == StoreDataManager::Current().GetStoreSectionOffer())
        OfferManager::Instance().AttemptOffer({.placement = eIngameOfferPlacement::STORE});
    LoadGroups();
    scrollGroups->ResetPosition();
    SetSeen(section);
    const auto tab = std::ranges::find(m_sections, section) - m_sections.begin();
    PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(tab), Badge::Dot(BadgeOf(section)));
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::STORE);
}

void PanelMenuStore::LoadGroups()
{
    constexpr float gap = 56.0f;
    const std::vector<StoreSectionGroup> groups = StoreDataManager::Current().GetStoreSectionGroups(_state, display);
    while (groupObjects.size() < groups.size())
        groupObjects.push_back(Templates::Make<PanelMenuStoreGroupObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuStoreGroupObject", *objGroups));
    float offset = 0.0f;
    for (size_t i = 0; i < groupObjects.size(); ++i) {
        groupObjects[i]->Object().SetActive(i < groups.size());
        if (i >= groups.size()) continue;
        groupObjects[i]->EnableGroup(NameOf(groups[i].m_StoreGroupID), groups[i].m_StoreDataItemList);
        groupObjects[i]->Object().SetLocalPosition({offset, 0.0f, 0.0f});
        offset += groupObjects[i]->Width() + gap;
    }
    // Pictures of wrestlers stand beside the shelf if there is room: a single one (the guest), or a group (the
    // friends). These are the widths that the shelf must leave free for them, in units of the layout.
    constexpr float guest = 560.0f, friends = 1180.0f;
    objGuest->SetActive(offset + guest < UiRoot::Width());
    objFriends->SetActive(offset + friends < UiRoot::Width());
    scrollGroups->InvalidateBounds();
    scrollGroups->RestrictWithinBounds(true);
    m_shown = WhatIsShown();
}

/// Returns the products' properties whose change must fill the shelves again. Remaining times are left out, since their
/// labels count down by themselves.
std::vector<PanelMenuStore::Shown> PanelMenuStore::WhatIsShown() const
{
    std::vector<Shown> shown;
    for (const StoreSectionGroup& group : StoreDataManager::Current().GetStoreSectionGroups(_state, display))
        for (const StoreDataItem& product : group.m_StoreDataItemList) {
            const std::optional<StoreWords::Obstacle> obstacle = StoreWords::ObstacleOf(product);
            shown.push_back(
                {product.m_ItemID, product.CurrentSale(), product.PurchasesLeft(), obstacle ? obstacle->until : -1});
            shown.back().sale.secondsLeft.reset();
        }
    return shown;
}

void PanelMenuStore::OnFrame()
{
    constexpr float seconds = 0.5f;
    if (!GetActive() || (m_untilCheck -= Time::UnscaledDelta()) > 0.0f) return;
    m_untilCheck = seconds;
    if (WhatIsShown() != m_shown) Refresh();
}

/// Updates the shelves. If the shown section has become empty, another one is shown. Touches that have already begun
/// are dropped, since they were meant for other products.
void PanelMenuStore::Refresh()
{
    const std::vector<Shown> before = m_shown;
    if (StoreDataManager::Current().GetStoreSectionValid(_state, display)) {
        LoadGroups();
    } else {
        LoadNav();
        ChangeState(_state);
    }
    const auto isSoldAlike = [](const Shown& one, const Shown& other) {
        return one.id == other.id && one.sale == other.sale;
    };
    if (std::ranges::equal(before, m_shown, isSoldAlike)) return;
    TouchArea::RenewAllIn(*objGroups);
}

// --- Ways into it

void PanelMenuStore::ShowStoreTab(size_t section)
{
    MenuScreens::Use<PanelMenuStore>([section](PanelMenuStore& store) {
        if (UIManager::GetStateMenu() == UIManager::MenuState::STORE) {
            if (section != store._state) store._statePrev = store._state;
            return store.ShowSection(section);
        }
        store._state = section;
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORE);
    });
}

void PanelMenuStore::ShowStoreCategory(eItemCategory category, int subType)
{
    const StoreDataManager& store = StoreDataManager::Current();
    const std::optional<size_t> section = store.GetStoreSection(category, subType);
    // if the store has no product of this kind, it opens at any product of the category
    if (!section && subType >= 0) return ShowStoreCategory(category, -1);
    ShowStoreTab(section.value_or(store.GetStoreSectionDefault(display)));
    MenuScreens::Use<PanelMenuStore>([=](PanelMenuStore& screen) {
        screen.RefreshGroup([=](const StoreDataItem& product) {
            return product.m_ItemCategory == category && (subType < 0 || product.m_subType1 == subType);
        });
    });
}

/// Finds a product in the catalogue, or else among the present offers.
static std::optional<StoreDataItem> FindProduct(const std::string& productID)
{
    if (const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(productID)) return *product;
    for (StoreDataItem& offer : OfferManager::Instance().GetStoreOffers())
        if (offer.m_ItemID == productID) return std::move(offer);
    return std::nullopt;
}

void PanelMenuStore::ShowStoreProduct(const std::string& productID, bool isClose)
{
    const StoreDataManager& store = StoreDataManager::Current();
    ShowStoreTab(store.GetStoreSection(productID).value_or(store.GetStoreSectionOffer()));
    MenuScreens::Use<PanelMenuStore>([productID](PanelMenuStore& screen) {
        screen.RefreshGroup([&](const StoreDataItem& product) { return product.m_ItemID == productID; });
    });
    const std::optional<StoreDataItem> product = isClose ? FindProduct(productID) : std::nullopt;
    if (product) OnStoreAttemptInfo(*product);
}

/// Scrolls to the first product for which `isWanted` returns true.
void PanelMenuStore::RefreshGroup(const std::function<bool(const StoreDataItem&)>& isWanted)
{
    for (const Ref<PanelMenuStoreGroupObject>& group : groupObjects) {
        const PanelMenuStoreItem* tile = group->Object().IsActive() ? group->GetItemMatch(isWanted) : nullptr;
        if (!tile) continue;
        const Vec4 bounds = scrollGroups->Bounds(), clip = scrollGroups->Panel().ClipBounds();
        const float width = bounds.z - bounds.x, window = clip.z - clip.x;
        const float place = group->Object().LocalPosition().x + tile->Object().LocalPosition().x - window * 0.5f;
        if (width > window) scrollGroups->SetProgress({std::clamp(place / (width - window), 0.0f, 1.0f), 0.0f});
        return;
    }
}
