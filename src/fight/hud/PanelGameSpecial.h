// The specials of both fighters as buttons, and the energy that they cost. A button lights up as soon as it can be paid
// for; while the opponent's special can be turned round, those that do it run out of time.
#pragma once

#include "engine/base/Event.h"
#include "fight/input/eButton.h"
#include "ui/framework/PanelBase.h"

class ControlsScript;
class Grid;
class PanelGameManagerObject;
class PanelGameSpecialEnergyObject;
class PanelGameSpecialObject;
enum class eMoveType : int;

// At rest: the choice of training drills.
class PanelGameSpecial : public PanelBase
{
public:
    static constexpr int INIT_SPECIALS = 3; // on each side

    /// Whether player 1's are shown anew, and player 2's.
    static Event<bool, bool>& OnSpecialResetEvent;
    /// Which button turns the running special round, and for how many seconds; MAX: none any more.
    static Event<eButton, float>& OnSpecialReversalEvent;
    /// Of player 1 or 2; 0: both.
    static Event<bool, int>& OnSpecialShowEvent;
    static Event<bool, float>& OnToggleCinematicEvent;
    // A kind of special can't be played, and can again; for player 1 when true.
    static Event<eMoveType, bool>& OnDeactivateSPMove;
    static Event<eMoveType, bool>& OnActivateSPMove;

    using Buttons = std::vector<Ref<PanelGameSpecialObject>>;

    Ref<SceneObject> objPlayer;
    Ref<SceneObject> objOpponent;
    Ref<Grid> gridSpecials;
    Ref<Grid> gridSpecialsOpponent;
    Ref<PanelGameSpecialEnergyObject> energyPlayer;
    Ref<PanelGameSpecialEnergyObject> energyOpponent;
    Ref<PanelGameManagerObject> objManager;

    int SpecialObjectCount() const { return static_cast<int>(specialObjects.size()); }
    PanelGameSpecialObject* GetSpecialObject(int index) const;
    /// Those that player 1 can pay for.
    int GetSpecialCount() const;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    static Buttons Make(const char* path, Grid& grid, bool isLeft);
    Grid& GridOf(bool isLeft) const;
    void LoadSpecials(bool isLeft);
    void FollowEnergy();
    Routine DelayedUpdateSpecial();
    void OnSpecialReset(bool player, bool opp);
    void OnSpecialReversal(eButton button, float time);
    void OnSpecialShow(bool show, int num);
    void SetBlocked(eMoveType type, bool isPlayer, bool isBlocked);

    Buttons specialObjects;
    Buttons specialOpponentObjects;
};
