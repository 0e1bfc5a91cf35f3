// A tab of the row that all screens share (PanelMenuSubNavigation). Screens with rows of their own use this class or
// derive from it, too.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Badge;
class Label;

class PanelMenuSubNavigationObject : public Component
{
public:
    Ref<Label> labelSelected, labelDeselected;
    Ref<SceneObject> objSelected, objDeselected; // shown while the tab is chosen, and while it isn't
    Ref<Badge> widgetBadge;
    Ref<SceneObject> spriteLock;
    Ref<SceneObject> widgetNewBadge;

    void Describe(Fields& f) override;
    void InitializeNav(int i);
    void EnableNav(const std::string& text);
    void DisableNav();
    void HighlightNav(bool active);
    /// Shows a number in the tab's mark; 0 hides the mark, -1 shows a dot.
    void SetBadge(int amt);
    void SetNewBadge(bool show);
    void EnableLock(bool isLocked);
    /// Makes the tab a button of the second row.
    void EnableChildNavigation() { childNavigation = true; }
    /// Whether the tab has a text and is shown.
    bool GetValid() const { return _valid; }

    std::function<void()> OnSelect; // called when the tab is pressed; if empty, an event is raised instead

    virtual void OnButton_Select();

private:
    bool childNavigation = false;
    int _index = 0;
    bool _valid = false;
};
