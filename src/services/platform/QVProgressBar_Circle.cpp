/*
 * Shows a turning circle and computes the corner positions that the picture animation uses too.
 * ShowProgressBar makes the component if there is none, and otherwise only changes its settings;
 * OnFrame then places the circle and turns its arc.
 */
#include "services/platform/QVProgressBar_Circle.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Widget.h"

void QVProgressBar_Circle::Describe(Fields& f)
{
    MEMBERS(f, circle, arc);
    SKIPPED(f, m_position, m_degreesPerSecond, m_padding);
}

void QVProgressBar_Circle::ShowProgressBar(ProgressBarPosition layoutPosition, int rotateDegreeConstant, int padding)
{
    if (!s_instance)
        s_instance = Templates::Make<QVProgressBar_Circle>("Native/QVProgressBar_Circle", UiRoot::Get().Object());
    s_instance->m_position = layoutPosition;
    // The default of 4 degrees gives 240 a second, a full turn in 1.5 seconds at any frame rate.
    s_instance->m_degreesPerSecond = static_cast<float>(rotateDegreeConstant) * 60.0f;
    s_instance->m_padding = static_cast<float>(padding);
    s_instance->OnFrame();
}

void QVProgressBar_Circle::HideProgressBar()
{
    if (s_instance) s_instance->Object().DestroyNow();
}

Vec3 PlaceInCorner(const Widget& shown, ProgressBarPosition position, float padding)
{
    if (position == ProgressBarPosition::CENTER) return Vec3(0.0f);
    bool isRight = position == ProgressBarPosition::RIGHT_TOP || position == ProgressBarPosition::RIGHT_BOTTOM;
    bool isTop = position == ProgressBarPosition::RIGHT_TOP || position == ProgressBarPosition::LEFT_TOP;
    // Positions count from the middle of the screen: with a width of 1920, a widget of 100 and a
    // padding of 10, x is 900 on the right and -900 on the left.
    float x = (UiRoot::Width() - static_cast<float>(shown.Width())) * 0.5f - padding;
    float y = (UiRoot::Height - static_cast<float>(shown.Height())) * 0.5f - padding;
    return {isRight ? x : -x, isTop ? y : -y, 0.0f};
}

void QVProgressBar_Circle::OnFrame()
{
    circle->Object().SetLocalPosition(PlaceInCorner(*circle, m_position, m_padding));
    // Unscaled time keeps the arc turning while game time is stopped; the negative angle below
    // turns it clockwise.
    float radians = glm::radians(m_degreesPerSecond * Time::UnscaledDelta());
    arc->SetLocalRotation(arc->LocalRotation() * glm::angleAxis(-radians, Vec3(0.0f, 0.0f, 1.0f)));
}
