/*
 * Drives a KRN with two players step by step while inputs come from a recording, and captures what
 * the players press. A recording's steps count from DeterminismMode::RoundBeganAt, so its edges do
 * nothing until the round has begun, and the captured edges must equal the played ones. The last
 * test wraps a random source in a recorder that notes the callers and must hand on the same
 * numbers.
 */
#include "determinism/proof/RngSiteRecorder.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Pcg32RandomSource.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/SceneObject.h"
#include "fight/engine/KRN.h"
#include "fight/hands/KRNController.h"
#include "fight/replay/DeterminismReplayInputController.h"
#include "fight/replay/DeterminismReplayWire.h"
#include "fight/replay/InputRecorder.h"

#include <gtest/gtest.h>

namespace {

/// A KRN, the hub of a fight, with two players who press nothing by themselves. Each player has an axis and a button.
class Replay : public testing::Test
{
protected:
    Replay()
    {
        hub = &SceneObject::Create("Fight").Add<KRN>();
        for (int player : {1, 2}) {
            KRNController& controller = hub->Object().Add<KRNController>();
            (player == 1 ? KRN::p1Controller : KRN::p2Controller) = &controller;
            controller.SetHumanController(&hub->Object().Add<InputController>());
            controller.SetPlayer(player);
            const std::string name = "P" + std::to_string(player);
            // The order sets the indices that the edges use: 0 is the axis and 1 the button.
            controller.Initialize({Input(InputType::HorizontalAxis, name + "Horizontal", ButtonPress::Foward),
                                   Input(InputType::Button, name + "Button5", ButtonPress::Button5)});
            controller.IsControlScriptReady = true;
        }
    }

    /// Runs one step of the fight and of the recorder, as a run does.
    void Step()
    {
        // Counts first, so that the hub and the recorder work with the same step number.
        ++DeterminismMode::FixedFrame;
        hub->DeterminismRunFixedStep();
        recorder.Capture(DeterminismMode::FixedFrame);
    }

    Ptr<InputReferences> Input(InputType type, const std::string& name, ButtonPress button)
    {
        Ptr<InputReferences> input = heap.Make<InputReferences>();
        input->inputType = type;
        input->inputButtonName = name;
        input->engineRelatedButton = button;
        return input;
    }

    Heap heap;
    KRN* hub = nullptr;
    InputRecorder recorder;
};

}

TEST_F(Replay, PlaysInputsFromTheRoundOnAndTheyAreRecordedTheSame)
{
    InputRecording recording;
    recording.SetRefs(1, {{"P1Horizontal", "HorizontalAxis"}, {"P1Button5", "Button"}});
    recording.SetRefs(2, {{"P2Horizontal", "HorizontalAxis"}});
    recording.AddEdge({2, 1, 1, true, 0.0f, 0.0f});
    recording.AddEdge({3, 2, 0, true, -0.5f, -1.0f});
    recording.AddEdge({5, 1, 1, false, 0.0f, 0.0f});

    ASSERT_TRUE(DeterminismReplayWire::Install(recording));
    for (int step = 0; step < 20; ++step) {
        if (step == 4) DeterminismMode::RoundBeganAt = 4;
        Step();
        // The round begins at step 4, so the press at 2 arrives in step 6 and the release at 5 in
        // step 9; the button is down in steps 6, 7 and 8.
        EXPECT_EQ(KRN::p1Controller->GetButton(ButtonPress::Button5), step >= 6 && step < 9) << step;
    }
    EXPECT_EQ(DeterminismReplayWire::Controller(1)->FramesWithInput, 3);
    // Finish is given the round's first step, 4, so that the edges come out counted from it again.
    EXPECT_EQ(recorder.Finish(4, 0.02f).Edges(), recording.Edges());

    AbstractInputController* replay = KRN::p1Controller->GetHumanController();
    DeterminismReplayWire::Uninstall();
    EXPECT_NE(KRN::p1Controller->GetHumanController(), replay);
    EXPECT_FALSE(DeterminismReplayWire::IsInstalled());
}

TEST_F(Replay, ButtonsOfTheGameAreResolvedOnceAPress)
{
    InputRecording recording;
    recording.SetRefs(1,
                      {{"P1Horizontal", "HorizontalAxis"}, {"P1Button5", "Button"}, {"@TAP", "Action"}, {"@JUMP", ""}});
    // Holds both actions in steps 1, 2 and 3. TAP is resolved once and keeps the button down for
    // these three steps; JUMP fails once, not once a step, and presses nothing.
    for (int input : {2, 3}) {
        recording.AddEdge({1, 1, input, true, 0.0f, 0.0f});
        recording.AddEdge({4, 1, input, false, 0.0f, 0.0f});
    }
    DeterminismReplayInputController& replay = hub->Object().Add<DeterminismReplayInputController>();
    replay.actionResolver = [](eButton button, int) -> std::string {
        // fails for all buttons except TAP: the error may cancel the press, but never the step
        if (button != eButton::TAP) ThrowMissing("a fighter");
        return "P1Button5";
    };
    replay.Configure(recording, 1);
    KRN::p1Controller->SetHumanController(&replay);
    DeterminismMode::RoundBeganAt = 0;
    int pressed = 0;
    for (int step = 0; step < 8; ++step) {
        Step();
        pressed += KRN::p1Controller->GetButton(ButtonPress::Button5);
    }
    EXPECT_EQ(pressed, 3);
    EXPECT_EQ(replay.ResolvedActions, 1);
    EXPECT_EQ(replay.UnresolvedActions, 1);
}

/// An object that draws random numbers.
struct Dealer
{
    // The recorder has to name this function as the caller, so it mustn't be inlined. The doubling
    // comes after the draw, which keeps the draw from being a tail call that could replace this
    // function on the stack.
    [[gnu::noinline]] static int Deal(IRandomSource& random) { return 2 * random.Range(0, 100); }
};

TEST(RngSiteRecorder, NamesWhoDrewAndChangesNothing)
{
    TemporaryFolder folder;
    // Has the same seed as the recorder's source, so a draw that the recorder added or lost would
    // put the two out of line.
    Pcg32RandomSource alone(5);
    {
        RngSiteRecorder recorder(std::make_shared<Pcg32RandomSource>(5), [] { return 7; }, folder / "sites.txt");
        for (int draw = 0; draw < 3; ++draw) EXPECT_EQ(Dealer::Deal(recorder), 2 * alone.Range(0, 100));
    }
    const std::string text = *Files::Read(folder / "sites.txt");
    EXPECT_NE(text.find("(inner=Pcg32RandomSource)\n"), std::string::npos) << text;
    EXPECT_NE(text.find("\n7 2 Dealer::Deal"), std::string::npos) << text;

    // The folder "none" was never made, so the file can't be written; the draws must come through
    // all the same.
    RngSiteRecorder unwritten(std::make_shared<Pcg32RandomSource>(5), [] { return 0; }, folder / "none" + "/x.txt");
    EXPECT_EQ(unwritten.Range(0, 100), Pcg32RandomSource(5).Range(0, 100));
}
