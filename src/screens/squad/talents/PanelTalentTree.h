// The tree of talents, which help all of the player's wrestlers. Shows one of three categories, tier by tier.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "roster/kinds/eTalentCategoryType.h"

class Grid;
class Label;
class PopUpBase;
class PriceTag;
class ScrollView;
class TabStrip;
class Widget;
enum class PopupButtonClick : int;

class PanelTalentTree : public Component
{
public:
    Ref<TabStrip> tabs;
    Ref<Label> talentPointsLabel; // the points that the player can still spend, and all points that the player ever got
    Ref<ScrollView> scrollViewTalents;
    Ref<Grid> gridTalentTiers;
    Ref<Widget> resetbutton;
    Ref<PriceTag> priceReset;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnButton_Reset();
    void OnButton_Info();

private:
    void ShowCategory(eTalentCategoryType category);
    void Refresh();
    void ShowTabs();
    void OnPopupYesNo(const std::string& tag, PopupButtonClick click, PopUpBase* question);
    Routine MarkNewTiersAsSeen();

    eTalentCategoryType _talentCategoryType = eTalentCategoryType::OFFENSE;
    Connection m_changed;
};
