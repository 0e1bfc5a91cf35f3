#include "ui/loot/PanelMenuLoot.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/Gacha.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "ui/frame/LootClaim.h"
#include "ui/frame/PanelMenuNavigation.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PopupManager.h"
#include "ui/loot/PanelMenuLootObject.h"
#include "ui/loot/PanelPopupOwnedItem.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuLoot);

static constexpr eLootState tabs[] = {eLootState::GACHA, eLootState::INVENTORY};

const EnumTable& NamesOf(eLootState)
{
    static const EnumTable names{{"NONE", -1},        {"GACHA", 0},     {"COLLECTIONS", 1},
                                 {"GACHA_SHARDS", 2}, {"INVENTORY", 3}, {"STASH", 4}};
    return names;
}

void PanelMenuLoot::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, scrollGacha, scrollItems, gridGacha, gridItems, panelGacha, panelItems, labelEmpty, buttonOpenAll,
            &PanelMenuLoot::OnButton_OpenAll);
    SKIPPED(f, m_state);
}

void PanelMenuLoot::InitializePanel()
{
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::LOOT), this,
                       [] { PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME); });
}

void PanelMenuLoot::PrepareEnablePanel(bool)
{
    auto onTab = [this](int index) {
        ChangeState(tabs[index]);
        return true;
    };
    int current = static_cast<int>(std::ranges::find(tabs, m_state) - tabs);
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        current, {Texts::Get("k_LOOT_NAV_CASES"), Texts::Get("k_LOOT_NAV_ITEMS")}, onTab);
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, true);
    ChangeState(m_state);
}

/// What he opens or uses does its work in popups.
void PanelMenuLoot::RegisterListeners()
{
    whileShown.Add(PopupManager::OnPopupCloseEvent, this,
                   [this](const std::string&, const std::string&) { Refresh(); });
}

void PanelMenuLoot::ChangeState(eLootState newState)
{
    m_state = newState;
    panelGacha->SetActive(newState == eLootState::GACHA);
    panelItems->SetActive(newState == eLootState::INVENTORY);
    buttonOpenAll->SetActive(false);
    Refresh();
    (newState == eLootState::GACHA ? scrollGacha : scrollItems)->ResetPosition();
}

void PanelMenuLoot::Refresh()
{
    if (!PlayerData::Current()) return;
    if (m_state == eLootState::GACHA)
        LoadGacha();
    else
        LoadItems();
}

void PanelMenuLoot::LoadGacha()
{
    const LootCases& cases = PlayerData::Current()->m_inventory->m_ItemsInventory.m_LootCases;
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

static void ShowItem(const ItemInfo& item)
{
    if (auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOwnedItem>("PanelPopupOwnedItem"))
        popup->ShowPopup(item);
}

void PanelMenuLoot::LoadItems()
{
    std::vector<ItemInfo> items;
    for (const StackKind& kind : StackKind::All())
        for (const ItemInfo& item : PlayerData::Current()->m_inventory->m_ItemsInventory.GetItems(kind.category))
            items.push_back(item);
    std::ranges::stable_sort(items, [](const auto& a, const auto& b) { return ItemInfo::Compare(a, b) < 0; });
    labelEmpty->SetActive(items.empty());
    auto rows =
        Rows::For<PanelMenuItemObject>(*gridItems, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", items.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->InitItem(false);
        rows[i]->EnableItem(items[i], false);
        rows[i]->OnSelect = [item = items[i]] { ShowItem(item); };
    }
    gridItems->Reposition();
}
