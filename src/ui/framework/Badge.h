// A mark at the corner of a button: how many things can be collected there, or a dot if the player should have a look.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;

class Badge : public Component
{
public:
    Ref<SceneObject> objCount, objDot; // the number or the dot; the other one is hidden
    Ref<Label> labelCount;

    void Describe(Fields& f) override;
    /// Shows a number; 0 hides the mark, -1 shows a dot.
    void Show(int count);
    /// Returns the value that shows a dot (-1), or 0 if `count` is 0. Used for things that can't be collected.
    static int Dot(int count) { return count > 0 ? -1 : 0; }
    static int Of(int collectable, int others) { return collectable > 0 ? collectable : Dot(others); }
};
