#include "screens/loot/PanelMenuLootReroll.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "screens/loot/PanelMenuLoot.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>
#include <utility>

LISTED_COMPONENT(PanelMenuLootReroll);

void PanelMenuLootReroll::Describe(Fields& f)
{
    MEMBERS(f, labelDrawn, labelUse, labelRerolls, &PanelMenuLootReroll::OnButton_Continue,
            &PanelMenuLootReroll::OnButton_Reroll);
    SKIPPED(f, _callback, m_listening);
}

void PanelMenuLootReroll::OnCreated()
{
    m_listening.Add(PanelMenuLoot::OnAttemptLootRerollEvent, this, &PanelMenuLootReroll::EnableReroll);
    m_listening.Add(PlayerInventory::OnInventoryChangedEvent, this, [this] {
        if (_callback) Refresh();
    });
    Object().SetActive(false);
}

/// What it is good for; of a wrestler, whether he has that one already. What is drawn is his while he thinks about it.
static std::string UseOf(const ItemInfo& drawn)
{
    if (drawn.Item != eItemCategory::CHARACTERS) return PanelMenuItemObject::GetUse(drawn);
    const PlayerData& player = PlayerData::Current();
    const auto name = static_cast<eCharacterNames>(drawn.Subtype1);
    const auto rarity = static_cast<eRarity>(drawn.Subtype2);
    const PlayerData::OwnedCharacter own = player.GetOwnedCharacter(name, rarity);
    if (own && own->GetQuantity() > drawn.Quantity) return Texts::Get("k_REROLL_COPY");
    const bool hasOther = std::ranges::any_of(player.m_ownedCharacters, [=](const auto& it) {
        const CharacterDetails& who = *it.second->m_character;
        return who.m_eNames == name && who.m_characterRarity != rarity;
    });
    return Texts::Get(hasOther ? "k_REROLL_STARS" : "k_REROLL_NEW");
}

void PanelMenuLootReroll::EnableReroll(const ItemInfo& drawn, const std::function<void(bool)>& callback)
{
    labelDrawn->SetText(PanelMenuItemObject::GetTitle(drawn));
    labelUse->SetText(UseOf(drawn));
    _callback = callback;
    Refresh();
}

/// Rerolls end with the pass that they came from, also while he thinks about it.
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
