#include "engine/ui/pointer/UiPointer.h"

#include "engine/base/Contains.h"
#include "engine/base/program/Guarded.h"
#include "engine/render/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/DragForwarder.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "engine/ui/pointer/TouchArea.h"

#include <algorithm>
#include <cmath>

namespace {

// Distances for a screen that is 1080 pixels high; on others, they are larger or smaller in proportion.
constexpr float dragThreshold = 12.0f;  // a finger that moves less is resting
constexpr float clickThreshold = 40.0f; // a touch that moves farther isn't a click
constexpr double doubleClickSeconds = 0.35;

/// One finger, or the mouse, from its press to its release.
struct Finger
{
    int id = 0;
    Vec2 position{0.0f};
    Vec2 moved{0.0f}; // how far the finger has moved since the press
    Ref<SceneObject> pressed;
    Ref<SceneObject> meant;                   // the pressed object, or the one that the press narrowly missed
    std::vector<Ref<ScrollView>> scrollViews; // scroll views that the finger may drag; once it drags, only one is left
    double pressedAt = 0.0;                   // when the finger was pressed down, in unscaled seconds
    bool mayClick = true;
    bool isDragging = false;
    bool isDragKept = false;
    bool isLost = false;
};

struct PastPress
{
    Vec2 place{0.0f};
    double beganAt = 0.0, endedAt = 0.0;
    bool isClick = false; // whether the press was a click, on an object or beside it
};

struct State
{
    std::vector<Finger> fingers;
    std::vector<PastPress> past; // presses of the last seconds, the latest first
    Finger* current = nullptr;
    Vec2 position{0.0f};
    Ref<SceneObject> handling;
    Ref<SceneObject> hovered;
    bool isMouseAtRest = false; // the mouse hasn't moved since a finger touched the screen
    Ref<SceneObject> selected;
    Ref<SceneObject> lastClicked;
    double lastClickTime = -1.0;
    // when the player last pressed something that had just changed into another thing, in unscaled seconds
    double lastInVain = -1.0;
    Vec2 wheelPending{0.0f}; // how far lists still have to scroll because the wheel was turned, in pixels
    std::vector<Ref<SceneObject>> deaf;
    std::function<SceneObject*(Vec2)> meant;
    Connection onHandOver;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

/// While such an object lives, UiPointer::Handling returns the scene object that was passed to the constructor.
class Handles
{
public:
    explicit Handles(const Ref<SceneObject>& object) : m_before(std::exchange(Get().handling, object)) {}
    ~Handles() { Get().handling = m_before; }
    Handles(const Handles&) = delete;
    Handles& operator=(const Handles&) = delete;

private:
    Ref<SceneObject> m_before;
};

/// Calls the handler on every component of the object, disabled ones included. If one handler throws an exception, the
/// others are still called.
template <class... Parameters, class... Arguments>
void Notify(const Ref<SceneObject>& object, void (PointerTarget::*moment)(Parameters...), Arguments... arguments)
{
    const Handles handles(object);
    for (size_t i = 0; object && object->IsActive() && i < object->Components().size(); ++i) {
        Component& component = *object->Components()[i];
        auto* target = dynamic_cast<PointerTarget*>(&component);
        if (!target) continue;
        Guarded([&] { (target->*moment)(arguments...); },
                [&] { return "in the pointer's handler of " + component.Name(); });
    }
}

// --- Which object is on top

/// A place in the drawing order: higher ones lie in front.
struct Rank
{
    const SceneObject* object;
    int groupDepth;
    const DrawGroup* group;
    int widgetDepth;

    explicit Rank(const SceneObject& owner) : object(&owner)
    {
        group = owner.GetInParents<DrawGroup>();
        groupDepth = group ? group->Depth() : 0;
        const Widget* widget = owner.GetInChildren<Widget>();
        widgetDepth = widget ? widget->Depth() : 0;
    }
};

int LevelOf(const SceneObject* object)
{
    int level = 0;
    for (; object; object = object->Parent()) ++level;
    return level;
}

/// Whether `a` comes after `b` in the tree, in which children follow their parents.
bool ComesLaterInTree(const SceneObject& a, const SceneObject& b)
{
    const SceneObject *atA = &a, *atB = &b;
    int levelA = LevelOf(atA), levelB = LevelOf(atB);
    for (int level = levelA; level > levelB; --level) atA = atA->Parent();
    for (int level = levelB; level > levelA; --level) atB = atB->Parent();
    if (atA == atB) return levelA > levelB;
    while (atA->Parent() != atB->Parent()) {
        atA = atA->Parent();
        atB = atB->Parent();
    }
    return atA->SiblingIndex() > atB->SiblingIndex();
}

bool IsInFront(const Rank& a, const Rank& b)
{
    if (a.groupDepth != b.groupDepth) return a.groupDepth > b.groupDepth;
    if (a.group != b.group) {
        if (!a.group || !b.group) return a.group != nullptr;
        return ComesLaterInTree(a.group->Object(), b.group->Object());
    }
    if (a.widgetDepth != b.widgetDepth) return a.widgetDepth > b.widgetDepth;
    return ComesLaterInTree(*a.object, *b.object);
}

bool IsDeaf(const SceneObject& object)
{
    return std::ranges::any_of(Get().deaf, [&](const auto& deaf) { return deaf && object.IsBelow(*deaf); });
}

/// Whether the object is neither clipped away at that point nor faded out.
bool CanBeSeen(const SceneObject& object, Vec3 worldPoint)
{
    const DrawGroup* group = object.GetInParents<DrawGroup>();
    return Widget::AlphaUnder(&object) > 0.001f && (!group || group->Shows(worldPoint));
}

}

SceneObject* UiPointer::ObjectAt(Vec2 screenPoint, bool isPointed)
{
    Vec3 point = UiRoot::ScreenToWorld(screenPoint);
    std::optional<Rank> top;
    for (const TouchArea* area : TouchArea::All()) {
        if (area->isPassing && !isPointed) continue;
        if (!area->Contains(point) || !CanBeSeen(area->Object(), point) || IsDeaf(area->Object())) continue;
        Rank rank(area->Object());
        if (!top || IsInFront(rank, *top)) top = rank;
    }
    return top ? const_cast<SceneObject*>(top->object) : nullptr;
}

std::vector<Ref<ScrollView>> UiPointer::ScrollViewsAround(SceneObject* object)
{
    std::vector<Ref<ScrollView>> found;
    auto add = [&](ScrollView* view) {
        for (; view; view = view->ParentScrollView())
            if (!Contains(found, view)) found.emplace_back(view);
    };
    if (!object) return found;
    add(object->GetInParents<ScrollView>());
    if (auto* forwarder = object->GetInParents<DragForwarder>()) add(forwarder->scrollView.Get());
    for (const SceneObject* at = object; at; at = at->Parent()) {
        const auto* forwarder = at->Get<DragForwarder>();
        if (!forwarder || forwarder->IsEnabled()) continue;
        if (!forwarder->scrollView) return {};
        std::erase(found, forwarder->scrollView);
    }
    return found;
}

static void SelectPressed(SceneObject* pressed)
{
    const TouchArea* area = pressed ? pressed->Get<TouchArea>() : nullptr;
    if (!area || !area->keepsSelection) UiPointer::Select(pressed);
}

// --- One finger

/// Whether the object has appeared so recently that the press was meant for what was there before. If the player's last
/// click has brought the object, that only holds for a press at the same place as that click. While the player keeps
/// pressing too early, the object counts as new for longer.
static bool HasJustBecome(const SceneObject* pressed, const Finger& finger)
{
    // `inHaste`: seconds after which any player has seen the object; `toCome`: if an object appears within so many
    // seconds after a click, the click has brought it
    constexpr double inHaste = 2.0, toCome = 0.8;
    constexpr float fingersStray = 3.0f; // a finger may stray this many times as far as a mouse
    const State& state = Get();
    const TouchArea* area = pressed ? pressed->Get<TouchArea>() : nullptr;
    if (!area || UiPointer::HasBeenSeen(area->RenewedAt(), inHaste)) return false;
    if (UiPointer::HasBeenSeen(area->RenewedAt()) && UiPointer::HasBeenSeen(state.lastInVain)) return false;
    const float samePlace = clickThreshold * (finger.id >= 0 ? fingersStray : 1.0f) * UiRoot::PixelsPerUnit();
    const auto isBefore = [&](const PastPress& press) { return press.beganAt <= area->RenewedAt(); };
    const auto before = std::ranges::find_if(state.past, isBefore);
    const bool hasBroughtIt =
        before != state.past.end() && before->isClick && area->RenewedAt() - before->endedAt <= toCome;
    return !hasBroughtIt || glm::distance(finger.position, before->place) < samePlace;
}

/// Whether a press on the object would now do something else than when the finger went down.
static bool HasBecomeAnother(const Ref<SceneObject>& object, const Finger& finger)
{
    const TouchArea* area = object ? object->Get<TouchArea>() : nullptr;
    return area && area->RenewedAt() > finger.pressedAt;
}

/// The object that the finger narrowly missed; null if there is none.
static SceneObject* MissedBy(const Finger& finger)
{
    return finger.id >= 0 && Get().meant ? Get().meant(finger.position) : nullptr;
}

static void Press(Finger& finger)
{
    State& state = Get();
    finger.pressed = UiPointer::ObjectAt(finger.position);
    finger.meant = MissedBy(finger);
    if (!finger.meant) finger.meant = finger.pressed;
    finger.pressedAt = Time::UnscaledNow();
    finger.mayClick = std::ranges::none_of(state.fingers, [&](const Finger& other) {
        // an object takes one press at a time
        return &other != &finger && other.pressed && other.pressed == finger.pressed;
    });
    if (HasJustBecome(finger.pressed.Get(), finger) || HasJustBecome(finger.meant.Get(), finger)) {
        finger.mayClick = false;
        state.lastInVain = finger.pressedAt;
    }
    finger.scrollViews = UiPointer::ScrollViewsAround(finger.pressed.Get());
    for (const Ref<ScrollView>& view : finger.scrollViews) {
        if (view->IsMoving()) finger.mayClick = false; // the press only stops the gliding list
        view->Press(true);
    }
    state.hovered = finger.pressed;
    SelectPressed(finger.pressed.Get());
    Notify(finger.pressed, &PointerTarget::OnPress, true);
}

/// Releases a scroll view once no finger holds it.
static void ReleaseView(const Ref<ScrollView>& view)
{
    const auto holds = [&](const Finger& finger) { return Contains(finger.scrollViews, view); };
    if (view && std::ranges::none_of(Get().fingers, holds)) view->Press(false);
}

/// Chooses the innermost scroll view that can move in the finger's direction.
static void ChooseScrollView(Finger& finger)
{
    bool isSideways = std::abs(finger.moved.x) >= std::abs(finger.moved.y);
    Ref<ScrollView> chosen;
    auto choose = [&](auto&& fits) {
        for (const Ref<ScrollView>& view : finger.scrollViews)
            if (!chosen && view && fits(*view)) chosen = view;
    };
    if (!finger.isDragKept) {
        choose([&](ScrollView& view) { return view.CanScroll(isSideways); });
        choose([&](ScrollView& view) { return view.CanScroll(); });
        choose([&](ScrollView& view) { return !view.disableDragIfFits; });
    }
    const std::vector<Ref<ScrollView>> felt = std::exchange(finger.scrollViews, {});
    if (chosen) {
        finger.scrollViews.push_back(chosen);
        finger.mayClick = false;
    }
    for (const Ref<ScrollView>& view : felt) ReleaseView(view);
}

static void Drag(Finger& finger, Vec2 delta)
{
    finger.moved += delta;
    float distance = glm::length(finger.moved) / UiRoot::PixelsPerUnit();
    if (distance > clickThreshold) finger.mayClick = false;
    if (!finger.isDragging) {
        if (distance < dragThreshold) return;
        finger.isDragging = true;
        Notify(finger.pressed, &PointerTarget::OnDragStart);
        ChooseScrollView(finger);
    }
    if (delta == Vec2(0.0f)) return;
    Notify(finger.pressed, &PointerTarget::OnDrag, delta);
    if (!finger.scrollViews.empty() && finger.scrollViews.front()) finger.scrollViews.front()->Drag(delta);
}

static void Click(const Ref<SceneObject>& object)
{
    State& state = Get();
    double now = Time::UnscaledNow();
    bool isSecond = state.lastClicked == object && now - state.lastClickTime < doubleClickSeconds;
    state.lastClicked = object;
    state.lastClickTime = isSecond ? -1.0 : now;
    Notify(object, &PointerTarget::OnClick);
    if (isSecond) Notify(object, &PointerTarget::OnDoubleClick);
}

static void Remember(const Finger& finger)
{
    constexpr double enough = 3.0; // seconds for which presses are remembered
    std::vector<PastPress>& past = Get().past;
    const double now = Time::UnscaledNow();
    std::erase_if(past, [&](const PastPress& press) { return now - press.endedAt > enough; });
    past.insert(past.begin(), {finger.position, finger.pressedAt, now, finger.mayClick && finger.meant.IsSet()});
}

static void Release(Finger& finger)
{
    for (const Ref<ScrollView>& view : finger.scrollViews) ReleaseView(view);
    if (HasBecomeAnother(finger.pressed, finger) || HasBecomeAnother(finger.meant, finger)) finger.mayClick = false;
    bool isOverIt = finger.pressed && UiPointer::ObjectAt(finger.position) == finger.pressed.Get();
    const Ref<SceneObject> missed = finger.mayClick ? MissedBy(finger) : nullptr;
    Notify(finger.pressed, &PointerTarget::OnPress, false);
    if (finger.isDragging) Notify(finger.pressed, &PointerTarget::OnDragEnd, finger.isLost);
    Remember(finger);
    if (!finger.mayClick) return;
    if (missed && missed == finger.meant) // press and release have both narrowly missed the same object
        UiPointer::Tap(*missed);
    else if (isOverIt)
        Click(finger.pressed);
}

static void Handle(const Pointer& pointer)
{
    State& state = Get();
    auto held = std::find_if(state.fingers.begin(), state.fingers.end(),
                             [&](const Finger& finger) { return finger.id == pointer.id; });
    if (pointer.wasPressed && held == state.fingers.end())
        held = state.fingers.insert(held, Finger{.id = pointer.id, .position = pointer.position});
    if (held == state.fingers.end()) return;

    // The reference stays valid: handlers may open and close screens, but only this function adds and removes fingers.
    Finger& finger = *held;
    state.current = &finger;
    Vec2 delta = pointer.position - std::exchange(finger.position, pointer.position);
    if (pointer.wasPressed)
        Press(finger);
    else
        Drag(finger, delta);
    // An object that was deactivated or destroyed since is no longer pressed.
    const bool isGone = finger.pressed.IsSet() && !(finger.pressed && finger.pressed->IsActive());
    finger.isLost = pointer.isLost;
    if (isGone || finger.isLost) finger.mayClick = false;
    if (pointer.wasReleased) {
        Finger released = std::move(finger);
        state.fingers.erase(held);
        state.current = &released;
        Release(released);
    }
}

/// Releases fingers that have left unnoticed, for example because of an exception elsewhere.
static void ReleaseLostFingers(const std::vector<Pointer>& pointers)
{
    auto& fingers = Get().fingers;
    for (size_t i = fingers.size(); i-- > 0;) {
        auto isIt = [&](const Pointer& pointer) { return pointer.id == fingers[i].id; };
        if (std::any_of(pointers.begin(), pointers.end(), isIt)) continue;
        Finger lost = std::move(fingers[i]);
        fingers.erase(fingers.begin() + static_cast<std::ptrdiff_t>(i));
        lost.mayClick = false;
        lost.isLost = true;
        Release(lost);
    }
}

// --- All of them

/// Highlights the object under the mouse, unless the player uses fingers.
static void Hover(const std::vector<Pointer>& pointers, bool isWheelTurned)
{
    State& state = Get();
    auto mouse = std::find_if(pointers.begin(), pointers.end(),
                              [](const Pointer& pointer) { return pointer.id == Pointer::MouseId; });
    const bool isThere = mouse != pointers.end();
    if (std::any_of(pointers.begin(), pointers.end(), [](const Pointer& pointer) { return pointer.id >= 0; }))
        state.isMouseAtRest = true;
    else if (isWheelTurned || (isThere && (mouse->isDown || mouse->delta != Vec2(0.0f))))
        state.isMouseAtRest = false;
    if (!state.fingers.empty()) return; // while an object is pressed, no other one is highlighted
    Ref<SceneObject> now = isThere && !state.isMouseAtRest ? UiPointer::ObjectAt(mouse->position) : nullptr;
    if (now == state.hovered) return;
    Ref<SceneObject> before = std::exchange(state.hovered, now);
    Notify(before, &PointerTarget::OnHover, false);
    Notify(now, &PointerTarget::OnHover, true);
}

/// One notch scrolls by a part of the screen's height, eased over some frames. Distance that an inner list can't take
/// goes to the list around it. A list that only scrolls sideways also takes the ordinary wheel, in reading direction.
static void TurnWheel(Vec2 wheel, float seconds)
{
    constexpr float screensPerNotch = 0.12f, easePerSecond = 18.0f;
    State& state = Get();
    if (wheel != Vec2(0.0f)) Notify(state.hovered, &PointerTarget::OnScroll, wheel.y);
    state.wheelPending -= wheel * screensPerNotch * static_cast<float>(Screen::Height());
    if (glm::length(state.wheelPending) < 0.5f) state.wheelPending = Vec2(0.0f);
    if (state.wheelPending == Vec2(0.0f)) return;

    std::vector<Ref<ScrollView>> views = UiPointer::ScrollViewsAround(state.hovered.Get());
    std::erase_if(views, [](const Ref<ScrollView>& view) { return !view->CanScroll(); });
    if (views.empty()) {
        state.wheelPending = Vec2(0.0f);
        return;
    }
    Vec2 step = state.wheelPending * std::min(1.0f, seconds * easePerSecond);
    state.wheelPending -= step;
    if (std::none_of(views.begin(), views.end(), [](const Ref<ScrollView>& view) { return view->CanScroll(false); }))
        step = {step.x + (UiMirror::Turns(views.front()->Object()) ? step.y : -step.y), 0.0f};
    for (const Ref<ScrollView>& view : views) step = view->ScrollBy(step);
}

void UiPointer::Update(const std::vector<Pointer>& pointers, Vec2 wheel, float seconds)
{
    State& state = Get();
    auto handle = [&](const Pointer& pointer) {
        // Catches exceptions: scroll views call handlers while they are dragged, and one that throws must not stop the
        // others.
        Guarded([&] { Handle(pointer); }, [] { return "while a pointer was handled"; });
        state.current = nullptr;
    };
    // Must come before the presses: an object hears that the pointer has left it before another one hears that it was
    // pressed.
    Hover(pointers, wheel != Vec2(0.0f));
    for (const Pointer& pointer : pointers) {
        // a pointer that only rests doesn't change the position that was used last
        if (pointer.wasPressed || pointer.delta != Vec2(0.0f)) state.position = pointer.position;
        if (pointer.id >= Pointer::MouseId) handle(pointer); // the mouse's other buttons press nothing
    }
    ReleaseLostFingers(pointers);
    TurnWheel(wheel, seconds);
}

SceneObject* UiPointer::Handling() { return Get().handling.Get(); }
void UiPointer::HandleFor(const Ref<SceneObject>& object, const std::function<void()>& act)
{
    const Handles handles(object);
    act();
}
SceneObject* UiPointer::Hovered() { return Get().hovered.Get(); }
bool UiPointer::IsPointing() { return Get().current; }
bool UiPointer::IsBusy()
{
    constexpr double rhythm = 1.0; // seconds within which a player may press again without looking
    const State& state = Get();
    return !state.fingers.empty() || (!state.past.empty() && Time::UnscaledNow() - state.past.front().endedAt < rhythm);
}
bool UiPointer::HasBeenSeen(double changedAt, double secondsToSee)
{
    return Time::UnscaledNow() - changedAt >= secondsToSee;
}
Vec2 UiPointer::Position() { return Get().current ? Get().current->position : Get().position; }
void UiPointer::SetDeaf(SceneObject& object, bool isDeaf)
{
    std::vector<Ref<SceneObject>>& deaf = Get().deaf;
    std::erase_if(deaf, [&](const Ref<SceneObject>& each) { return !each || each == &object; });
    if (isDeaf) deaf.emplace_back(object);
}

Vec3 UiPointer::WorldPosition() { return UiRoot::ScreenToWorld(Position()); }

SceneObject* UiPointer::Selected() { return Get().selected.Get(); }
void UiPointer::Select(SceneObject* object)
{
    State& state = Get();
    if (state.selected == object) return;
    Ref<SceneObject> before = std::exchange(state.selected, object);
    Notify(before, &PointerTarget::OnSelect, false);
    Notify(state.selected, &PointerTarget::OnSelect, true);
}

void UiPointer::Tap(SceneObject& object)
{
    const Ref<SceneObject> tapped(&object);
    const TouchArea* area = object.Get<TouchArea>();
    Get().position = UiRoot::WorldToScreen(object.ToWorld(Vec3(area ? area->center : Vec2(0.0f), 0.0f)));
    SelectPressed(&object);
    Notify(tapped, &PointerTarget::OnPress, true);
    Notify(tapped, &PointerTarget::OnPress, false);
    Click(tapped);
}

void UiPointer::SetFingerHelp(std::function<SceneObject*(Vec2)> meant) { Get().meant = std::move(meant); }

void UiPointer::KeepDrag()
{
    if (Get().current) Get().current->isDragKept = true;
}

void UiPointer::Start()
{
    Get().onHandOver =
        Loop::HandOver().Connect([] { Update(Pointers::All(), Pointers::Wheel(), Time::UnscaledDelta()); });
}

void UiPointer::End() { Get() = {}; }
