// A button that counts on while it is held, slowly at first: <button click="OnButton_More" class="HoldToRepeat"/>
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/PointerTarget.h"

class HoldToRepeat : public Component, public PointerTarget
{
public:
    void Describe(Fields& f) override;
    void OnPress(bool isPressed) override;
    void OnFrame() override;
    /// What is hidden doesn't hear that he lets go.
    void OnDeactivated() override { OnPress(false); }

private:
    float m_untilNext = 0.0f; // seconds; 0 while it isn't held
    int m_repeated = 0;
};
