// The player's inputs in a fight. Between the steps the panel reads touches, the mouse, the keyboard and gamepads, and
// sends the player's wishes to the next step through Decisions, where Hands applies the rules. The class's sources are
// sorted by subject.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "fight/engine/KRN.h"
#include "fight/hands/Hands.h"
#include "fight/kinds/eButton.h"
#include "ui/framework/PanelBase.h"

#include <optional>

class CallBackManager;
class GamepadFightInputSource;
class IFightInputSource;
class InputDevice;
class KeyboardFightInputSource;
enum class DeviceChange : int;
enum class DeviceKind : int;
struct Gesture;

class PanelGameInput : public PanelBase
{
public:
    // seconds by which a charge must be held longer than a long tap
    static constexpr float CHARGE_POST_LONGTAP_TIME = 0.15f;
    static constexpr float COMBAT_PRIORITY_DURATION = 0.2f; // seconds after a strike in which the stick doesn't dash

    // Three events: the player has chosen a special, a special that reverses the opponent's, or a partner. A partner is
    // given by the team (true: the player's own) and the place in it.
    [[clang::no_destroy]] static inline constinit Event<eButton> OnAttemptSpecialEvent;
    [[clang::no_destroy]] static inline constinit Event<eButton> OnAttemptReversalEvent;
    [[clang::no_destroy]] static inline constinit Event<bool, int> OnAttemptTagEvent3v3;
    /// The player has chosen a partner's help from outside the ring, by index; -1: the first partner who is ready.
    [[clang::no_destroy]] static inline constinit Event<int> OnAttemptAssistEvent;
    // Two events of devices without a pointer: the player has chosen the first or the second partner, or the team's
    // manager.
    [[clang::no_destroy]] static inline constinit Event<int> OnAttemptTagGamepadEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnManagerGamepadEvent;

    // Three events, for lessons and statistics: the player tries an attack by a tap, a swipe or a charge.
    Event<> OnTapAttackEvent;
    Event<> OnSwipeAttackEvent;
    Event<> OnChargeAttackEvent;

    using Deed = Hands::Deed;
    using Wish = Hands::Wish;

    /// Connects to the events of the opponent who is in the ring now, unless that has happened already.
    void InitControlCallbacks();
    /// The specials that can reverse the opponent's at the moment; for tests.
    const std::vector<eButton>& ReversalButtons() const { return m_reversals; }
    /// Whether a lesson or a drill doesn't let the player strike at the moment. Then the player can't call a partner
    /// for help, either.
    static bool TutorialStepRestrictsInput();
    /// Shows the keys of the device with which the player fights, even if the player has paused with the mouse.
    static void ExpectPlayersDevice();

    // --- Devices (ControllerInput.cpp)

    void AddInputSource(IFightInputSource& source);
    void RemoveInputSource(IFightInputSource& source);

    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void DestroyPanel() override;

private:
    static Hands& OwnHands() { return Hands::Of(KRN::localPlayer); }
    void ReadDevices();
    static void SendWish(Wish wish, int what);
    static void SendWish(eButton button) { SendWish(Wish::Press, static_cast<int>(button)); }
    /// Whether the player can control the fight now.
    bool IsHeard() const;
    bool WantsBlock() const;
    void RepeatHeldWishes();
    void ShowReversals();
    void OnAttemptSpecial(eButton button);
    void OnAttemptReversal(eButton button);
    void OnAttemptTag3v3(bool isPlayer, int partner);
    static void SkipIntro();
    void OnBackOutsideFight();

    // Touches (TouchInput.cpp)
    void ListenToTouches();
    void OnTap(const Gesture& gesture);
    void OnTouchStart(const Gesture& gesture);
    void OnTouchDown(const Gesture& gesture);
    void OnTouchUp(const Gesture& gesture);
    void OnSwipe(const Gesture& gesture);
    void OnLongTapEnd(const Gesture& gesture);
    void ApplySwipe(float angle);

    // Gamepads and other devices (ControllerInput.cpp)
    void EnsureGamepadSource();
    void RemoveGamepadSource();
    void OnInputDeviceChange(InputDevice& device, DeviceChange change);
    void AutoPauseForControllerLoss();
    void InjectTap();
    void InjectSwipeRight(bool hasStick);
    void SwipeRight(bool isGamepad);
    void InjectDash(eButton button);
    void InjectTaunt();
    void InjectBlockHold(bool isHeld);
    void SetChargeAttack();
    static void EndCharge();
    void InjectSpecialMove(eButton button);
    void InjectTagSlot(int slot);
    void InjectPause();

    int m_blockFinger = noFinger;
    int m_chargeFinger = noFinger;  // the finger that has charged last, until it touches the screen again
    float m_tapBlockSeconds = 0.0f; // seconds that a tapped block still lasts
    bool m_isDeviceBlocking = false;
    int m_deviceWalk = 0;
    float m_combatPriorityTimer = 0.0f; // seconds after a strike in which the stick doesn't dash

    // the device that the player last used in a match between the bells; kept as long as the game runs
    static inline std::optional<DeviceKind> s_fightsWith;
    std::vector<eButton> m_reversals; // the buttons that reverse the opponent's special now
    float m_reversalSeconds = 0.0f;   // seconds until it can't be reversed any more
    bool m_isReversalLit = false;     // whether the buttons for it are lit
    Connections m_fightEvents;
    Ref<CallBackManager> m_heardSide;
    struct Source
    {
        IFightInputSource* source = nullptr;
        Connections events;
    };
    std::vector<Source> m_inputSources;
    Ref<GamepadFightInputSource> m_gamepadSource;
    Ref<KeyboardFightInputSource> m_keyboardSource;

    static constexpr int noFinger = -100;
};
