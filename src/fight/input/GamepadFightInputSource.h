// Gamepads in a fight: buttons with a second layer for specials, held blocks and charges, and sticks that dash.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "fight/input/IFightInputSource.h"

#include <memory>

class GamepadFightInputConfig;
class InputAction;

class GamepadFightInputSource : public Component, public IFightInputSource
{
public:
    void Register() override;
    void Unregister() override;
    void Read() override;

    void OnDestroyed() override { Unregister(); }
    void Describe(Fields& f) override;

private:
    /// A direction in which a stick is pushed.
    struct Push
    {
        bool isHeld = true; // until the stick is first seen at rest: it may be worn, or lie on something
        // Whether the push began before the fight, or before the gamepad was connected. It then has no effect.
        bool isOld = true;
        float heldSeconds = 0.0f;
        float sinceRepeat = 0.0f;
    };
    struct Stick
    {
        InputAction* action = nullptr;
        float threshold = 1.0f;
        Push forward, backward;
    };
    struct SwipeStick
    {
        InputAction* action = nullptr;
        float threshold = 1.0f;
        bool wasFired = true; // the push has had its effect; stays true until the stick is back in the middle
    };
    /// Counts a press only once until the button is released, and then not again for a moment.
    struct Latch
    {
        bool isDown = false;
        double firedAt = -10.0;
    };
    using Reaction = void (GamepadFightInputSource::*)();

    InputAction* Enable(const std::string& name);
    void ListenToAction(const std::string& name, Reaction pressed, Reaction released = nullptr);
    void ListenToButtons();
    void ListenToSticks();

    bool IsModified() const;
    /// Whether the fight takes the player's buttons now: it is running, and the player's fighter isn't in a special.
    bool CanFireCombatInput() const;
    bool CanFirePlain() const { return !IsModified() && CanFireCombatInput(); }
    void Raise(const Event<>& event) const
    {
        if (CanFirePlain()) event();
    }
    void RaiseSpecial(eButton button) const
    {
        if (IsModified() && IsFightOpen()) OnSpecialMove(button);
    }
    void RaiseUnmodified(const Event<>& event) const
    {
        if (!IsModified()) event();
    }
    static bool Take(Latch& latch);

    void Tap() { Raise(OnTap); }
    void Swipe() { Raise(OnSwipeRight); }
    void Taunt() { Raise(OnSwipeUp); }
    void Special1() { RaiseSpecial(eButton::MOVE_1); }
    void Special2() { RaiseSpecial(eButton::MOVE_2); }
    void Special3() { RaiseSpecial(eButton::MOVE_3); }
    void AutoPlay() { RaiseUnmodified(OnAutoPlay); }
    void Pause() { RaiseUnmodified(OnPauseButton); }
    void Cheat() { RaiseUnmodified(OnCheat); }
    void Pin() { OnPin(); }
    void PressCharge();
    void ReleaseCharge();
    void PressTag();
    void ReleaseTag() { m_tag.isDown = false; }
    void PressManager();
    void ReleaseManager() { m_manager.isDown = false; }

    void HoldBlock(bool isHeld);
    void UpdateBlock();
    void ArmCharge();
    bool IsNewPush(Push& push, bool isActive) const;
    void Dash(Stick& stick);
    void SwipeInEvent(SwipeStick& stick) const;

    std::shared_ptr<const GamepadFightInputConfig> m_config;
    std::vector<InputAction*> m_enabled;
    Connections m_hears;
    InputAction* m_modifier = nullptr;
    InputAction* m_block = nullptr;
    std::vector<Stick> m_sticks;
    std::vector<SwipeStick> m_swipeSticks;
    bool m_isBlockHeld = false;
    bool m_isChargeHeld = false;
    bool m_isChargePending = false;
    float m_chargePendingTimer = 0.0f;
    Latch m_tag, m_manager;
};
