/*
 * Presses buttons on a fighter who has a few made-up moves and checks which move the move set
 * chooses. The fixture joins two fighters as opponents and sets the global KRN::config, which the
 * choice depends on. Tests add moves, link them where one may follow another, and then press
 * buttons or ask for the next move directly. The result depends on earlier presses, on the
 * fighter's current move and its frame, and on the state of both fighters, so the order of presses
 * within a test matters.
 */
#include "determinism/services/Det.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"

#include <gtest/gtest.h>

using enum ButtonPress;

namespace {

/// A fighter with moves and an opponent, without the rest of a fight.
class MoveChoice : public testing::Test
{
protected:
    MoveChoice()
    {
        KRN::config = std::make_shared<GlobalInfo>();
        KRN::config->gameGUI.hasGauge = false;
        fighter.opControlsScript = opponent;
        opponent.opControlsScript = fighter;
        for (ControlsScript* each : {&fighter, &opponent}) each->myInfo = std::make_shared<KRNCharacterInfo>();
        moveSet.controlsScript = fighter;
    }
    ~MoveChoice() override
    {
        // The fighters belong to the scene and not to the fixture, which holds mere references, so
        // they have to be destroyed here. The configuration is global and is reset so that the
        // next test starts without it.
        fighter.Object().DestroyNow();
        opponent.Object().DestroyNow();
        KRN::config = nullptr;
    }

    // The heap keeps the move, so the returned reference stays valid even after attackMoves is
    // cleared. Tests use it to change the move after it was added.
    MoveInfo& Add(const std::string& name, ButtonPress button, std::vector<ButtonPress> sequence = {})
    {
        const Ptr<MoveInfo> move = heap.Make<MoveInfo>();
        move->name = move->moveName = name;
        move->buttonExecution = {button};
        move->buttonSequence = std::move(sequence);
        moveSet.attackMoves.push_back(move);
        return *move;
    }
    // Lets `to` follow while `from` is between the two frames, both included.
    void Link(MoveInfo& from, MoveInfo& to, int first, int last)
    {
        const Ptr<FrameLink> link = heap.Make<FrameLink>();
        link->activeFramesBegins = first;
        link->activeFramesEnds = last;
        link->linkableMoves = {&to};
        from.frameLinks.push_back(link);
    }
    /// The name of the move that the buttons start.
    std::string Press(MoveSetScript::Buttons buttons, float held = 0.0f)
    {
        // A press is remembered by the move set even if it starts nothing, which is how a sequence
        // builds up over several calls. The fighter's current move is passed along because it
        // limits what may follow.
        const Ptr<MoveInfo> move = moveSet.GetMove(std::move(buttons), held, fighter.currentMove, held > 0.0f);
        return move ? move->moveName : "";
    }

    Heap heap;
    ControlsScript& fighter = SceneObject::Create("Fighter").Add<ControlsScript>();
    ControlsScript& opponent = SceneObject::Create("Opponent").Add<ControlsScript>();
    MoveSetScript& moveSet = SceneObject::Create("Model", &fighter.Object()).Add<MoveSetScript>();
};

}

TEST_F(MoveChoice, FindsSequencesInTime)
{
    Add("combo", Button2, {Button1});
    Add("plain", Button2);
    Loop::Frame(1.0f); // long enough for earlier presses to be forgotten
    EXPECT_EQ(Press({Button2}), "plain");
    // This press starts no move, but it is the beginning of the sequence that the next one
    // completes.
    EXPECT_EQ(Press({Button1}), "");
    EXPECT_EQ(Press({Button2}), "combo");
    Press({Button1});
    Loop::Frame(0.25f);
    Loop::Frame(0.25f);
    EXPECT_EQ(Press({Button2}), "plain") << "too late";
}

TEST_F(MoveChoice, TakesButtonsInAnyOrder)
{
    // Both buttons must be down at once; their order in the list doesn't matter, but one of them
    // alone is not enough.
    Add("both", Button1).buttonExecution = {Button3, Button1};
    EXPECT_EQ(Press({Button1, Button3}), "both");
    EXPECT_EQ(Press({Button3, Button1}), "both");
    EXPECT_EQ(Press({Button1}), "");
}

TEST_F(MoveChoice, ForgivesPressesInBetweenWhereAMoveAllowsIt)
{
    // The history is pressed one button at a time, and then Button9 asks for the move.
    struct Case
    {
        std::vector<ButtonPress> history;
        std::vector<ButtonPress> sequence;
        bool isLenient;
        bool isFound;
    };
    const Case cases[] = {
        {{Button1, Button2}, {Button1, Button2}, false, true},
        {{Button1, Button3, Button2}, {Button1, Button2}, false, false},
        {{Button1, Button3, Button2}, {Button1, Button2}, true, true},
        {{Button2, Button1}, {Button1, Button2}, true, false},
        // the sequence needs Button1 twice, but a single press of it counts for both
        {{Button1, Button3}, {Button1, Button1}, true, true},
        {{Button1}, {Button1, Button2}, true, false},
    };
    for (const Case& c : cases) {
        // Moves and presses of the case before must go, or they could complete the sequence of
        // this one.
        moveSet.attackMoves.clear();
        moveSet.ClearLastButtonSequence();
        MoveInfo& move = Add("combo", Button9, c.sequence);
        move.allowInputLeniency = c.isLenient;
        move.leniencyBuffer = 2;
        // No frame runs between the presses of a case, so with this time set to now the cases
        // differ in their buttons and not in their timing.
        moveSet.lastTimePress = Det::Clock().Time();
        for (ButtonPress button : c.history) Press({button});
        // The difference of the pointers is the index of the case, which tells the rows apart when
        // one fails.
        EXPECT_EQ(Press({Button9}) == "combo", c.isFound) << &c - cases;
    }
}

TEST_F(MoveChoice, LetsOnlyLinkedMovesFollowAndALittleEarly)
{
    MoveInfo& jab = Add("jab", Button1);
    MoveInfo& hook = Add("hook", Button2);
    Link(jab, hook, 20, 25);
    KRN::config->executionBufferTime = 10;
    fighter.currentMove = moveSet.InstantiateMove(&jab);
    // The buffer of 10 frames opens the link early, at 20 - 10 = 10, but doesn't prolong it: 25 is
    // the last frame that works.
    for (auto [frame, isFound] : {std::pair(9, false), {10, true}, {25, true}, {26, false}}) {
        fighter.currentMove->currentFrame = frame;
        EXPECT_EQ(Press({Button2}) == "hook", isFound) << frame;
        // The jab has no link to itself, so its own button does nothing in any of these frames.
        EXPECT_EQ(Press({Button1}), "") << frame;
    }
    // The current move is still at frame 26, after its link has closed. With AnyMove the jab can
    // start without a link, until the current move overrides the buffer.
    KRN::config->executionBufferType = ExecutionBufferType::AnyMove;
    EXPECT_EQ(Press({Button1}), "jab");
    fighter.currentMove->m_isOverrideExecutionBuffer = true;
    EXPECT_EQ(Press({Button1}), "") << "this move is strict";
}

TEST_F(MoveChoice, AsksWhatBothFightersAreDoing)
{
    MoveInfo& move = Add("ground pound", Button1);
    move.opponentConditions.possibleMoveStates = {{.possibleState = PossibleStates::Down}};
    EXPECT_EQ(Press({Button1}), "");
    opponent.currentState = PossibleStates::Down;
    opponent.currentSubState = SubStates::Stunned;
    EXPECT_EQ(Press({Button1}), "ground pound");
    // The range is in hundredths of the normalized distance: 0.2 is 20 and beyond 10, while 0.05
    // is 5 and within it. The last refusal therefore comes from blocking and not from the
    // distance.
    move.selfConditions.possibleMoveStates = {{.proximityRangeEnds = 10}};
    fighter.normalizedDistance = 0.2f;
    EXPECT_EQ(Press({Button1}), "") << "too far away";
    fighter.normalizedDistance = 0.05f;
    fighter.isBlocking = true;
    EXPECT_EQ(Press({Button1}), "");
}

TEST_F(MoveChoice, GoesOnByItselfThroughLinksWithoutButtons)
{
    MoveInfo& loop = Add("loop", NONE);
    MoveInfo& won = Add("won", NONE);
    MoveInfo& lost = Add("lost", NONE);
    // Without any button, these moves can be reached through links alone.
    for (MoveInfo* move : {&loop, &won, &lost}) move->buttonExecution.clear();
    loop.m_reversalType = eReversalResult::LOOP;
    for (auto [next, outcome] : {std::pair(&won, eReversalResult::SUCCESS), {&lost, eReversalResult::COUNTER}}) {
        Link(loop, *next, 0, 10);
        loop.frameLinks.back()->m_isSuccessCase = outcome;
        loop.frameLinks.back()->cancelable = true;
    }
    fighter.currentMove = &loop;
    EXPECT_FALSE(moveSet.GetNextMove(&loop)) << "nobody decides";
    fighter.SetFlow_ON();
    EXPECT_FALSE(moveSet.GetNextMove(&loop)) << "nothing is decided";
    fighter.SetFlowToCounter();
    // The link to "won" comes first in the list, so this shows that the outcome decides and not
    // the order.
    EXPECT_EQ(moveSet.GetNextMove(&loop)->moveName, "lost");
    EXPECT_FALSE(fighter.special.m_forceMode);
}

TEST_F(MoveChoice, KnowsTheButtonThatBlocks)
{
    KRN::config->blockOptions.blockType = BlockType::HoldButton5;
    EXPECT_TRUE(MoveSetScript::CompareBlockButtons(Button5));
    EXPECT_FALSE(MoveSetScript::CompareBlockButtons(Button6));
    EXPECT_FALSE(MoveSetScript::CompareBlockButtons(Foward));
}
