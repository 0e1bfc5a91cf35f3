// A mark at the corner of what leads somewhere: how many things can be collected there, or a dot, where the player
// should just have a look.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;

class Badge : public Component
{
public:
    Ref<SceneObject> objCount, objDot; // one of them shows
    Ref<Label> labelCount;

    void Describe(Fields& f) override;
    /// Nothing for 0, a dot for -1.
    void Show(int count);
    /// However many there are, none can be collected.
    static int Dot(int count) { return count > 0 ? -1 : 0; }
    static int Of(int collectable, int others) { return collectable > 0 ? collectable : Dot(others); }
};
