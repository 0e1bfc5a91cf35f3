// The player's hands in a fight. Outside the steps the panel finds out what he wants, from touches, the mouse, the
// keyboard and gamepads alike, and tells it to the next step through Decisions. There the rules are followed: what
// counts first, what waits until the fighter is free, what is locked. One class, whose sources are sorted by subject.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "fight/hud/quicktime/PanelGameQTE.h"
#include "fight/kinds/eButton.h"
#include "fight/kinds/eMoveType.h"
#include "ui/framework/PanelBase.h"

#include <string_view>

class CallBackManager;
class Card;
class ControlsScript;
class GamepadFightInputSource;
class IFightInputSource;
class InputDevice;
class KeyboardFightInputSource;
class MoveInfo;
class PanelGamePlayerTagObject;
enum class DeviceChange : int;
enum class eMatchType : int;
struct Gesture;

// At rest: matches on two devices; what a tutorial lets the player do.
class PanelGameInput : public PanelBase
{
public:
    static constexpr float INPUT_BUFFER_TIME = 0.35f;        // seconds that a press waits for its turn
    static constexpr float CHARGE_POST_LONGTAP_TIME = 0.15f; // seconds
    static constexpr float COMBAT_PRIORITY_DURATION = 0.2f;  // seconds
    // Of the longest distance, in percent.
    static constexpr int DISTANCE_SWIPE_FAR = 33; // every charge or special reaches so far
    static constexpr int DISTANCE_SWIPE_FAR_MAX = 40;

    static Event<bool>& OnInputEnableEvent;
    /// The special that can turn the opponent's round, and for how many seconds; absent: none any more.
    static Event<Ptr<Card>, float>& OnDisplayReversalEvent;
    // The player has chosen a special, or one that turns his opponent's round, or a partner (of his team when true).
    static Event<eButton>& OnAttemptSpecialEvent;
    static Event<eButton>& OnAttemptReversalEvent;
    static Event<bool, PanelGamePlayerTagObject&>& OnAttemptTagEvent3v3;
    /// And whose help he wants from outside the ring, by index; -1: of whoever is ready.
    static Event<int>& OnAttemptAssistEvent;
    // The same from a device without a place on the screen: the first or the second partner, and the team's manager.
    static Event<int>& OnAttemptTagGamepadEvent;
    static Event<>& OnManagerGamepadEvent;

    // He tries one of these, for whoever teaches and counts.
    Event<> OnTapAttackEvent;
    Event<> OnSwipeAttackEvent;
    Event<> OnChargeAttackEvent;

    // --- In the fight's steps: the rules (InputInSteps.cpp)

    enum class Wish : int
    {
        Press,      // an eButton
        SwipeRight, // strikes or, from afar, runs in; 1: only strikes, since a stick runs
        Block,      // 1 from now on, 0 no more
        Walk,       // -1 to the left, 1 to the right, 0 no more
        Tag,        // a partner, by his place in the team
        LetGo,      // of what he held before a pause
        EndOnTime,  // an eMatchType
        Assist,     // of a partner, as above; -1: of whoever is ready
        Manager     // a ManagerPower
    };
    void CarryOut(Wish wish, int what);
    /// After a pause: the finger that held the block may have left the screen meanwhile.
    static void LetGo() { Tell(Wish::LetGo, 0); }
    /// Once all wishes of the step are known.
    void BeginStep();
    /// What is held, by the names of the engine's inputs.
    bool GetButton(std::string_view key) const;
    /// He blocks again and again, and no block of his throws anybody back.
    bool GetBlockSpamExploit() const;
    /// Every one does.
    bool IsAutoParryActive() const;

    // --- Locks (PanelGameInput.cpp)

    void DisableInputAll();
    void EnableInputAll();
    void EnableInputsAfterDelay(float seconds) { m_enableAfterSeconds = seconds; }
    /// What was pressed and not yet done.
    void ClearInputs() { m_press = eButton::MAX; }
    void ClearBlockInputs();
    void ResetChargeFlag() { m_chargeTap = false; }
    void ResetBufferedInput();

    bool inputEnabled = true;
    bool m_disableTapAttacks = false;
    bool m_disableSwipeAttacks = false;
    bool m_disableBlock = false;
    bool m_disableCharge = false;
    bool m_disableSpecialAttacks = false;
    bool m_disableFwd = false;
    bool m_disableBck = false;
    bool m_disableTaunt = false;

    bool m_blockTap = false; // he blocks
    // A partner is coming in, by the stages of a tag.
    bool m_IsInTag = false;
    bool m_isInTagInTrans = false;
    bool m_isInTagOutTrans = false;
    bool m_IsTagInputGiven = false;
    bool m_IsTagInit1 = false;
    bool m_IsTagFlowSuccess = false;

    // --- Moves that abilities force on a fighter (ForcedMoves.cpp)

    /// Begins the attack where the opponent is near enough, and runs up to him otherwise.
    bool CanPerformMoveAttack(bool isPlayer, eMoveType moveType);

    // --- Quick-time events (QuickTimeEvents.cpp): one is set up, begins, and has its result. A result counts what its
    // kind counts: to three in pins, percent in damage bars.

    static void OnQTEInit(const QTEInfo& info);
    static void OnQTEDisplay(ControlsScript& fighter);
    static void OnQTEResult(QTEInfo::EventType type, PanelGameQTE::EventResult result, int count);
    /// In the step that begins with it.
    static void ApplyQTEResult(QTEInfo::EventType type, PanelGameQTE::EventResult result, int count);
    /// In each step: what a hold takes from whoever is in it.
    static void HurtHeld(float seconds);

    // --- Whatever else (PanelGameInput.cpp)

    /// The round's clock has run out, or the ladder's meter is full.
    void SetTimeEnded(eMatchType type);
    /// Follows the fighters in the ring; whoever leads the match may call it earlier.
    void InitControlCallbacks();
    /// The specials that turn the opponent's round just now.
    const std::vector<eButton>& ReversalButtons() const { return m_reversals; }

    // --- Devices (ControllerInput.cpp)

    void AddInputSource(IFightInputSource& source);
    void RemoveInputSource(IFightInputSource& source);

    /// Shared by both sides, rewound with the fight.
    static void DescribeStatics(Fields& f);

    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void DestroyPanel() override;

private:
    enum class Readiness
    {
        Now,
        Soon,
        Never
    };

    // In steps
    Readiness ReadinessFor(eButton button) const;
    bool IsTagging() const;
    void Press(eButton button);
    void TakePress();
    void SwipeRight(bool isGamepad);
    void HoldBlock(bool isHeld);
    void CallPartner(int index);
    void BeginTag(const ControlsScript& fighter);
    void CallForHelp(int index);
    void EndOnTime(eMatchType type);
    void CountStep(float seconds);

    // Between them
    void ReadDevices();
    static void Tell(Wish wish, int what);
    static void Tell(eButton button) { Tell(Wish::Press, static_cast<int>(button)); }
    /// The fight is his to lead.
    bool IsHeard() const;
    bool WantsBlock() const;
    void FollowHolds();
    void ShowReversals();
    void OnAttemptSpecial(eButton button);
    void OnAttemptReversal(eButton button);
    void OnAttemptTag3v3(bool isPlayer, const PanelGamePlayerTagObject& partner);
    static void SkipIntro();

    // Touches (TouchInput.cpp)
    void FollowTouches();
    void OnTap(const Gesture& gesture);
    void OnTouchStart(const Gesture& gesture);
    void OnTouchDown(const Gesture& gesture);
    void OnTouchUp(const Gesture& gesture);
    void OnSwipe(const Gesture& gesture);
    void OnLongTapEnd(const Gesture& gesture);
    void ApplySwipe(float angle);

    // Devices
    void EnsureGamepadSource();
    void RemoveGamepadSource();
    void OnInputDeviceChange(InputDevice& device, DeviceChange change);
    void AutoPauseForControllerLoss();
    void InjectTap();
    void InjectSwipeRight(bool hasStick);
    void InjectDash(eButton button);
    void InjectTaunt();
    void InjectBlockHold(bool isHeld);
    void SetChargeAttack();
    void InjectSpecialMove(eButton button);
    void InjectTagSlot(int slot);
    void InjectPause();

    // Of the fight
    eButton m_press = eButton::MAX; // in this step, the one that counts most
    eButton m_BufferedInput = eButton::MAX;
    float m_fInputBufferTime = 0.0f; // that it has waited
    Ptr<MoveInfo> m_moveAtPress;
    int m_walk = 0;
    int m_BlockExploitCounter = 0; // blocks in quick succession
    float m_BlockExploitTracker = 0.0f;
    float m_enableAfterSeconds = 0.0f;
    float m_tagRequestSeconds = 0.0f; // since a partner was called for

    // Of the player's hands
    int m_blockFinger = noFinger;
    float m_tapBlockSeconds = 0.0f; // that a tapped block still lasts
    bool m_isDeviceBlocking = false;
    int m_deviceWalk = 0;
    bool m_chargeTap = false;           // the charge of this hold was played
    bool isSwipeRegistered = false;     // the swipe has done its one thing
    float m_combatPriorityTimer = 0.0f; // seconds in which a stick doesn't dash after a blow

    std::vector<eButton> m_reversals;
    float m_reversalSeconds = 0.0f;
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
    static inline float s_holdDamage = 0.0f; // a second, while a hold lasts
};
