// An item as all menus show it: a small tile with its picture, how many there are, and a line on what it is worth. A
// screen makes one for each item and hands it what it is to show; a tap tells the player more about it.
//
//     item->InitItem(false);
//     item->EnableItem(ItemInfo(reward), false);
//
// The pictures and words of items, for other widgets too, are the static functions.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"
#include "items/kinds/eCurrency.h"

#include <functional>
#include <optional>
#include <vector>

class Grid;
class Label;
class Picture;
class Sprite;
class Widget;

enum class eEnergyMode : int;
enum class eSubscriptionVipPassType : int;

class PanelMenuItemObject : public Component
{
public:
    Ref<Sprite> spriteFrame;
    Ref<SceneObject> objCount; // the badge with
    Ref<Label> labelCount;
    Ref<Widget> spriteCount; // its plate
    Ref<Sprite> spriteIcon;
    Ref<Sprite> spriteLootOverlay1, spriteLootOverlay2; // the sign on a loot case
    Ref<Picture> textureCharacter;                      // of wrestlers and of the web, in place of an icon
    Ref<Grid> gridStars;
    Ref<SceneObject> objHero;
    Ref<Sprite> spriteHero;
    Ref<Sprite> spriteBadge;
    Ref<SceneObject> objInfo; // the line
    Ref<Label> labelInfo;
    Ref<Sprite> spriteInfo;
    Ref<Widget> spriteSelected, spriteInactive;
    std::function<void()> OnSelect; // a tap on it; without one it tells what it is

    void Describe(Fields& f) override;

    void InitItem(bool disable);
    /// With the player's own copy of a wrestler, if he has him.
    void EnableItem(const ItemInfo& info, bool isPlayerCharacter);
    void DisableItem();
    /// A picture of the web in place of what the item looks like, once it is there. Alone: of more than this item, so
    /// that its numbers would mislead.
    void ShowPicture(const std::string& url, bool isAlone = false);
    /// The number that it was before a bonus, struck through beside the new one.
    void ShowBonus(const ItemInfo& before);
    /// Of what comes later, has come or is to be paid: the player's bonuses are for what he gets now.
    void ShowWithoutBonus();
    /// One for each, in a grid that may have some already.
    static void ShowAll(Grid& grid, const std::vector<ItemInfo>& items);
    /// Shows a chance in per cent, in place of what the item is worth.
    void ShowChance(float chance);
    static std::string ChanceText(float chance);
    /// How many there are, in the line at its foot: its name stands elsewhere.
    void ShowAmount();
    /// Whether the tile takes taps.
    void ToggleInput(bool toggle);
    void ToggleSpriteSelected(bool selected);
    /// Half as bright, whatever it shows, until it is set otherwise.
    void SetInactive(bool inactive);
    /// Null while it is hidden.
    const ItemInfo* Info() const { return _info ? &*_info : nullptr; }
    void OnButton_Select();

    /// "x3", or "3/5" where there is a limit worth telling.
    static std::string GetCount(const ItemInfo& info);

    // --- Pictures

    static std::string GetIcon(eItemCategory item, int subType1, int subType2, bool isSmall = false);
    /// The texture of an outfit, a manager or a profile icon; empty for everything else.
    static std::string GetPortrait(eItemCategory item, int subType1);
    static std::string GetCurrencyIcon(eCurrency type, bool small);
    static const char* GetEnergyIcon(eEnergyMode mode);
    static std::string GetVipPassIcon(eSubscriptionVipPassType pass);
    static Color GetIconColor(eItemCategory item, int subType1, int subType2);
    /// What lies over the icon and keeps its own colour. Empty for most.
    static std::string GetIconOverlay(eItemCategory item, int subType1);
    /// Empty for most.
    static std::string GetBadgeIcon(eItemCategory item);
    static bool EnableFrame(eItemCategory item, int subType1);

    // --- Words. Empty where there are none.

    static std::string GetTitle(const ItemInfo& item) { return GetTitle(item.Item, item.Subtype1, item.Subtype2); }
    static std::string GetTitle(eItemCategory item, int subType1, int subType2);
    /// On a tile: a key's picture says what it opens.
    static std::string GetShortTitle(const ItemInfo& item);
    static std::string GetDesc(const ItemInfo& item, bool alt = false);
    /// What he does with things of its kind, in a few words.
    static std::string GetUse(const ItemInfo& item);
    /// Where it can be had.
    static std::string GetSource(const ItemInfo& item);
    /// What a wrestler is to a player who has him already, with these or other stars. So many have just come, and don't
    /// count. Empty where he is new.
    static std::string GetOwned(const ItemInfo& who, int justCome);
    static std::string GetTier(int tier);
    /// "25:01:01"
    static std::string GetTimer(int64_t seconds);

private:
    void ShowPortrait(bool hasPortrait);
    void ShowInfo();
    /// The line at its foot.
    void WriteInfo(const std::string& text, const std::string& emblem);
    void WriteCount(const std::string& text);
    void ShowCharacter(bool isPlayerCharacter);
    Color Light() const;
    void ShowIcon();

    std::optional<ItemInfo> _info;
    bool _inactive = false;
    bool _hasBonus = true;
};
