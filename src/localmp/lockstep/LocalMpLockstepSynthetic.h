// Plays one side of a lockstep match automatically: taps, blocks, charges, specials and quick-time events. All inputs
// are sent like those of a player.
#pragma once

class LocalMpLockstepLocalInput;

class LocalMpLockstepSynthetic
{
public:
    static constexpr const char* ArmFileName = "localmp-lockstep-synthetic.on";

    /// The options in the file that switches the automatic player on; upper and lower case don't matter.
    struct Options
    {
        int fixedSpecial = 0;    // "special=2": only the second special is used
        bool breaksPins = false; // "pin=break" in the file: no pin of the automatic player succeeds
        bool isFair = false;     // "pin=fair" in the file: its pins only succeed if the opponent has little health
    };
    /// true: the automatic player plays even if the file with its options doesn't exist
    static inline bool IsWanted = false;

    /// Prepares a match. Both devices know the seed.
    static void Prepare(int seed, int localPlayer);
    static bool IsArmed();
    /// Presses and releases buttons for the step. Called before this device's presses for it become final.
    static void BeforeSample(int frame, LocalMpLockstepLocalInput& local);
    /// How many presses and releases were made since the match began.
    static int EdgesApplied();
};
