/*
 * Places the foreground along the track to show the scroll view's position, and turns drags on the
 * track into a new position. On activation the bar registers with its view, which then calls Show.
 * A drag changes only the view; the foreground follows at the next Show.
 */
#include "engine/ui/widgets/ScrollBar.h"

#include "engine/base/Fields.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

void ScrollBar::Describe(Fields& f)
{
    MEMBERS(f, isHorizontal, scrollView, foreground);
    SKIPPED(f, m_progress, m_visiblePart, m_isVisible);
}

void ScrollBar::OnActivated()
{
    if (scrollView) (isHorizontal ? scrollView->horizontalBar : scrollView->verticalBar) = this;
    // Lies outside the range of progress, so the next Show lays the foreground out even at 0.
    m_progress = -1.0f;
    Fade(false, 0.0f);
}

void ScrollBar::OnPress(bool isPressed)
{
    if (isPressed) UiPointer::KeepDrag();
}

void ScrollBar::OnDrag(Vec2)
{
    const Widget* track = Get<Widget>();
    if (!track || !scrollView || m_visiblePart >= 1.0f) return;
    Vec4 bounds = track->LocalBounds();
    Vec3 point = Object().ToLocal(UiPointer::WorldPosition());
    // Scrolls so that the middle of the bar's moving part lies under the pointer.
    int axis = isHorizontal ? 0 : 1;
    float along = (point[axis] - bounds[axis]) / std::max(bounds[axis + 2] - bounds[axis], 1.0f);
    if (!isHorizontal) along = 1.0f - along;
    Vec2 progress = scrollView->Progress();
    // The middle of the moving part can only travel over 1 - m_visiblePart of the track. With a
    // visible part of 0.2, a pointer at 0.5 gives (0.5 - 0.1) / 0.8 = 0.5, and one at 0.1 or
    // before gives 0.
    progress[axis] = std::clamp((along - m_visiblePart * 0.5f) / (1.0f - m_visiblePart), 0.0f, 1.0f);
    scrollView->SetProgress(progress);
}

void ScrollBar::Show(float progress, float visiblePart)
{
    const Widget* track = Get<Widget>();
    if (!track || !foreground) return;
    // Very long content still leaves a twentieth of the track to see.
    visiblePart = std::clamp(visiblePart, 0.05f, 1.0f);
    if ((visiblePart < 1.0f) != m_isVisible) Fade(!m_isVisible, 0.25f);
    if (progress == m_progress && visiblePart == m_visiblePart) return;

    m_progress = progress;
    m_visiblePart = visiblePart;
    int axis = isHorizontal ? 0 : 1;
    Vec4 bounds = track->LocalBounds();
    float length = bounds[axis + 2] - bounds[axis], size = length * visiblePart;
    // Progress counts from the top but y grows upwards, so a vertical bar is flipped: on a track
    // of 200 with a part of 50, progress 0 starts at 150.
    float start = (isHorizontal ? progress : 1.0f - progress) * (length - size);
    Vec3 place((bounds.x + bounds.z) * 0.5f, (bounds.y + bounds.w) * 0.5f, 0.0f);
    place[axis] = bounds[axis] + start + size * 0.5f;
    int rounded = static_cast<int>(std::lround(size));
    foreground->SetSize(isHorizontal ? rounded : foreground->Width(), isHorizontal ? foreground->Height() : rounded);
    foreground->Object().SetLocalPosition(place);
}

void ScrollBar::Fade(bool isVisible, float seconds)
{
    m_isVisible = isVisible;
    TweenAlpha::Begin(Object(), seconds, isVisible ? 1.0f : 0.0f);
}
