// The inputs of one side of a fight: those of a person at this device, of the computer, or of a person at another
// device. Wishes arrive between the steps through Decisions; within the steps this class applies the fight's rules:
// which press counts first, which one waits until the fighter is free, and what the fighter may do. There is one for
// each side, and it is rewound with the fight.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/eButton.h"
#include "fight/kinds/eRefusal.h"

#include <optional>

class ControlsScript;
class MoveInfo;
class StepRoutine;
enum class ButtonPress : int;
enum class eMyButton : int;

class Hands
{
public:
    static constexpr float INPUT_BUFFER_TIME = 0.35f; // seconds for which a press waits until it can be carried out
    // Distances between the fighters, in percent of the longest one.
    static constexpr int DISTANCE_STRIKE = 26; // percent of the longest distance; most strikes from farther away miss
    // distance from which every charge and special reaches the opponent, in percent of the longest one
    static constexpr int DISTANCE_SWIPE_FAR = 33;
    static constexpr int DISTANCE_SWIPE_FAR_MAX = 40;

    explicit Hands(int player = 0) : m_player(player) {}
    /// Returns the hands of player 1 or 2.
    static Hands& Of(int player);
    static Hands& OfOther(int player) { return Of(3 - player); }

    // --- Wishes

    enum class Wish : int
    {
        Press, // presses an eButton, optionally with one of its cards
        // Strikes or, if the opponent is far away, runs in. If the first number is 1, as gamepads send it, always
        // strikes. The second number can name the strike's card
        SwipeRight,
        Block,      // 1: begins to block, 0: stops
        Walk,       // -1: to the left, 1: to the right, 0: stops
        Tag,        // calls the partner with this index in the team
        ReleaseAll, // releases everything that was held before a pause
        Assist,     // lets the partner with this index in the team help; -1: the first one who is ready
        Manager,    // uses the manager's ability, given as a ManagerPower
        EndCharge   // releases the charge's button
    };
    void ApplyWish(Wish wish, int what, int more = 0);
    /// Actions of the computer, in addition to pressing buttons.
    enum class Act : int
    {
        HoldBlock,
        HoldBlockToParry, // blocks; if the block begins in time, it parries the blow
        LetGoOfBlock,
        ShakeOffStun,
        LeaveLoop, // lets the opponent's special go on without reversing it
        Parry,     // parries the blow at once
        TagOut,    // calls the partner with this index in the team
        HoldCharge // 1: holds the charge that was just pressed, 0: releases it
    };
    void CarryOutAct(Act act, int argument);
    /// The button for a swipe towards the opponent: a strike or, from afar, a run. With a gamepad always a strike,
    /// since its stick runs. MAX if the action isn't allowed.
    eButton ButtonForSwipe(bool isGamepad) const;
    /// Carries out the press that waits, as soon as the fighter can. Called once all wishes of the step are known.
    void BeginStep();

    /// Releases everything that the player held before a pause, since the finger that held the block may have left the
    /// screen.
    static void ReleaseAll();

    // --- Held buttons

    bool Holds(ButtonPress button) const;
    /// Ends the block if a person has begun it, not the computer. If that person still holds the button, the block is
    /// reported again.
    void ClearBlockInputs() { m_blockTap = m_blockTap && !m_endsWithTouch; }
    /// Whether a person's block has ended. It lasts as long as the touch, whatever the fighter does.
    bool HasLeftBlock() const { return m_endsWithTouch && !m_blockTap; }
    /// Whether the side blocks too often in quick succession, so that its blocks don't parry.
    bool GetBlockSpamExploit() const;
    /// Whether every block parries.
    bool IsAutoParryActive() const;
    /// Seconds since the block began; 0 if every block parries.
    float GuardAge() const;
    /// Whether the fighter's block can parry a blow that comes just after the block has begun. Only the computer
    /// sometimes chooses a block that can't.
    bool GetParryAttempted() const { return !m_blockTap || m_parries; }

    bool m_blockTap = false; // the side is blocking
    int m_walk = 0;

    // --- Allowed actions

    enum class Deed : int
    {
        Tap,
        Swipe,
        Charge,
        Special,
        Block,
        Forward,
        Back,
        Taunt
    };
    /// Whether the side may do this now. The answer isn't stored, but follows from the state of the fight each time. So
    /// a restriction ends by itself as soon as its cause is gone.
    bool May(Deed deed) const;
    /// Whether a special that is pressed now begins, at once or after the current strike or blow.
    bool MayBeginSpecial() const;
    /// Returns the reason why a press of this button has no effect now. All messages about presses without effect use
    /// it.
    eRefusal RefusalOf(eButton button) const;
    /// Makes the fighter run up to the opponent and begin this attack, since an ability forces it (ForcedMoves.cpp).
    void ForceAttack(eButton attack);
    /// Whether the attack to which an ability has forced the fighter (see Force) still goes on.
    bool MustAttack() const;
    /// Forgets presses that haven't been carried out.
    void ClearInputs() { m_press = eButton::MAX; }
    /// Whether the button was pressed and its move waits until the fighter is free.
    bool Awaits(eButton button) const { return m_BufferedInput == button; }
    void ResetChargeFlag() { m_chargeTap = false; }

    // whether a charge has begun since the charge's button was pressed; not rewound with the fight
    bool m_chargeTap = false;

    // --- A partner is coming in

    /// How far a tag has come. Some begin with a joint strike, others at once with the change of places.
    enum class TagStage : int
    {
        None,
        InputGiven,  // the partner was called, and no move has begun yet
        Init1,       // the joint strike has begun
        FlowSuccess, // the joint strike has landed, and the partner comes in after the pin
        InTag        // the fighter leaves, and the partner comes in
    };
    bool IsTagging() const { return m_tagStage != TagStage::None; }
    static bool IsAnybodyTagging() { return Of(1).IsTagging() || Of(2).IsTagging(); }
    /// Whether a partner can come in: not while the fighter is being hit, nor during a special.
    bool CanCallPartner() const { return !WhyNobodyComes(); }
    /// Whether a partner who is called now strikes together with the fighter first. Lasts a little longer than the
    /// chance itself, to give the player time to press.
    bool StrikesTogether() const { return m_togetherSeconds > 0.0f; }
    /// Counts a tag whose partner is in the ring now. This partner can't tag for a while. Otherwise, a team could
    /// strike and leave before any answer, again and again.
    void CountTag();
    bool HasJustTagged() const { return m_stayingSeconds > 0.0f; }
    /// Whether a partner is coming in.
    bool IsChangingPlaces() const { return m_tagStage == TagStage::InTag; }
    /// Ends the change of partners, unless it has already gone beyond the stage `last`.
    void EndTagUntil(TagStage last)
    {
        if (m_tagStage <= last) m_tagStage = TagStage::None;
    }

    TagStage m_tagStage = TagStage::None;
    int m_TagCount = 0; // how often the team has changed partners in this fight

    void Describe(Fields& f);
    /// Describes the hands of both sides.
    static void DescribeStatics(Fields& f);

private:
    enum class Readiness
    {
        Now,
        Soon,
        Never
    };

    ControlsScript& Fighter() const;
    bool AreBound() const;
    std::optional<eRefusal> ReasonForWaiting(float secondsAgo) const;
    bool IsHeldUp(float secondsAgo) const { return ReasonForWaiting(secondsAgo).has_value(); }
    Readiness ReadinessFor(eButton button) const;
    void KeepPress(eButton button, eMyButton card = {});
    void QueuePress();
    void ShowPressWasLost() const;
    void ResetBufferedInput();
    void HoldBlock(bool isHeld);
    void EndCharge();
    void CallPartner(int index);
    void BeginTag();
    void CallForHelp(int index) const;
    void CountStep(float seconds);
    bool IsFree() const;
    /// The key of the text that says why no partner comes; null if one would come, and empty if one is coming already.
    const char* WhyNobodyComes() const;
    bool HasChanceForTwo() const;

    int m_player;
    eButton m_press = eButton::MAX; // the press of this step that counts most
    eMyButton m_pressedCard{};      // the card that was chosen with the press; NONE: the button's next card
    eButton m_BufferedInput = eButton::MAX;
    eMyButton m_bufferedCard{};
    float m_fInputBufferTime = 0.0f; // seconds that the press has waited
    Ptr<MoveInfo> m_moveAtPress;
    Ptr<StepRoutine> m_forcedMove;
    bool m_parries = true;
    bool m_endsWithTouch = false;  // whether a person has begun the last block, not the computer
    bool m_holdsCharge = false;    // the charge's button is held, whether a charge began or not
    int m_BlockExploitCounter = 0; // number of blocks in quick succession
    float m_BlockExploitTracker = 0.0f;
    float m_tagRequestSeconds = 0.0f; // seconds since a partner was called
    float m_togetherSeconds = 0.0f;   // seconds in which a partner would still strike together with the fighter
    float m_stayingSeconds = 0.0f;    // seconds until the partner who has come in may tag
};
