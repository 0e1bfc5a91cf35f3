// The player's gamepad from above, with the functions of its buttons in the ring.
#pragma once

#include "engine/scene/SceneObject.h"

class ControllerPicture : public Component
{
public:
    Ref<SceneObject> stick, cross; // the controls on the left; which one is above depends on the maker
    Ref<SceneObject> printed;      // the labels of the buttons, by their places
    Ref<SceneObject> uses;         // the functions of the buttons

    void Show();
    void Describe(Fields& f) override;
};
