/*
 * Turns the actions of a gamepad into the events of a fight. Register loads the config, enables
 * the actions it names and connects their presses and releases. Read handles what depends on time
 * or on a held state, namely blocks, the start of a charge, dashes and swipes; it adds the frame's
 * time at each call, so it belongs in each frame once. Unregister ends a held block or charge,
 * then drops connections and state, after which Register can start afresh.
 */
#include "fight/input/GamepadFightInputSource.h"

#include "core/input/GamepadButtonProfile.h"
#include "core/input/ZPLKravixControls.h"
#include "engine/base/Fields.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/InputAction.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/input/GamepadFightInputConfig.h"

#include <cmath>

// Seconds after an accepted press during which the same latch accepts no other.
static constexpr double quietSeconds = 0.3;

void GamepadFightInputSource::Describe(Fields& f)
{
    DescribeEvents(f);
    SKIPPED(f, m_config, m_enabled, m_hears, m_modifier, m_block, m_sticks, m_swipeSticks, m_isBlockHeld,
            m_isChargeHeld, m_isChargePending, m_chargePendingTimer, m_tag, m_manager);
}

// --- Its actions

void GamepadFightInputSource::Register()
{
    // Unregister must come between two calls, as in the callback below, or each press would be
    // connected twice.
    m_config = Resources::Load<GamepadFightInputConfig>(GamepadFightInputConfig::ResourcePath);
    // Without a config nothing is enabled or connected, and Read returns at once.
    if (!m_config) return;
    m_modifier = Enable(m_config->modifier);
    m_block = Enable(m_config->block);
    ListenToButtons();
    ListenToSticks();
    GamepadButtonProfile::Register(ZPLKravixControls::Asset());
    // When another gamepad is plugged in, everything held on the first one is released, even if that one can't report
    // it any more.
    m_hears.Add(Input::DeviceChanged(), this, [this](InputDevice& device, DeviceChange change) {
        if (change != DeviceChange::Added || !dynamic_cast<Gamepad*>(&device)) return;
        Unregister();
        Register();
    });
}

void GamepadFightInputSource::Unregister()
{
    // Listeners are told of the end here, or the fighter would go on blocking without a gamepad.
    HoldBlock(false);
    // Cleared first, because ReleaseCharge ends a held charge only if none is pending.
    m_isChargePending = false;
    ReleaseCharge();
    m_tag = m_manager = {};
    // The connections go before the actions are disabled, so that a cancellation caused by
    // disabling can't reach a handler.
    m_hears.Clear();
    for (InputAction* action : m_enabled) action->Disable();
    m_enabled.clear();
    m_sticks.clear();
    m_swipeSticks.clear();
    m_modifier = m_block = nullptr;
    m_config = nullptr;
}

/// Switches on the action of the game's controls that has this name, and returns it; null if there is none.
InputAction* GamepadFightInputSource::Enable(const std::string& name)
{
    InputAction* action = ZPLKravixControls::Player(name);
    if (!action) return nullptr;
    action->Enable();
    m_enabled.push_back(action);
    return action;
}

// If there is no action of this name, the control stays silent. Without `released`, only the press
// has an effect.
void GamepadFightInputSource::ListenToAction(const std::string& name, Reaction pressed, Reaction released)
{
    InputAction* action = Enable(name);
    if (!action) return;
    m_hears.Add(action->started, this, [this, pressed](const ActionContext&) { (this->*pressed)(); });
    if (released) m_hears.Add(action->cancelled, this, [this, released](const ActionContext&) { (this->*released)(); });
}

void GamepadFightInputSource::ListenToButtons()
{
    using Self = GamepadFightInputSource;
    const GamepadFightInputConfig& names = *m_config;
    ListenToAction(names.tap, &Self::Tap);
    ListenToAction(names.swipe, &Self::Swipe);
    ListenToAction(names.taunt, &Self::Taunt);
    ListenToAction(names.charge, &Self::PressCharge, &Self::ReleaseCharge);
    ListenToAction(names.sp1, &Self::Special1);
    ListenToAction(names.sp2, &Self::Special2);
    ListenToAction(names.sp3, &Self::Special3);
    ListenToAction(names.tag, &Self::PressTag, &Self::ReleaseTag);
    ListenToAction(names.manager, &Self::PressManager, &Self::ReleaseManager);
    ListenToAction(names.autoPlay, &Self::AutoPlay);
    ListenToAction(names.pause, &Self::Pause);
    ListenToAction(names.cheat, &Self::Cheat);
    ListenToAction(names.pin, &Self::Pin);
}

void GamepadFightInputSource::ListenToSticks()
{
    InputAction* left = Enable(m_config->leftStick);
    InputAction* dpad = Enable(m_config->dpad);
    InputAction* right = Enable(m_config->qteSwipeStick);
    if (left) m_sticks.push_back({left, m_config->stickThreshold, {}, {}});
    if (dpad) m_sticks.push_back({dpad, m_config->dpadThreshold, {}, {}});
    if (right) m_swipeSticks.push_back({right, m_config->qteStickThreshold});
    // The left stick and the d-pad can swipe too. If the config gives one of them the same action
    // as the right stick, it is left out, since each push would be reported twice.
    if (left && left != right) m_swipeSticks.push_back({left, m_config->qteStickThreshold});
    if (dpad && dpad != right) m_swipeSticks.push_back({dpad, m_config->dpadThreshold});
}

// --- When a press counts

bool GamepadFightInputSource::IsModified() const { return m_modifier && m_modifier->IsPressed(); }

// Refuses input while the player's fighter is in a special. If there is no local fighter,
// IsFightOpen alone decides.
bool GamepadFightInputSource::CanFireCombatInput() const
{
    const ControlsScript* fighter = KRN::GetLocalFighter();
    return IsFightOpen() && !(fighter && (fighter->isInSpecialMode() || fighter->special.isInSpecialMoveFlow));
}

// Accepts a press if the latch is up and the quiet time is over. After a press accepted at 10.0 s
// and released, one at 10.2 s is refused and one at 10.4 s accepted. A refused press doesn't
// change the latch, so it doesn't prolong the wait.
bool GamepadFightInputSource::Take(Latch& latch)
{
    const double now = Time::UnscaledNow();
    if (latch.isDown || now - latch.firedAt < quietSeconds) return false;
    latch = {true, now};
    return true;
}

// --- Held buttons

void GamepadFightInputSource::HoldBlock(bool isHeld)
{
    // Fires only when the state changes, so it can be called in each frame.
    if (std::exchange(m_isBlockHeld, isHeld) != isHeld) (isHeld ? OnBlockHoldStart : OnBlockHoldEnd)();
}

/// If the button for blocks was pressed during a special and is still held, the fighter blocks as soon as possible.
void GamepadFightInputSource::UpdateBlock()
{
    // CanFirePlain matters only for the start of a block: once it is held, it lasts until the
    // button is released.
    HoldBlock(m_block && m_block->IsPressed() && (m_isBlockHeld || CanFirePlain()));
}

// Only starts the wait; ArmCharge begins the charge itself when the button was held long enough.
void GamepadFightInputSource::PressCharge()
{
    if (!CanFirePlain()) return;
    m_isChargePending = true;
    m_chargePendingTimer = 0.0f;
}

void GamepadFightInputSource::ReleaseCharge()
{
    // A release during the wait only cancels it, without an event. OnChargeEnd follows only on a
    // charge that has really started.
    if (!std::exchange(m_isChargePending, false) && std::exchange(m_isChargeHeld, false)) OnChargeEnd();
}

void GamepadFightInputSource::ArmCharge()
{
    // The timer runs only while a press is pending. With 0.15 s to hold and frames of 0.02 s, the
    // charge starts in the eighth frame, at 0.16 s.
    if (!m_isChargePending || (m_chargePendingTimer += Time::Delta()) < m_config->chargeArmHoldTime) return;
    m_isChargePending = false;
    // Asked again because the fight may have changed during the wait. If it has, this press is
    // spent and the button must be pressed anew.
    if (!CanFirePlain()) return;
    m_isChargeHeld = true;
    OnChargeStart();
}

void GamepadFightInputSource::PressTag()
{
    // Take comes last, so that a press outside an open fight doesn't use up the latch. Unlike the
    // manager's button, this one also works during a special.
    if (IsFightOpen() && Take(m_tag)) OnTagSlot(IsModified() ? 2 : 1);
}

void GamepadFightInputSource::PressManager()
{
    if (!CanFireCombatInput() || !Take(m_manager)) return;
    (IsModified() ? OnAssist : OnManager)();
}

// --- Sticks

void GamepadFightInputSource::Read()
{
    if (!m_config) return;
    UpdateBlock();
    ArmCharge();
    for (Stick& stick : m_sticks) Dash(stick);
    for (SwipeStick& stick : m_swipeSticks) SwipeInEvent(stick);
}

/// Follows how a stick is pushed in one direction, and returns whether that has an effect in this frame: once at the
/// beginning, and repeatedly after a while. Sticks that were already pushed before the fight, since they are worn or
/// lie on something, must first be at rest.
bool GamepadFightInputSource::IsNewPush(Push& push, bool isActive) const
{
    // A new push counts at once, and rest or a new push resets both timers. The interval starts to
    // count only when the delay is over: with 0.3 s and 0.2 s, the first repeat comes about 0.5 s
    // after the push, and the next ones every 0.2 s.
    if (!isActive || !push.isHeld) {
        // Whether a push is old is settled when it begins, so it doesn't start to repeat when the
        // fight does.
        push = {.isHeld = isActive, .isOld = !KRN::gameRunning};
        return isActive;
    }
    if (push.isOld) return false;
    push.heldSeconds += Time::Delta();
    if (push.heldSeconds < m_config->dashHoldDelay) return false;
    push.sinceRepeat += Time::Delta();
    if (push.sinceRepeat < m_config->dashRepeatInterval) return false;
    push.sinceRepeat = 0.0f;
    return true;
}

void GamepadFightInputSource::Dash(Stick& stick)
{
    const float x = stick.action->Vector().x;
    // Both directions are followed before anything is decided, so that each one notices when the
    // stick returns.
    const bool isForward = IsNewPush(stick.forward, x >= stick.threshold);
    const bool isBackward = IsNewPush(stick.backward, x <= -stick.threshold);
    if (!isForward && !isBackward) return;
    // Asked only after the push was followed: one that begins during a special is spent, but if it
    // is held on, its repeats can dash afterwards.
    if (CanFireCombatInput()) (isForward ? OnDashForward : OnDashBackward)();
}

void GamepadFightInputSource::SwipeInEvent(SwipeStick& stick) const
{
    const Vec2 way = stick.action->Vector();
    const bool isPushed = glm::length(way) >= stick.threshold;
    // Fires once per push; the stick must come back below the threshold before it can fire again,
    // even in another direction.
    if (std::exchange(stick.wasFired, isPushed) || !isPushed) return;
    // The longer axis wins, and a tie counts as sideways. A push of (0.5, -0.6) has a length of
    // about 0.78, which passes a threshold of 0.6, and means Down.
    const bool isSideways = std::abs(way.x) >= std::abs(way.y);
    OnQTESwipe(isSideways ? (way.x > 0.0f ? SwipeDirection::Right : SwipeDirection::Left)
                          : (way.y > 0.0f ? SwipeDirection::Up : SwipeDirection::Down));
}
