/*
 * Moves the marker on a circle around its parent's origin, driven by the bar that OnCreated finds
 * among the parents. Without such a bar nothing is connected, and the marker stays where it is
 * until ChangeValue is called in another way.
 */
#include "core/components/ThumbFollow.h"

#include "engine/base/Fields.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "engine/ui/widgets/Widget.h"

void ThumbFollow::Describe(Fields& f)
{
    MEMBERS(f, radius, needRotationWithProgress, needOpacityWithProgress, &ThumbFollow::ChangeValue);
    SKIPPED(f, m_onValueChanged);
}

void ThumbFollow::OnCreated()
{
    auto* bar = Object().GetInParents<ProgressBar>();
    if (bar) m_onValueChanged = bar->changed.Connect([this](float value) { ChangeValue(value); });
}

void ThumbFollow::ChangeValue(float value)
{
    // Value 0 is at the top, and growing values run counterclockwise: 0.25 gives 90 degrees, an
    // angle of 270, and so the place (-radius, 0).
    float degrees = value * 360.0f, angle = Radians(360.0f - degrees);
    Vec3 place(radius * std::sin(angle), radius * std::cos(angle), Object().Position().z);
    Object().SetPosition(Object().Parent() ? Object().Parent()->ToWorld(place) : place);
    if (auto* widget = Get<Widget>(); widget && needOpacityWithProgress) {
        // The alpha goes back to 1 first, so that each change starts the fade again from full
        // opacity.
        widget->SetAlpha(1.0f);
        TweenAlpha::Begin(Object(), 0.3f, 0.0f);
    }
    if (needRotationWithProgress) Object().SetRotation(FromEuler({0.0f, 0.0f, degrees + 90.0f}));
}
