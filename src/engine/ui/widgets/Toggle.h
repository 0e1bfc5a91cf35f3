// A button that is on or off. Of all toggles in a group, at most one is on.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/MethodCall.h"
#include "engine/ui/pointer/PointerTarget.h"

class Widget;

class Toggle : public Component, public PointerTarget
{
public:
    int group = 0;          // number of the toggle's group; 0: it has none
    bool mayBeNone = false; // whether a click on the group's active toggle switches it off, so that none is on
    Ref<Widget> mark;       // visible while the toggle is on
    MethodCall change;      // called after the toggle was switched; the method may have a parameter for the new state
    Event<bool> changed;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnClick() override;

    bool IsOn() const { return m_isOn; }
    void Set(bool isOn, bool notify = true);
    /// Returns the group's toggle that is on; null if there is none. Toggles of inactive objects don't count.
    static Toggle* OnOf(int group); // At rest: a screen that asks which of several choices is on

private:
    void ShowMark(bool isInstant);

    bool m_isOn = false;
};
