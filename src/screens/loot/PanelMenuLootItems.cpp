#include "screens/loot/PanelMenuLootItems.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/loot/PanelMenuLootStashObject.h"
#include "screens/loot/PanelPopupOwnedItem.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/Rows.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

#include <algorithm>
#include <unordered_set>

LISTED_COMPONENT(PanelMenuLootItems);

void PanelMenuLootItems::Describe(Fields& f)
{
    MEMBERS(f, scrollItems, gridInventory, gridStash, gridButtons, labelStash, labelEmpty, labelPass, labelStashSell,
            objButtonStashAll, labelStashAll, objButtonStashSell, objButtonStashClaim, objButtonStashClaimMax);
    MEMBERS(f, &PanelMenuLootItems::OnButton_StashAll, &PanelMenuLootItems::OnButton_StashSell,
            &PanelMenuLootItems::OnButton_StashClaim, &PanelMenuLootItems::OnButton_MaxClaim);
    SKIPPED(f, m_inventory, m_stash, m_isStash, m_stashItems, stashObjects, stashSelected);
}

static PlayerInventory& Inventory() { return *PlayerData::Current().m_inventory; }

// --- Set-up

void PanelMenuLootItems::OnCreated()
{
    InitFilter(m_inventory);
    InitFilter(m_stash);
}

void PanelMenuLootItems::InitFilter(List& list)
{
    list.panel = Templates::Make<PanelMenuFilterObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterObject", Object());
    list.sort[eFilterSort::TYPE] = {.Active = true};
    list.panel->InitFilters({.mode = eFilterMode::INVENTORY,
                             .sort = &list.sort,
                             .filter = &list.types,
                             .toggle = [this](bool isOpen, int, float) { FitColumns(isOpen); },
                             .choice = [this](const auto&, const auto&) { Show(m_isStash); }});
    list.panel->Object().SetActive(false);
}

void PanelMenuLootItems::FitColumns(bool isFilterOpen)
{
    constexpr float margin = 140.0f;
    const float beside = isFilterOpen ? PanelMenuFilterObject::WIDTH_FILTER : 0.0f;
    const auto fit = [&](auto& grid) {
        const float room = UIManager::GetRelativeSize().x - margin - beside;
        grid.maxPerLine = std::max(static_cast<int>(room / grid.cellWidth), 1);
        grid.Object().SetLocalX(beside * 0.5f);
    };
    fit(*gridInventory);
    fit(*gridStash);
}

void PanelMenuLootItems::ShowInventory() { Show(false); }
void PanelMenuLootItems::ShowStash() { Show(true); }

void PanelMenuLootItems::Hide()
{
    CloseFilter();
    stashSelected.clear();
    Object().SetActive(false);
}

bool PanelMenuLootItems::CloseFilter()
{
    for (const List* list : {&m_inventory, &m_stash})
        if (list->panel && list->panel->FilterActive()) {
            list->panel->FilterToggle(false);
            return true;
        }
    return false;
}

void PanelMenuLootItems::Show(bool isStash)
{
    Object().SetActive(true);
    m_isStash = isStash;
    stashSelected.clear(); // drops the earlier choice, which the player could otherwise sell by mistake
    const List& list = isStash ? m_stash : m_inventory;
    for (const List* each : {&m_inventory, &m_stash}) each->panel->Object().SetActive(each == &list);
    FitColumns(list.panel->FilterActive());
    gridInventory->Object().SetActive(!isStash);
    labelPass->Object().SetActive(false);
    labelStash->Object().SetActive(false);
    gridStash->Object().SetActive(isStash);
    isStash ? LoadStash() : LoadInventory();
}

// --- Order, and what stays in the list

/// Returns the kind by which items are sorted. Items with the same use count as one kind.
static int TypeOf(const ItemInfo& item)
{
    using enum eItemCategory;
    switch (item.Item) {
    case CHAR_RANKUP_MATERIAL:
        return static_cast<int>(CHAR_LEVELUP_MATERIAL);
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STYLE:
    case SKILL_MATERIAL_STEAL:
        return static_cast<int>(OVERDRIVE_MATERIAL);
    case ALLIANCE_HEAL_REVIVE_KIT:
        return static_cast<int>(HEAL_REVIVE_KIT);
    case MGR_RANKUP_CARDS:
        return static_cast<int>(MGR_CONTRACT_MATERIAL);
    case VERSUS_BOOST:
        return static_cast<int>(BOOSTS);
    default:
        return static_cast<int>(item.Item);
    }
}

static int ClassOf(const ItemInfo& item)
{
    using enum eItemCategory;
    switch (item.Item) {
    case CHAR_LEVELUP_MATERIAL:
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STYLE:
    case SKILL_MATERIAL_STEAL:
        return item.Subtype2;
    case CHAR_RANKUP_MATERIAL:
        return std::max(item.Subtype2 - 1, 0); // the kind that suits all classes comes first
    case BOOSTS:
        // boosts for a single class are sorted by their ids, behind all other boosts
        return BoostBase::GetBoostClassType(static_cast<eBoostID>(item.Subtype1)) ? item.Subtype1 : 0;
    default:
        return 0;
    }
}

static bool Passes(const ItemInfo& item, const FilterTypeMap& types)
{
    const auto passes = [&](eFilterType kind, int value) {
        const auto chosen = types.find(kind);
        return chosen == types.end() || std::ranges::count(chosen->second, value) > 0;
    };
    return passes(eFilterType::TYPE, TypeOf(item)) && passes(eFilterType::TIER, item.Tier) &&
           passes(eFilterType::CLASS, ClassOf(item));
}

static bool ComesFirst(const ItemInfo& a, const ItemInfo& b, const FilterSortMap& sort)
{
    for (const auto& [kind, info] : sort) {
        if (!info.Active) continue;
        const int order = kind == eFilterSort::TIER && a.Tier != b.Tier ? b.Tier - a.Tier : ItemInfo::Compare(a, b);
        return info.Direction < 0 ? order > 0 : order < 0;
    }
    return false;
}

// --- The player's items

void PanelMenuLootItems::LoadInventory()
{
    std::vector<ItemInfo> items;
    for (const StackKind& kind : StackKind::All())
        for (const ItemInfo& item : Inventory().m_ItemsInventory.GetItems(kind.category))
            if (Passes(item, m_inventory.types)) items.push_back(item);
    std::ranges::stable_sort(items, [&](const auto& a, const auto& b) { return ComesFirst(a, b, m_inventory.sort); });
    auto tiles = Rows::MakeRows<PanelMenuItemObject>(*gridInventory, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                     items.size());
    for (size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->InitItem(false);
        tiles[i]->EnableItem(items[i], false);
        tiles[i]->OnSelect = [item = items[i]] { Popups::Open<PanelPopupOwnedItem>(item); };
    }
    scrollItems->SetWholeContent({});
    gridInventory->Reposition();
    gridButtons->Object().SetActive(false);
    labelPass->Object().SetActive(PlayerData::HasSeasonPass());
    const float more = GameVariables::Instance().m_SeasonPassVariable.m_InventoryIncreasePercentage;
    labelPass->SetText(Texts::Format("k_POP_OBJ_SEASON_INV", RoundDown(100.0f * more)));
    labelEmpty->Object().SetActive(items.empty() && m_inventory.types.empty());
    labelEmpty->SetText(Texts::Get("k_LOOT_EMPTY"));
    m_inventory.panel->FilterTotal(static_cast<int>(items.size()), 0, m_inventory.types.empty() ? -1 : 0);
}

// --- Items for which the player had no room

void PanelMenuLootItems::LoadStash()
{
    using Entry = std::pair<ItemInfo, PlayerInventory::Stack>;
    const auto& list = Inventory().GetStashList();
    std::vector<Entry> entries;
    for (const PlayerInventory::Stack& item : list)
        if (const ItemInfo info = item->InfoOfAll(); Passes(info, m_stash.types)) entries.emplace_back(info, item);
    std::ranges::stable_sort(
        entries, [&](const ItemInfo& a, const ItemInfo& b) { return ComesFirst(a, b, m_stash.sort); }, &Entry::first);
    m_stashItems.clear();
    for (Entry& entry : entries) m_stashItems.push_back(std::move(entry.second));
    // drops chosen items that are gone or hidden
    std::erase_if(stashSelected, [&](const auto& item) { return !Contains(m_stashItems, item); });
    const Vec2 seen = scrollItems->Progress();
    MakeStashCells();
    gridStash->Reposition(static_cast<int>(m_stashItems.size()));
    for (size_t i = 0; i < stashObjects.size(); ++i) ShowStashItem(i, i);
    scrollItems->ResetPosition();
    if (scrollItems->CanScroll()) scrollItems->SetProgress(seen);
    labelStash->Object().SetActive(!list.empty());
    labelEmpty->Object().SetActive(list.empty());
    labelEmpty->SetText(Texts::Get("k_STASH_EMPTY"));
    m_stash.panel->FilterTotal(static_cast<int>(entries.size()), 0, list.empty() ? -1 : 0);
    ShowSelection();
}

/// Makes enough cells to fill the window, and one more row. They are used again while the player scrolls.
void PanelMenuLootItems::MakeStashCells()
{
    constexpr int rows = 5;
    const auto perLine = static_cast<size_t>(gridStash->maxPerLine);
    if (stashObjects.size() == rows * perLine) return;
    for (const auto& cell : stashObjects) cell->Object().DestroyNow();
    stashObjects = Templates::MakeMany<PanelMenuLootStashObject>("03_UI_Assets/Prefabs/Menu/PanelMenuLootStashObject",
                                                                 gridStash->Object(), rows * perLine, "{0:D2}_Stash");
    for (const auto& cell : stashObjects) cell->OnSelect = [this, cell] { OnLootStashSelect(cell->StashItem()); };
    gridStash->Init(rows, gridStash->cellHeight * (rows - 1), [this, perLine](int first, int row) {
        for (size_t i = 0; i < perLine; ++i)
            ShowStashItem(static_cast<size_t>(first) + i, static_cast<size_t>(row) * perLine + i);
        ShowSelection();
    });
}

void PanelMenuLootItems::ShowStashItem(size_t cell, size_t item)
{
    const bool isThere = item < m_stashItems.size();
    stashObjects[cell]->Object().SetActive(isThere);
    if (isThere) stashObjects[cell]->EnableStash(m_stashItems[item]);
}

void PanelMenuLootItems::OnLootStashSelect(const PlayerInventory::Stack& item)
{
    if (std::erase(stashSelected, item) == 0) stashSelected.push_back(item);
    ShowSelection();
}

std::vector<size_t> PanelMenuLootItems::SelectedPlaces() const
{
    std::vector<size_t> places;
    const std::unordered_set<PlayerInventory::Stack> chosen(stashSelected.begin(), stashSelected.end());
    const auto& list = Inventory().GetStashList();
    for (size_t i = 0; i < list.size(); ++i)
        if (chosen.contains(list[i])) places.push_back(i);
    return places;
}

static bool DoesAnyFit()
{
    return std::ranges::any_of(Inventory().GetStashList(), [](const PlayerInventory::Stack& item) {
        return Inventory().CheckClaimStashItem(*item, 1);
    });
}

/// Shows the worth of the chosen items. Items for which there is no room are red.
void PanelMenuLootItems::ShowSelection()
{
    const auto& list = Inventory().GetStashList();
    int worth = 0;
    for (const PlayerInventory::Stack& item : stashSelected) worth += PlayerInventory::CheckSellStashItem(*item);
    const std::vector<ItemId> invalid = Inventory().CheckClaimStashItems(stashSelected);
    for (const auto& cell : stashObjects) {
        if (!cell->IsActive()) continue;
        cell->SelectStash(std::ranges::count(stashSelected, cell->StashItem()) > 0,
                          std::ranges::count(invalid, cell->StashItem()->m_id) == 0);
    }
    const bool hasChosen = !stashSelected.empty();
    objButtonStashClaim->SetActive(hasChosen && invalid.empty());
    objButtonStashSell->SetActive(worth > 0);
    labelStashSell->SetText(Texts::Format("k_STASH_SELL", Inventory().SellingPrice(worth)));
    objButtonStashAll->SetActive(!m_stashItems.empty());
    labelStashAll->SetText(Texts::Get(HasChosenAll() ? "k_STASH_CHOOSE_NONE" : "k_STASH_CHOOSE_ALL"));
    objButtonStashClaimMax->Object().SetActive(!hasChosen && !list.empty());
    MainButton::ShowReady(*objButtonStashClaimMax, DoesAnyFit());
    // these buttons belong to the stash; this function also runs while the stash is hidden
    gridButtons->Object().SetActive(m_isStash);
    gridButtons->Reposition();
}

void PanelMenuLootItems::OnButton_StashAll()
{
    stashSelected = HasChosenAll() ? decltype(stashSelected)() : m_stashItems;
    ShowSelection();
}

void PanelMenuLootItems::OnButton_StashSell()
{
    if (stashSelected.empty()) return;
    PanelMenuPlayer::OnToggleTallyEvent(false); // the money in the bar is counted up when it arrives there
    const int cash = Inventory().SellStashItems(SelectedPlaces());
    PanelPopupItemReward::ShowRewards(
        Texts::Get("k_INVENTORY_STASH_SELL"),
        std::vector{ItemInfo(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Cash), -1, cash, 0)});
    LoadStash();
}

void PanelMenuLootItems::OnButton_StashClaim()
{
    Inventory().ClaimStashItems(SelectedPlaces());
    LoadStash();
}

void PanelMenuLootItems::OnButton_MaxClaim()
{
    if (!DoesAnyFit())
        return void(Popups::Open<PanelPopupOk>(Texts::Get("k_INVENTORY_FULL_LABEL"),
                                               Texts::Get("k_INVENTORY_FULL_DESC"), false));
    Inventory().MaxClaimStashItems();
    LoadStash();
}
