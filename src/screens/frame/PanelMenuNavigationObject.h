// One button of the bar below the menus.
#pragma once

#include "engine/scene/SceneObject.h"

class Badge;
class Label;
class Sprite;
enum class NavigationState : int;

class PanelMenuNavigationObject : public Component
{
public:
    Ref<Sprite> widgetSelect; // the plate behind the button
    Ref<SceneObject> objActive, objInactive;
    Ref<SceneObject> spriteLock;
    Ref<Sprite> spriteNav, spriteNavInActive;
    Ref<Label> labelNav, labelNavInactive;
    Ref<Badge> objBadge;
    Ref<SceneObject> objBadgeNew;
    Ref<Label> labelNew;

    void Describe(Fields& f) override;
    void InitializeNav(NavigationState s);
    /// Moves the button to `x` and gives it a new width.
    void ShiftNav(float x, float width, float seconds, bool active);
    /// Shows a number on the button; 0: no badge; -1: a dot.
    void SetBadge(int amt);
    /// Marks a place where there is something that the player has never looked at, or an alliance to join.
    void SetNewBadge(bool isNew);
    /// Shows a lock. `opensInTime`: a higher level opens the place; otherwise the game lacks a server for it.
    void SetLocked(bool isLocked, bool opensInTime = true);
    void OnButton_Select();

private:
    void WearSpecialTheme();

    NavigationState state{};
};
