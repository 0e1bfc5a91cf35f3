#include "screens/team/PanelMenuEnergy.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/presentation/LiveFigure.h"
#include "game/RemoteSwitches.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/eSave.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupEnergyInfo.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/store/StoreWords.h"
#include "screens/team/PanelMenuItemSelectObject.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataItem.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuEnergy);

void PanelMenuEnergy::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelTitle, labelLevel, labelTimer, labelLost, barEnergy, gridItems, textureWrestler);
    SKIPPED(f, m_mode, m_rows);
}

void PanelMenuEnergy::Show(eEnergyMode mode)
{
    MenuScreens::Use<PanelMenuEnergy>([mode](PanelMenuEnergy& energy) {
        energy.m_mode = mode;
        // the screen is already open, perhaps for the other kind of energy, so it is filled again
        if (energy.IsOpen()) return energy.Load();
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ENERGY);
    });
}

bool PanelMenuEnergy::HasUse(eEnergyMode mode)
{
    PlayerData& player = PlayerData::Current();
    if (player.m_PlayerModeEnergy.GetModeSpecificEnergy(mode).EnergyFactor() >= 1.0f) return false;
    return std::ranges::any_of(
        player.m_inventory->m_ItemsInventory.StacksOf(eItemCategory::ENERGY_REFILLS),
        [mode](const ItemInventory::Stack& refill) { return refill->m_id.subtype2 == static_cast<int>(mode); });
}

void PanelMenuEnergy::PrepareEnablePanel(bool)
{
    constexpr float tired = 0.5f; // the part of the energy below which the wrestler looks tired
    PanelMenuSubNavigation::ShowNoTabs();
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, false);
    Load();
    const PlayerData& player = PlayerData::Current();
    const SquadInfo& best = player.m_bestCharacter;
    const CharacterDetails* who = player.GetOwnedCharacterDetails(best.ID, best.Rarity);
    textureWrestler->Object().SetActive(who != nullptr);
    using Mood = LiveFigure::Mood;
    const float energy = Energy().EnergyFactor();
    const Mood mood = energy >= 1.0f ? Mood::Wins : energy < tired ? Mood::Loses : Mood::Waits;
    if (who) textureWrestler->Object().Get<LiveFigure>()->Show(*who, mood);
    sinceFilled.Add(ModeSpecificEnergy::OnPlayerEnergyChangeEvent, this, [this](eEnergyMode mode, int level, int most) {
        if (mode != m_mode) return;
        if (level >= most) return UIManager::GoBack();
        for (const auto& row : m_rows) row->SetUsable(CountToFill(row->GetSupply().info.Value));
    });
}

int PanelMenuEnergy::CountToFill(int units) const
{
    const int missing = std::max(Energy().m_MaxEnergyLevel - Energy().m_EnergyLevel, 0);
    return units > 0 ? (missing + units - 1) / units : 1;
}

ModeSpecificEnergy& PanelMenuEnergy::Energy() const
{
    return PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(m_mode);
}

void PanelMenuEnergy::Load()
{
    const ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    const bool isSold = m_mode == eEnergyMode::DEFAULT || RemoteSwitches::Get().AllianceEnergyPurchaseEnabled;
    std::vector<PanelMenuItemSelectObject::Supply> supplies;
    for (const EnergyRefills& refill : ItemTables::Current().m_EnergyRefillsCollection) {
        if (refill.m_eEnergyMode != m_mode) continue;
        const ItemId id{eItemCategory::ENERGY_REFILLS, static_cast<int>(refill.m_eEnergyRefillsTypes),
                        static_cast<int>(m_mode)};
        const int units = refill.m_EnergyUnits, owned = items.Count(id);
        const ItemInfo info(id.category, id.subtype1, id.subtype2, units, 0);
        if (owned == 0 && !(isSold && StoreDataManager::Current().GetStoreDataItem(info))) continue;
        supplies.push_back(
            {.info = info, .owned = owned, .most = ItemInventory::LimitOf(id), .usable = CountToFill(units)});
    }
    for (const auto& row : m_rows) row->Remove();
    m_rows = Templates::MakeMany<PanelMenuItemSelectObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemSelectObject",
                                                            gridItems->Object(), supplies.size(), "{0:D2}_Refill");
    // One refill is chosen from the beginning, since players come here to use one: the first that the player has, or
    // else the first that is sold.
    const auto owns = std::ranges::find_if(supplies, [](const auto& supply) { return supply.owned > 0; });
    const auto chosen = owns == supplies.end() ? supplies.begin() : owns;
    for (size_t i = 0; i < m_rows.size(); ++i) {
        m_rows[i]->EnableItem(supplies[i], &supplies[i] == &*chosen);
        m_rows[i]->OnAmountChange = [this](PanelMenuItemSelectObject& changed) {
            for (const auto& other : m_rows)
                if (other.Get() != &changed && other->Amount() > 0) other->SetAmount(0);
        };
        m_rows[i]->OnUse = [this](PanelMenuItemSelectObject& row) { OnUse(row); };
        m_rows[i]->OnBuy = [this](PanelMenuItemSelectObject& row) { OnBuy(row); };
    }
    gridItems->Reposition();
    labelTitle->SetText(Texts::Get(m_mode == eEnergyMode::DEFAULT ? "k_DEFAULT_ENERGY" : "k_ALLIANCE_EVENT_ENERGY"));
}

void PanelMenuEnergy::OnFrame()
{
    if (!GetActive()) return;
    const ModeSpecificEnergy& energy = Energy();
    labelLevel->SetText(Text::Format("{0} / {1}", energy.m_EnergyLevel, energy.m_MaxEnergyLevel));
    labelTimer->SetText(PanelPopupEnergyInfo::WaitOf(energy));
    barEnergy->SetValue(energy.EnergyFactor());
    ShowWastedEnergy();
}

void PanelMenuEnergy::ShowWastedEnergy()
{
    const ModeSpecificEnergy& energy = Energy();
    int after = energy.m_EnergyLevel;
    for (const auto& row : m_rows) after += row->Amount() * row->GetSupply().info.Value;
    const bool isTooMuch = after > energy.m_MaxEnergyLevel;
    labelLost->SetText(isTooMuch ? Texts::Format("k_ENERGY_LOST", energy.m_MaxEnergyLevel) : "");
}

// --- Using and buying

void PanelMenuEnergy::OnUse(PanelMenuItemSelectObject& row)
{
    if (GetInTransition()) return;
    const ItemInfo refill = row.GetSupply().info;
    const int amount = row.Amount();
    ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    const ItemId id = refill.Id();
    if (items.Count(id) < amount) return;
    for (int i = 0; i < amount; ++i) items.Consume(id);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Confirm");
    refill.Value > 0 ? Energy().IncrementEnergyLevelByValue(amount * refill.Value) : Energy().AttemptRefillEnergy();
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    PanelMenuPlayer::OnEnergyEffectEvent(m_mode);
    Load();
    for (const auto& other : m_rows)
        // after the last refill is used, nothing is chosen, so that a second press on the button doesn't buy one
        if (other->GetSupply().owned < 1) other->SetAmount(0);
}

void PanelMenuEnergy::OnBuy(PanelMenuItemSelectObject& row)
{
    if (GetInTransition() || !row.Product()) return;
    const StoreDataItem product = *row.Product();
    const ItemInfo refill = row.GetSupply().info;
    const int amount = row.Amount();
    const Currency cost = product.CostOf(amount);
    const auto onAnswer = [=, this](bool isBought) {
        if (!isBought) return;
        Reports::Record(
            "OnEnergyRecharge",
            {{"refill", refill}, {"used", amount}, {"currency", cost.Type}, {"price", static_cast<int>(cost.Amount)}});
        Load();
    };
    PanelPopupBuy::AskForGold(StoreWords::TitleOf(product), cost, StillOpen(),
                              Bind(this, [=, this] { Till::Buy(product, amount, Bind(this, onAnswer)); }));
}
