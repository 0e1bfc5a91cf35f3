// The specials of both fighters as buttons, and the energy for them. A button lights up when the fighter can pay for
// it; while the opponent's special can be reversed, the buttons for it show the remaining time.
#pragma once

#include "fight/events/SpecialEvents.h"
#include "fight/hud/HudSides.h"
#include "fight/kinds/eButton.h"
#include "ui/framework/EdgeMargin.h"
#include "ui/framework/PanelBase.h"

class Grid;
class PanelGameManagerObject;
class PanelGameSpecialEnergyObject;
class PanelGameSpecialObject;

class PanelGameSpecial : public PanelBase, public SpecialEvents
{
public:
    static constexpr int INIT_SPECIALS = 3; // number of specials on each side

    [[clang::no_destroy]] static inline constinit Event<bool, float> OnToggleCinematicEvent;

    using Buttons = std::vector<Ref<PanelGameSpecialObject>>;

    Ref<SceneObject> objPlayer; // the corner with the player's buttons
    Ref<SceneObject> objOpponent;
    Ref<Grid> gridSpecials;
    Ref<Grid> gridSpecialsOpponent;
    Ref<PanelGameSpecialEnergyObject> energyPlayer;
    Ref<PanelGameSpecialEnergyObject> energyOpponent;
    Ref<PanelGameManagerObject> objManager;

    int SpecialObjectCount() const { return static_cast<int>(specialObjects.size()); }
    PanelGameSpecialObject* GetSpecialObject(int index) const;
    /// The number of specials that this device's player can pay for.
    int GetSpecialCount() const;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    static Buttons Make(const char* path, Grid& grid, bool isLeft);
    void FitWindow();
    void FitDevice();
    Grid& GridOf(bool isLeft) const;
    void LoadSpecials(bool isLeft);
    void UpdateButtons();
    Routine DelayedUpdateSpecial();
    void OnSpecialReset(bool player, bool opp);
    void OnSpecialReversal(eButton button, float time);
    void OnSpecialShow(bool show, int num);
    void ShowButtons(bool isLeft, bool isShown);
    void SetBlocked(eMoveType type, bool isPlayer, bool isBlocked);

    Buttons specialObjects;
    Buttons specialOpponentObjects;
    EdgeMargin m_margin{HudSides::wideShift};
};
