// What the hands of one side do to the fight, whoever's they are: a person's at the screen, the computer's, or those of
// somebody at another device. Between the steps he tells what he wants through Decisions; in the steps the fight's
// rules are followed here: what counts first, what waits until the fighter is free, what he may do. There is one for
// each side, rewound with the fight.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/eButton.h"

class ControlsScript;
class MoveInfo;
class StepRoutine;
enum class ButtonPress : int;
enum class eMyButton : int;

class Hands
{
public:
    static constexpr float INPUT_BUFFER_TIME = 0.35f; // seconds that a press waits for its turn
    // Of the longest distance, in percent.
    static constexpr int DISTANCE_STRIKE = 26;    // from farther away, most hit the air
    static constexpr int DISTANCE_SWIPE_FAR = 33; // every charge or special reaches so far
    static constexpr int DISTANCE_SWIPE_FAR_MAX = 40;

    explicit Hands(int player = 0) : m_player(player) {}
    /// 1 or 2.
    static Hands& Of(int player);
    static Hands& OfOther(int player) { return Of(3 - player); }

    // --- What they want

    enum class Wish : int
    {
        Press,      // an eButton, and perhaps which of its cards
        SwipeRight, // strikes or, from afar, runs in; 1: only strikes, since a stick runs. Perhaps with its card, too
        Block,      // 1 from now on, 0 no more
        Walk,       // -1 to the left, 1 to the right, 0 no more
        Tag,        // a partner, by his place in the team
        LetGo,      // of what was held before a pause
        Assist,     // of a partner, as above; -1: of whoever is ready
        Manager,    // a ManagerPower
        EndCharge   // lets go of its button
    };
    void CarryOut(Wish wish, int what, int more = 0);
    /// The computer's: beside pressing buttons, which never wait.
    enum class Act : int
    {
        HoldBlock,
        HoldBlockToParry, // begun in time, it throws the attacker back
        LetGoOfBlock,
        ShakeOffStun,
        LeaveLoop, // he doesn't turn the opponent's special round
        Parry,     // at once
        TagOut,    // for a member of his team
        HoldCharge // 1: the one that was pressed just now; 0 no more
    };
    void CarryOut(Act act, int argument);
    /// Somebody far away runs in, unless a stick does that; MAX while it is locked.
    eButton ButtonForSwipe(bool isGamepad) const;
    /// Once all wishes of the step are known.
    void BeginStep();

    /// After a pause: the finger that held the block may have left the screen meanwhile.
    static void LetGo();

    // --- What they hold

    bool Holds(ButtonPress button) const;
    /// Forgets a touch that blocks; a finger that stays says so again.
    void ClearBlockInputs() { m_blockTap = m_blockTap && !m_endsWithTouch; }
    /// A person's block lasts as long as his touch, whatever his fighter is doing.
    bool HasLeftBlock() const { return m_endsWithTouch && !m_blockTap; }
    /// These hands block again and again, and no block of theirs throws anybody back.
    bool GetBlockSpamExploit() const;
    /// Every one does.
    bool IsAutoParryActive() const;
    /// Seconds since the guard came up. One that always parries has only just done so.
    float GuardAge() const;
    /// Whether a block that began just in time does.
    bool GetParryAttempted() const { return !m_blockTap || m_parries; }

    bool m_blockTap = false; // they block
    int m_walk = 0;

    // --- What they may do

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
    /// Nobody locks them: whatever keeps a person from it is asked of the fight each time, and ends with its cause.
    bool May(Deed deed) const;
    /// A special that is pressed now comes, at once or as soon as a blow or a strike of the fighter's own is over.
    bool MayBeginSpecial() const;
    /// An ability makes the fighter run up to his opponent and begin this, whatever he wants (ForcedMoves.cpp).
    void Force(eButton attack);
    /// He is still at it.
    bool MustAttack() const;
    /// What was pressed and not yet done.
    void ClearInputs() { m_press = eButton::MAX; }
    /// It was pressed, and its move comes as soon as he is free.
    bool Awaits(eButton button) const { return m_BufferedInput == button; }
    void ResetChargeFlag() { m_chargeTap = false; }

    bool m_chargeTap = false; // the charge of this hold was played; stays as it is when the fight is put back

    // --- A partner is coming in, by the stages of a tag

    bool IsTagging() const;
    static bool IsAnybodyTagging() { return Of(1).IsTagging() || Of(2).IsTagging(); }
    /// Nobody comes in while their fighter is being hit, or is in a special.
    bool CanCallPartner() const { return !WhyNobodyComes(); }
    /// Whoever is called now strikes with him first. It lasts a while longer than the chance: nobody presses at once.
    bool StrikesTogether() const { return m_togetherSeconds > 0.0f; }
    /// One of them is on his way.
    bool IsChangingPlaces() const { return m_isInTag; }

    bool m_isInTag = false;
    bool m_IsTagInputGiven = false;
    bool m_IsTagInit1 = false;
    bool m_IsTagFlowSuccess = false;
    int m_TagCount = 0; // how often that has happened

    void Describe(Fields& f);
    /// Of both sides.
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
    bool IsHeldUp(float secondsAgo) const;
    Readiness ReadinessFor(eButton button) const;
    void Press(eButton button, eMyButton card = {});
    void TakePress();
    void TellLost() const;
    void ResetBufferedInput();
    void HoldBlock(bool isHeld);
    void EndCharge();
    void CallPartner(int index);
    void BeginTag();
    void CallForHelp(int index) const;
    void CountStep(float seconds);
    bool IsFree() const;
    /// The text that says it; null where somebody would, and empty where he is on his way.
    const char* WhyNobodyComes() const;
    bool HasChanceForTwo() const;

    int m_player;
    eButton m_press = eButton::MAX; // in this step, the one that counts most
    eMyButton m_pressedCard{};      // on it; none: whichever its turn is
    eButton m_BufferedInput = eButton::MAX;
    eMyButton m_bufferedCard{};
    float m_fInputBufferTime = 0.0f; // that it has waited
    Ptr<MoveInfo> m_moveAtPress;
    Ptr<StepRoutine> m_forcedMove;
    bool m_parries = true;
    bool m_endsWithTouch = false;  // the last block was a person's
    bool m_holdsCharge = false;    // its button, whether a charge came of it or not
    int m_BlockExploitCounter = 0; // blocks in quick succession
    float m_BlockExploitTracker = 0.0f;
    float m_tagRequestSeconds = 0.0f; // since a partner was called for
    float m_togetherSeconds = 0.0f;   // that a partner would still strike with him
};
