/*
 * Tests the small parts of a lockstep match one by one, without a connection or a second device.
 * The buffer holds what each player pressed at each step, and the idle clock reads it; the local
 * input makes the presses, pacing and hashes compare this device with the other, and the rest
 * deals with sound, answer times and artificial delay. Times and step numbers are passed in by
 * hand, so the results don't depend on the speed of the machine.
 */
#include "core/audio/AudioManager.h"
#include "core/audio/AudioMutes.h"
#include "engine/scene/Loop.h"
#include "fight/flow/QuickTimeEvents.h"
#include "localmp/lockstep/LocalMpLockstepBuffer.h"
#include "localmp/lockstep/LocalMpLockstepHashes.h"
#include "localmp/lockstep/LocalMpLockstepLocalInput.h"
#include "localmp/lockstep/LocalMpLockstepQte.h"
#include "localmp/lockstep/LockstepSwitches.h"
#include "localmp/lockstep/timing/LocalMpLockstepIdleClock.h"
#include "localmp/lockstep/timing/LocalMpLockstepJitter.h"
#include "localmp/lockstep/timing/LocalMpLockstepPacing.h"
#include "localmp/lockstep/timing/LocalMpLockstepRtt.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using PutResult = LocalMpLockstepBuffer::PutResult;

TEST(LockstepBuffer, KnowsAStepForGoodAndInAnyOrder)
{
    LocalMpLockstepBuffer buffer(3);
    // presses take effect three steps later (the buffer's argument), so it is known from the start that nobody has
    // pressed anything for the first three steps
    EXPECT_EQ(buffer.ContiguousThrough(2), 3);
    // Step 3 is the last one known from the start, as 0, which means no buttons. Step 4 has no
    // value yet, and that must stay different from 0.
    EXPECT_EQ(buffer.TryGet(1, 3), 0);
    EXPECT_EQ(buffer.TryGet(1, 4), std::nullopt);
    EXPECT_EQ(buffer.Put(2, 6, 1), PutResult::Added);
    EXPECT_EQ(buffer.Put(2, 5, 2), PutResult::Added);
    // Steps 6 and 5 are stored but can't be used while 4 is missing. When 4 arrives, the known
    // range jumps from 3 to 6.
    EXPECT_EQ(buffer.ContiguousThrough(2), 3);
    EXPECT_EQ(buffer.Put(2, 4, 4), PutResult::Added);
    EXPECT_EQ(buffer.ContiguousThrough(2), 6);
    // A repeated step is harmless if it says the same. If it differs, the first value stays, since
    // the step may already have been computed with it.
    EXPECT_EQ(buffer.Put(2, 5, 2), PutResult::Same);
    EXPECT_EQ(buffer.Put(2, 5, 3), PutResult::Conflict);
    EXPECT_EQ(buffer.TryGet(2, 5), 2);
    EXPECT_EQ(buffer.Put(2, 0, 3), PutResult::Ignored);

    const LocalMpLockstepEvent event{.Frame = 4, .Kind = 1};
    // An empty list is also a statement: it says that nothing happened at this step, so events
    // that come later for it are a conflict and aren't stored.
    EXPECT_EQ(buffer.PutEvents(1, 4, {}), PutResult::Added);
    EXPECT_EQ(buffer.PutEvents(1, 4, {event}), PutResult::Conflict);
    EXPECT_TRUE(buffer.EventsAt(1, 4).empty());
}

TEST(LockstepLocalInput, ATapLastsTwoStepsAndIsFollowedByAGap)
{
    // Samples one mask for each step; button 0 is bit 1 and button 1 is bit 2.
    const auto masks = [](LocalMpLockstepLocalInput& input, int count) {
        std::vector<int> masks;
        for (int i = 0; i < count; ++i) masks.push_back(input.Sample());
        return masks;
    };
    LocalMpLockstepLocalInput input;
    input.Tap(0);
    input.Tap(0);
    // Without the 0 between them, two quick taps would look like one press of four steps.
    EXPECT_THAT(masks(input, 7), ElementsAre(1, 1, 0, 1, 1, 0, 0));
    input.Press(1);
    // The tap of a button that is already held is kept for later. After the release its two steps
    // follow the hold directly, with no gap.
    input.Tap(1);
    EXPECT_THAT(masks(input, 2), ElementsAre(2, 2));
    input.Release(1);
    EXPECT_THAT(masks(input, 4), ElementsAre(2, 2, 0, 0)) << "the tap waits for the end of the hold";
    input.Tap(0);
    EXPECT_THAT(masks(input, 1), ElementsAre(1));
    // A press in the middle of a tap doesn't cut it short: the tap gets its second step, then the
    // gap, and only then the hold begins.
    input.Press(0);
    EXPECT_THAT(masks(input, 4), ElementsAre(1, 0, 1, 1));
    input.Release(0);
    // Button numbers -1 and 16 are ignored, so the next mask is 0.
    for (int invalid : {-1, 16}) input.Tap(invalid), input.Press(invalid);
    EXPECT_THAT(masks(input, 1), ElementsAre(0));
}

TEST(LockstepIdleClock, CountsOnlyWhatBothDevicesKnow)
{
    LocalMpLockstepBuffer buffer(2);
    LocalMpLockstepIdleClock clock;
    // The first two steps are known to be empty for both players, so they already count as idle.
    EXPECT_EQ(clock.Advance(&buffer), 2);
    for (int frame = 3; frame <= 9; ++frame) buffer.Put(1, frame, 0);
    // Player 2's steps are still unknown after 2, so player 1's seven new ones don't count yet.
    EXPECT_EQ(clock.Advance(&buffer), 2);
    for (int frame = 3; frame <= 9; ++frame) buffer.Put(2, frame, frame == 6);
    // Player 2 pressed at step 6, which starts the count again: 7, 8 and 9 make 3.
    EXPECT_EQ(clock.Advance(&buffer), 3);
}

TEST(LockstepPacing, ADeviceAheadSkipsStepsAndOneBehindMakesUpForThem)
{
    LocalMpLockstepPacing ahead;
    ahead.OnHeld();
    EXPECT_EQ(ahead.Debt, 0) << "nothing is known of the other one yet";
    ahead.Observe(6, 0);
    // One observation isn't enough to skip a step; after ten that show the same lead, one is
    // skipped. The next call says no, so that one lead doesn't cause a row of skips.
    EXPECT_FALSE(ahead.ShouldSkip());
    for (int i = 0; i < 9; ++i) ahead.Observe(6, 0);
    EXPECT_TRUE(ahead.ShouldSkip());
    EXPECT_FALSE(ahead.ShouldSkip());
    ahead.OnHeld();
    // A device that is ahead doesn't need to make up for a held step, so the step is forgiven. The
    // hold before the first observation isn't counted here.
    EXPECT_EQ(ahead.DebtForgiven, 1);

    LocalMpLockstepPacing behind;
    behind.Observe(0, 4);
    // Holds beyond MaxDebt aren't remembered: of these 30, 5 are dropped, which leaves 25 to make
    // up for.
    for (int i = 0; i < 30; ++i) behind.OnHeld();
    EXPECT_EQ(behind.Debt, LocalMpLockstepPacing::MaxDebt);
    EXPECT_EQ(behind.DebtDropped, 5);
    EXPECT_TRUE(behind.TryTakeDebt());
    EXPECT_EQ(LocalMpLockstepPacing::ToWire(-300), -127) << "-128 means that it isn't known";
}

TEST(LockstepHashes, OneStepThatDiffersIsABlipAndTwoEndTheMatch)
{
    struct Case
    {
        // steps whose hashes were compared, and whether the other device had the same hash
        std::vector<std::pair<int, bool>> peers;
        int desync, blips;
    };
    // A difference is judged by the next compared step. If 75 is the same again, 50 was a blip; if
    // it differs too, the match ends with 50, the earlier one, even when 75 arrives first. The
    // same step sent twice is no second proof, and differences at 30 and 60 count for nothing.
    const Case cases[] = {
        {{{25, true}, {50, true}}, -1, 0},   {{{50, false}, {75, true}}, -1, 1},  {{{50, false}, {75, false}}, 50, 0},
        {{{75, false}, {50, false}}, 50, 0}, {{{50, false}, {50, false}}, -1, 0}, {{{30, false}, {60, false}}, -1, 0},
    };
    for (const Case& c : cases) {
        LocalMpLockstepHashes hashes;
        std::vector<int> raised;
        hashes.OnDesync = [&](int frame) { raised.push_back(frame); };
        // All the local hashes are noted first, so each hash of the other device finds one to be
        // compared with.
        for (int frame = 1; frame <= 100; ++frame) hashes.NoteLocal(frame, 7);
        for (auto [frame, isSame] : c.peers) hashes.NotePeer(frame, isSame ? 7 : 8);
        EXPECT_EQ(hashes.DesyncFrame, c.desync);
        EXPECT_EQ(hashes.Blips, c.blips);
        EXPECT_EQ(raised.size(), c.desync < 0 ? 0u : 1u);
    }
}

TEST(LockstepHashes, FightersThatDifferEndTheMatchBeforeItBegins)
{
    for (const bool isEnforced : {true, false}) {
        LocalMpLockstepHashes hashes;
        // The other device's hash of the fighters comes as step 0, here before this device knows
        // its own. The comparison must therefore happen in NoteFighters; without enforcement the
        // difference has no effect.
        hashes.NotePeer(0, 1);
        hashes.NoteFighters(2, isEnforced);
        EXPECT_EQ(hashes.FightersDiffer, isEnforced);
        EXPECT_EQ(hashes.DesyncFrame, isEnforced ? 0 : -1);
    }
}

TEST(LockstepQte, TheHallIsHeardAgainAfterAPin)
{
    const AudioOutput crowd = AudioMutes::OutputOf(eAudioSource::CROWD);
    const auto follow = [](const RunningQuickTimeEvent& event) {
        // Sets the running event directly, as no fight runs here.
        QuickTimeEvents::_running = event;
        LocalMpLockstepQte::UpdateScreens();
    };
    follow({.type = QuickTimeEvents::EventType::PIN, .sinceFrame = 100});
    AudioManager::Instance().PinAudio(true); // the game calls this while the other player's pin is counted
    Loop::Frame(1.0f);
    EXPECT_LT(crowd.Volume(), 1.0f);
    // The end of the event alone must restore the volume, at once: PinAudio(false) isn't called,
    // and no frame passes.
    follow({});
    EXPECT_EQ(crowd.Volume(), 1.0f);
}

TEST(LockstepRtt, MeasuresFromThePressToTheAnswer)
{
    LocalMpLockstepRtt rtt;
    rtt.NoteFrozen(5, 1.0);
    rtt.NoteFrozen(6, 1.5);
    rtt.NoteRtt(5, 1.0625);
    rtt.NoteRtt(6, 1.75);
    // Once step 70 is noted, another answer for step 6 must add nothing, or the maximum would be
    // several seconds.
    rtt.NoteFrozen(6 + 64, 2.0);
    rtt.NoteRtt(6, 9.0);
    // The two times are 62.5 ms and 250 ms, with a mean of 156.25 that is shown as 156.
    EXPECT_EQ(rtt.Describe(), "rttMs=156/max250 n=2 rttHist=<60:0,60-100:1,100-150:0,150+:1");
}

TEST(LockstepJitter, KeepsPacketsBackInTheirOrder)
{
    LocalMpLockstepJitter jitter;
    // None of these delays packets on device 1: nothing is given, the second number is missing,
    // the joiner is meant, or the first number is zero or no number.
    for (const char* off : {"", "both 30", "joiner 30 120", "both 0 120", "both x 120"}) {
        jitter.Arm(LockstepSwitches::Words(off), 1);
        EXPECT_FALSE(jitter.IsOn()) << off;
    }
    jitter.Arm({"Host", "100", "120"}, 1);
    // Both packets are taken at 5.0 s. After 10 ms none is due, and after 200 ms both are, in the
    // order in which they came.
    for (int frame : {1, 2}) EXPECT_TRUE(jitter.HoldsBack({.FirstFrame = frame}, 5.0));
    EXPECT_TRUE(jitter.Release(5.01).empty());
    const std::vector<LocalMpLockstepFrame> late = jitter.Release(5.2);
    ASSERT_EQ(late.size(), 2u);
    EXPECT_EQ(late[0].FirstFrame, 1);
    // With "drop" a packet is still held back but never released, not even four seconds later. The
    // tab and the line break separate words like spaces.
    jitter.Arm(LockstepSwitches::Words("both 100\t120 drop\n"), 2);
    EXPECT_TRUE(jitter.HoldsBack({}, 5.0));
    EXPECT_TRUE(jitter.Release(9.0).empty());
}
