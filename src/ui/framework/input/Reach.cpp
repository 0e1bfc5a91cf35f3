/*
 * Decides which areas accept a press by testing what lies topmost at each area's middle, then uses
 * that set to guess what a near miss was meant for. IsReachable asks UiPointer for the hit,
 * AllReachable filters every touch area through it, and NearlyPressedBy measures distances to the
 * survivors. Nothing is stored between calls, so each answer fits the screen as it is now.
 */
#include "ui/framework/input/Reach.h"

#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "ui/framework/input/Cost.h"
#include "ui/framework/input/MenuControllerInput.h"

#include <algorithm>

Vec2 Reach::MiddleOf(const TouchArea& area)
{
    return UiRoot::WorldToScreen(area.Object().ToWorld(Vec3(area.center, 0.0f)));
}

static bool DoesSomething(const SceneObject& object)
{
    // A disabled button alone doesn't count, so a finger on it can still be matched to a
    // neighbour.
    const Button* button = object.Get<Button>();
    return (button && button->IsEnabled()) || object.Get<Toggle>() || object.Get<DropDown>() ||
           object.Get<TextInput>() || object.Get<Slider>();
}

static bool IsOnScreen(Vec2 point)
{
    return point.x >= 0.0f && point.y >= 0.0f && point.x < static_cast<float>(Screen::Width()) &&
           point.y < static_cast<float>(Screen::Height());
}

bool Reach::IsReachable(const TouchArea& area)
{
    const Vec2 middle = MiddleOf(area);
    if (area.isPassing || !DoesSomething(area.Object()) || !IsOnScreen(middle)) return false;
    const SceneObject* top = UiPointer::ObjectAt(middle, false);
    // A full-screen area often has its middle covered by a window, so it also counts if it is what
    // is hit near the screen's corner.
    return top && (top->IsBelow(area.Object()) || UiPointer::ObjectAt(Vec2(1.0f), false) == &area.Object());
}

std::vector<TouchArea*> Reach::AllReachable()
{
    std::vector<TouchArea*> found;
    std::ranges::copy_if(TouchArea::All(), std::back_inserter(found),
                         [](const auto* area) { return IsReachable(*area); });
    return found;
}

/// Returns the distance from the area's edge to the point, in pixels.
static float DistanceTo(const TouchArea& area, Vec2 point)
{
    const Vec3 to = area.Object().ToLocal(UiRoot::ScreenToWorld(point));
    // On each axis, only the part beyond the half size counts, so a point inside gives 0. For a
    // 100 x 40 area, a point 80 right and 10 up of the centre gives (30, 0).
    const Vec2 outside = glm::max(glm::abs(Vec2(to) - area.center) - 0.5f * area.size, Vec2(0.0f));
    const float scale = area.Object().WorldScale().x / UiRoot::Get().Object().WorldScale().x;
    return glm::length(outside) * scale * UiRoot::PixelsPerUnit();
}

SceneObject* Reach::NearlyPressedBy(Vec2 finger)
{
    if (MenuControllerInput::IsFightInputActive()) return nullptr;
    constexpr float millimetres = 4.0f, phone = 140.0f;
    const SceneObject* hit = UiPointer::ObjectAt(finger);
    if (hit && DoesSomething(*hit)) return nullptr;
    const std::vector<TouchArea*> areas = AllReachable();
    const auto distance = [=](const TouchArea* area) { return DistanceTo(*area, finger); };
    const auto nearest = std::ranges::min_element(areas, {}, distance);
    // The limit grows with the resolution: at 1400 pixels of width it is 4 * 1400 / 140 = 40
    // pixels.
    if (nearest == areas.end() || distance(*nearest) * phone > millimetres * static_cast<float>(Screen::Width()))
        return nullptr;
    SceneObject& meant = (*nearest)->Object();
    const auto isAsNear = [&](const TouchArea* other) {
        const bool isPart = other->Object().IsBelow(meant) || meant.IsBelow(other->Object());
        // If the nearest is 10 pixels away, an unrelated area at 19 makes the guess unclear, but
        // one at 20 doesn't.
        return !isPart && distance(other) < 2.0f * distance(*nearest);
    };
    if (std::ranges::any_of(areas, isAsNear)) return nullptr;
    // a press beside a button with a price doesn't press it, since the player might pay by mistake
    return Cost::IsDueFor(**nearest) ? nullptr : &meant;
}
