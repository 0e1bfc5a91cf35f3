#include "fight/input/KeyboardFightInputSource.h"

#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "fight/input/FightDeed.h"

#include <algorithm>
#include <map>

namespace {

using Deed = FightDeed;

constexpr std::pair<Deed, SwipeDirection> arrows[] = {{Deed::ArrowLeft, SwipeDirection::Left},
                                                      {Deed::ArrowRight, SwipeDirection::Right},
                                                      {Deed::ArrowUp, SwipeDirection::Up},
                                                      {Deed::ArrowDown, SwipeDirection::Down}};

template <class Test> bool IsAny(const Keyboard& keyboard, Deed deed, Test test)
{
    return std::ranges::any_of(FightDeeds::KeysFor(deed), [&](Key key) { return (keyboard.Get(key).*test)(); });
}
bool IsHeld(const Keyboard& keyboard, Deed deed) { return IsAny(keyboard, deed, &InputControl::IsPressed); }
bool WasPressed(const Keyboard& keyboard, Deed deed) { return IsAny(keyboard, deed, &InputControl::WasPressed); }

}

void KeyboardFightInputSource::Describe(Fields& f)
{
    DescribeEvents(f);
    SKIPPED(f, m_walk, m_isBlockHeld, m_isChargeHeld);
}

void KeyboardFightInputSource::Unregister()
{
    if (std::exchange(m_isBlockHeld, false)) OnBlockHoldEnd();
    if (std::exchange(m_isChargeHeld, false)) OnChargeEnd();
    if (std::exchange(m_walk, 0) != 0) OnWalk(0);
}

void KeyboardFightInputSource::Read()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    if (!keyboard) return;
    ReadHolds(*keyboard);
    if (!IsFightOpen()) return;
    ReadPresses(*keyboard);
    ReadQuickTimeEvents(*keyboard);
}

void KeyboardFightInputSource::ReadPresses(const Keyboard& keyboard) const
{
    const std::pair<Deed, const Event<>*> plain[] = {{Deed::DashForward, &OnDashForward},
                                                     {Deed::DashBackward, &OnDashBackward},
                                                     {Deed::Tap, &OnTap},
                                                     {Deed::Swipe, &OnSwipeRight},
                                                     {Deed::Taunt, &OnSwipeUp},
                                                     {Deed::Manager, &OnManager},
                                                     {Deed::AutoPlay, &OnAutoPlay},
                                                     {Deed::Assist, &OnAssist}};
    for (const auto& [deed, event] : plain)
        if (WasPressed(keyboard, deed)) (*event)();
    for (const auto& [deed, slot] : {std::pair(Deed::Tag, 1), std::pair(Deed::Tag2, 2)})
        if (WasPressed(keyboard, deed)) OnTagSlot(slot);
    // presses only one special, even if several keys are pressed in the same frame
    for (const auto& [deed, button] :
         {std::pair(Deed::Special, eButton::MOVE_3), std::pair(Deed::Signature, eButton::MOVE_2),
          std::pair(Deed::Super, eButton::MOVE_1)})
        if (WasPressed(keyboard, deed)) return OnSpecialMove(button);
}

/// Reads the keys that are held for an action. A release counts even while a menu is open.
void KeyboardFightInputSource::ReadHolds(const Keyboard& keyboard)
{
    const auto follow = [&](bool& isHeld, Deed deed, const Event<>& begins, const Event<>& ends) {
        const bool isDown = IsHeld(keyboard, deed) && (isHeld || IsFightOpen());
        if (std::exchange(isHeld, isDown) != isDown) (isDown ? begins : ends)();
    };
    follow(m_isBlockHeld, Deed::Block, OnBlockHoldStart, OnBlockHoldEnd);
    follow(m_isChargeHeld, Deed::Charge, OnChargeStart, OnChargeEnd);
    const int walk = IsFightOpen() ? IsHeld(keyboard, Deed::Right) - IsHeld(keyboard, Deed::Left) : 0;
    if (std::exchange(m_walk, walk) != walk) OnWalk(walk);
}

/// Reads the keys for quick-time events. If two arrows are pressed within a slow frame, they count in their order.
void KeyboardFightInputSource::ReadQuickTimeEvents(const Keyboard& keyboard) const
{
    if (WasPressed(keyboard, Deed::Pin)) OnPin();
    std::map<int64_t, SwipeDirection> pressed;
    for (const auto& [deed, direction] : arrows)
        for (const Key key : FightDeeds::KeysFor(deed))
            if (keyboard.Get(key).WasPressed()) pressed.emplace(keyboard.Get(key).PressNumber(), direction);
    for (const auto& [number, direction] : pressed) OnQTESwipe(direction);
}
