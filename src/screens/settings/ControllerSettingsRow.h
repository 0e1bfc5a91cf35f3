// One thing that a gamepad does, with the button for it, or the two that are pressed together.
#pragma once

#include "engine/scene/SceneObject.h"

class KeyCap;
class Label;
struct ButtonFace;

class ControllerSettingsRow : public Component
{
public:
    Ref<Label> labelUse;
    Ref<KeyCap> first;
    Ref<KeyCap> second;

    void Show(const std::string& use, const ButtonFace& one, const ButtonFace& other);
    void Describe(Fields& f) override;
};
