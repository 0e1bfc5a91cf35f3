/*
 * Lists the items that can improve one wrestler and carries out their use. Show builds the rows
 * from ItemsFor, a tap opens PanelPopupItemUse, and if the player agrees, OnPopupItemUse applies
 * the item and passes a Celebration to done. Between these steps the class keeps just the
 * wrestler's ID and rarity in m_who and looks the wrestler up again each time. If the wrestler is
 * no longer owned by then, the step does nothing.
 */
#include "screens/squad/details/SquadItems.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/MaterialUse.h"
#include "screens/squad/details/PanelMenuSquadInfoItemObject.h"
#include "screens/squad/details/PanelPopupItemUse.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(SquadItems);

using enum eItemCategory;

void SquadItems::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, gridItems, labelItemsEmpty);
    SKIPPED(f, done, m_who);
}

static ItemInventory& Inventory() { return PlayerData::Current().m_inventory->m_ItemsInventory; }

/// Returns the name of the wrestler's first move that goes on while the button is held, including a move that he could
/// still learn.
static std::string GetSmashMove(CharacterDetails details)
{
    // The parameter is a copy, so pretending that one item has been applied doesn't touch the real
    // wrestler. A higher count is kept.
    details.m_iCountAppliedSmashSkill = std::max(details.m_iCountAppliedSmashSkill, 1);
    // Holds the cards while the loop reads them. The name is returned as a string, so nothing
    // refers to the heap afterwards.
    Heap heap;
    for (const auto& [key, card] : PlayerDeck::GetDeckForKey(heap, details)->m_cardDict)
        if (card->m_loopDamageMove) return Texts::Get(card->m_name);
    return {};
}

/// Returns all items that can improve the wrestler.
static std::vector<ItemInfo> ItemsFor(const CharacterDetails& details)
{
    std::vector<ItemInfo> items;
    // Items that the inventory doesn't know are left out, so a combination of rarity and color
    // without an item yields no row.
    const auto add = [&](eItemCategory category, eCharacterColors color) {
        const ItemInfo item =
            ItemInfo::Of(category, static_cast<int>(details.m_characterRarity), static_cast<int>(color), 1);
        if (ItemInventory::IsKnown(item.Id())) items.push_back(item);
    };
    // The lowest rarity gets none of these materials. Above it, overdrive comes in two kinds, one
    // of TRANSPERENT color and one of the wrestler's own.
    if (details.m_characterRarity > eRarity::STAR_1) {
        add(OVERDRIVE_MATERIAL, eCharacterColors::TRANSPERENT);
        add(OVERDRIVE_MATERIAL, details.m_characterColors);
        // Asked with the pretended item, so the material is also offered to a wrestler who hasn't
        // learned the move yet, but not to one who has no such move to learn.
        if (!GetSmashMove(details).empty()) add(SKILL_MATERIAL_SMASH, details.m_characterColors);
        add(SKILL_MATERIAL_STEAL, details.m_characterColors);
    }
    // Doesn't depend on rarity, and is added without asking the inventory.
    if (details.m_IsAuthority) items.push_back(ItemInfo::Of(FREE_AGENT, 0, 0, 1));
    return items;
}

bool SquadItems::Helps(const ItemId& item, const CharacterDetails& who)
{
    // Both tests are needed: the first looks at the category and its limit alone, the second also
    // compares rarity and color through the ID.
    return MaterialUse::Of(who, item.category).UsesLeft() > 0 &&
           std::ranges::count(ItemsFor(who), item, &ItemInfo::Id) > 0;
}

void SquadItems::Show(const CharacterDetails* own)
{
    m_who = own ? own->Info() : SquadInfo();
    // Without a wrestler the list is empty, so the loop below, which dereferences own, doesn't
    // run.
    const std::vector<ItemInfo> items = own ? ItemsFor(*own) : std::vector<ItemInfo>();
    const auto rows = Rows::MakeRows<PanelMenuSquadInfoItemObject>(
        *gridItems, "03_UI_Assets/Prefabs/Menu/PanelMenuSquadInfoItemObject", items.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->OnSelect = [this](const ItemInfo& info) { OnItemSelect(info); };
        rows[i]->EnableItem(*own, items[i]);
    }
    gridItems->Reposition();
    labelItemsEmpty->Object().SetActive(items.empty());
    // Null and an empty list both show the label, but with different texts.
    labelItemsEmpty->SetText(Texts::Get(own ? "k_SQUAD_ITEMS_EMPTY" : "k_SQUAD_ITEMS_LATER"));
}

void SquadItems::OnItemSelect(const ItemInfo& info)
{
    const CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(m_who.ID, m_who.Rarity);
    if (!own) return;
    Popups::Open<PanelPopupItemUse>(info, *own, Inventory().Count(info.Id()), Bind(this, &SquadItems::OnPopupItemUse));
}

// Must be called after the item has been applied: a count of exactly 1 then means that this item
// unlocked the skill, and 2 or more that it improved it.
static Celebration::Unlock UnlockOf(const ItemInfo& item, const CharacterDetails& character)
{
    const bool isFirst = (item.Item == SKILL_MATERIAL_SMASH ? character.m_iCountAppliedSmashSkill
                                                            : character.m_iCountAppliedStealSkill) == 1;
    if (item.Item == SKILL_MATERIAL_SMASH)
        return {.title = Texts::Get(isFirst ? "k_POP_ITEMUSE_UNLOCKED_M" : "k_POP_ITEMUSE_UPGRADED_M"),
                .info = GetSmashMove(character),
                .icon = "SpecialHold"};
    if (item.Item == SKILL_MATERIAL_STEAL)
        return {.title = Texts::Get(isFirst ? "k_POP_ITEMUSE_UNLOCKED_S" : "k_POP_ITEMUSE_UPGRADED_S"),
                .info = Texts::Get("k_POP_ITEMUSE_UNLOCKED_STEAL"),
                .icon = "SpecialSteal"};
    return {.title = PanelMenuItemObject::GetTitle(item), .info = Texts::Get("k_FREE_AGENT_ACTIVE"), .icon = "KravixM"};
}

void SquadItems::OnPopupItemUse(const ItemInfo& item)
{
    const PlayerData::OwnedCharacter owned = PlayerData::Current().GetOwnedCharacter(m_who.ID, m_who.Rarity);
    if (!owned) return;
    const CharacterDetails& character = *owned->m_character;
    // The order matters: the celebration is begun before Use and finished after it, so that it is
    // given the wrestler on both sides of the change.
    Celebration celebration = Celebration::Of(character, item.Item == OVERDRIVE_MATERIAL ? Celebration::Step::Overdrive
                                                         : item.Item == FREE_AGENT       ? Celebration::Step::FreeAgent
                                                                                         : Celebration::Step::Skill);
    // If the item couldn't be applied, the begun celebration is dropped and done isn't called.
    if (!owned->Use(item)) return;
    celebration.Finish(character);
    // Overdrive unlocks nothing of its own, so its celebration goes out without this part.
    if (item.Item != OVERDRIVE_MATERIAL) celebration.unlock = UnlockOf(item, character);
    done(std::move(celebration));
}
