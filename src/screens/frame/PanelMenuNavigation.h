// The bar below the menus, with a button for each way to play. The button of the current screen is wider than the
// others. Code that leads elsewhere, or changes what a badge counts, raises an event:
//
//     PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::STORY);
#pragma once

#include "engine/base/NamedEnum.h"

#include "ui/framework/PanelBase.h"
#include "ui/framework/UIManager.h"

#include <string>
#include <vector>

class PanelMenuNavigationObject;

/// The buttons, from the left.
NAMED_ENUM(NavigationState, HOME, SQUAD, STORY, VERSUS, EVENTS, ALLIANCE, VEXHOLD, LOOT, STORE)

class PanelMenuNavigation : public PanelBase
{
public:
    [[clang::no_destroy]] static inline constinit Event<NavigationState> OnAttemptNavigationEvent;
    [[clang::no_destroy]] static inline constinit Event<NavigationState> OnRefreshNavigationEvent;
    [[clang::no_destroy]] static inline constinit Event<NavigationState>
        OnPressedAgainEvent; // raised if the player presses the button of the screen that is open already
    [[clang::no_destroy]] static inline constinit Event<> OnLookChangedEvent;

    Ref<SceneObject> objNav;
    Ref<SceneObject> navTheme; // decoration while the special theme is switched on (`IsSpecialThemeEnabled`)

    /// The part of the game in which the player is, such as home or the store. Its button in the bar is wider than the
    /// others.
    static NavigationState State() { return _state; }
    static NavigationState GetNavigationState(UIManager::MenuState state);
    static std::string GetNavigationText(NavigationState state);
    static const char* GetNavigationSprite(NavigationState state);
    /// The name of the colours that panels and backdrop have in the part of the game that State() returns. Empty for
    /// the plain blue.
    static std::string Look();
    /// Returns the place's button; null if it has none.
    SceneObject* GetNavigationObject(NavigationState state) const;

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void DestroyPanel() override;

private:
    void ShiftNavigationObjects(NavigationState newState, bool instant);
    void OnAttemptNavigation(NavigationState newState);
    void OnRefreshNavigation(NavigationState state);
    void ShowBadges();

    static inline NavigationState _state = NavigationState::HOME;
    std::vector<Ref<PanelMenuNavigationObject>> navObjects;
};
