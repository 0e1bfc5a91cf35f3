// All about the VIP pass: what it is, what each kind of it brings, and the stages that its points lead to.
//
//     PanelPopupVipHub::ShowVipHub();
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <array>

class Grid;
class Label;
class ProgressBar;
class ScrollView;
class TabStrip;

class PanelPopupVipHub : public PopUpBase
{
public:
    enum class TabType : int
    {
        INFO,
        PERK,
        STAGE
    };

    Ref<TabStrip> tabs;
    Ref<SceneObject> objInfo, objPerk, objStage; // one for each
    Ref<Grid> gridPerks;
    std::array<Ref<SceneObject>, 3> objSelection; // over the columns; that of the player's pass shows
    Ref<Label> labelStage, labelVipPoints;
    Ref<ProgressBar> stageProgessBar;
    Ref<ScrollView> scrollStage;
    Ref<Grid> gridStage;
    Ref<SceneObject> ObjBuyButton, ObjUpgradeButton;

    static void ShowVipHub(TabType tab = TabType::INFO);
    /// To whoever has none.
    static bool IsPassForSale();
    /// Once a day to whoever has no pass, where there is one to be bought. False where he isn't told.
    static bool ShowVipPromotion();

    void Describe(Fields& f) override;
    void ShowPopup(TabType tab);
    void OnButton_Buy();

private:
    void ChangeTab(TabType tab);
    void LoadPerks();
    void LoadStages();
};
