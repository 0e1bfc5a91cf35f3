// The states of the last fixed steps, for code that restores one and continues from there. A fight that uses it begins
// with Reset and ends with EndFreeze.
#pragma once

#include <climits>

class DeterminismFastSnapshot;

class DeterminismStateRing
{
public:
    // how many states are kept; the state of a new step replaces the one from so many steps ago
    static constexpr int Size = 32;
    static constexpr int FreezeCheckEverySaves = 25;
    static constexpr int NoFrame = INT_MIN;

    // Statistics of saved and restored states since the last call of Reset.
    static inline int Saves = 0;
    static inline int Restores = 0;
    static inline double SaveMsTotal = 0.0;
    static inline double SaveMsMax = 0.0;
    static inline double RestoreMsTotal = 0.0;
    static inline double RestoreMsMax = 0.0;
    // how often the camera stayed where it was after restoring a state, since its former parent is gone
    static inline int CameraParentMismatches = 0;
    static inline int CameraReparents = 0;
    static inline int RigsDestroyed = 0;
    static inline int CameraRescues = 0;
    static inline int FrozenObjects = 0;
    static inline int FreezeChecks = 0;
    static inline int FreezeTrips = 0;
    static inline double FreezeCheckMsMax = 0.0;

    /// Whether saved states leave out the fighters' basic moves, which never change during a fight (they are "frozen").
    static inline bool FreezeEnabled = true;

    static void Reset();
    static void Save(int frame);
    static bool Has(int frame);
    /// Returns the objects that were saved after a step; null if that step's state isn't kept any more.
    static const DeterminismFastSnapshot* Objects(int frame);
    /// Returns the latest step up to `frame` whose state is kept, at most `maxBack` steps before it; NoFrame if there
    /// is none.
    static int LatestSavedAtOrBefore(int frame, int maxBack);
    /// Restores the fight's state after a step. Returns false if that state isn't kept any more.
    [[nodiscard]] static bool Restore(int frame);
    /// Called at the end of a fight: removes its states, so that the objects in them can be freed.
    static void EndFreeze();
};
