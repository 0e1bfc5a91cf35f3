// What an item is, what it is good for and where it comes from; of a wrestler, his card and his numbers; of a loot case
// or a bundle, what is in it and how likely. Every item tile opens it.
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
    [[clang::no_destroy]] static inline constinit Event<const Gacha&> OnShowOdds; // he wants to know them exactly

    Ref<Label> labelTitle;
    Ref<PanelMenuItemObject> objItem; // of all but wrestlers
    Ref<SceneObject> objInfo;
    Ref<Label> labelInfo, labelSource;
    Ref<Label> labelCount;         // of a title that asks for others: how many of them he has
    Ref<CountdownLabel> countdown; // of what ends by itself; the popup goes with it
    Ref<SceneObject> buttonPass;   // to what a season pass brings
    Ref<SceneObject> objCharacter;
    Ref<PanelMenuSquadObject> objCard;
    Ref<Label> labelClass, labelHealth, labelPower, labelAbility;
    Ref<SceneObject> objContents;
    Ref<Label> labelContentsGacha; // before
    Ref<SceneObject> buttonOdds;
    Ref<Grid> gridContents;
    Ref<SceneObject> widgetContentPrev, widgetContentNext; // where there are several pages
    Ref<Label> labelPageNo;

    /// What stands over the things that may be in a case.
    static std::string ContentsCaption(const Gacha& gacha, size_t count);

    void Describe(Fields& f) override;
    void OnFrame() override;
    /// Money and experience with what the player's bonuses add to them, unless its tile shows none.
    void ShowPopup(const ItemInfo& info, bool hasBonus = true);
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
        float chance = 0.0f; // in per cent; 0 for what is always there, or isn't told
    };

    static std::vector<Content> ContentsOf(const Gacha& gacha);
    void LoadCharacter(const CharacterDetails& details);
    void LoadGacha(const Gacha& gacha);
    void LoadDefault(const ItemInfo& info);
    void LoadTimer(const ItemInfo& info);
    void LoadContents(std::vector<Content> contents);
    void TurnPage(int by);

    ItemPages _contents;
    float _contentTimer = 0.0f; // seconds until the next page
};
