#include "screens/loot/PanelMenuLootClaim.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/RemoteSwitches.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/frame/LootBatchButtons.h"
#include "screens/loot/AutoOpenGachaController.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/loot/PanelMenuLootSelectObject.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuLootClaim);

void PanelMenuLootClaim::Describe(Fields& f)
{
    MEMBERS(f, panelColumn, scrollClaim, listGachaClaim, gridButtons, buttonOpen, buttonGachaClaimAll,
            buttonGachaAutoOpen, labelGachaClaimAll, &PanelMenuLootClaim::OnButton_Open,
            &PanelMenuLootClaim::OnButton_GachaClaimAll, &PanelMenuLootClaim::OnButton_GachaAutoOpen);
    SKIPPED(f, gachaTab, lootList, lootObjects, m_next, m_listening);
}

void PanelMenuLootClaim::OnCreated()
{
    Object().GetOrAdd<AutoOpenGachaController>();
    m_listening.Add(LootBatchButtons::OnRequestClaimAllEvent, this,
                    [this] { m_next = &PanelMenuLootClaim::OnButton_GachaClaimAll; });
    m_listening.Add(LootBatchButtons::OnRequestAutoOpenEvent, this,
                    [this] { m_next = &PanelMenuLootClaim::OnButton_GachaAutoOpen; });
    m_listening.Add(LootBatchButtons::OnAutoOpenCancelEvent, this, &PanelMenuLootClaim::CancelAutoOpen);
}

static const Gacha* DefinitionOf(GachaType type) { return ItemTables::Current().GetGacha(type); }
static int BatchSize() { return RemoteSwitches::Get().LootOpenAllCount; }

bool PanelMenuLootClaim::LoadGachaLoot(eGachaTabType tab, GachaType gacha)
{
    gachaTab = tab;
    lootList = PanelMenuLoot::Cases().GetGachaClaimList(tab);
    if (gacha != GachaType::MAX) lootList = {{gacha, PanelMenuLoot::Cases().GetGachaQuantity(gacha)}};
    std::erase_if(lootList, [](const LootSelectData& row) { return row.Count < 1; });
    std::ranges::stable_sort(lootList, std::greater<>(),
                             [](const LootSelectData& row) { return DefinitionOf(row.Type)->m_DisplayOrder; });

    lootObjects = Rows::MakeRows<PanelMenuLootSelectObject>(
        *listGachaClaim, "03_UI_Assets/Prefabs/Menu/PanelMenuLootSelectObject", lootList.size());
    std::vector<MenuManager::LootPlace> places;
    for (size_t i = 0; i < lootObjects.size(); ++i) {
        lootObjects[i]->EnableLoot(lootList[i]);
        places.push_back({lootList[i].Type, lootObjects[i]->objPlace});
    }
    listGachaClaim->Reposition();
    scrollClaim->ResetPosition();
    MenuManager::OnLootLoadEvent(places);

    // some cases can only be opened one by one, and aren't counted
    const int total = static_cast<int>(CasesToOpenNext().size());
    const bool chooses = lootList.size() == 1 && DefinitionOf(lootList[0].Type)->IsChosenFrom();
    buttonGachaClaimAll->SetActive(total > 1);
    labelGachaClaimAll->SetText(Texts::Format("k_BUTTON_OPEN_C", std::min(total, BatchSize())));
    buttonGachaAutoOpen->SetActive(total > BatchSize() && !chooses);
    gridButtons->Reposition();
    return !lootList.empty();
}

/// Hides the models of cases that are scrolled out of the column.
void PanelMenuLootClaim::OnFrame()
{
    const Camera* viewer = Camera::ForLayer(Layers::UI);
    if (!viewer) return;
    for (PanelMenuLootSelectObject* row : lootObjects)
        row->objPlace->SetActive(row->IsDragged() ||
                                 scrollClaim->Contains(Vec2(viewer->WorldToScreen(row->Object().Position()))));
}

// --- Opening them

void PanelMenuLootClaim::LootOpenToggle(bool isOpening)
{
    // drops an earlier request to open more cases, since the player may have left before it was carried out
    if (isOpening) m_next = nullptr;
    panelColumn->SetActive(!isOpening);
    gridButtons->Object().SetActive(!isOpening);
}

bool PanelMenuLootClaim::IsAutoOpening() const { return Get<AutoOpenGachaController>()->IsRunning(); }
void PanelMenuLootClaim::CancelAutoOpen() { Get<AutoOpenGachaController>()->RequestCancel(); }

void PanelMenuLootClaim::OpenMoreCases()
{
    if (const auto next = std::exchange(m_next, nullptr)) (this->*next)();
}

void PanelMenuLootClaim::OpenSoon(GachaType gacha) { StartRoutine(DelayedOpen(gacha)); }

Routine PanelMenuLootClaim::DelayedOpen(GachaType gacha)
{
    constexpr float looks = 0.45f;
    co_await Seconds(looks);
    if (!PanelMenuLoot::IsOpening() &&
        // only if the player hasn't left the screen and isn't leaving it
        UIManager::GetStateMenu() == UIManager::MenuState::LOOT)
        MenuManager::OnLootOpenEvent({gacha}, false);
}

void PanelMenuLootClaim::OnButton_Open()
{
    if (!PanelMenuLoot::IsOpening() && !lootList.empty()) MenuManager::OnLootOpenEvent({lootList.front().Type}, false);
}

std::vector<GachaType> PanelMenuLootClaim::CasesToOpenNext(int most) const
{
    if (lootList.size() != 1) return PanelMenuLoot::Cases().GetOwnedGacha(most, gachaTab);
    return std::vector(static_cast<size_t>(std::min(lootList[0].Count, most)), lootList[0].Type);
}

void PanelMenuLootClaim::WithWarning(std::vector<GachaType> cases,
                                     std::function<void(const std::vector<GachaType>&)> open)
{
    const auto canReroll = [](GachaType type) {
        const Gacha& gacha = *DefinitionOf(type);
        return gacha.AvailableForReRoll && !gacha.IsChosenFrom();
    };
    const bool couldReroll =
        PlayerData::Current().m_inventory->GetGachaRerollCount() > 0 && std::ranges::any_of(cases, canReroll);
    if (PanelMenuLoot::IsOpening() || cases.empty()) return;
    if (!couldReroll) return open(cases);
    Popups::Ask<PanelPopupYesNo>(
        "", IfYes([cases, open] { open(cases); }),
        PanelPopupYesNo::Question{.title = Texts::Get("k_WARNING"), .info = Texts::Get("k_GACHA_REROLL_WARNING_MSG")});
}

void PanelMenuLootClaim::OnButton_GachaClaimAll()
{
    WithWarning(CasesToOpenNext(BatchSize()),
                [](const std::vector<GachaType>& cases) { MenuManager::OnLootOpenEvent(cases, true); });
}

void PanelMenuLootClaim::OnButton_GachaAutoOpen()
{
    std::vector<GachaType> cases = CasesToOpenNext();
    // leaves out cases from which the player chooses an item, since each of them asks a question
    std::erase_if(cases, [](GachaType type) { return DefinitionOf(type)->IsChosenFrom(); });
    WithWarning(cases, [controller = Ref(Get<AutoOpenGachaController>())](const std::vector<GachaType>& cases) {
        if (controller) controller->StartAutoOpen(cases);
    });
}
