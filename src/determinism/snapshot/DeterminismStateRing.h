// The states of the last fixed steps, for code that restores one and continues from there. A fight that uses it begins
// with Reset and ends with EndFreeze.
#pragma once

#include <climits>

class DeterminismFastSnapshot;

class DeterminismStateRing
{
public:
    static constexpr int Size = 32; // number of kept states; a new state replaces the one from that many frames ago
    static constexpr int FreezeCheckEverySaves = 25;
    static constexpr int NoFrame = INT_MIN;

    // Counters since the last reset.
    static inline int Saves = 0;
    static inline int Restores = 0;
    static inline double SaveMsTotal = 0.0;
    static inline double SaveMsMax = 0.0;
    static inline double RestoreMsTotal = 0.0;
    static inline double RestoreMsMax = 0.0;
    // restores after which the camera stayed in place, since its former parent is gone
    static inline int CameraParentMismatches = 0;
    static inline int CameraReparents = 0;
    static inline int RigsDestroyed = 0;
    static inline int CameraRescues = 0;
    static inline int FrozenObjects = 0;
    static inline int FreezeChecks = 0;
    static inline int FreezeTrips = 0;
    static inline double FreezeCheckMsMax = 0.0;

    /// Whether the fighters' basic moves, which never change in a fight, are left out of its states.
    static inline bool FreezeEnabled = true;

    static void Reset();
    static void Save(int frame);
    static bool Has(int frame);
    /// Returns the objects that were saved at a frame; null if its state isn't kept.
    static const DeterminismFastSnapshot* Objects(int frame);
    /// Returns the newest saved frame up to `frame`, at most `maxBack` frames before it; NoFrame if there is none.
    static int LatestSavedAtOrBefore(int frame, int maxBack);
    /// Restores the state of a frame. Returns false if it isn't kept any more.
    [[nodiscard]] static bool Restore(int frame);
    /// Ends the fight: drops its states, too, so that the objects in them can be freed.
    static void EndFreeze();
};
