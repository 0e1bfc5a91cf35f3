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
    // the contents of the three tabs: the purpose of the pass, its perks, and its stages
    Ref<SceneObject> objInfo, objPerk, objStage;
    Ref<Grid> gridPerks;
    // frames around the columns of the passes; only the frame of the player's pass is shown
    std::array<Ref<SceneObject>, 3> objSelection;
    Ref<Label> labelStage, labelVipPoints;
    Ref<ProgressBar> stageProgessBar;
    Ref<ScrollView> scrollStage;
    Ref<Grid> gridStage;
    Ref<SceneObject> ObjBuyButton, ObjUpgradeButton;

    static void ShowVipHub(TabType tab = TabType::INFO);
    /// Whether a player without a pass can buy one.
    static bool IsPassForSale();
    /// Recommends a pass to players without one, once a day, if the store sells one. False if no popup was opened.
    static bool ShowVipPromotion();

    void Describe(Fields& f) override;
    void ShowPopup(TabType tab);
    void OnButton_Buy();

private:
    void ChangeTab(TabType tab);
    void LoadPerks();
    void LoadStages();
};
