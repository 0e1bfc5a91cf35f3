// The player's gamepad from above, with the names of what its buttons do in the ring.
#pragma once

#include "engine/scene/SceneObject.h"

class ControllerPicture : public Component
{
public:
    Ref<SceneObject> stick, cross; // the controls on the left; which one is above depends on the maker
    Ref<SceneObject> printed;      // what stands on the buttons, by their places
    Ref<SceneObject> uses;         // the functions of the buttons

    void Show();
    void Describe(Fields& f) override;
};
