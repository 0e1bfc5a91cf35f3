// The player's whole save. Whoever changes something that is saved marks its section; what is marked is written a
// moment later, in one piece. The game manager owns it.
//
//     PlayerSaveData::MarkDirty(eSave::WALLET | eSave::MY_PLAYER);
#pragma once

#include "player/save/eSave.h"

// At rest: packing, writing and loading.
class PlayerSaveData
{
public:
    using eSave = ::eSave;

    /// Of the game that runs; does nothing without one.
    static void MarkDirty(eSave dirty);

    /// Forced, it is written at once, on the device or on the server too.
    void SetDirty(eSave dirty, bool bForcedLocal, bool bForcedServer);
    /// All sections.
    void Save(bool bForcedLocal, bool bForcedServer, bool bOnlyLocal);

private:
    eSave m_dirty = eSave::NONE;
};
