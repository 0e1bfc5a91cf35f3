#include "ui/framework/input/Neighbours.h"

#include "engine/base/Contains.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/Reach.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

struct Box // the place of a button on the screen, in pixels
{
    Vec2 middle, size;
};
Box BoxOf(const TouchArea& area)
{
    const Vec3 corner = area.Object().ToWorld(Vec3(area.center + 0.5f * area.size, 0.0f));
    const Vec2 middle = Reach::MiddleOf(area);
    return {middle, 2.0f * glm::abs(UiRoot::WorldToScreen(corner) - middle)};
}
Box BoxOf(const ScrollView& view)
{
    const std::array<Vec3, 4> corners = view.Panel().WorldCorners();
    const Vec2 low = UiRoot::WorldToScreen(corners[0]), high = UiRoot::WorldToScreen(corners[2]);
    return {0.5f * (low + high), glm::abs(high - low)};
}

/// The position of a button relative to another one, measured in the arrow's direction, in pixels.
struct Lie
{
    // distances between the middles of both buttons, in the arrow's direction and across it; `aside` is 0 if the middle
    // of one lies within the other's width
    float ahead, aside;
    float begins, ends; // where the button begins and ends in the direction of the arrow
    float total;        // the distance by which buttons are compared

    Lie(const Box& from, const Box& to, Vec2 way)
    {
        const Vec2 across = glm::abs(Vec2(way.y, way.x)), between = to.middle - from.middle;
        const float off = std::abs(glm::dot(between, across)), depth = std::abs(glm::dot(to.size, way));
        ahead = glm::dot(between, way);
        aside = std::max(0.0f, off - 0.5f * glm::dot(glm::max(from.size, to.size), across));
        begins = ahead - 0.5f * depth;
        ends = ahead + 0.5f * depth;
        total = ahead + 2.0f * aside + 0.1f * off;
    }
    bool IsAhead() const { return ahead >= 1.0f && aside <= ahead; }
};

/// Whether the arrow finds this button at any distance. This applies to the screen's tabs (arrow up) and to its main
/// button (arrow down).
bool IsFoundFromAfar(const TouchArea& area, Vec2 way)
{
    const Button* button = area.Object().Get<Button>();
    return way.y > 0.0f ? area.Object().GetInParents<PanelMenuSubNavigation>() != nullptr
                        : way.y < 0.0f && button && button->isMain;
}

/// Returns the nearest button in this direction. Up and down, buttons straight ahead come first within the next row.
/// Left and right, only buttons straight ahead count, if there are any. Buttons in the bars above and below the screens
/// come last. Null if there is none.
TouchArea* Nearest(const std::vector<TouchArea*>& areas, const Box& from, Vec2 way)
{
    std::vector<std::pair<Lie, TouchArea*>> found;
    for (TouchArea* area : areas)
        if (const Lie lie(from, BoxOf(*area), way); lie.IsAhead() || (lie.ahead >= 1.0f && IsFoundFromAfar(*area, way)))
            found.emplace_back(lie, area);
    if (found.empty()) return nullptr;
    const auto isAside = [](const auto& each) { return each.first.aside > 0.0f; };
    const auto isInBar = [](const auto& each) { return Neighbours::IsInBar(*each.second); };
    if (way.x != 0.0f && !std::ranges::all_of(found, isAside))
        std::erase_if(found, isAside);
    else if (way.x != 0.0f && !std::ranges::all_of(found, isInBar))
        std::erase_if(found, isInBar);
    const float end =
        std::ranges::min_element(found, {}, [](const auto& each) { return each.first.ahead; })->first.ends;
    std::erase_if(found, [=](const auto& each) { return each.first.begins >= end; });
    return std::ranges::min_element(found, {}, [](const auto& each) { return each.first.total; })->second;
}

/// Returns the card that contains this button. Null if it belongs to none.
TouchArea* CardOf(const TouchArea& part, const std::vector<TouchArea*>& areas)
{
    for (const SceneObject* at = part.Object().Parent(); at; at = at->Parent())
        if (TouchArea* card = at->Get<TouchArea>(); card && Contains(areas, card)) return card;
    return nullptr;
}

}

bool Neighbours::IsInBar(const TouchArea& area)
{
    const UIManager* screens = UIManager::GetInstance();
    const auto holds = [&](const PanelBase* bar) { return bar && area.Object().IsBelow(bar->Object()); };
    return screens && (holds(screens->GetPlayer()) || holds(screens->GetNavigation()));
}

TouchArea* Neighbours::NextPart(const std::vector<TouchArea*>& areas, const TouchArea& framed, Vec2 way)
{
    std::vector<TouchArea*> parts;
    std::ranges::copy_if(areas, std::back_inserter(parts), [&](auto* area) { return CardOf(*area, areas) == &framed; });
    return Nearest(parts, BoxOf(framed), way);
}

TouchArea* Neighbours::NextInDirection(const std::vector<TouchArea*>& areas, const TouchArea& framed, Vec2 way)
{
    const bool goesInto = way.y != 0.0f;
    if (TouchArea* part = goesInto ? NextPart(areas, framed, way) : nullptr) return part;
    for (const TouchArea* at = &framed; at;) {
        const TouchArea* card = CardOf(*at, areas);
        std::vector<TouchArea*> beside;
        std::ranges::copy_if(areas, std::back_inserter(beside), [&](TouchArea* area) {
            return area != at && (CardOf(*area, areas) == card || (goesInto && area == card));
        });
        // if the frame that marks a button leaves a card sideways, it goes to the next card in the same row, whichever
        // button of the card it was on
        const Box from = BoxOf(goesInto ? framed : *at);
        if (TouchArea* found = Nearest(beside, from, way)) return found;
        at = card;
    }
    return nullptr;
}

std::vector<TouchArea*> Neighbours::InReadingOrder(std::vector<TouchArea*> areas)
{
    // for each button, the places of all cards around it, from the outermost, and its own place
    std::map<const TouchArea*, std::vector<std::pair<float, float>>> places;
    for (const TouchArea* area : areas)
        for (const TouchArea* at = area; at; at = CardOf(*at, areas)) {
            constexpr float rowsOnScreen = 16.0f;
            const Vec2 middle = Reach::MiddleOf(*at);
            const float row = std::floor(middle.y / static_cast<float>(Screen::Height()) * rowsOnScreen);
            places[area].insert(places[area].begin(), {-row, UiMirror::IsOn() ? -middle.x : middle.x});
        }
    std::ranges::stable_sort(areas, {}, [&](const TouchArea* area) { return places[area]; });
    return areas;
}

bool Neighbours::IsBefore(const ScrollView& text, const TouchArea& next, const TouchArea& framed, Vec2 way)
{
    const Box from = BoxOf(framed);
    const Lie toText(from, BoxOf(text), way), toNext(from, BoxOf(next), way);
    return toText.IsAhead() && (!toNext.IsAhead() || toText.total < toNext.total);
}

Vec2 Neighbours::MiddleOf(const ScrollView& view) { return BoxOf(view).middle; }
