// Puts the presses of both players of a lockstep match in the place of whatever moves their hands otherwise.
#pragma once

#include "engine/base/Result.h"

class LocalMpLockstepInputController;

class LocalMpLockstepWire
{
public:
    static Result<void> Install();
    static void Uninstall();
    static bool IsInstalled() { return For(1) != nullptr; }
    /// The controller of player 1 or 2; null if no such match runs.
    static LocalMpLockstepInputController* For(int player);
};
