// The states of the last fixed steps, for those who go back to one and fight on from there. A fight that uses it begins
// with Reset and ends with EndFreeze.
#pragma once

#include <climits>

class DeterminismFastSnapshot;

class DeterminismStateRing
{
public:
    static constexpr int Size = 32; // states; a later one takes the place of the one that many frames before it
    static constexpr int FreezeCheckEverySaves = 25;
    static constexpr int NoFrame = INT_MIN;

    // Since the last reset.
    static inline int Saves = 0;
    static inline int Restores = 0;
    static inline double SaveMsTotal = 0.0;
    static inline double SaveMsMax = 0.0;
    static inline double RestoreMsTotal = 0.0;
    static inline double RestoreMsMax = 0.0;
    static inline int CameraParentMismatches = 0; // the camera stayed where it was, since its place is gone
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
    /// What was saved of that frame; null when it isn't kept.
    static const DeterminismFastSnapshot* Objects(int frame);
    /// The newest saved frame, at most that many frames back; NoFrame when there is none.
    static int LatestSavedAtOrBefore(int frame, int maxBack);
    /// False when that frame isn't kept any more.
    [[nodiscard]] static bool Restore(int frame);
    /// The fight is over: forgets its states too, so that what they refer to can go.
    static void EndFreeze();
};
