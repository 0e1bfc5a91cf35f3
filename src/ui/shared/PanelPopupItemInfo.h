// Describes an item: its use and where to get it; for wrestlers, the card and numbers; for loot cases and bundles, the
// contents and their chances. Every item's tile opens it.
#pragma once

#include "engine/base/Event.h"
#include "items/ItemInfo.h"
#include "ui/framework/popups/PopUpBase.h"
#include "ui/shared/ItemPages.h"

#include <vector>

class BundlePack;
class CharacterDetails;
class CountdownLabel;
class Gacha;
class Grid;
class Label;
class PanelMenuItemObject;
class PanelMenuSquadObject;

class PanelPopupItemInfo : public PopUpBase
{
public:
    // raised when the player wants to see the exact chances
    [[clang::no_destroy]] static inline constinit Event<const Gacha&> OnShowOdds;

    Ref<Label> labelTitle;
    Ref<PanelMenuItemObject> objItem; // the item's tile; hidden for wrestlers, who have a card instead
    Ref<SceneObject> objInfo;
    Ref<Label> labelInfo, labelSource;
    Ref<Label> labelCount;         // for a player's title that requires other titles: how many of them the player has
    Ref<CountdownLabel> countdown; // the time until the item expires; the popup closes then
    Ref<SceneObject> buttonPass;   // a button that explains the season pass
    Ref<SceneObject> objCharacter;
    Ref<PanelMenuSquadObject> objCard;
    Ref<Label> labelClass, labelHealth, labelPower, labelAbility;
    Ref<SceneObject> objContents;
    Ref<Label> labelContentsGacha; // the text above the contents of a loot case or bundle
    Ref<SceneObject> buttonOdds;
    Ref<Grid> gridContents;
    // buttons that turn the pages of the contents; hidden if there is only one page
    Ref<SceneObject> widgetContentPrev, widgetContentNext;
    Ref<Label> labelPageNo;

    /// The text above the possible contents of a loot case.
    static std::string ContentsCaption(const Gacha& gacha, size_t count);

    void Describe(Fields& f) override;
    void OnFrame() override;
    /// Shows an item. `hasBonus`: money and experience include the player's bonuses; false if the item's tile shows
    /// them without.
    void ShowPopup(const ItemInfo& info, bool hasBonus = true);
    /// Shows these numbers of a wrestler, in place of those that a new wrestler has.
    void ShowNumbers(int rating, float health, float power);
    void OnButton_Prev() { TurnPage(-1); }
    void OnButton_Odds();
    void OnButton_Pass();
    void OnButton_Next() { TurnPage(1); }

protected:
    virtual void LoadBundle(const BundlePack& bundle);

private:
    struct Content
    {
        ItemInfo item;
        float chance = 0.0f; // the item's chance in per cent; 0: the item is always included, or its chance isn't shown
    };

    static std::vector<Content> ContentsOf(const Gacha& gacha);
    void LoadCharacter(const CharacterDetails& details);
    void LoadGacha(const Gacha& gacha);
    void LoadDefault(const ItemInfo& info);
    void LoadTimer(const ItemInfo& info);
    void LoadContents(std::vector<Content> contents);
    void TurnPage(int by);

    ItemPages _contents;
    float _contentTimer = 0.0f; // seconds until the next page of the contents is shown
};
