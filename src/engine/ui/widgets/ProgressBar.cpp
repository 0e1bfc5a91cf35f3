/*
 * Holds a value from 0 to 1 and draws it by filling or cropping the foreground and moving the
 * thumb to the end of the shown part. SetValue rounds the value, draws it and then tells the
 * listeners. OnFrame draws again when the foreground's rectangle differs from the one ShowValue
 * stored. ValueAt goes the other way, from a point to a value.
 */
#include "engine/ui/widgets/ProgressBar.h"

#include "engine/base/Fields.h"
#include "engine/ui/widgets/PictureWidget.h"

#include <algorithm>
#include <cmath>

void ProgressBar::Describe(Fields& f)
{
    MEMBERS(f, direction, steps, foreground, thumb, change);
    f("value", m_value);
    SKIPPED(f, changed, m_shownBounds);
}

void ProgressBar::OnCreated() { ShowValue(); }

/// Keeps the thumb at the end of the bar when the bar's size changes.
void ProgressBar::OnFrame()
{
    if (thumb && foreground && foreground->LocalBounds() != m_shownBounds) ShowValue();
}

void ProgressBar::SetValue(float value, bool notify)
{
    value = std::clamp(value, 0.0f, 1.0f);
    // With 5 steps the value snaps to quarters: 0.6 * 4 = 2.4 rounds to 2, which gives 0.5. A
    // single step would divide by zero.
    if (steps > 1) value = std::round(value * static_cast<float>(steps - 1)) / static_cast<float>(steps - 1);
    if (value == m_value) return;
    m_value = value;
    ShowValue();
    if (!notify) return;
    // A listener of the event may destroy this bar, so the reference is tested before the members
    // are used again.
    Ref<ProgressBar> self = this;
    changed.Raise(value);
    if (self) change.Send(*this, value);
}

float ProgressBar::ValueAt(Vec3 worldPoint) const
{
    const Widget* track = foreground ? foreground.Get() : Get<Widget>();
    if (!track) return m_value;
    Vec4 bounds = track->LocalBounds();
    Vec3 point = track->Object().ToLocal(worldPoint);
    int axis = IsHorizontal() ? 0 : 1;
    float value = (point[axis] - bounds[axis]) / std::max(bounds[axis + 2] - bounds[axis], 1.0f);
    return std::clamp(IsInverted() ? 1.0f - value : value, 0.0f, 1.0f);
}

void ProgressBar::ShowValue()
{
    if (!foreground) return;
    // An inverted bar fills from its far end: a value of 0.3 draws from 0.7 to 1, and the thumb
    // sits at 0.7.
    float low = IsInverted() ? 1.0f - m_value : 0.0f, high = IsInverted() ? 1.0f : m_value;
    if (auto* picture = dynamic_cast<PictureWidget*>(foreground.Get())) {
        if (picture->Type() == PictureType::Filled)
            picture->SetFillAmount(m_value);
        else
            picture->SetDrawRegion(IsHorizontal() ? Vec4(low, 0.0f, high, 1.0f) : Vec4(0.0f, low, 1.0f, high));
    }
    if (!thumb) return;
    Vec4 bounds = m_shownBounds = foreground->LocalBounds();
    Vec2 end = Vec2(bounds.x + bounds.z, bounds.y + bounds.w) * 0.5f;
    int axis = IsHorizontal() ? 0 : 1;
    end[axis] = glm::mix(bounds[axis], bounds[axis + 2], IsInverted() ? low : high);
    thumb->SetPosition(foreground->Object().ToWorld(Vec3(end, 0.0f)));
}
