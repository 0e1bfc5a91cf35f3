// Both fighters at the top of the screen: their health, teams and abilities, and between them the round's clock, or the
// meter in ladder matches. The panel follows the fight's events while it exists.
#pragma once

#include "fight/events/AbilityEvents.h"
#include "fight/events/HealthEvents.h"
#include "fight/hud/HudSides.h"
#include "ui/framework/EdgeMargin.h"
#include "ui/framework/PanelBase.h"

#include <array>
#include <span>

class Button;
class Grid;
class Label;
class PanelGamePlayerAbilityObject;
class PanelGamePlayerObject;
class PanelGamePlayerTagObject;
class Sprite;
class TagTeam;
enum class eMatchType : int;

class PanelGamePlayer : public PanelBase, public HealthEvents, public AbilityEvents
{
public:
    /// Raised to hide the whole panel during a special's scene (true), or to show it again (false), within this many
    /// seconds.
    [[clang::no_destroy]] static inline constinit Event<bool, float> OnToggleCinematicEvent;

    struct Side
    {
        Ref<PanelGamePlayerObject> health;
        std::vector<Ref<PanelGamePlayerTagObject>> team;
        Ref<Grid> column; // the portraits of the team
        std::vector<Ref<PanelGamePlayerAbilityObject>> abilities;
        Ref<Grid> abilityRow;
        int inRing = 0; // the index in the team of the member in the ring
    };

    Ref<SceneObject> objPlayer;
    Ref<SceneObject> objOpponent;
    Ref<PanelGamePlayerObject> playerObj;
    Ref<PanelGamePlayerObject> opponentObj;
    Ref<Grid> gridTagPlayer;
    Ref<Grid> gridTagOpponent;
    Ref<Grid> gridAbilityPlayer;
    Ref<Grid> gridAbilityOpponent;
    Ref<SceneObject> buttonPause;
    // the sign for the key that pauses the fight; hidden during quick-time events, when it would cover a fighter
    Ref<SceneObject> hintPause;
    Ref<SceneObject> buttonSkipTutorial; // replaces the pause button in lessons
    Ref<Button> buttonAuto; // lets the computer fight for the player, if the mode and the player's pass allow it
    Ref<SceneObject> objTimer;
    Ref<Label> labelTimer;
    Ref<SceneObject> objTimeUp; // text during the last seconds
    Ref<SceneObject> objLadder;
    Ref<Sprite> spriteLadderFill;

    /// The portrait of the player's first or second waiting partner; null if there is none.
    PanelGamePlayerTagObject* GamepadTagTarget(int slot) const;

    /// Pauses the fight; in lessons, asks whether the player wants to skip them.
    void OnButton_Pause();
    void OnButton_SkipTutorial();
    void OnButton_AutoPlay();
    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    Side& SideOf(bool isLeft) { return m_sides[isLeft ? 0 : 1]; }

    // The teams (PanelGamePlayer.cpp)
    void FitWindow();
    void InitHealth(eMatchType match);
    void InitTeam(Side& side, const TagTeam* team, bool isLeft);
    void OnHealthDamage(bool player, int index, float health, float abilityHealth);
    void OnTagCharacter3v3(bool player, int idx, int index);
    void OnToggleCinematic(bool toggle, float time);
    void ShowAutoPlay();

    // The clock and the ladder (PanelGamePlayerClock.cpp)
    Routine UpdateClock();
    Routine UpdateLadder();

    // Abilities (PanelGamePlayerAbilities.cpp)
    void InitAbilities(Side& side);
    void ListenToAbilities();
    void OnAbilityInit(int playerNum, Ptr<AbilityBase> ability);
    void OnActiveAbilityUpdate(int playerNum, Ptr<AbilityBase> ability);
    void OnAbilityEnd(int playerNum, Ptr<AbilityBase> ability);
    void OnAbilityRefresh(int num);
    void OnAbilityPower(int playerNum, Ptr<AbilityBase> ability, int power);

    std::array<Side, 2> m_sides; // the panels of the left and the right fighter
    eMatchType matchType{};
    EdgeMargin m_margin{HudSides::wideShift};
};
