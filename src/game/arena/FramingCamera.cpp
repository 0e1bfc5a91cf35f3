/*
 * Works out the view that fits both fighters, eases the stored view towards it, and places the
 * object from the stored view plus a slow sway. OnStarted takes the wanted view at once, so the
 * first picture does not glide in.
 */
#include "game/arena/FramingCamera.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

void FramingCamera::Describe(Fields& f)
{
    MEMBERS(f, left, right, headRoom, sideRoom, nearestDistance, farthestDistance, followSeconds, swayDegrees);
    SKIPPED(f, m_view, m_swayTime);
}

void FramingCamera::OnStarted()
{
    m_view = WantedView();
    LookFrom(m_view);
}

void FramingCamera::OnLateFrame()
{
    if (!left || !right) return;
    View wanted = WantedView();
    // The share follows from the elapsed time, so the pace hardly depends on the frame rate: over
    // followSeconds it adds up to 1 - e^-3, about 95 percent.
    float share = 1.0f - std::exp(-3.0f * Time::Delta() / followSeconds);
    m_view.middle += (wanted.middle - m_view.middle) * share;
    m_view.distance += (wanted.distance - m_view.distance) * share;
    m_swayTime += Time::Delta();
    LookFrom(m_view);
}

FramingCamera::View FramingCamera::WantedView() const
{
    if (!left || !right) return m_view;
    constexpr float tallest = 2.1f;
    Vec3 middle = (left->Position() + right->Position()) * 0.5f;
    float width = std::abs(left->Position().x - right->Position().x) + 2.0f * sideRoom;
    float height = tallest + 2.0f * headRoom;
    float halfTangent = std::tan(Radians(Get<Camera>()->fieldOfView) * 0.5f);
    // With the default margins and fighters 1 m apart, height and width are both 2.8 m; on a 16:9
    // screen the width needs just 1.575 m of height, so the height decides.
    float distance = std::max(height, width / Screen::Aspect()) * 0.5f / halfTangent;
    return {middle + Vec3(0.0f, tallest * 0.5f, 0.0f), std::clamp(distance, nearestDistance, farthestDistance)};
}

void FramingCamera::LookFrom(const View& view)
{
    float turn = Radians(swayDegrees) * std::sin(m_swayTime * 0.35f);
    float lift = 0.08f * std::sin(m_swayTime * 0.5f);
    Vec3 offset(std::sin(turn) * view.distance, lift, -std::cos(turn) * view.distance);
    Object().SetPosition(view.middle + offset);
    Object().LookAt(view.middle);
}
