// Covers the screen of a mode that the player can't play yet. It tells the level that the mode requires, that the mode
// is still to come, or asks the player to log in. The mode's screen raises the events, whether or not this panel
// exists:
//
//     PanelMenuLocked::OnShowLockedEvent(NavigationState::VERSUS, instant);
#pragma once

#include "screens/frame/PanelMenuNavigation.h"
#include "ui/framework/PanelBase.h"

#include <functional>

class Label;
class ProgressBar;
class Sprite;

class PanelMenuLocked : public PanelBase
{
public:
    /// Called after an attempt to log in. `isKnown`: it has succeeded, so the player isn't a guest any more.
    using LoginCallback = std::function<void(bool isKnown)>;

    [[clang::no_destroy]] static inline constinit Event<NavigationState, bool> OnShowLockedEvent;
    [[clang::no_destroy]] static inline constinit Event<NavigationState, bool, LoginCallback> OnShowLoginEvent;
    [[clang::no_destroy]] static inline constinit Event<bool> OnHideLockedEvent;

    Ref<SceneObject> objContent;
    Ref<Label> labelMode;
    Ref<Label> labelLocked;
    Ref<Sprite> spriteLocked;
    Ref<ProgressBar> barLevel; // the way to the level that opens the mode
    Ref<Label> labelLevel;
    // only one of these is shown, for the mode that is locked
    Ref<SceneObject> panelAlliance, panelVersus, panelChampionship, panelEvents;
    Ref<SceneObject> objLogin, buttonLogin;
    Ref<Label> labelLogin;
    Ref<Label> comingSoonLabel;
    Ref<Label> labelInfo;          // describes the mode
    Ref<SceneObject> buttonMatch;  // begins a match, which earns experience for the missing levels
    Ref<SceneObject> buttonVersus; // leads to the matches that need no server

    void Describe(Fields& f) override;
    void OnButton_AttemptLogin();
    void OnButton_Match();
    void OnButton_Versus();

protected:
    void InitializePanel() override;

private:
    void FitWindow();
    void ChangeState(NavigationState newState);
    void ShowWayTo(int level);
    void ShowOverMode(bool instant);
    void OnShowLocked(NavigationState newState, bool instant);
    void OnShowLogin(NavigationState newState, bool instant, LoginCallback callback);
    void OnHideLocked(bool instant);
    void OnPopupLogin();

    LoginCallback _callback;
};
