// One thing that a player can do, and what he presses for it.
#pragma once

#include "engine/scene/SceneObject.h"

class KeyRow;
class Label;
struct ControlUse;

class ControlRow : public Component
{
public:
    Ref<Label> labelUse;
    Ref<SceneObject> back; // not behind headings; may be absent
    Ref<KeyRow> keys;
    Ref<KeyRow> buttons; // of a gamepad; where it is absent, the first ones are those of the device in use

    void Show(const ControlUse& use);
    void Describe(Fields& f) override;
};
