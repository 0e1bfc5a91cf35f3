// The heart of a match in lockstep: exchanges what both players press, and lets a step of the fight run once that is
// known on this device, or can be guessed. Its steps count from the round's beginning; the first one is 1.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Result.h"
#include "localmp/lockstep/LocalMpLockstepBuffer.h"
#include "localmp/lockstep/LocalMpLockstepHashes.h"
#include "localmp/lockstep/LocalMpLockstepLocalInput.h"
#include "localmp/lockstep/timing/LocalMpLockstepPacing.h"
#include "localmp/lockstep/timing/LocalMpLockstepRtt.h"

#include <functional>

class LocalMpSessionService;

class LocalMpLockstepStream
{
public:
    /// For one match.
    static Result<void> Begin(LocalMpSessionService* session, int delay);
    static void End();
    static bool IsRunning();

    /// 1 on the host, 2 on the joiner.
    static int LocalPlayer();
    static int RemotePlayer() { return 3 - LocalPlayer(); }
    /// The step that runs, or ran last; 0 and less before the first.
    static int Frame();
    /// Of this match, or of the last one. Absent before any.
    static const LocalMpLockstepBuffer* Buffer();
    static LocalMpLockstepLocalInput* Local();

    // --- Around a step

    /// The step can't run yet.
    static bool HoldsFixedStep();
    /// Once a frame: what a test has kept back comes in.
    static void ReleaseStalled();
    /// One that had to wait may be made up for now: the next step is run in addition.
    static bool TakeCatchUpStep();
    /// Notes the hash of a step that no late press can change any more.
    static void NoteLocalHash(int frame, uint64_t hash);
    /// The fight is decided, and nothing has to be waited for.
    static void SetRoundOver();
    static bool RoundOver();

    // --- Decisions that aren't presses: both devices carry them out at the same step

    using EventHandler = std::function<void(int player, const LocalMpLockstepEvent& event)>;
    static void RegisterEventHandler(uint8_t kind, EventHandler handler);
    /// Queues an event of this device's player. False without a match.
    static bool QueueLocalEvent(uint8_t kind, int a = 0, int b = 0, int c = 0);
    /// At the beginning of the step.
    static void ApplyEvents(int player, int frame);

    // --- Whether both compute the same

    /// The hash tells what both fighters are made of.
    static void NoteFighterFingerprint(uint64_t fingerprint, bool isEnforced);
    static void DeclareDesync(int frame, const std::string& why);
    /// With the step since which they don't.
    static Event<int>& Desynced;
    static const LocalMpLockstepHashes& Hashes();

    // --- How it went

    struct Counts
    {
        int HeldSteps = 0, LongestHold = 0;
        std::array<int, 4> HoldRuns{}; // of 1, 2 to 3, 4 to 9, and more steps
        int PacketsSent = 0, PacketsReceived = 0;
        int Conflicts = 0; // steps of which the other one said two different things
        int GapResends = 0;
        int EventsApplied = 0;
    };
    static const Counts& Counted();
    /// Steps beyond what is known of the other one.
    static int FramesAhead();
    /// Of waits that a player feels.
    static int FeltHolds() { return Counted().HoldRuns[2] + Counted().HoldRuns[3]; }
    static const LocalMpLockstepRtt& Rtt();
    static std::string Describe();
    static std::string DescribePacing();
};
