// The core of a lockstep match: exchanges what both players press, and lets a step of the fight run once the presses
// are known on this device, or can be predicted. Steps count from the round's beginning; the first one is 1.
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
    /// Starts the exchange of presses for one match. `delay` is the number of steps between a press and the step in
    /// which it takes effect.
    static Result<void> Begin(LocalMpSessionService* session, int delay);
    static void End();
    static bool IsRunning();

    /// 1 on the host, 2 on the joiner.
    static int LocalPlayer();
    static int RemotePlayer() { return 3 - LocalPlayer(); }
    /// The current or latest step; 0 or less before the first one.
    static int Frame();
    /// The presses of both players in this match, or in the last one. Null before the first match.
    static const LocalMpLockstepBuffer* Buffer();
    static LocalMpLockstepLocalInput* Local();

    // --- Around a step

    /// Whether the next step must wait.
    static bool HoldsFixedStep();
    /// Called once a frame: delivers packets that a test has held back.
    static void ReleaseStalled();
    /// Whether an additional step may run now, to make up for one that had to wait.
    static bool MayCatchUp();
    /// Notes the hash of a step that is final, since all presses for it have arrived.
    static void NoteLocalHash(int frame, uint64_t hash);
    /// Lets the steps run without waiting for the other device, since the fight is decided.
    static void SetRoundOver();
    static bool RoundOver();

    // --- Decisions that aren't presses: both devices carry them out at the same step

    using EventHandler = std::function<void(int player, const LocalMpLockstepEvent& event)>;
    static void RegisterEventHandler(uint8_t kind, EventHandler handler);
    /// Queues an event of this device's player, such as the end of a pin, for both devices. What the numbers a, b and c
    /// mean depends on the kind of event. False if no match runs.
    static bool QueueLocalEvent(uint8_t kind, int a = 0, int b = 0, int c = 0);
    /// Called at the beginning of each step: applies the player's events that belong to it.
    static void ApplyEvents(int player, int frame);

    // --- Whether both compute the same

    /// Notes this device's hash of both fighters' values and cards. The other device's hash should be equal; only if
    /// `isEnforced` does a difference count as a fault of the match.
    static void NoteFighterFingerprint(uint64_t fingerprint, bool isEnforced);
    static void DeclareDesync(int frame, const std::string& why);
    /// Raised with the first step that differs between the devices.
    static Event<int>& Desynced;
    static const LocalMpLockstepHashes& Hashes();

    // --- How it went

    struct Counts
    {
        int HeldSteps = 0, LongestHold = 0;
        // How often the fight has waited for the other device's presses, by the length of the wait: 1 step, 2 to 3, 4
        // to 9, and more.
        std::array<int, 4> HoldRuns{};
        int PacketsSent = 0, PacketsReceived = 0;
        int Conflicts = 0; // steps for which the other device has sent two different inputs
        int GapResends = 0;
        int EventsApplied = 0;
    };
    static const Counts& Counted();
    /// How many steps this device is beyond the latest known input of the other one.
    static int FramesAhead();
    /// How many waits were long enough for the player to feel them.
    static int FeltHolds() { return Counted().HoldRuns[2] + Counted().HoldRuns[3]; }
    static const LocalMpLockstepRtt& Rtt();
    static std::string Describe();
    static std::string DescribePacing();
};
