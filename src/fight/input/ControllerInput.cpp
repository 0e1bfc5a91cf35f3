// Keyboards and gamepads in a fight, which have the same effects as touches. The game pauses when the last gamepad is
// disconnected.
#include "engine/base/Contains.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Presses.h"
#include "fight/input/GamepadFightInputSource.h"
#include "fight/input/PanelGameInput.h"
#include "fight/teams/TagManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"

#include <algorithm>

// --- Which there are

/// Presses a button of the screen, unless a popup covers it.
static void PressOnScreen(const char* button)
{
    const UIManager* screens = UIManager::GetInstance();
    const PopupManager* popups = PopupManager::GetInstance().Get();
    if (popups && popups->GetPopupActive()) return;
    if (screens && screens->_pnlGamePlayer) screens->_pnlGamePlayer->Call(button);
}

void PanelGameInput::AddInputSource(IFightInputSource& source)
{
    if (std::ranges::count(m_inputSources, &source, &Source::source) > 0) return;
    Connections& events = m_inputSources.emplace_back(Source{&source, {}}).events;
    events.Add(source.OnTap, this, &PanelGameInput::InjectTap);
    const bool hasStick = &source == m_gamepadSource.Get();
    events.Add(source.OnSwipeRight, this, [this, hasStick] { InjectSwipeRight(hasStick); });
    events.Add(source.OnSwipeUp, this, &PanelGameInput::InjectTaunt);
    events.Add(source.OnDashForward, this, [this] { InjectDash(eButton::DASH_FORWARD_FAR); });
    events.Add(source.OnDashBackward, this, [this] { InjectDash(eButton::DASH_BACK); });
    events.Add(source.OnBlockHoldStart, this, [this] { InjectBlockHold(true); });
    events.Add(source.OnBlockHoldEnd, this, [this] { InjectBlockHold(false); });
    events.Add(source.OnChargeStart, this, &PanelGameInput::SetChargeAttack);
    events.Add(source.OnChargeEnd, this, [] {
        OwnHands().ResetChargeFlag();
        EndCharge();
    });
    // left and right are exchanged for player 2, whose view is mirrored
    events.Add(source.OnWalk, this, [this](int way) { m_deviceWalk = KRN::IsLocal(1) ? way : -way; });
    events.Add(source.OnSpecialMove, this, &PanelGameInput::InjectSpecialMove);
    events.Add(source.OnTagSlot, this, &PanelGameInput::InjectTagSlot);
    events.Add(source.OnManager, this, [this] {
        if (IsHeard()) OnManagerGamepadEvent();
    });
    events.Add(source.OnAssist, this, [] { OnAttemptAssistEvent(-1); });
    events.Add(source.OnAutoPlay, this, [] { PressOnScreen("OnButton_AutoPlay"); });
    events.Add(source.OnCheat, this, [] { PressOnScreen("OnButton_SkipTutorial"); });
    events.Add(source.OnPauseButton, this, &PanelGameInput::InjectPause);
    events.Add(source.OnPin, this, [] { QuickTimeEvents::OnControllerPinPress(1); });
    events.Add(source.OnQTESwipe, this, [](SwipeDirection way) { QuickTimeEvents::OnControllerQTESwipe(1, way); });
    source.Register();
}

/// Removes a device. It first releases its held buttons, while its events are still connected.
void PanelGameInput::RemoveInputSource(IFightInputSource& source)
{
    source.Unregister();
    std::erase_if(m_inputSources, [&](const Source& known) { return known.source == &source; });
}

void PanelGameInput::EnsureGamepadSource()
{
    if (m_gamepadSource || Input::All<Gamepad>().empty()) return;
    m_gamepadSource = Object().Add<GamepadFightInputSource>();
    AddInputSource(*m_gamepadSource);
}

void PanelGameInput::RemoveGamepadSource()
{
    if (!m_gamepadSource) return;
    RemoveInputSource(*m_gamepadSource);
    m_gamepadSource->Destroy();
    m_gamepadSource = nullptr;
}

void PanelGameInput::OnInputDeviceChange(InputDevice& device, DeviceChange change)
{
    if (!dynamic_cast<Gamepad*>(&device)) return;
    if (change == DeviceChange::Added) EnsureGamepadSource();
    if (change != DeviceChange::Removed || !Input::All<Gamepad>().empty()) return;
    RemoveGamepadSource();
    AutoPauseForControllerLoss();
}

void PanelGameInput::AutoPauseForControllerLoss()
{
    if (TutorialManager::TutorialActive() || !KRN::gameRunning || KRN::GetCPU(KRN::localPlayer) ||
        UIManager::GetStateGame() != UIManager::GameState::FIGHT)
        return;
    FightPause::Begin();
}

// --- Inputs of the devices

void PanelGameInput::InjectTap()
{
    SkipIntro();
    if (!IsHeard() || !OwnHands().May(Deed::Tap)) return;
    m_combatPriorityTimer = COMBAT_PRIORITY_DURATION;
    OnTapAttackEvent();
    SendWish(eButton::TAP);
}

void PanelGameInput::InjectSwipeRight(bool hasStick)
{
    if (!IsHeard()) return;
    m_combatPriorityTimer = COMBAT_PRIORITY_DURATION;
    SwipeRight(hasStick);
}

/// Lets the fighter dash, as the stick demands. For a moment after a strike, the stick is ignored, since players push
/// it a little while they press a button.
void PanelGameInput::InjectDash(eButton button)
{
    const Deed dash = button == eButton::DASH_BACK ? Deed::Back : Deed::Forward;
    if (IsHeard() && OwnHands().May(dash) && m_combatPriorityTimer <= 0.0f) SendWish(button);
}

void PanelGameInput::InjectTaunt()
{
    if (IsHeard() && OwnHands().May(Deed::Taunt)) SendWish(eButton::TAUNT);
}

void PanelGameInput::InjectBlockHold(bool isHeld) { m_isDeviceBlocking = isHeld; }

void PanelGameInput::SetChargeAttack()
{
    if (!IsHeard() || !OwnHands().May(Deed::Charge) || std::exchange(OwnHands().m_chargeTap, true)) return;
    OnChargeAttackEvent();
    SendWish(eButton::CHARGE);
}

/// Releases the charge even if the computer plays for the player by now.
void PanelGameInput::EndCharge()
{
    Decisions::Make(KRN::localPlayer, Decisions::Kind::Wish, static_cast<int>(Wish::EndCharge));
}

/// Does the same as a tap on the special's button. While specials can reverse the opponent's, only these have an
/// effect.
void PanelGameInput::InjectSpecialMove(eButton button)
{
    const ControlsScript* fighter = KRN::GetLocalFighter();
    if (m_reversals.empty() && fighter && Presses::CanPay(*fighter, button))
        OnAttemptSpecialEvent(button);
    else if (Contains(m_reversals, button))
        OnAttemptReversalEvent(button);
    else if (IsHeard())
        SpecialEvents::OnPressLostEvent(button, OwnHands().RefusalOf(button));
}

void PanelGameInput::InjectTagSlot(int slot)
{
    if (IsHeard() && TagManager::IsTagFight()) OnAttemptTagGamepadEvent(slot);
}

void PanelGameInput::InjectPause()
{
    const bool isPaused = UIManager::GetStateGame() == UIManager::GameState::PAUSE;
    if (isPaused || KRN::gameRunning)
        if (UIManager* screens = UIManager::GetInstance()) screens->OnInput_Back();
}
