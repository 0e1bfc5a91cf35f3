/*
 * Draws one item on a tile that can be reused for another. EnableItem stores the item in _info and
 * then sets every part that an earlier item may have changed: count, frame, portrait or icon,
 * stars, badge and line of text. ShowChance, ShowAmount, ShowBonus, ShowWithoutBonus and
 * ShowPicture alter that result, so they belong after EnableItem and are undone by the next one.
 * The dimmed state in _inactive outlives a change of item. LineOf chooses the text for each kind
 * of item, while LootLayers supplies the sprites of loot cases, shards and keys.
 */
#include "ui/shared/PanelMenuItemObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "game/GameManager.h"
#include "items/ItemKind.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eTeamManagerName.h"
#include "items/kinds/eTitle.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/LootOpening.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelPopupItemInfo.h"
#include "ui/shared/RemotePicture.h"
#include "ui/shared/Rows.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuItemObject);

void PanelMenuItemObject::Describe(Fields& f)
{
    MEMBERS(f, spriteFrame, objCount, labelCount, spriteCount, spriteIcon, spriteLootOverlay1, spriteLootOverlay2,
            textureCharacter, gridStars, objHero, spriteHero, spriteBadge, objInfo, labelInfo, spriteInfo,
            spriteSelected, spriteInactive, &PanelMenuItemObject::OnButton_Select);
    SKIPPED(f, OnSelect, _info, _inactive, _hasBonus);
}

void PanelMenuItemObject::InitItem(bool disable)
{
    // A reused tile may still be marked from its last use; EnableItem doesn't touch the selection.
    ToggleSpriteSelected(false);
    if (disable) DisableItem();
}

void PanelMenuItemObject::ShowAll(Grid& grid, const std::vector<ItemInfo>& items)
{
    const auto tiles =
        Rows::MakeRows<PanelMenuItemObject>(grid, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject", items.size());
    for (size_t i = 0; i < tiles.size(); ++i) {
        // InitItem comes first to clear an old selection. EnableItem then fills the tile and makes
        // it active, which also brings back one that DisableItem had hidden.
        tiles[i]->InitItem(false);
        tiles[i]->EnableItem(items[i], false);
    }
    grid.Reposition();
}

void PanelMenuItemObject::DisableItem()
{
    // Without an item, Info() returns null and OnButton_Select does nothing.
    _info.reset();
    Object().SetActive(false);
}

std::string PanelMenuItemObject::ChanceText(float chance)
{
    return Texts::Fill("{0:0.##}%", chance); // shown with decimals, since rounded chances wouldn't add up to 100%
}

/// Shows a chance in the place of the item's value. The value then stands where the number of items usually is,
/// together with that number.
void PanelMenuItemObject::ShowChance(float chance)
{
    // Reads what the line shows now, so this has to run once after each EnableItem: a second call
    // would take the first chance for the item's value. If the line is hidden, there is no value
    // to move and the count badge stays as it is.
    if (objInfo->IsSetActive()) {
        std::string worth = labelInfo->Text();
        if (_info->Item == eItemCategory::CURRENCY)
            // the amount is shown without the player's bonuses
            worth = Texts::Fill("{0:n0}", std::max(_info->Value, _info->Quantity));
        else if (objCount->IsSetActive())
            worth += " " + labelCount->Text();
        // A line of "+20%" with a count of "x3" becomes "+20% x3" in the badge. The badge is
        // switched on afterwards because EnableItem hides it for single items.
        WriteCount(worth);
        objCount->SetActive(true);
    }
    WriteInfo(ChanceText(chance), "");
}

void PanelMenuItemObject::ShowAmount()
{
    objCount->SetActive(false);
    // A quantity of zero or less is shown as 1. The count badge is hidden, since the line now says
    // the same.
    WriteInfo(Texts::Fill("{0:n0}", std::max(_info->Quantity, 1)), "");
}

void PanelMenuItemObject::ToggleInput(bool toggle)
{
    if (auto* area = Object().Get<TouchArea>()) area->SetEnabled(toggle);
}

void PanelMenuItemObject::ToggleSpriteSelected(bool selected) { spriteSelected->SetEnabled(selected); }

/// Dims the tile. If it has no frame that can be darkened, the icon itself is.
void PanelMenuItemObject::SetInactive(bool inactive)
{
    _inactive = inactive;
    // The dark overlay is only used over a frame. A tile without one is dimmed by the colour of
    // its icon, which ShowIcon sets.
    spriteInactive->SetEnabled(inactive && spriteFrame->IsEnabled());
    spriteBadge->SetColor(ColorOfState());
    labelCount->SetColor(ColorOfState());
    // ShowIcon reads _info, which is empty until the first EnableItem and after DisableItem.
    if (_info && !spriteFrame->IsEnabled()) ShowIcon();
}

Color PanelMenuItemObject::ColorOfState() const
{
    constexpr Color dark{0.36f, 0.37f, 0.44f, 1.0f};
    return _inactive ? dark : Color();
}

void PanelMenuItemObject::OnButton_Select()
{
    // Checked before OnSelect, so a screen's own handler isn't called for an empty tile either.
    if (!_info || _info->Item == eItemCategory::NONE) return;
    if (OnSelect) return OnSelect();
    // Passes on whether the tile counts the player's bonuses, so that the popup can go by the same
    // value.
    Popups::Open<PanelPopupItemInfo>(*_info, _hasBonus);
}

// --- The tile's contents

std::string PanelMenuItemObject::GetCount(const ItemInfo& info)
{
    constexpr int most = 99999, unlimited = 999, longest = 90;
    // a player can use each outfit only once, so its number is only shown if there are several
    if (info.Item == eItemCategory::CHAR_OUTFIT && info.Quantity < 2) return {};
    // A maximum of 999 counts as none. Without a maximum, 3 gives "x3" and 100000 gives "99999+",
    // which keeps the badge narrow.
    if (info.QuantityMax <= 0 || info.QuantityMax == unlimited)
        return info.Quantity <= most ? "x" + std::to_string(info.Quantity) : std::to_string(most) + "+";
    if (info.QuantityMax < unlimited) return Text::Format("{0}/{1}", info.Quantity, info.QuantityMax);
    auto thousands = [](int count) { return Texts::Fill("{0}k", static_cast<float>(count) / 1000.0f); };
    // Only maximums above 999 get here. Of 1500, a quantity of 50 gives "50/1.5k" and one of 500
    // gives "0.5k/1.5k"; up to 90 the quantity is written in full, since in thousands it would be
    // a tiny fraction.
    return (info.Quantity <= longest ? std::to_string(info.Quantity) : thousands(info.Quantity)) + "/" +
           thousands(info.QuantityMax);
}

std::string PanelMenuItemObject::GetPortrait(eItemCategory item, int subType1)
{
    const std::string folder = "03_UI_Assets/Textures/";
    std::string picture;
    if (item == eItemCategory::CHAR_OUTFIT) {
        const CharOutfit* outfit =
            ItemTables::Current().m_CharOutfits.Find(&CharOutfit::m_eOutFitID, eCharOutFitIDs(subType1));
        picture = "Characters/" + (outfit ? outfit->m_strIcon : "");
    } else if (item == eItemCategory::TEAM_MANAGER) {
        const TeamManager* manager = Warehouse::Current().m_TeamManagerCollection.GetTeamManager(
            EnumText(static_cast<eTeamManagerName>(subType1)));
        picture = "TeamManagers/" + (manager ? manager->m_icon : "");
    } else if (item == eItemCategory::PROFILE_ICONS) {
        const ProfileIcon* icon =
            ItemTables::Current().m_ProfileIconCollection.Find(&ProfileIcon::m_eProfileIcon, eProfileIcon(subType1));
        picture = "Profile/" + (icon ? icon->m_IconPath : "");
    } else {
        // EnableItem takes the empty result as the sign that the item has an icon instead of a
        // portrait.
        return {};
    }
    // If the texture can't be loaded, the path of a substitute is returned. The result is
    // therefore never empty for the three kinds above, and EnableItem still treats them as
    // portraits.
    return folder + (Resources::Load<Texture>(folder + picture) ? picture : "Characters/None");
}

/// Returns the badge of the tile, which has room for one. For loot cases, this is the first that applies: the player's
/// VIP pass if it improves the case, a key if the case is opened with keys, or the sign that a drawn item can be
/// exchanged for another one.
static std::string BadgeOf(const ItemInfo& info)
{
    if (info.Item != eItemCategory::GACHA) return PanelMenuItemObject::GetBadgeIcon(info.Item);
    const Gacha* gacha = ItemTables::Current().GetGacha(static_cast<GachaType>(info.Subtype1));
    if (!gacha) return "";
    // Exists comes first, so the player's data is only read if there is any.
    if (PlayerData::Exists() && LootOpening::IsBetterForPlayer(*gacha))
        return PanelMenuItemObject::GetVipPassIcon(PlayerData::Current().m_vipPassManager->GetActiveSubscriptionPass());
    return gacha->m_UsesOnlySharedKeys ? "ShardKey" : gacha->AvailableForReRoll ? "ItemBadgeReroll" : "";
}

void PanelMenuItemObject::EnableItem(const ItemInfo& info, bool isPlayerCharacter)
{
    // Stored before anything is drawn, because ShowCharacter, ShowIcon and ShowInfo take the item
    // from here and not from a parameter.
    _info = info;
    const std::string count = GetCount(info);
    // A single item without a maximum shows no badge, while one of five shows "1/5". An outfit
    // whose count is empty has none in either case.
    objCount->SetActive(!count.empty() && (info.Quantity >= 2 || info.QuantityMax > 0));
    WriteCount(count);

    constexpr float withoutFrame = 1.4f;
    bool isCharacter = info.Item == eItemCategory::CHARACTERS, isFramed = EnableFrame(info.Item, info.Subtype1);
    const std::string portrait = GetPortrait(info.Item, info.Subtype1);
    bool hasPortrait = isCharacter || !portrait.empty();
    RemotePicture::Show(*textureCharacter, ""); // cancels a picture from the web that is still loading
    // Undoes the narrower region that ShowPicture sets for pictures that aren't square.
    textureCharacter->SetDrawRegion({0.0f, 0.0f, 1.0f, 1.0f});
    ShowPortrait(hasPortrait);
    gridStars->Object().SetActive(isCharacter);
    // Hidden for all items at first; for a wrestler, ShowStars switches it on again if needed.
    objHero->SetActive(false);
    spriteFrame->SetEnabled(isFramed);
    // An icon without a frame is enlarged to 1.4 times its size, as it has the whole tile to
    // itself.
    spriteIcon->Object().SetLocalScale(Vec3(isFramed ? 1.0f : withoutFrame));
    if (isCharacter) {
        ShowCharacter(isPlayerCharacter);
    } else {
        // Replaces the frame that a wrestler of another rarity may have left on a reused tile.
        PanelMenuSquadObject::SetCharacterFrame(*spriteFrame, eRarity::STAR_1);
        if (hasPortrait)
            textureCharacter->SetTexture(Resources::Load<Texture>(portrait));
        else
            ShowIcon();
    }
    const std::string badge = BadgeOf(info);
    spriteBadge->SetEnabled(!badge.empty());
    spriteBadge->SetSpriteName(badge);
    ShowInfo();
    // Applies the state kept from before to the new item. It has to follow the lines that enable
    // the frame, since SetInactive chooses between overlay and icon colour by whether the frame is
    // enabled.
    SetInactive(_inactive);
    Object().SetActive(true);
}

void PanelMenuItemObject::ShowPortrait(bool hasPortrait)
{
    textureCharacter->SetEnabled(hasPortrait);
    // Portrait and icon share the same place, so exactly one of them is enabled: either the
    // texture or all three icon sprites.
    for (const Ref<Sprite>& sprite : {spriteIcon, spriteLootOverlay1, spriteLootOverlay2})
        sprite->SetEnabled(!hasPortrait);
}

/// Shows all of a picture from the web, without cutting off its edges. With `isAlone`, hides the number and the value
/// beside it.
void PanelMenuItemObject::ShowPicture(const std::string& url, bool isAlone)
{
    // The changes wait in the callback, so the tile keeps its normal picture until the new one has
    // loaded. The callback uses this tile's members, and EnableItem cancels a load that is still
    // under way.
    RemotePicture::Show(*textureCharacter, url, [this, isAlone] {
        const Texture& picture = *textureCharacter->GetTexture();
        const float aspect = static_cast<float>(picture.Width()) / static_cast<float>(picture.Height());
        // Half the width and height of the region, as fractions of the widget. A picture of 200 by
        // 100 has an aspect of 2, so x is 0.5 and y is 0.25: it fills the full width and the
        // middle half of the height. This keeps the proportions on a square widget.
        const float x = 0.5f * std::min(aspect, 1.0f), y = 0.5f * std::min(1.0f / aspect, 1.0f);
        textureCharacter->SetDrawRegion({0.5f - x, 0.5f - y, 0.5f + x, 0.5f + y});
        ShowPortrait(true);
        gridStars->Object().SetActive(false);
        objHero->SetActive(false);
        spriteBadge->SetEnabled(false);
        if (!isAlone) return;
        objCount->SetActive(false);
        objInfo->SetActive(false);
    });
}

namespace {

/// An icon of up to three sprites, from the bottom up. The lower two have a colour.
struct Layers
{
    std::string base, overlay1, overlay2;
    Color color, overlayColor;
};

/// Returns the pictures of loot cases, their shards and their keys. Absent for other items.
std::optional<Layers> LootLayers(const ItemInfo& info)
{
    const ItemTables& tables = ItemTables::Current();
    // Generic because keys and cases are different types whose rows name these fields alike.
    auto ofShards = [](const auto& row) {
        return Layers{row.m_PathShardBase, row.m_PathShardOverlay1, row.m_PathShardOverlay2, row.m_ColorBase,
                      row.m_ColorOverlay};
    };
    if (info.Item == eItemCategory::GACHA_SHARED_KEYS) {
        const GachaSharedKeys* keys = tables.GetSharedKeys(static_cast<eGachaSharedKeysType>(info.Subtype1));
        // A missing row gives no layers, and ShowIcon then falls back to the plain icon.
        return keys ? std::optional(ofShards(*keys)) : std::nullopt;
    }
    const bool isCase = info.Item == eItemCategory::GACHA;
    if (!isCase && info.Item != eItemCategory::GACHA_SHARDS) return std::nullopt;
    const Gacha* gacha = tables.GetGacha(static_cast<GachaType>(info.Subtype1));
    if (!gacha) return std::nullopt;
    // A case and its shards share one row in the table; they differ in the paths, not in the
    // colours.
    if (!isCase) return ofShards(*gacha);
    return Layers{gacha->m_Path2DBase, gacha->m_Path2DOverlay1, gacha->m_Path2DOverlay2, gacha->m_ColorBase,
                  gacha->m_ColorOverlay};
}

}

void PanelMenuItemObject::ShowIcon()
{
    const Layers plain{.base = GetIcon(_info->Item, _info->Subtype1, _info->Subtype2),
                       .overlay1 = GetIconOverlay(_info->Item, _info->Subtype1),
                       .color = GetIconColor(_info->Item, _info->Subtype1, _info->Subtype2)};
    const Layers shown = LootLayers(*_info).value_or(plain);
    // A row without a base picture borrows the plain icon's sprite but keeps its own colours and
    // overlays.
    spriteIcon->SetSpriteName(shown.base.empty() ? plain.base : shown.base);
    // With a frame, spriteInactive does the dimming. Darkening the icon too would dim it twice.
    const Color light = spriteFrame->IsEnabled() ? Color() : ColorOfState();
    spriteIcon->SetColor(shown.color * light);
    spriteLootOverlay1->SetSpriteName(shown.overlay1);
    spriteLootOverlay1->SetColor(shown.overlayColor * light);
    spriteLootOverlay2->SetSpriteName(shown.overlay2);
    spriteLootOverlay2->SetColor(light);
}

void PanelMenuItemObject::ShowCharacter(bool isPlayerCharacter)
{
    auto name = static_cast<eCharacterNames>(_info->Subtype1);
    auto rarity = static_cast<eRarity>(_info->Subtype2);
    const CharacterDetails* details =
        isPlayerCharacter ? PlayerData::Current().GetOwnedCharacterDetails(name, rarity) : nullptr;
    // Also reached if the player's copy was asked for but he doesn't own this wrestler in this
    // rarity.
    if (!details) details = Warehouse::Current().m_CharMasterCollection.GetCharacter(name, rarity);

    textureCharacter->SetTexture(PanelMenuSquadObject::GetCharacterTexture(details));
    // Takes the rarity from the item, not from the details, so the frame is right even if no
    // details were found.
    PanelMenuSquadObject::SetCharacterFrame(*spriteFrame, rarity);
    if (details)
        PanelMenuSquadObject::ShowStars(*gridStars, objHero.Get(), spriteHero.Get(), *details);
    else
        gridStars->Object().SetActive(false);
}

namespace {

/// A short text about an item, with a symbol before it. If both are empty, the line is hidden.
struct InfoLine
{
    std::string text;
    std::string emblem;
};

std::string ClassEmblem(int type) { return PanelMenuSquadObject::GetTypeSprite(static_cast<eCharacterColors>(type)); }

InfoLine KitLine(const ItemInfo& info)
{
    // Subtype2 decides the unit: a value of 20 reads "+20%" if it is 0, and "+20" otherwise.
    bool isPercent = info.Subtype2 == 0;
    return {Texts::Fill(isPercent ? "+{0}%" : "+{0}", info.Value), ""};
}

InfoLine AmountLine(const ItemInfo& info)
{
    // WithBonuses returns the total, so the difference is the bonus alone. A value of 1000 that
    // grows to 1200 is shown as 1000 followed by +200; without a gain, the second number is left
    // out.
    const int more = RewardAnalyser::WithBonuses(info) - info.Value;
    return {Texts::Fill(more > 0 ? "{0:n0} [6BE38A]+{1:n0}" : "{0:n0}", info.Value, more), ""};
}

InfoLine BoostLine(const ItemInfo& info)
{
    const BoostBase* boost =
        ItemTables::Current().m_BoostCollection.Find(&BoostBase::m_eBoostID, eBoostID(info.Subtype1));
    // An unknown boost gives an empty text, for which WriteInfo hides the line.
    return {boost ? Texts::Fill("+{0}%", boost->m_Param1) : "", ""};
}

InfoLine VersusBoostLine(const ItemInfo& info)
{
    const VersusBoostBase* boost = ItemTables::Current().m_VsBoostCollection.Find(
        &VersusBoostBase::m_eVSBoostID, static_cast<eVSBoostID>(info.Subtype1));
    return {boost ? Texts::Fill("+{0}%", boost->m_Param1) : "", ""};
}

InfoLine TitleLine(const ItemInfo& info)
{
    const Title* title = ItemTables::Current().m_TitleCollection.Find(&Title::m_eTitle, eTitle(info.Subtype1));
    return {title ? title->GetRarityColor() + title->GetRarityName() : "", ""};
}

InfoLine LineOf(const ItemInfo& info)
{
    using enum eItemCategory;
    switch (info.Item) {
    case CHAR_LEVELUP_MATERIAL:
        return {Texts::Fill("{0:n0}", info.Value), ClassEmblem(info.Subtype2)};
    case CHAR_RANKUP_MATERIAL: {
        const auto type = static_cast<eRankUpMaterialTypes>(info.Subtype2);
        return {PanelMenuItemObject::GetTier(info.Subtype1),
                type > eRankUpMaterialTypes::ADVANCED ? PanelMenuSquadObject::GetTypeSprite(type) : ""};
    }
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STEAL:
        return {Texts::Get("k_RARITY_" + EnumText(static_cast<eRarity>(info.Subtype1))), ClassEmblem(info.Subtype2)};
    case HEAL_REVIVE_KIT:
    case ALLIANCE_HEAL_REVIVE_KIT:
        return KitLine(info);
    case BOOSTS:
        return BoostLine(info);
    case VERSUS_BOOST:
        return VersusBoostLine(info);
    case TITLE:
        return TitleLine(info);
    case ENERGY_REFILLS:
        // A Subtype1 of 1 marks a full refill, whose Value isn't shown.
        return {info.Subtype1 == 1 ? Texts::Get("k_MAX") : Text::Format("+{0}", info.Value),
                PanelMenuItemObject::GetEnergyIcon(static_cast<eEnergyMode>(info.Subtype2))};
    case CURRENCY:
    case XP:
        return AmountLine(info);
    case MGR_CONTRACT_MATERIAL:
        return {Texts::Fill("{0:n0}", info.Value), ""};
    case GACHA_SHARDS:
    case GACHA_SHARED_KEYS:
    case GACHA_REROLL:
    case VH_TOKEN:
        return {PanelMenuItemObject::GetShortTitle(info), ""};
    case MGR_RANKUP_CARDS: {
        // number of grades that the cards for a manager's rank have. All managers' cards look the same, so the text
        // names the manager.
        constexpr int grades = 4;
        // The division drops the grade: 8 to 11 all give manager 2.
        return {PanelMenuItemObject::GetTitle(TEAM_MANAGER, info.Subtype1 / grades, -1), ""};
    }
    case REWARD_BOX:
        return {PanelMenuItemObject::GetTier(info.Subtype1), ""};
    case AUTO_WIN_TICKET:
        return {Texts::Get("k_DIFF_" + EnumText(static_cast<eDifficulty>(info.Subtype1))), ""};
    default:
        // Kinds without a case of their own show their value only if ItemKind marks them as
        // amounts.
        return {ItemKind::Of(info.Item).isAmount ? Texts::Fill("{0:n0}", info.Value) : "", ""};
    }
}

}

void PanelMenuItemObject::ShowInfo()
{
    const InfoLine line = LineOf(*_info);
    // Set again for every item, since ShowWithoutBonus may have cleared it for the one before.
    _hasBonus = true;
    WriteInfo(line.text, line.emblem);
}

void PanelMenuItemObject::ShowWithoutBonus()
{
    _hasBonus = false;
    // These are the kinds whose line comes from AmountLine, the only one that adds bonuses. Other
    // lines can stay as they are.
    if (_info->Item == eItemCategory::XP || _info->Item == eItemCategory::CURRENCY)
        WriteInfo(Texts::Fill("{0:n0}", _info->Value), "");
}

void PanelMenuItemObject::ShowBonus(const ItemInfo& before)
{
    const InfoLine was = LineOf(before), now = LineOf(*_info);
    const auto raised = [](const std::string& old, const std::string& text) {
        return "[A8BCEC][s]" + old + "[/s][-] " + text;
    };
    // The bonus may have raised the value or the number. If the line reads the same for both, the
    // difference is taken to be in the count, as from "x2" to "x4". Whether the badge is visible
    // stays as EnableItem left it.
    if (was.text != now.text) return WriteInfo(raised(was.text, now.text), now.emblem);
    WriteCount(raised(GetCount(before), GetCount(*_info)));
}

void PanelMenuItemObject::WriteCount(const std::string& text)
{
    constexpr int margin = 24;
    labelCount->SetText(text);
    // Measured after the text is set, so that the background fits the new text and not the last
    // one.
    spriteCount->SetWidth(labelCount->Width() + margin);
}

void PanelMenuItemObject::WriteInfo(const std::string& text, const std::string& emblem)
{
    constexpr int margin = 8, besideEmblem = 38;
    // y positions of the stars, low enough to leave the wrestler's chest free: above the line of text, or at the tile's
    // edge if there is none
    constexpr float aboveLine = -27.0f, atEdge = -66.0f;
    // The text alone decides: without it the line is hidden, even if there is an emblem.
    objInfo->SetActive(!text.empty());
    gridStars->Object().SetLocalPosition({0.0f, text.empty() ? atEdge : aboveLine, 0.0f});
    labelInfo->SetText(text);
    // The text starts further right if an emblem stands before it. The new offset is applied by
    // UpdateAnchors.
    labelInfo->leftAnchor.absolute = emblem.empty() ? margin : besideEmblem;
    labelInfo->UpdateAnchors();
    spriteInfo->SetEnabled(!emblem.empty());
    spriteInfo->SetSpriteName(emblem);
}
