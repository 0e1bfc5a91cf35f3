// Touches in a fight, including the mouse as a finger. The left third of the screen blocks. Elsewhere a tap strikes, a
// long hold charges, and swipes attack, run in, step back and taunt.
#include "core/balancing/GameVariables.h"
#include "core/input/DeviceInUse.h"
#include "engine/input/Gestures.h"
#include "engine/render/Screen.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/events/NoticeEvents.h"
#include "fight/input/PanelGameInput.h"

namespace {

constexpr float tappedBlockSeconds = 0.1f; // seconds for which a short tap blocks: enough for a parry

const GAMEPLAY_VARIABLES& Values() { return GameVariables::Instance().GameplayVariables; }

bool IsForBlocks(const Gesture& gesture) { return gesture.position.x < static_cast<float>(Screen::Width() / 3); }

/// Whether the player may have meant to block: the touch is in the left half of the screen, and nothing shows where the
/// area for blocks ends.
bool MayMeanBlock(const Gesture& gesture) { return gesture.position.x < static_cast<float>(Screen::Width() / 2); }

float SecondsToBlock() { return Values().useQuickResponseBlock ? 0.0f : Gestures::Settings().longTapSeconds; }

float SecondsToCharge()
{
    const float before = Values().useQuickResponseCharge ? 0.0f : Gestures::Settings().longTapSeconds;
    return before + PanelGameInput::CHARGE_POST_LONGTAP_TIME;
}

}

void PanelGameInput::ListenToTouches()
{
    using Self = PanelGameInput;
    const std::pair<GestureKind, void (Self::*)(const Gesture&)> handlers[] = {
        {GestureKind::SimpleTap, &Self::OnTap},         {GestureKind::DoubleTap, &Self::OnTap},
        {GestureKind::TouchStart, &Self::OnTouchStart}, {GestureKind::TouchDown, &Self::OnTouchDown},
        {GestureKind::TouchUp, &Self::OnTouchUp},       {GestureKind::LongTapEnd, &Self::OnLongTapEnd},
        {GestureKind::SwipeStart, &Self::OnSwipe}};
    for (const auto& [kind, handler] : handlers) untilDestroyed.Add(Gestures::On(kind), this, handler);
    // Touches on buttons don't count for the fight.
    Gestures::SetBlocker([](Vec2 position) { return UiPointer::ObjectAt(position) != nullptr; });
}

void PanelGameInput::OnTap(const Gesture& gesture)
{
    SkipIntro();
    if (!IsHeard()) return;
    if (IsForBlocks(gesture)) {
        if (!Values().useQuickResponseBlock) m_tapBlockSeconds = tappedBlockSeconds;
    } else if (OwnHands().May(Deed::Tap)) {
        OnTapAttackEvent();
        SendWish(eButton::TAP);
    }
}

void PanelGameInput::OnTouchStart(const Gesture& gesture)
{
    if (m_chargeFinger == gesture.finger) m_chargeFinger = noFinger;
}

/// Called in each frame of a touch, so that a finger that came too early blocks or charges as soon as possible.
void PanelGameInput::OnTouchDown(const Gesture& gesture)
{
    if (!IsHeard() || gesture.isSwipe) return;
    if (IsForBlocks(gesture)) {
        if (gesture.heldSeconds >= SecondsToBlock()) m_blockFinger = gesture.finger;
    } else if (gesture.fingerCount == 1 && gesture.heldSeconds >= SecondsToCharge()) {
        const bool isNew = std::exchange(m_chargeFinger, gesture.finger) != gesture.finger;
        if (isNew) OwnHands().ResetChargeFlag();
        SetChargeAttack();
        if (isNew && MayMeanBlock(gesture))
            NoticeEvents::Show(KRN::localPlayer, DeviceInUse::TextForDevice("k_TIP_Block").c_str());
    }
}

/// Ends the block or the charge of the lifted finger. This always counts, so that neither can go on without a finger.
void PanelGameInput::OnTouchUp(const Gesture& gesture)
{
    if (m_blockFinger == gesture.finger) m_blockFinger = noFinger;
    if (m_chargeFinger == gesture.finger) EndCharge();
}

/// A touch that was too long for a tap and too short for a charge counts as a tap.
void PanelGameInput::OnLongTapEnd(const Gesture& gesture)
{
    const bool hasCharged = m_chargeFinger == gesture.finger && OwnHands().m_chargeTap;
    if (!gesture.isSwipe && !gesture.isLost && !hasCharged && !IsForBlocks(gesture)) OnTap(gesture);
}

/// Each swipe has one effect, however long it is, and regardless of other fingers.
void PanelGameInput::OnSwipe(const Gesture& gesture)
{
    if (m_blockFinger == gesture.finger)
        m_blockFinger = noFinger;
    else if (IsHeard() && !OwnHands().m_blockTap)
        ApplySwipe(gesture.angle);
}

void PanelGameInput::ApplySwipe(float angle)
{
    // The angle of a swipe in degrees: 0 to the right, 90 up or down, 180 to the left. Between these two values, it
    // counts as a swipe up or down.
    constexpr float steepest = 65.0f, flattest = 125.0f;
    if (std::abs(angle) >= steepest && std::abs(angle) <= flattest) {
        if (OwnHands().May(Deed::Taunt)) SendWish(eButton::TAUNT);
    } else if (std::abs(angle) > flattest) {
        if (OwnHands().May(Deed::Back)) SendWish(eButton::DASH_BACK);
    } else {
        SwipeRight(false);
    }
}
