// A key or a button in the picture, as wide as what is printed on it.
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

    /// Gives its width in units.
    float Show(const ButtonFace& face);
    void Describe(Fields& f) override;
};
