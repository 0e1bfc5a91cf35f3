// Lets the steps of a lockstep match run on a prediction of the other player's presses. If the prediction was wrong,
// the fight returns to the state before that step, and all steps since then run again.
#pragma once

#include "engine/base/Event.h"

#include <cstdint>

class FightStateWriter;
class LocalMpLockstepBuffer;

class LocalMpRollback
{
public:
    static constexpr int DefaultDelay = 1;
    static constexpr int DefaultMaxPredict = 8;
    static constexpr int DefaultSaveStride = 4;
    static constexpr const char* SwitchFileName = "localmp-rollback.on";

    /// Settings that developers can write into a file among the logs: "delay=2 maxpredict=12 savestride=1".
    struct Settings
    {
        int delay = DefaultDelay;
        int maxPredict = DefaultMaxPredict;
        int force = 0; // for tests: number of steps that run again after each step
        int saveStride = DefaultSaveStride;
        bool isDeep = false; // "forcedeep=1": the log contains more details of steps that a test runs again

        static Settings Read();
    };
    /// Steps between a press and its effect, for a match that this device hosts.
    static int HostInputDelay() { return Settings::Read().delay; }

    static void Begin(int delay, int remotePlayer, bool matchWantsRollback);
    static void End();
    static bool IsActive();
    static bool IsResimulating();
    /// The largest number of steps that may be predicted beyond the other player's known presses.
    static int MaxPredict();

    // --- Around a step; frames count from the round's beginning

    /// Corrects wrong predictions by running steps again. True if the next step has to wait.
    static bool BeforeStep(const LocalMpLockstepBuffer& buffer, int next);
    static void BeginFrame(int frame);
    static void OnStepEnd(int frame, uint64_t hash, int64_t draws);

    /// Predicts the buttons (`mask`) of a player for a step whose input hasn't arrived yet. False if nothing can be
    /// predicted.
    static bool TryPredict(const LocalMpLockstepBuffer& buffer, int player, int frame, uint16_t& mask);
    /// Notes the buttons (`mask`) with which the step ran for the player, and whether they were predicted.
    static void NoteUsed(int player, int frame, bool predicted, uint16_t mask);

    // --- The end of the match, which a late press may undo

    /// Notes that the fight ends in this step. The end is reported once it is certain.
    static void NoteEnd(int frame, int winner);
    /// Raised with the winner, 1 or 2, once the end is certain.
    static Event<int>& EndConfirmed;

    struct Counts
    {
        int Rollbacks = 0, FramesResimulated = 0, LastDepth = 0, MaxDepth = 0;
        int PredictedFrames = 0, Mispredictions = 0, HeldAtCap = 0;
        int UndoneEnds = 0;
        int ForcedRuns = 0; // how often steps ran again because of `Settings::force`
        int ForcedChecks = 0, ForcedMismatches = 0;
        double ResimMsTotal = 0.0, ResimMsMax = 0.0;
    };
    static const Counts& Counted();
    /// The hash of all certain steps up to the end of the match. It is the same on both devices.
    static uint64_t MatchHash();
    static int EndFrame(); // the step that decided the match; 0 until then

    static bool WantsDeepNotes();
    /// For tests in which steps run again from the same presses: logs what differs if the result isn't the same.
    static void CompareForcedRun(int rel, const FightStateWriter& writer);
};
