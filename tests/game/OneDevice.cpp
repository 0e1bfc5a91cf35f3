#include "game/OneDevice.h"

#include "engine/base/Contains.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/ScrollView.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "ui/framework/input/Neighbours.h"
#include "ui/framework/input/Reach.h"

#include <algorithm>
#include <set>

namespace {

constexpr std::array corners{Vec2(-1.0f, -1.0f), Vec2(1.0f, -1.0f), Vec2(-1.0f, 1.0f), Vec2(1.0f, 1.0f)};

/// The list that hides the control, and the direction in which its content has to move. Null if no list hides it.
std::pair<ScrollView*, Vec2> Hidden(const TouchArea& wanted)
{
    const Vec2 middle = Reach::MiddleOf(wanted);
    for (const Ref<ScrollView>& view : UiPointer::ScrollViewsAround(&wanted.Object())) {
        const Vec2 way = (Neighbours::MiddleOf(*view) - middle) * Vec2(view->CanScroll(true), view->CanScroll(false));
        if (!view->Contains(middle) && way != Vec2(0.0f)) return {view.Get(), way};
    }
    return {};
}

/// The direction from the selected control to the wanted one. If a list hides the wanted control, this is the direction
/// to the edge of the list behind which the control lies, unless the selected one is in that list, too.
Vec2 WayTo(const TouchArea& wanted, const SceneObject& framed)
{
    Vec2 place = Reach::MiddleOf(wanted);
    for (const Ref<ScrollView>& view : UiPointer::ScrollViewsAround(&wanted.Object())) {
        const auto ends = view->Panel().WorldCorners();
        const Vec2 one = UiRoot::WorldToScreen(ends[0]), other = UiRoot::WorldToScreen(ends[2]);
        if (!framed.IsBelow(view->Object())) place = glm::clamp(place, glm::min(one, other), glm::max(one, other));
    }
    return place - Reach::MiddleOf(*framed.Get<TouchArea>());
}

class Keys : public OneDevice
{
public:
    void PressTowards(const TouchArea& wanted) override
    {
        const SceneObject* framed = MenuKeyboard::GetInstance()->Framed();
        if (!framed) return m_keys.Press(Key::DownArrow);
        if (framed != &wanted.Object()) return GoFrom(*framed, wanted);
        const Key more = UiMirror::IsOn() ? Key::LeftArrow : Key::RightArrow;
        m_keys.Press(wanted.Object().Get<Slider>() ? more : Key::Enter);
    }
    void Forget() override
    {
        m_tried.clear();
        m_isLost = false;
    }
    bool GoBack() override
    {
        m_keys.Press(Key::Escape);
        return true;
    }

private:
    /// Presses the arrow key that points to the wanted control, or else the second-best one. To leave a list, prefers
    /// the direction in which the list doesn't scroll. Once the arrows have led in a circle, Tab goes through the
    /// buttons one after another.
    void GoFrom(const SceneObject& framed, const TouchArea& wanted)
    {
        const Vec2 from = Reach::MiddleOf(*framed.Get<TouchArea>()), to = WayTo(wanted, framed);
        const Key upDown = to.y > 0.0f ? Key::UpArrow : Key::DownArrow;
        const Key along = to.x > 0.0f ? Key::RightArrow : Key::LeftArrow;
        bool isAlong = std::abs(to.x) > std::abs(to.y);
        for (const Ref<ScrollView>& list : UiPointer::ScrollViewsAround(const_cast<SceneObject*>(&framed)))
            if (framed.IsBelow(list->Object()) && !wanted.Object().IsBelow(list->Object()))
                isAlong = list->CanScroll(false) ? std::abs(to.x) > 1.0f : std::abs(to.y) <= 1.0f;
        for (const Key key : {isAlong ? along : upDown, isAlong ? upDown : along})
            if (!m_isLost && m_tried.emplace(&framed, std::lround(from.x), std::lround(from.y), key).second)
                return m_keys.Press(key);
        if (!std::exchange(m_isLost, true)) {
            m_lostAt = &framed;
            // Tab reaches controls from the top to the bottom, and a card before the card's parts
            m_isBefore = to.y > 0.0f && !wanted.Object().IsBelow(framed);
        } else if (&framed == m_lostAt) {
            Forget(); // Tab has come back to the same control, so the arrow keys may be tried anew
        }
        m_isBefore ? m_keys.PressWithShift(Key::Tab) : m_keys.Press(Key::Tab);
    }

    bool m_isLost = false;
    const SceneObject* m_lostAt = nullptr;
    bool m_isBefore = false; // whether the wanted control comes before the selected one in reading order
    KeyPlayer m_keys;
    std::set<std::tuple<const SceneObject*, long, long, Key>> m_tried;
};

/// Points at the wanted control. If a list hides the control, scrolls first.
class Pointing : public OneDevice
{
public:
    void PressTowards(const TouchArea& wanted) final
    {
        if (const auto [list, way] = Hidden(wanted); list)
            Scroll(*list, way);
        else if (const auto spot = SpotOf(wanted, Tip()))
            Press(*spot);
        else
            UiPlayer::RunSeconds(0.2f); // the wanted control can't be pressed at the moment, so this waits until it can
    }

protected:
    /// How far a press may miss its place, in pixels.
    virtual float Tip() const = 0;
    virtual void Press(Vec2 spot) = 0;
    virtual void Scroll(const ScrollView& list, Vec2 way) = 0;
};

class Pad : public Pointing
{
public:
    bool GoBack() override
    {
        m_player.Press("buttonEast");
        return true;
    }

protected:
    float Tip() const override { return 6.0f; }
    void Press(Vec2 spot) override
    {
        m_player.MoveTo(spot);
        m_player.Press("buttonSouth");
    }
    void Scroll(const ScrollView& list, Vec2 way) override
    {
        m_player.MoveTo(Neighbours::MiddleOf(list));
        m_player.Pad().Report("rightStick", -glm::normalize(way));
        UiPlayer::RunSeconds(0.3f);
        m_player.Pad().Report("rightStick", Vec2(0.0f));
        UiPlayer::RunFrames(2);
    }

private:
    PadPlayer m_player;
};

/// Fingers on a phone's screen that is 140 mm wide.
class Fingers : public Pointing
{
public:
    Fingers() { Screen::SetSize(844, 390); }
    bool GoBack() override { return false; }

protected:
    float Tip() const override
    {
        constexpr float millimetres = 2.0f, phone = 140.0f;
        return millimetres / phone * static_cast<float>(Screen::Width());
    }
    /// Touches the corners of a fingertip around the spot, too, since a finger may land there.
    void Press(Vec2 spot) override
    {
        for (const Vec2& corner : corners) Touch(spot + corner * Tip(), Vec2(0.0f));
        Touch(spot, Vec2(0.0f));
    }
    void Scroll(const ScrollView& list, Vec2 way) override
    {
        const auto ends = list.Panel().WorldCorners();
        const Vec2 room = 0.6f * glm::abs(UiRoot::WorldToScreen(ends[2]) - UiRoot::WorldToScreen(ends[0]));
        way = glm::clamp(way, -room, room);
        Touch(Neighbours::MiddleOf(list) - 0.5f * way, way);
        UiPlayer::RunSeconds(0.6f); // waits until a list that was pulled beyond its end has swung back
    }

private:
    /// Holds still at the end, so that the list doesn't glide on.
    void Touch(Vec2 from, Vec2 way)
    {
        constexpr int frames = 8;
        m_screen.TouchAt(0, from);
        UiPlayer::RunFrames();
        for (int i = 1; i <= frames && way != Vec2(0.0f); ++i) {
            m_screen.Move(0, from + way * (static_cast<float>(i) / frames));
            UiPlayer::RunFrames();
        }
        if (way != Vec2(0.0f)) UiPlayer::RunFrames(8);
        m_screen.Lift(0);
        UiPlayer::RunFrames(2);
    }

    Touchscreen& m_screen = Input::Add<Touchscreen>();
};

}

std::optional<Vec2> OneDevice::SpotOf(const TouchArea& area, float around)
{
    const auto isHit = [&](Vec2 spot) {
        return glm::all(glm::greaterThanEqual(spot, Vec2(0.0f))) &&
               glm::all(glm::lessThan(spot, Vec2(Screen::Width(), Screen::Height()))) &&
               UiPointer::ObjectAt(spot) == &area.Object();
    };
    std::optional<Vec2> found;
    for (float y : {0.0f, 0.3f, -0.3f, 0.45f, -0.45f})
        for (float x : {0.0f, 0.3f, -0.3f, 0.45f, -0.45f}) {
            const Vec3 place(area.center + area.size * Vec2(x, y), 0.0f);
            const Vec2 spot = UiRoot::WorldToScreen(area.Object().ToWorld(place));
            if (!isHit(spot)) continue;
            if (!found) found = spot;
            if (std::ranges::all_of(corners,
                                    [&](Vec2 corner) { return around == 0.0f || isHit(spot + around * corner); }))
                return spot;
        }
    return found;
}

std::unique_ptr<OneDevice> OnlyKeys() { return std::make_unique<Keys>(); }
std::unique_ptr<OneDevice> OnlyAGamepad() { return std::make_unique<Pad>(); }
std::unique_ptr<OneDevice> OnlyFingers() { return std::make_unique<Fingers>(); }
