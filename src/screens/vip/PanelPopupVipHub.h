// Explains the VIP pass: its purpose, the perks of each kind, and the stages that its points lead to.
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
    Ref<SceneObject> objInfo, objPerk, objStage; // one for each tab
    Ref<Grid> gridPerks;
    std::array<Ref<SceneObject>, 3> objSelection; // frames around the columns; that of the player's pass is shown
    Ref<Label> labelStage, labelVipPoints;
    Ref<ProgressBar> stageProgessBar;
    Ref<ScrollView> scrollStage;
    Ref<Grid> gridStage;
    Ref<SceneObject> ObjBuyButton, ObjUpgradeButton;

    static void ShowVipHub(TabType tab = TabType::INFO);
    /// Whether a player without a pass can buy one.
    static bool IsPassForSale();
    /// Recommends a pass once a day to players without one, if there is one on sale. False if it isn't shown.
    static bool ShowVipPromotion();

    void Describe(Fields& f) override;
    void ShowPopup(TabType tab);
    void OnButton_Buy();

private:
    void ChangeTab(TabType tab);
    void LoadPerks();
    void LoadStages();
};
