// A circle that turns in a corner while the game loads. It is over every screen, and stays when scenes change.
// At rest: a start that takes long. The game starts so quickly that it never shows the circle.
#pragma once

#include "engine/scene/SceneObject.h"

class Widget;

enum class ProgressBarPosition : int
{
    RIGHT_TOP,
    RIGHT_BOTTOM,
    LEFT_TOP,
    LEFT_BOTTOM,
    CENTER
};

/// Returns the widget's position in a corner of the screen, with that distance to its edges.
Vec3 PlaceInCorner(const Widget& shown, ProgressBarPosition position, float padding);

class QVProgressBar_Circle : public Component
{
public:
    /// Shows the circle. It turns by that many degrees in each frame, at 60 frames a second; the padding is its
    /// distance to the edges of the screen.
    static void ShowProgressBar(ProgressBarPosition layoutPosition, int rotateDegreeConstant = 4, int padding = 10);
    static void HideProgressBar();
    static bool IsProgressBarActive() { return static_cast<bool>(s_instance); }

    void Describe(Fields& f) override;
    void OnFrame() override;

private:
    static inline Ref<QVProgressBar_Circle> s_instance;

    Ref<Widget> circle;
    Ref<SceneObject> arc;
    ProgressBarPosition m_position = ProgressBarPosition::RIGHT_BOTTOM;
    float m_degreesPerSecond = 0.0f;
    float m_padding = 0.0f;
};
