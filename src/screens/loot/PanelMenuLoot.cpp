#include "screens/loot/PanelMenuLoot.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/Gacha.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "player/save/PlayerSaveData.h"
#include "screens/frame/LootClaim.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/loot/PanelMenuLootObject.h"
#include "screens/loot/PanelPopupOwnedItem.h"
#include "screens/loot/PanelPopupStashedItem.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuLoot);

static constexpr eLootState tabs[] = {eLootState::GACHA, eLootState::INVENTORY, eLootState::STASH};

void PanelMenuLoot::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollGacha, scrollItems, gridGacha, gridItems, panelGacha, panelItems, labelEmpty, buttonOpenAll,
            buttonClaimAll, &PanelMenuLoot::OnButton_OpenAll, &PanelMenuLoot::OnButton_ClaimAll);
    SKIPPED(f, m_state);
}

void PanelMenuLoot::ShowLoot(eLootState newState)
{
    MenuScreens::Use<PanelMenuLoot>([newState](PanelMenuLoot& loot) {
        if (newState != eLootState::NONE) loot.m_state = newState;
        if (UIManager::GetStateMenu() == UIManager::MenuState::LOOT)
            loot.Enable(true);
        else
            UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOOT);
    });
}

void PanelMenuLoot::InitializePanel()
{
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::LOOT), this,
                       [] { PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME); });
}

static int WaitingInStash() { return static_cast<int>(PlayerData::Current().m_inventory->GetStashList().size()); }

/// The stash has one while something waits there.
void PanelMenuLoot::ShowTabs()
{
    auto onTab = [this](int index) {
        ChangeState(tabs[index]);
        return true;
    };
    int waiting = WaitingInStash();
    bool hasStash = waiting > 0 || m_state == eLootState::STASH;
    int current = static_cast<int>(std::ranges::find(tabs, m_state) - tabs);
    PanelMenuSubNavigation::OnSubNavigationNavEvent(current,
                                                    {Texts::Get("k_LOOT_NAV_CASES"), Texts::Get("k_LOOT_NAV_ITEMS"),
                                                     hasStash ? Texts::Get("k_LOOT_NAV_STASH") : ""},
                                                    onTab);
    PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(2, waiting);
}

void PanelMenuLoot::PrepareEnablePanel(bool)
{
    if (WaitingInStash() == 0 && m_state == eLootState::STASH) m_state = eLootState::INVENTORY;
    ShowTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    ChangeState(m_state);
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) { Refresh(); });
}

void PanelMenuLoot::RegisterListeners()
{
    whileShown.Add(PlayerInventory::OnStashChangedEvent, this, [this] { ShowTabs(); });
}

void PanelMenuLoot::ChangeState(eLootState newState)
{
    m_state = newState;
    panelGacha->SetActive(newState == eLootState::GACHA);
    panelItems->SetActive(newState != eLootState::GACHA);
    buttonOpenAll->SetActive(false);
    buttonClaimAll->SetActive(false);
    Refresh();
    (newState == eLootState::GACHA ? scrollGacha : scrollItems)->ResetPosition();
}

void PanelMenuLoot::Refresh()
{
    if (m_state == eLootState::GACHA)
        LoadGacha();
    else if (m_state == eLootState::INVENTORY)
        LoadItems();
    else
        LoadStash();
}

void PanelMenuLoot::LoadGacha()
{
    const LootCases& cases = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    std::vector<const Gacha*> list = cases.GetGachaList(eGachaTabType::ALL);
    auto rows =
        Rows::For<PanelMenuLootObject>(*gridGacha, "03_UI_Assets/Prefabs/Menu/PanelMenuLootObject", list.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableGacha(*list[i]);
    gridGacha->Reposition();
    buttonOpenAll->SetActive(cases.GetOwnedGacha(2, eGachaTabType::ALL).size() > 1);
}

void PanelMenuLoot::OnButton_OpenAll()
{
    LootClaim::ShowAll();
    Refresh();
}

/// Each with what a tap on it does.
using Tile = std::pair<ItemInfo, std::function<void()>>;

static void ShowTiles(Grid& grid, const std::vector<Tile>& tiles)
{
    auto rows = Rows::For<PanelMenuItemObject>(grid, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", tiles.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->InitItem(false);
        rows[i]->EnableItem(tiles[i].first, false);
        rows[i]->OnSelect = tiles[i].second;
    }
    grid.Reposition();
}

template <class Popup, class Thing> static std::function<void()> Opens(const Thing& thing)
{
    return [thing] { Popups::Open<Popup>(thing); };
}

void PanelMenuLoot::LoadItems()
{
    std::vector<Tile> tiles;
    for (const StackKind& kind : StackKind::All())
        for (const ItemInfo& item : PlayerData::Current().m_inventory->m_ItemsInventory.GetItems(kind.category))
            tiles.emplace_back(item, Opens<PanelPopupOwnedItem>(item));
    std::ranges::stable_sort(
        tiles, [](const ItemInfo& a, const ItemInfo& b) { return ItemInfo::Compare(a, b) < 0; }, &Tile::first);
    labelEmpty->Object().SetActive(tiles.empty());
    labelEmpty->SetText(Texts::Get("k_LOOT_EMPTY"));
    ShowTiles(*gridItems, tiles);
}

/// Things of one kind share a tile.
void PanelMenuLoot::LoadStash()
{
    const PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    std::vector<ItemId> kinds;
    std::vector<Tile> tiles;
    bool fits = false;
    for (const PlayerInventory::Stack& item : inventory.GetStashList()) {
        fits |= inventory.CheckClaimStashItem(*item, 1);
        if (auto same = std::ranges::find(kinds, item->m_id); same != kinds.end()) {
            ++tiles[static_cast<size_t>(same - kinds.begin())].first.Quantity;
            continue;
        }
        kinds.push_back(item->m_id);
        tiles.emplace_back(item->InfoOfAll(), Opens<PanelPopupStashedItem>(item->m_id));
        tiles.back().first.QuantityMax = 0; // he has them besides
    }
    labelEmpty->Object().SetActive(tiles.empty());
    labelEmpty->SetText(Texts::Get("k_STASH_EMPTY"));
    buttonClaimAll->SetActive(fits);
    ShowTiles(*gridItems, tiles);
}

void PanelMenuLoot::OnButton_ClaimAll()
{
    PlayerData::Current().m_inventory->MaxClaimStashItems();
    Refresh();
}
