// The player's gamepad from above, with the functions of its buttons in the ring.
#pragma once

#include "engine/scene/SceneObject.h"

class ControllerPicture : public Component
{
public:
    Ref<SceneObject> stick, cross; // the controls on the left; which of them is higher depends on the gamepad's maker
    Ref<SceneObject> printed;      // has a KeyCap for the label of each button, named after the button
    Ref<SceneObject> uses;         // has a ControlRow for the function of each button, named after the button

    void Show();
    void Describe(Fields& f) override;
};
