// Repeats a button's click while the player holds the button, slowly at first: <button click="OnButton_More"
// class="HoldToRepeat"/>
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/PointerTarget.h"

class HoldToRepeat : public Component, public PointerTarget
{
public:
    void Describe(Fields& f) override;
    void OnPress(bool isPressed) override;
    void OnFrame() override;
    /// Ends the repetition, since a hidden object isn't told when the button is released.
    void OnDeactivated() override { OnPress(false); }

private:
    float m_untilNext = 0.0f; // seconds until the next click; 0: the button isn't held
    int m_repeated = 0;
};
