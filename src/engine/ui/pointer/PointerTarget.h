// Handlers for the player's pointer, for components that react to it. The topmost touch area under the pointer takes
// it.
#pragma once

#include "engine/base/Math.h"

class PointerTarget
{
public:
    virtual void OnHover(bool isOver) {}
    virtual void OnPress(bool isPressed) {}
    virtual void OnClick() {}
    virtual void OnDoubleClick() {}
    virtual void OnDragStart() {}
    /// Called while the pointer drags the object, with its movement since the last call, in screen pixels.
    virtual void OnDrag(Vec2 delta) {}
    /// Called at the end of a drag. `isLost`: no finger was lifted, but the system has dropped the touch.
    virtual void OnDragEnd(bool isLost) {}
    virtual void OnScroll(float delta) {}
    virtual void OnSelect(bool isSelected) {}

protected:
    ~PointerTarget() = default;
};
