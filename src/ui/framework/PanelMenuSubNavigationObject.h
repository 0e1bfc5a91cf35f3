// One tab, as the strip has them; also the base of tabs that a screen lays out in rows of its own.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Badge;
class Label;

class PanelMenuSubNavigationObject : public Component
{
public:
    Ref<Label> labelSelected, labelDeselected;
    Ref<SceneObject> objSelected, objDeselected; // the two looks
    Ref<Badge> widgetBadge;
    Ref<SceneObject> spriteLock;
    Ref<SceneObject> widgetNewBadge;

    void Describe(Fields& f) override;
    void InitializeNav(int i);
    void EnableNav(const std::string& text);
    void DisableNav();
    void HighlightNav(bool active);
    /// None for 0, a dot for -1.
    void SetBadge(int amt);
    void SetNewBadge(bool show);
    void EnableLock(bool isLocked);
    /// The button belongs to the strip's second row.
    void EnableChildNavigation() { childNavigation = true; }
    /// Carries a text and is shown.
    bool GetValid() const { return _valid; }

    std::function<void()> OnSelect; // a press on it; without one, all hear of it

    virtual void OnButton_Select();

private:
    bool childNavigation = false;
    int _index = 0;
    bool _valid = false;
};
