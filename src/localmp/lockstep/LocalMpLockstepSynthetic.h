// Plays one side of a lockstep match without a person: taps, blocks, charges, specials and what quick-time events ask
// for. Everything goes out like a player's own presses.
#pragma once

class LocalMpLockstepLocalInput;

class LocalMpLockstepSynthetic
{
public:
    static constexpr const char* ArmFileName = "localmp-lockstep-synthetic.on";

    /// What the file says, letter case aside.
    struct Options
    {
        int fixedSpecial = 0;    // "special=2": only the second one
        bool breaksPins = false; // "pin=break"
        bool isFair = false;     // "pin=fair": whoever is fresh gets free
    };
    /// Plays also where there is no such file.
    static inline bool IsWanted = false;

    /// For a match: both devices know the seed.
    static void Prepare(int seed, int localPlayer);
    static bool IsArmed();
    /// Before this device's presses of the step are settled.
    static void BeforeSample(int frame, LocalMpLockstepLocalInput& local);
    /// Presses and releases since the match began.
    static int EdgesApplied();
};
