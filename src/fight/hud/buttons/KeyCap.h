// A key or a button as a picture, as wide as its label.
#pragma once

#include "core/input/ButtonFace.h"
#include "engine/scene/SceneObject.h"

class Label;
class Sprite;
class Widget;

class KeyCap : public Component
{
public:
    Ref<Widget> plate;
    Ref<Sprite> sign;
    Ref<Label> text;

    /// Shows the key with its label, and returns its width in units.
    float Show(const ButtonFace& face);
    void Describe(Fields& f) override;
};
