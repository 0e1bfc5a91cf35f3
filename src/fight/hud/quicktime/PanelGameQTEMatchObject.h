// One arrow that asks for a swipe.
#pragma once

#include "engine/base/Color.h"
#include "engine/input/SwipeDirection.h"
#include "engine/scene/SceneObject.h"

class Widget;

class PanelGameQTEMatchObject : public Component
{
public:
    Ref<Widget> spriteTarget; // points right

    void EnableMatch(SwipeDirection direction, float x);
    void DisableMatch() { Object().SetActive(false); }
    void MoveMatch(float x, float seconds);
    void ScaleMatch(float scale, float seconds);
    /// The arrow leaves in that colour.
    void CompleteMatch(float x, float seconds, Color color);
    void ErrorMatch(float seconds, Color color);
    /// With the whole row, whose turn is over.
    void ResetMatch(Color color);
    /// After that time it shows its way again and again, also while the fight stands still.
    void StartHint(float delay) { StartRoutine(Hint(delay)); }

    SwipeDirection Direction() const { return _direction; }

    void Describe(Fields& f) override;

private:
    Routine Shake(float seconds);
    Routine Hint(float delay);

    SwipeDirection _direction = SwipeDirection::None;
};
