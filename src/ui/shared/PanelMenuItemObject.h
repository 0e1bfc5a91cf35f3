// The tile of an item, as all menus show it: a picture, the number, and a line about its value. A screen creates one
// for each item; a tap tells the player more about it.
//
//     item->InitItem(false);
//     item->EnableItem(ItemInfo(reward), false);
//
// The static functions return the pictures and texts of items for other widgets.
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
    Ref<SceneObject> objCount; // the badge with the number
    Ref<Label> labelCount;
    Ref<Widget> spriteCount; // the background of the number
    Ref<Sprite> spriteIcon;
    Ref<Sprite> spriteLootOverlay1, spriteLootOverlay2; // the sign on a loot case
    Ref<Picture> textureCharacter; // shows wrestlers, and pictures from the web, in place of an icon
    Ref<Grid> gridStars;
    Ref<SceneObject> objHero;
    Ref<Sprite> spriteHero;
    Ref<Sprite> spriteBadge;
    Ref<SceneObject> objInfo; // the line below the picture
    Ref<Label> labelInfo;
    Ref<Sprite> spriteInfo;
    Ref<Widget> spriteSelected, spriteInactive;
    std::function<void()> OnSelect; // called by a tap; if empty, a tap explains the item

    void Describe(Fields& f) override;

    void InitItem(bool disable);
    /// Shows an item. `isPlayerCharacter`: for a wrestler, shows the player's own copy, if there is one.
    void EnableItem(const ItemInfo& info, bool isPlayerCharacter);
    void DisableItem();
    /// Replaces the item's picture by one from the web, as soon as that is loaded. `isAlone` hides the numbers, for
    /// pictures that show more than this item.
    void ShowPicture(const std::string& url, bool isAlone = false);
    /// Shows the number that the item would have without a bonus (`before`), struck through, beside the present one.
    void ShowBonus(const ItemInfo& before);
    /// Shows the value without the player's bonuses. Used for items that the player gets later, when the bonuses may
    /// have ended.
    void ShowWithoutBonus();
    /// Shows a tile for each item, using those that the grid already has.
    static void ShowAll(Grid& grid, const std::vector<ItemInfo>& items);
    /// Shows a chance in per cent in the line below the picture. The item's value moves from there to the badge.
    void ShowChance(float chance);
    static std::string ChanceText(float chance);
    /// Shows the item's number in the line below the picture. Used if the item's name is shown elsewhere.
    void ShowAmount();
    /// Sets whether the tile receives taps.
    void ToggleInput(bool toggle);
    void ToggleSpriteSelected(bool selected);
    /// Dims the tile until it is set otherwise.
    void SetInactive(bool inactive);
    /// Returns the item on the tile; null while the tile is hidden.
    const ItemInfo* Info() const { return _info ? &*_info : nullptr; }
    void OnButton_Select();

    /// Returns the number on the tile: "x3", or "3/5" if the player can only have a certain number.
    static std::string GetCount(const ItemInfo& info);

    // --- Pictures

    static std::string GetIcon(eItemCategory item, int subType1, int subType2, bool isSmall = false);
    /// The texture of an outfit, a manager or a profile picture; empty for everything else.
    static std::string GetPortrait(eItemCategory item, int subType1);
    static std::string GetCurrencyIcon(eCurrency type, bool small);
    static const char* GetEnergyIcon(eEnergyMode mode);
    static std::string GetVipPassIcon(eSubscriptionVipPassType pass);
    static Color GetIconColor(eItemCategory item, int subType1, int subType2);
    /// Returns the sprite of what the icon's colour doesn't reach, such as metal; usually empty.
    static std::string GetIconOverlay(eItemCategory item, int subType1);
    /// Returns the sprite of the badge that all items of this kind have; empty for most kinds.
    static std::string GetBadgeIcon(eItemCategory item);
    static bool EnableFrame(eItemCategory item, int subType1);

    // --- Words. Empty where there are none.

    static std::string GetTitle(const ItemInfo& item) { return GetTitle(item.Item, item.Subtype1, item.Subtype2); }
    static std::string GetTitle(eItemCategory item, int subType1, int subType2);
    /// Returns the name as tiles show it. For a key, this is the name of what it opens.
    static std::string GetShortTitle(const ItemInfo& item);
    static std::string GetDesc(const ItemInfo& item, bool alt = false);
    /// A few words about what the player does with the item.
    static std::string GetUse(const ItemInfo& item);
    /// Where to get the item.
    static std::string GetSource(const ItemInfo& item);
    /// Says that the player already has the wrestler, and with which stars. The last `justCome` copies aren't counted,
    /// since the player has only just got them. Empty if the wrestler is new.
    static std::string GetOwned(const ItemInfo& who, int justCome);
    static std::string GetTier(int tier);
    /// Returns a time such as "25:01:01".
    static std::string GetTimer(int64_t seconds);

private:
    void ShowPortrait(bool hasPortrait);
    void ShowInfo();
    /// Fills the line below the picture.
    void WriteInfo(const std::string& text, const std::string& emblem);
    void WriteCount(const std::string& text);
    void ShowCharacter(bool isPlayerCharacter);
    Color ColorOfState() const;
    void ShowIcon();

    std::optional<ItemInfo> _info;
    bool _inactive = false;
    bool _hasBonus = true;
};
