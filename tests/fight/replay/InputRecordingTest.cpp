/*
 * Checks recorded input on its way through text, playback and generation. An InputRecording holds
 * each player's references and the edges, which are changes of one input at one step, and it must
 * survive saving and loading. InputPlayback turns the edges back into a state for a given step,
 * and SyntheticInputGenerator makes whole recordings from its options. An edge names its input by
 * index, so it depends on the order of the references.
 */
#include "determinism/proof/SyntheticInputGenerator.h"
#include "fight/replay/InputPlayback.h"
#include "fight/replay/InputRecorder.h"

#include <gtest/gtest.h>

TEST(InputRecording, ComesBackFromItsFile)
{
    InputRecording recording;
    recording.RoundBeganAt = 41;
    recording.SetRefs(1, {{"P1 Button 5", "Button"}, {"", ""}});
    // 0.1 and 1/3 have no exact binary form, so the text must carry enough digits to give back the
    // very same floats. The negative step below has to survive too.
    recording.AddEdge({10, 1, 0, true, 0.1f, 1.0f / 3.0f});
    recording.AddEdge({-3, 2, 7, false, -1.0f, 1e-30f});

    const Result<InputRecording> again = InputRecording::Load(recording.Save());
    ASSERT_TRUE(again) << again.Error();
    EXPECT_EQ(again->Edges(), recording.Edges());
    EXPECT_EQ(again->RefsFor(1), recording.RefsFor(1));
    EXPECT_EQ(again->RoundBeganAt, 41);
    EXPECT_GT(again->LastStep(), 10) << "it doesn't tell: nobody may press anything for a while";
    recording.EndedAt = 12;
    EXPECT_EQ(InputRecording::Load(recording.Save())->LastStep(), 12);
}

TEST(InputRecording, SaysWhatIsWrongWithAFile)
{
    const std::pair<const char*, const char*> cases[] = {
        {"", "not a determinism input recording (bad magic): "},
        {"\ndetinput v1", "not a determinism input recording (bad magic): "},
        {"detinput v1\n\nx 1", "unknown record at line 3: x 1"},
        {"detinput v1\ne 1 1", "malformed record at line 2: e 1 1"},
        {"detinput v1\nref 3 0 Button a", "malformed record at line 2: ref 3 0 Button a"},
        {"detinput v1\nref 1 999999999 Button a", "malformed record at line 2: ref 1 999999999 Button a"},
    };
    for (const auto& [text, error] : cases) EXPECT_EQ(InputRecording::Load(text).Error(), error);
}

TEST(InputPlayback, HoldsAStateUntilTheNextChangeAndFollowsTimeBack)
{
    InputRecording recording;
    recording.SetRefs(1, {{"a", "Button"}});
    recording.AddEdge({10, 1, 0, true, 0.0f, 0.0f});
    recording.AddEdge({15, 1, 0, false, 0.0f, 0.0f});
    InputPlayback playback(recording, 1);

    // There is no state at all before the first change, unlike at step 20, where a state exists
    // with the button released.
    EXPECT_FALSE(playback.StateAt(0, 9));
    EXPECT_TRUE(playback.StateAt(0, 14)->button);
    EXPECT_FALSE(playback.StateAt(0, 20)->button);
    EXPECT_TRUE(playback.StateAt(0, 12)->button);
    EXPECT_FALSE(playback.StateAt(0, 3));
    EXPECT_FALSE(playback.StateAt(1, 12));
}

TEST(SyntheticInputGenerator, GivesTheSameForASeedAndAnotherForEachPlayer)
{
    const std::vector<InputRef> refs1{{"P1KeyboardHorizontal", "HorizontalAxis"}};
    const std::vector<InputRef> refs2{{"P2KeyboardHorizontal", "HorizontalAxis"}};
    const SyntheticInputOptions options;
    const InputRecording first = SyntheticInputGenerator::Generate(refs1, refs2, options);
    EXPECT_EQ(first.Edges(), SyntheticInputGenerator::Generate(refs1, refs2, options).Edges());
    EXPECT_TRUE(std::ranges::any_of(first.Edges(), [](const InputEdge& edge) { return edge.AxisRaw == -1.0f; }));

    XorShift64 random(1);
    // From 1, the shift left by 25 gives 33554433 and both right shifts change nothing, so this is
    // the number that gets multiplied; the unsigned product wraps at 64 bits.
    EXPECT_EQ(random.Next(), 33554433ull * 0x2545F4914F6CDD1D);

    const InputRecording contact = SyntheticInputGenerator::Generate({}, {}, SyntheticInputOptions::Contact(7, 300));
    auto firstOf = [&](int player) { return std::ranges::find(contact.Edges(), player, &InputEdge::Player); };
    EXPECT_EQ(firstOf(1)->Frame, 10);
    EXPECT_EQ(firstOf(2)->Frame, 19);
}
