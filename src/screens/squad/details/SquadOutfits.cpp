/*
 * Lists a wrestler's looks, the usual one first, and lets the player preview, put on or buy them.
 * Show stores the wrestler's identity and ownership and the look on the stage, and the other
 * methods rely on these, so it has to come first. RefreshOutfits builds one row per look; a tap on
 * a row leads to OnOutfitSelect, which opens a popup, and the player's answer arrives in OnPopup.
 * There the worn look or the one on the stage changes, and the rows are built again.
 */
#include "screens/squad/details/SquadOutfits.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/squad/details/PanelMenuSquadInfoOutfitObject.h"
#include "screens/squad/details/PanelPopupOutfitUse.h"
#include "screens/store/PanelMenuStore.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(SquadOutfits);

void SquadOutfits::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, gridOutfits, labelNoOthers);
    SKIPPED(f, m_who, m_isOwned, outfitActive);
}

const CharacterDetails* SquadOutfits::Character() const
{
    // The wrestler is looked up on each call instead of being kept as a pointer. The result is
    // null if the collection has no such wrestler, so callers check it and give up.
    return m_isOwned ? PlayerData::Current().GetOwnedCharacterDetails(m_who.ID, m_who.Rarity)
                     : Warehouse::Current().m_CharMasterCollection.GetCharacter(m_who.ID, m_who.Rarity);
}

void SquadOutfits::Show(const CharacterDetails& details, bool isOwned)
{
    m_who = details.Info();
    m_isOwned = isOwned;
    // Has to be set before the refresh, which compares it with the figure of each look to mark the
    // row that is on the stage.
    outfitActive = details.GetCharacterPrefab(isOwned);
    RefreshOutfits();
}

static const ItemInventory& Items() { return PlayerData::Current().m_inventory->m_ItemsInventory; }

/// Returns the outfits that can still be bought, and those that the player has.
static std::vector<const CharOutfit*> OutfitsFor(const CharacterDetails& details)
{
    // Disabled outfits are left out here, but come back below if the player has them. With A
    // enabled, B disabled and both owned, the first loop adds A and the second adds only B.
    std::vector<const CharOutfit*> outfits;
    for (const CharOutfit& outfit : ItemTables::Current().m_CharOutfits)
        if (!outfit.m_IsDisabled && outfit.IsFor(details.m_IsActualChar, details.m_characterRarity))
            outfits.push_back(&outfit);
    // Outfits are compared by address, so one that the first loop has already added doesn't get a
    // second row.
    for (const CharOutfit* owned : Items().GetOwnedCharOutfitsFor(details.m_eNames, details.m_characterRarity))
        if (std::ranges::count(outfits, owned) == 0) outfits.push_back(owned);
    return outfits;
}

static const CharOutfit* OutfitCalled(eCharOutFitIDs id)
{
    // Null stands for the usual look, which is not searched for in the table. NameOf and IconOf
    // accept null in the same sense.
    return id == eCharOutFitIDs::None ? nullptr
                                      : ItemTables::Current().m_CharOutfits.Find(&CharOutfit::m_eOutFitID, id);
}

bool SquadOutfits::IsLocked(eCharOutFitIDs outfit) const
{
    // The usual look is never locked, even if the player doesn't have the wrestler. Other looks
    // need both the wrestler and at least one such item in the inventory.
    return outfit != eCharOutFitIDs::None &&
           (!m_isOwned || Items().Count({eItemCategory::CHAR_OUTFIT, static_cast<int>(outfit)}) < 1);
}

static std::string NameOf(const CharOutfit* outfit)
{
    return Texts::Get(outfit ? outfit->m_strOutfitName : "k_SQUAD_OUTFITS_DEFAULT");
}
static std::string IconOf(const CharacterDetails& details, const CharOutfit* outfit)
{
    // The wrestler's own icon serves for the usual look, and also for an outfit whose table entry
    // names no icon.
    return outfit && !outfit->m_strIcon.empty() ? outfit->m_strIcon : details.GetCharacterIcon(false);
}

void SquadOutfits::RefreshOutfits()
{
    const CharacterDetails* details = Character();
    if (!details) return;
    std::vector<const CharOutfit*> looks = OutfitsFor(*details);
    looks.insert(looks.begin(), nullptr); // null: the wrestler's usual look
    const auto rows = Rows::MakeRows<PanelMenuSquadInfoOutfitObject>(
        *gridOutfits, "03_UI_Assets/Prefabs/Menu/PanelMenuSquadInfoOutfitObject", looks.size());
    // Rows and looks share their index. With two outfits there are three rows, and row 0 is the
    // usual look.
    for (size_t i = 0; i < rows.size(); ++i) {
        const eCharOutFitIDs id = looks[i] ? looks[i]->m_eOutFitID : eCharOutFitIDs::None;
        // A look is selected if an owned wrestler wears it, and active if it is on the stage.
        // During a preview these can be two different rows.
        rows[i]->EnableOutfit({.name = NameOf(looks[i]),
                               .icon = IconOf(*details, looks[i]),
                               .rarity = details->m_characterRarity,
                               .selected = m_isOwned && details->m_eAppliedOutFit == id,
                               .locked = IsLocked(id),
                               .active = outfitActive == details->GetCharacterPrefab(id)});
        // Takes the id by value, because the list of looks is gone by the time the player taps.
        rows[i]->OnSelect = [this, id] { OnOutfitSelect(id); };
    }
    gridOutfits->Reposition();
    labelNoOthers->SetActive(looks.size() == 1);
}

void SquadOutfits::ReportVisit() const
{
    const CharacterDetails* character = Character();
    if (!character) return;
    const size_t owned = Items().GetOwnedCharOutfitsFor(character->m_eNames, character->m_characterRarity).size();
    // Disabled outfits count here too, unlike in the list on the screen.
    size_t all = 0;
    for (const CharOutfit& outfit : ItemTables::Current().m_CharOutfits)
        all += outfit.IsFor(character->m_IsActualChar, character->m_characterRarity);
    // The sizes are unsigned, so the minimum keeps the difference from wrapping around below zero.
    // With 2 owned of 5 it reports 3 others; with 3 owned of 2 it reports 0.
    Reports::Record("Outfits", {{"who", *character}, {"owned", owned}, {"others", all - std::min(owned, all)}});
}

/// Returns the store's product with this outfit; null if the store doesn't sell it now.
static const StoreDataItem* OutfitForSale(eCharOutFitIDs id)
{
    return StoreDataManager::Current().GetStoreDataItem(
        ItemInfo::Of(eItemCategory::CHAR_OUTFIT, static_cast<int>(id), 0, 1));
}

void SquadOutfits::OnOutfitSelect(eCharOutFitIDs id)
{
    const CharacterDetails* details = Character();
    if (!details) return;
    const CharOutfit* outfit = OutfitCalled(id);
    // Only the id travels to OnPopup, which looks up the outfit and the wrestler again when the
    // answer comes. The popup is told that an outfit is sold only if the player has the wrestler.
    Popups::Ask<PanelPopupOutfitUse>(
        {},
        Bind(this,
             [this, id](const std::string&, PopupButtonClick click, PopUpBase* popup) { OnPopup(id, click, popup); }),
        PanelPopupOutfitUse::Look{.title = NameOf(outfit),
                                  .info = Texts::Get(outfit ? outfit->m_strOutfitDesc : "k_SQUAD_OUTFITS_DEFAULT_INFO"),
                                  .icon = IconOf(*details, outfit),
                                  .selected = m_isOwned && details->m_eAppliedOutFit == id,
                                  .locked = IsLocked(id),
                                  .isSold = m_isOwned && OutfitForSale(id),
                                  .isShown = outfitActive == details->GetCharacterPrefab(id)});
}

void SquadOutfits::OnPopup(eCharOutFitIDs id, PopupButtonClick click, PopUpBase* popup)
{
    if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
    popup->ClosePopup(false);
    // The centre button leads to the store. It is left out of the report below, and returns before
    // the look on the stage changes.
    if (const StoreDataItem* product = OutfitForSale(id); product && click == PopupButtonClick::CenterButtonClick)
        PanelMenuStore::OnStoreAttemptInfo(*product);
    if (const CharacterDetails* character = Character(); character && click != PopupButtonClick::CenterButtonClick)
        Reports::Record("Outfit_Action",
                        {{"apply", click == PopupButtonClick::RightButtonClick}, {"outfit", id}, {"who", *character}});
    // Character() gives only read access, so the player's wrestler is fetched separately to change
    // his outfit.
    CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(m_who.ID, m_who.Rarity);
    // Only the right button puts a look on, and only an unlocked one on an owned wrestler. If a
    // condition fails, the click still shows the look on the stage.
    if (click == PopupButtonClick::RightButtonClick && m_isOwned && own && !IsLocked(id))
        own->SetOutfit(OutfitCalled(id));
    const CharacterDetails* details = Character();
    if (!details || click == PopupButtonClick::CenterButtonClick) return;
    // Set before the refresh, so that the new rows mark this look as the active one.
    outfitActive = details->GetCharacterPrefab(id);
    MenuManager::OnUnitOutfitPreviewEvent(m_who, outfitActive);
    RefreshOutfits();
}
