#include "screens/loot/PanelPopupOwnedItem.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Label.h"
#include "game/RemoteSwitches.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "screens/profile/PanelPopUpTitleSystem.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/squad/details/SquadItems.h"
#include "screens/team/PanelMenuEnergy.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/BoostQuestion.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <functional>

LISTED_COMPONENT(PanelPopupOwnedItem);

void PanelPopupOwnedItem::Describe(Fields& f)
{
    PanelPopupItemInfo::Describe(f);
    MEMBERS(f, buttonUse, objRunning, timeLeft, &PanelPopupOwnedItem::OnButton_Use);
    SKIPPED(f, m_item);
}

static eEnergyMode EnergyOf(const ItemInfo& refill) { return static_cast<eEnergyMode>(refill.Subtype2); }

/// Uses the picture, and shows the player's profile with it.
static void UsePicture(eProfileIcon picture)
{
    const auto& pictures = ItemTables::Current().m_ProfileIconCollection;
    if (const ProfileIcon* used = pictures.Find(&ProfileIcon::m_eProfileIcon, picture))
        PlayerData::Current().SetCustomProfileIcon(used->m_IconPath);
    Popups::Open<PanelPopupPlayerProfile>();
}

static bool IsForTraining(eItemCategory kind)
{
    return IsOneOf(kind, {eItemCategory::CHAR_LEVELUP_MATERIAL, eItemCategory::CHAR_RANKUP_MATERIAL});
}

static bool IsForWrestlers(eItemCategory kind)
{
    using enum eItemCategory;
    return IsForTraining(kind) ||
           IsOneOf(kind, {OVERDRIVE_MATERIAL, SKILL_MATERIAL_SMASH, SKILL_MATERIAL_STEAL, FREE_AGENT});
}

/// Returns a function that leads to the player's best wrestler who can use the item. Empty if nobody can at present.
static std::function<void()> WayToWrestler(const ItemInfo& item)
{
    const bool isForTraining = IsForTraining(item.Item);
    const CharacterDetails* who = Training::BestWrestlerWho([&](CharacterDetails& each) {
        return isForTraining ? Training(each).Needs(item.Id()) : SquadItems::Helps(item.Id(), each);
    });
    if (!who) return {};
    return [isForTraining, who = who->Info()] {
        isForTraining ? PanelMenuSquadInfo::ShowSquad(who) : PanelMenuSquadInfo::ShowItems(who);
    };
}

/// Returns a function that leads to the place where the item is used. Empty if it is used here or before a match, or if
/// nobody can use it.
static std::function<void()> WayToUse(const ItemInfo& item)
{
    using enum eItemCategory;
    if (IsForWrestlers(item.Item)) return WayToWrestler(item);
    if (IsOneOf(item.Item, {MGR_CONTRACT_MATERIAL, MGR_RANKUP_CARDS})) return &PanelMenuSquadInfo::ShowManagers;
    if (item.Item == TITLE) return [] { Popups::Open<PanelPopUpTitleSystem>(); };
    if (item.Item == PROFILE_ICONS && RemoteSwitches::Get().IsProfileIconEditEnabled)
        return [picture = static_cast<eProfileIcon>(item.Subtype1)] { UsePicture(picture); };
    if (item.Item == ENERGY_REFILLS && PanelMenuEnergy::HasUse(EnergyOf(item)))
        return [mode = EnergyOf(item)] { PanelMenuEnergy::Show(mode); };
    return {};
}

void PanelPopupOwnedItem::InitializePanel()
{
    PanelPopupItemInfo::InitializePanel();
    untilDestroyed.Add(PlayerSaveData::OnChanged, this, [this](eSave) { Refresh(); });
}

void PanelPopupOwnedItem::ShowPopup(const ItemInfo& info)
{
    m_item = info;
    PanelPopupItemInfo::ShowPopup(info);
    // where to use the item, rather than where to get it
    const bool isUseless = IsForWrestlers(info.Item) && !WayToUse(info);
    labelSource->SetText(info.Item == eItemCategory::HEAL_REVIVE_KIT ? Texts::Get("k_USE_HEAL_REVIVE_KIT")
                         : isUseless                                 ? Texts::Get("k_USE_NOBODY")
                                                                     : "");
    ShowBoost();
}

/// Updates how many of this item the player has.
void PanelPopupOwnedItem::Refresh()
{
    const PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    m_item.Quantity = m_item.Item == eItemCategory::GACHA_REROLL ? inventory.GetGachaRerollCount()
                                                                 : inventory.m_ItemsInventory.Count(m_item.Id());
    objItem->EnableItem(m_item, false);
    ShowBoost();
}

/// Shows the remaining time of a running boost, or a button to use the item. A boost that is running already
/// can't be used again.
void PanelPopupOwnedItem::ShowBoost()
{
    const ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    const ItemId id{m_item.Item, m_item.Subtype1};
    const ItemRules* rules = id.category == eItemCategory::BOOSTS ? ItemTables::Current().Rules(id) : nullptr;
    ItemInventory::Stack running = rules ? items.GetActive(static_cast<eBoostType>(rules->kind)) : nullptr;
    bool isRunning = running && running->m_id.subtype1 == id.subtype1;
    buttonUse->SetActive(WayToUse(m_item) || (rules && !isRunning && items.Count(id) > 0));
    objRunning->SetActive(isRunning);
    if (isRunning) timeLeft->Show(running->m_TimeStamp, [this] { ShowBoost(); });
}

void PanelPopupOwnedItem::OnButton_Use()
{
    if (const std::function<void()> go = WayToUse(m_item)) {
        ClosePopup(true);
        return go();
    }
    BoostQuestion::Use({m_item.Item, m_item.Subtype1}, Bind(this, &PanelPopupOwnedItem::Use));
}

void PanelPopupOwnedItem::Use()
{
    if (PlayerData::Current().m_inventory->UseBoost({m_item.Item, m_item.Subtype1})) Refresh();
}
