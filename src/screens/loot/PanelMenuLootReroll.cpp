#include "screens/loot/PanelMenuLootReroll.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "screens/loot/PanelMenuLoot.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <utility>

LISTED_COMPONENT(PanelMenuLootReroll);

void PanelMenuLootReroll::Describe(Fields& f)
{
    MEMBERS(f, labelDrawn, labelUse, labelQuestion, labelRerolls, &PanelMenuLootReroll::OnButton_Continue,
            &PanelMenuLootReroll::OnButton_Reroll);
    SKIPPED(f, _callback, m_listening);
}

void PanelMenuLootReroll::OnCreated()
{
    m_listening.Add(PanelMenuLoot::OnAttemptLootRerollEvent, this, &PanelMenuLootReroll::EnableReroll);
    m_listening.Add(PlayerInventory::OnInventoryChangedEvent, this, [this] {
        if (_callback) Refresh();
    });
    // keeps the item if the opening ends while the question is open, for example because the player leaves the screen
    m_listening.Add(PanelMenuLoot::OnLootOpenedToggleEvent, this, [this](bool isOpening) {
        if (!isOpening) Answer(false);
    });
    Object().SetActive(false);
}

/// Returns what the drawn item is for; for a wrestler, whether the player has him already. The item already belongs to
/// the player, even while the question is open.
static std::string DescribeUse(const ItemInfo& drawn)
{
    if (drawn.Item != eItemCategory::CHARACTERS) return PanelMenuItemObject::GetUse(drawn);
    const std::string owned = PanelMenuItemObject::GetOwned(drawn, drawn.Quantity);
    return owned.empty() ? Texts::Get("k_REROLL_NEW") : owned;
}

void PanelMenuLootReroll::EnableReroll(const ItemInfo& drawn, const std::function<void(bool)>& callback)
{
    labelDrawn->SetText(PanelMenuItemObject::GetTitle(drawn));
    labelUse->SetText(DescribeUse(drawn));
    labelQuestion->SetText(
        Texts::Get(RewardAnalyser::IsForGood(drawn.Item) ? "k_POP_REROLL_KEEPS" : "k_POP_REROLL_INFO"));
    _callback = callback;
    // forgets the selected button and the taps that have begun, so that one press too many doesn't give up the item
    MenuKeyboard::FrameMainButton();
    TouchArea::RenewAllIn(Object());
    Refresh();
}

/// Shows how often the player can still draw again. If that isn't possible any more, since the pass that allowed it has
/// ended, the player keeps the item.
void PanelMenuLootReroll::Refresh()
{
    const int rerolls = PlayerData::Current().m_inventory->GetGachaRerollCount();
    if (rerolls < 1) return Answer(false);
    labelRerolls->SetText(Texts::Format("k_LOOT_REROLLS_LEFT", rerolls));
    Object().SetActive(true);
}

void PanelMenuLootReroll::Answer(bool wants)
{
    Object().SetActive(false);
    if (const auto callback = std::exchange(_callback, nullptr)) callback(wants);
}
