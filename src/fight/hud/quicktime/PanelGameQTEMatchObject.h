// One arrow to swipe.
#pragma once

#include "engine/base/Color.h"
#include "engine/input/SwipeDirection.h"
#include "engine/scene/SceneObject.h"

class Widget;

class PanelGameQTEMatchObject : public Component
{
public:
    Ref<Widget> spriteTarget; // the arrow's picture, which points to the right

    void EnableMatch(SwipeDirection direction, float x);
    void DisableMatch() { Object().SetActive(false); }
    void MoveMatch(float x, float seconds);
    void ScaleMatch(float scale, float seconds);
    /// Lets the arrow, which was swiped, fade out in this colour while it moves to `x`.
    void CompleteMatch(float x, float seconds, Color color);
    void ErrorMatch(float seconds, Color color);
    /// Lets the arrow fade out in this colour, because the time for its row of arrows is over.
    void ResetMatch(Color color);
    /// After the delay, the arrow shows again and again in which direction to swipe, even while the fight stands still.
    void StartHint(float delay) { StartRoutine(Hint(delay)); }

    SwipeDirection Direction() const { return _direction; }

    void Describe(Fields& f) override;

private:
    Routine Shake(float seconds);
    Routine Hint(float delay);

    SwipeDirection _direction = SwipeDirection::None;
};
