/*
 * Runs the loot menu: three tabs of loot cases, the inventory, the stash, and the vault where
 * cases open. m_state holds the tab and m_stateGacha tells whether the list or the vault is shown;
 * ChangeState applies both to the screen, and Refresh fills the list. EnterClaim leads into the
 * vault and LeaveClaim out of it. When an opening ends, OnLootOpenToggle loads the vault again, or
 * leaves it if there is nothing to load.
 */
#include "screens/loot/PanelMenuLoot.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/loot/PanelMenuLootClaim.h"
#include "screens/loot/PanelMenuLootGachaObject.h"
#include "screens/loot/PanelMenuLootItems.h"
#include "screens/loot/PanelMenuLootOpen.h"
#include "screens/loot/PanelMenuLootReroll.h"
#include "screens/loot/PanelPopupItemGachaEarly.h"
#include "services/analytics/Reports.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/Guide.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/lists/UIListWrap.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuLoot);

static constexpr float cell = 464.0f; // width of a case and of the gap beside it, in units of the layout

void PanelMenuLoot::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelGachaList, objGuests, scrollGacha, wrapGachaList, panelItems, buttonOpenAll, panelGachaClaim,
            panelGachaOpen, panelGachaReroll, &PanelMenuLoot::OnButton_OpenAll);
    SKIPPED(f, m_state, m_stateGacha, m_gachaClaim, m_isFromElsewhere, filterGachaObj, filterSortGacha,
            filterTypesGacha, m_gachaList, m_gachaObjects, m_gachaTimer, m_isTabChosen);
}

LootCases& PanelMenuLoot::Cases() { return PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases; }

// Relies on the order of eLootState: the tabs with cases must stay neighbours, from GACHA to
// GACHA_SHARDS.
static bool HasCases(eLootState state) { return state >= eLootState::GACHA && state <= eLootState::GACHA_SHARDS; }

// Whatever isn't the collections or the shards counts as the main tab, even the inventory and the
// stash. Where that would mislead, ask HasCases first.
static eGachaTabType CatalogueTab(eLootState state)
{
    return state == eLootState::COLLECTIONS    ? eGachaTabType::COLLECTION
           : state == eLootState::GACHA_SHARDS ? eGachaTabType::SHARDS
                                               : eGachaTabType::MAIN;
}

static int ReadyIn(eLootState tab) { return PanelMenuLoot::Cases().GetAllGachaClaimStateQuantity(CatalogueTab(tab)); }

// Timed cases don't count here, whereas ReadyIn includes them.
static bool HasEarnedIn(eLootState tab)
{
    const LootCases& cases = PanelMenuLoot::Cases();
    return std::ranges::any_of(cases.GetGachaClaimList(CatalogueTab(tab)),
                               [&](const LootSelectData& row) { return !cases.GetTimedGacha(row.Type); });
}

/// Returns the tab to open: one with cases that the player has earned, or else one with a free case, which comes every
/// few hours; otherwise the last one.
static eLootState TabToShow(eLootState last)
{
    if (!HasCases(last)) return last;
    // The last tab comes first, so it wins if several qualify. An earned case in any tab beats a
    // free one: if the last tab was COLLECTIONS with nothing earned, and GACHA has an earned case,
    // GACHA opens, even if COLLECTIONS has a free one.
    const eLootState tabs[] = {last, eLootState::GACHA, eLootState::COLLECTIONS, eLootState::GACHA_SHARDS};
    for (const eLootState tab : tabs)
        if (HasEarnedIn(tab)) return tab;
    for (const eLootState tab : tabs)
        if (ReadyIn(tab) > 0) return tab;
    return last;
}

// --- Ways in and out

void PanelMenuLoot::ShowLoot(eLootState newState)
{
    MenuScreens::Use<PanelMenuLoot>([newState](PanelMenuLoot& loot) {
        // NONE means that the caller has no wish; PrepareEnablePanel then picks the tab with
        // TabToShow.
        loot.m_isTabChosen = newState != eLootState::NONE;
        if (loot.m_isTabChosen) loot.m_state = newState;
        // If the menu is already in the loot state, there is no transition to make, so the panel
        // is enabled again directly.
        if (UIManager::GetStateMenu() == MenuState::LOOT)
            loot.Enable(true);
        else
            UIManager::OnMenuUITransitionEvent(MenuState::LOOT);
    });
}

bool PanelMenuLoot::ShowLootClaim(GachaType gacha, bool opensIt)
{
    // Checked before anything on the screen changes, so after false the caller can go on as if
    // nothing had been asked.
    if (Cases().GetReadyQuantity(gacha) < 1) return false;
    MenuScreens::Use<PanelMenuLoot>([=](PanelMenuLoot& loot) {
        // Must be read before the transition, which changes the menu's state. LeaveClaim uses it
        // to return the player to the former screen instead of the list.
        loot.m_isFromElsewhere = UIManager::GetStateMenu() != MenuState::LOOT;
        if (loot.m_isFromElsewhere) UIManager::OnMenuUITransitionEvent(MenuState::LOOT);
        // Opening goes through OnAttemptLootClaim, which picks a fitting tab and may ask the
        // player first. Otherwise the vault just appears and waits for a tap.
        opensIt ? loot.OnAttemptLootClaim(gacha) : loot.EnterClaim(gacha, false, false);
    });
    return true;
}

// Each call raises the event with the state that holds after the change; OnLootOpenToggle of this
// panel is among its listeners.
void PanelMenuLoot::SetOpener(Component* stage)
{
    _opener = stage;
    OnLootOpenedToggleEvent(IsOpening());
}

// Returns null unless the vault is shown, nothing is opening and the panel is active, so callers
// must check the result.
SceneObject* PanelMenuLoot::GetOpenButton() const
{
    const bool isReady = m_stateGacha == eLootGachaState::CLAIM && !IsOpening() && GetActive();
    return isReady ? panelGachaClaim->buttonOpen.Get() : nullptr;
}

void PanelMenuLoot::InitializePanel()
{
    panelGachaClaim->Object().SetActive(false);
    filterGachaObj =
        Templates::Make<PanelMenuFilterObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterObject", *panelGachaList);
    // The filter gets pointers to members of this panel, and FilterGachaList reads the choice from
    // filterTypesGacha.
    filterGachaObj->InitFilters({.mode = eFilterMode::GACHA,
                                 .sort = &filterSortGacha,
                                 .filter = &filterTypesGacha,
                                 .choice = [this](const auto&, const FilterTypeMap& chosen) {
                                     Refresh();
                                     const bool hides = !chosen.empty() && filterGachaObj->FilterActive();
                                     // closes the list of filters, which would cover the loot cases that match the
                                     // player's choice
                                     if (hides) filterGachaObj->FilterToggle(false);
                                 }});
    untilDestroyed.Add(UIManager::BackEvent(MenuState::LOOT), this, &PanelMenuLoot::OnLootBack);
    untilDestroyed.Add(OnAttemptLootClaimEvent, this, &PanelMenuLoot::OnAttemptLootClaim);
    untilDestroyed.Add(OnLootOpenedToggleEvent, this, &PanelMenuLoot::OnLootOpenToggle);
    // This first call makes the cards, since SizeChanged reports just later changes.
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelMenuLoot::FitWindow);
}

/// Makes as many cards as fit into the window, and one more for scrolling.
void PanelMenuLoot::FitWindow()
{
    // A window 1920 units wide gives 1920 / 464 = 4.14, rounded up to 5, plus one: 6 cards.
    const auto cards = static_cast<size_t>(std::ceil(UIManager::GetRelativeSize().x / cell)) + 1;
    if (cards != m_gachaObjects.size()) {
        for (const auto& card : m_gachaObjects) card->Object().DestroyNow();
        m_gachaObjects = Templates::MakeMany<PanelMenuLootGachaObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuLootGachaObject", wrapGachaList->Object(), cards, "Gacha_{0:D2}");
        wrapGachaList->Reposition(0); // makes the list place the new cards even while an open case hides it
    }
    // Makes LoadGachaList see a changed list, so that it fills the new cards and passes on the new
    // width instead of merely refreshing.
    m_gachaList.clear();
    if (IsOpen()) Refresh();
}

// Takes back one step at a time. A normal opening can't be left, so a toast appears; an automatic
// one is cancelled, but cases that are still opening keep the player here. After that come the
// vault, an open filter of the cases, the filter of the items, and finally the home screen.
void PanelMenuLoot::OnLootBack()
{
    if (IsOpening() && !panelGachaClaim->IsAutoOpening()) return UIManager::OnMenuShowToastEvent();
    panelGachaClaim->CancelAutoOpen();
    if (IsOpening()) return;
    if (m_stateGacha == eLootGachaState::CLAIM) return LeaveClaim();
    if (filterGachaObj->FilterActive()) return filterGachaObj->FilterToggle(false);
    if (panelItems->CloseFilter()) return;
    PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME);
}

void PanelMenuLoot::PrepareEnablePanel(bool)
{
    m_gachaClaim = GachaType::MAX;
    UIManager::OnMenuSubstateChangeEvent(1);
    // The wish of ShowLoot is used up here, so the next visit chooses its tab afresh.
    ChangeState(std::exchange(m_isTabChosen, false) ? m_state : TabToShow(m_state));
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) { Refresh(); });
    // The stash may have become empty or got its first item, which changes the tabs as well as the
    // list.
    sinceFilled.Add(PlayerInventory::OnStashChangedEvent, this, [this] {
        ShowTabs();
        Refresh();
    });
}

void PanelMenuLoot::PrepareDisablePanel(bool)
{
    // Puts the state back to the list for the next visit. The empty load event, which LeaveClaim
    // sends too, is needed just if the vault was in use.
    if (std::exchange(m_stateGacha, eLootGachaState::LIST) == eLootGachaState::CLAIM) MenuManager::OnLootLoadEvent({});
    m_isFromElsewhere = false;
    panelGachaClaim->Object().SetActive(false);
}

void PanelMenuLoot::RegisterListeners()
{
    whileShown.Add(ShowOfferOnLootOpenEvent, this, &PanelMenuLoot::ShowOfferOnLootOpen);
}

// --- Tabs

static bool IsStashEmpty() { return PlayerData::Current().m_inventory->GetStashList().empty(); }

/// Returns how many items of the stash the player loses within a day.
static int ExpiringInStash()
{
    // The timers hold points in time, not durations: an item that ends in 23 hours counts, one
    // that ends in exactly 24 doesn't.
    const int64_t tomorrow = GameManager::TimeInSeconds() + 86'400;
    return static_cast<int>(std::ranges::count_if(
        PlayerData::Current().m_inventory->GetStashList(),
        [=](const PlayerInventory::Stack& item) { return item->m_Timer.m_TimeInSeconds < tomorrow; }));
}

void PanelMenuLoot::ShowTabs()
{
    if (m_stateGacha == eLootGachaState::CLAIM) return PanelMenuSubNavigation::ShowNoTabs();
    const auto onTab = [this](int index) {
        ChangeState(static_cast<eLootState>(index));
        return true;
    };
    // The order must match eLootState, since a tab's index is cast to that type and back.
    constexpr const char* titles[] = {"k_LOOT_NAV_CASE_MAIN", "k_LOOT_NAV_CASE_COLLECTION", "k_LOOT_NAV_CASE_SHARD",
                                      "k_ITEMS", "k_STASH"};
    std::vector<std::string> labels;
    for (int i = 0; i < static_cast<int>(std::size(titles)); ++i) {
        const auto tab = static_cast<eLootState>(i);
        const bool isEmpty = HasCases(tab)              ? Cases().GetGachaList(CatalogueTab(tab)).empty()
                             : tab == eLootState::STASH ? IsStashEmpty()
                                                        : false;
        // An empty tab keeps its place with a blank label; leaving it out would shift the indices
        // of those after it. The current tab keeps its title even when empty, and the inventory
        // doesn't count as empty.
        labels.push_back(isEmpty && tab != m_state ? "" : Texts::Get(titles[i]));
    }
    PanelMenuSubNavigation::OnSubNavigationNavEvent(static_cast<int>(m_state), labels, onTab);
    ShowBadges();
}

void PanelMenuLoot::ShowBadges()
{
    for (eLootState tab : {eLootState::GACHA, eLootState::COLLECTIONS, eLootState::GACHA_SHARDS})
        PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(tab), ReadyIn(tab));
    // The stash's badge counts the items about to be lost, not all of them.
    PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(eLootState::STASH), ExpiringInStash());
}

static void TellOfTab(eLootState tab)
{
    // Blank for the inventory and the stash, which sets them apart from a tab whose cases number
    // 0.
    const std::string count = HasCases(tab) ? std::to_string(ReadyIn(tab)) : "";
    Reports::Record("OnLootSectionTab", {{"tab", tab}, {"hasCases", HasCases(tab)}, {"ready", count}});
}

void PanelMenuLoot::ChangeState(eLootState newState)
{
    // The stash may have run empty since m_state was stored, so this also covers a return to the
    // last tab.
    if (newState == eLootState::STASH && IsStashEmpty()) newState = eLootState::INVENTORY;
    m_state = newState;
    // EnterClaim comes through here too, and going into the vault isn't a visit to a tab.
    if (m_stateGacha == eLootGachaState::LIST) TellOfTab(newState);
    // Without this, a tab whose cases equal the former list would skip the full fill in
    // LoadGachaList.
    m_gachaList.clear();
    const bool isList = m_stateGacha == eLootGachaState::LIST;
    panelGachaList->SetActive(isList && HasCases(newState));
    // Only hides; for the inventory and the stash, Refresh shows the panel with the right items.
    if (!isList || HasCases(newState)) panelItems->Hide();
    // LoadGachaList turns it on again where it belongs, so it stays off in the vault and for
    // items.
    buttonOpenAll->SetActive(false);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(isList, isList);
    MenuManager::OnCameraTransitionEvent(MenuManager::CameraState::LOOT);
    ShowTabs();
    Refresh();
    if (filterGachaObj->FilterActive()) filterGachaObj->FilterToggle(true);
    (HasCases(newState) ? scrollGacha : panelItems->scrollItems)->ResetPosition();
}

void PanelMenuLoot::Refresh()
{
    // Changes to the save or the stash can arrive while the vault is shown. They are skipped here,
    // and LeaveClaim catches up through ChangeState.
    if (m_stateGacha != eLootGachaState::LIST) return;
    ShowBadges();
    if (HasCases(m_state))
        LoadGachaList();
    else if (m_state == eLootState::INVENTORY)
        panelItems->ShowInventory();
    else
        panelItems->ShowStash();
}

// --- Loot cases

void PanelMenuLoot::LoadGachaList()
{
    std::vector<const Gacha*> list = Cases().GetGachaList(CatalogueTab(m_state));
    std::erase_if(list, [](const Gacha* gacha) {
        return gacha->m_eGachaCollectionType == GachaType::HOURLY_UPGRADED ||
               gacha->m_eGachaCollectionType == GachaType::DAILY_UPGRADED;
    });
    // Counted after the upgraded timed cases are gone, so that their absence isn't taken for the
    // work of the filter.
    const size_t all = list.size();
    FilterGachaList(list);
    // whether some cases are hidden; the button opens only those that the player can see
    const bool hidesSome = list.size() < all;
    buttonOpenAll->SetActive(!hidesSome && Cases().GetOwnedGacha(2, CatalogueTab(m_state)).size() > 1);
    // The same cases in the same order: the cards keep their places and just update what they
    // show, and the list isn't set up again.
    if (list == m_gachaList) {
        for (const auto& object : m_gachaObjects) object->Refresh();
        return;
    }
    constexpr size_t few = 2;
    objGuests->SetActive(list.size() <= few);
    m_gachaList = std::move(list);
    // WrapGachaList reads m_gachaList, so the new list must be stored first. Card i gets case i,
    // and cards beyond the end are disabled: with 6 cards and 4 cases, cards 4 and 5. Later the
    // list calls the same method to give a card another case.
    for (int i = 0; i < static_cast<int>(m_gachaObjects.size()); ++i) WrapGachaList(i, i);
    wrapGachaList->Init(static_cast<int>(m_gachaList.size()), UIManager::GetRelativeSize().x,
                        [this](int row, int index) { WrapGachaList(row, index); });
}

void PanelMenuLoot::FilterGachaList(std::vector<const Gacha*>& list) const
{
    // A choice made in the collections stays stored, but has no effect on the other tabs.
    const auto chosen = filterTypesGacha.find(eFilterType::TIER);
    const bool isFiltered = m_state == eLootState::COLLECTIONS && chosen != filterTypesGacha.end();
    filterGachaObj->Object().SetActive(m_state == eLootState::COLLECTIONS);
    const std::vector<GachaFilter>& filters = ItemTables::Current().m_GachaFilterCollection.All();
    // A case stays if at least one chosen filter lists its type; the chosen numbers are indices
    // into the table of filters. `isFiltered` must be tested first, since `chosen` may be the end
    // iterator.
    std::erase_if(list, [&](const Gacha* gacha) {
        return isFiltered && std::ranges::none_of(chosen->second, [&](int filter) {
                   return std::ranges::count(filters[static_cast<size_t>(filter)].m_GachaTypeList,
                                             static_cast<int>(gacha->m_eGachaCollectionType)) > 0;
               });
    });
    filterGachaObj->FilterTotal(static_cast<int>(list.size()), 0, isFiltered ? 0 : -1);
}

void PanelMenuLoot::WrapGachaList(int row, int index)
{
    PanelMenuLootGachaObject& object = *m_gachaObjects[static_cast<size_t>(row)];
    // The list may ask for an index before the first case or after the last; such a card is
    // disabled.
    if (index < 0 || index >= static_cast<int>(m_gachaList.size())) return object.DisableGacha();
    object.EnableGacha(*m_gachaList[static_cast<size_t>(index)]);
    object.ShowUnlike(m_gachaObjects);
}

void PanelMenuLoot::OnFrame()
{
    constexpr float TIME_CONTENTS = 3.5f;
    // Also stops the timer below while the vault or the items are shown.
    if (!panelGachaList->IsActive()) return;
    // The timed cases are updated in each frame, but the contents on the cards change every 3.5
    // seconds.
    Cases().UpdateTimeGacha();
    if ((m_gachaTimer -= Time::Delta()) > 0.0f) return;
    m_gachaTimer = TIME_CONTENTS;
    for (const auto& object : m_gachaObjects) {
        object->UpdateContents();
        object->ShowUnlike(m_gachaObjects);
    }
}

// MAX stands for no single kind, as it does in m_gachaClaim.
void PanelMenuLoot::OnButton_OpenAll() { EnterClaim(GachaType::MAX, true); }

// --- Opening them, before the vault

void PanelMenuLoot::OnAttemptLootClaim(GachaType gacha)
{
    // The event can come from elsewhere, during an opening or for a kind that has no case ready.
    if (IsOpening() || Cases().GetReadyQuantity(gacha) < 1) return;
    const Gacha* definition = ItemTables::Current().GetGacha(gacha);
    // EnterClaim loads the vault by the tab in m_state, so that tab must include this kind. The
    // current one is kept if it does; otherwise the definition's own tab is taken, with the main
    // tab as the fallback.
    if (!HasCases(m_state) || !definition->ValidTab(CatalogueTab(m_state)))
        m_state = definition->m_eGachaTab == eGachaTabType::COLLECTION ? eLootState::COLLECTIONS
                  : definition->m_eGachaTab == eGachaTabType::SHARDS   ? eLootState::GACHA_SHARDS
                                                                       : eLootState::GACHA;
    // If the case still has upgrades left, the player is asked first, and the vault opens on a
    // yes.
    if (definition->m_UpgradesLeft < 1) return EnterClaim(gacha, false);
    const auto open = Bind(this, [this, gacha] { EnterClaim(gacha, false); });
    Popups::Ask<PanelPopupItemGachaEarly>("", IfYes(open), *definition);
}

/// Shows the vault, where loot cases open, with the cases of one kind. If `opensIt`, a case opens without another tap,
/// since the player has already tapped on one.
void PanelMenuLoot::EnterClaim(GachaType gacha, bool opensAll, bool opensIt)
{
    // Both members must be set before ChangeState, which reads m_stateGacha to hide the list and
    // the tabs.
    m_gachaClaim = gacha;
    m_stateGacha = eLootGachaState::CLAIM;
    ChangeState(m_state);
    panelGachaClaim->Object().SetActive(true);
    // With nothing to load, the vault is left at once and the player is back where he came from.
    if (!panelGachaClaim->LoadGachaLoot(CatalogueTab(m_state), gacha)) return LeaveClaim();
    if (opensAll)
        panelGachaClaim->OnButton_GachaClaimAll();
    else if (opensIt)
        panelGachaClaim->OpenSoon(gacha);
}

// Works because LeaveClaim keeps m_gachaClaim while the guide is leading; otherwise it resets it
// to MAX. The answer is also true while such a case is still in the vault.
bool PanelMenuLoot::HasLeftFreeCase()
{
    const auto* loot = Scenes::FindComponent<PanelMenuLoot>(true);
    return loot && (loot->m_gachaClaim == GachaType::HOURLY || loot->m_gachaClaim == GachaType::DAILY);
}

void PanelMenuLoot::LeaveClaim()
{
    MenuManager::OnLootLoadEvent({});
    panelGachaClaim->Object().SetActive(false);
    // The states stay at the vault on purpose, so no list flashes up in between, and
    // HasLeftFreeCase can still tell which kind it was.
    if (Guide::IsLeading()) return; // the next case or screen follows at once
    m_stateGacha = eLootGachaState::LIST;
    m_gachaClaim = GachaType::MAX;
    // The state is already back at the list here, so a later visit starts normally. The flag is
    // cleared, as it holds for one trip.
    if (std::exchange(m_isFromElsewhere, false)) return UIManager::GoBack();
    ChangeState(m_state);
}

void PanelMenuLoot::OnLootOpenToggle(bool isOpening)
{
    panelGachaClaim->LootOpenToggle(isOpening);
    panelGachaOpen->LootOpenToggle(isOpening);
    if (IsOpen()) UIManager::OnMenuSubstateChangeEvent(isOpening ? -1 : 1);
    // The rest is for the end of an opening by hand. During automatic opening the next batch
    // follows, so the vault mustn't be loaded again in between.
    if (isOpening || panelGachaClaim->IsAutoOpening() || m_stateGacha != eLootGachaState::CLAIM) return;
    // The kind in m_gachaClaim, or MAX after opening all, decides which cases the vault loads
    // next.
    if (!panelGachaClaim->LoadGachaLoot(CatalogueTab(m_state), m_gachaClaim)) return LeaveClaim();
    panelGachaClaim->OpenMoreCases();
}

/// Offers the player something that fits a new wrestler among the loot.
void PanelMenuLoot::ShowOfferOnLootOpen(const std::vector<GachaItem>& items)
{
    // An offer would get in the way of the next batch.
    if (panelGachaClaim->IsAutoOpening()) return;
    std::vector<OfferMoment> moments;
    for (const GachaItem& item : items) {
        // Null for loot that isn't a character and for a character that the collection doesn't
        // know; neither adds a moment.
        const CharacterDetails* who =
            item.m_ItemCategory == eItemCategory::CHARACTERS
                ? Warehouse::Current().m_CharMasterCollection.GetCharacter(
                      static_cast<eCharacterNames>(item.m_subType1), static_cast<eRarity>(item.m_subType2))
                : nullptr;
        if (who)
            moments.push_back({.placement = eIngameOfferPlacement::VAULT,
                               .rarity = item.m_subType2,
                               .color = static_cast<int>(who->m_characterColors)});
    }
    // All the moments go in one call, instead of one attempt for each wrestler. With two
    // characters and three boosts among the loot, there are at most two.
    OfferManager::Instance().AttemptSingleOffer(moments);
}
