// A player with two devices has two saves: the one on this device, and the server's, which another device may have
// written. This decides with which of them the player continues.
#pragma once

#include "player/save/SavedProgress.h"
#include "player/save/SyncInfo.h"

enum class SaveChoice
{
    Ours,
    Theirs,
    Ask
};

struct TwoSaves
{
    struct Side
    {
        SyncInfo info;
        SavedProgress progress;
        bool isWhole = true; // false: an older version of the game has dropped a part of it
    };
    Side ours, theirs;

    SyncInfo account; // the account with which the player is logged in
    SyncInfo common;  // the last save that this device and the server had in common; empty if none is known
    // the server's present save, if this device has sent it; otherwise empty
    SyncInfo sent;
    SyncInfo turnedDown; // the server's save that the player has refused, to continue with this device's save
    // progress (SyncInfo::progression) that this device's save has gained by mere waiting since the save `common`
    double gained = 0.0;
    // true if the game has just restarted with the server's save, and the server has a newer one already
    bool hasJustTaken = false;

    SaveChoice Choose() const;

private:
    bool IsOnlyWholeThere() const;
    bool IsLaterThere() const;
    bool IsFurtherHere() const;
};
