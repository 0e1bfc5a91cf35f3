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
    Ref<Sprite> widgetSelect; // the plate
    Ref<SceneObject> objActive, objInactive;
    Ref<SceneObject> spriteLock;
    Ref<Sprite> spriteNav, spriteNavInActive;
    Ref<Label> labelNav, labelNavInactive;
    Ref<Badge> objBadge;
    Ref<SceneObject> objBadgeNew;
    Ref<Label> labelNew;

    void Describe(Fields& f) override;
    void InitializeNav(NavigationState s);
    /// To that place, as wide as that.
    void ShiftNav(float x, float width, float seconds, bool active);
    /// None for 0, a dot for -1.
    void SetBadge(int amt);
    /// Something there that he has never looked at; an alliance he could join.
    void SetNewBadge(bool isNew);
    /// The place comes with a higher level, or only in a game that has a server.
    void SetLocked(bool isLocked, bool opensInTime = true);
    void OnButton_Select();

private:
    void WearSpecialTheme();

    NavigationState state{};
};
