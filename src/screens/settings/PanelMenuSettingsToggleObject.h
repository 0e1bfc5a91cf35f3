// A switch whose knob slides to one side.
#pragma once

#include "engine/scene/Component.h"

class Sprite;

class PanelMenuSettingsToggleObject : public Component
{
public:
    Ref<Sprite> spriteBkg;
    Ref<Sprite> spriteToggle; // the knob

    void Describe(Fields& f) override;
    void Toggle(bool toggle, bool instant);
};
