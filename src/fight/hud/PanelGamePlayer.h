// Both fighters at the top of the screen: their health, their teams and abilities, and between them the round's clock,
// or in ladder matches the meter. Whoever fights raises the events; the panel follows them while it lives.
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
    /// All of it steps aside for a great moment, or comes back, in so many seconds.
    [[clang::no_destroy]] static inline constinit Event<bool, float> OnToggleCinematicEvent;

    struct Side
    {
        Ref<PanelGamePlayerObject> health;
        std::vector<Ref<PanelGamePlayerTagObject>> team;
        Ref<Grid> column; // of the team
        std::vector<Ref<PanelGamePlayerAbilityObject>> abilities;
        Ref<Grid> abilityRow;
        int inRing = 0; // by index of the team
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
    Ref<SceneObject> hintPause;          // its key, where it hides nobody
    Ref<SceneObject> buttonSkipTutorial; // in its place while he learns
    Ref<Button> buttonAuto; // the computer fights in the player's place, where his mode and his pass allow it
    Ref<SceneObject> objTimer;
    Ref<Label> labelTimer;
    Ref<SceneObject> objTimeUp; // what its last seconds are about
    Ref<SceneObject> objLadder;
    Ref<Sprite> spriteLadderFill;

    /// How far up there is room between these sides: the clock and the ladder's bar hang in the middle.
    float TopBetween(float left, float right) const;
    /// The first or the second of the player's partners who wait outside; null without one.
    PanelGamePlayerTagObject* GamepadTagTarget(int slot) const;

    /// While he learns it asks whether he wants to go on.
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
    Routine FollowClock();
    Routine FollowLadder();

    // Abilities (PanelGamePlayerAbilities.cpp)
    void InitAbilities(Side& side);
    void FollowAbilities();
    void OnAbilityInit(int playerNum, Ptr<AbilityBase> ability);
    void OnActiveAbilityUpdate(int playerNum, Ptr<AbilityBase> ability);
    void OnAbilityEnd(int playerNum, Ptr<AbilityBase> ability);
    void OnAbilityRefresh(int num);
    void OnAbilityPower(int playerNum, Ptr<AbilityBase> ability, int power);

    std::array<Side, 2> m_sides; // left, right
    eMatchType matchType{};
    EdgeMargin m_margin{HudSides::wideShift};
};
