// An action of the player, and its keys or buttons.
#pragma once

#include "engine/scene/SceneObject.h"

class KeyRow;
class Label;
struct ControlUse;

class ControlRow : public Component
{
public:
    Ref<Label> labelUse;
    Ref<SceneObject> back; // background; hidden for headings, and may be absent
    Ref<KeyRow> keys;
    Ref<KeyRow> buttons; // buttons of a gamepad; if absent, `keys` shows those of the current device

    void Show(const ControlUse& use);
    void Describe(Fields& f) override;
};
