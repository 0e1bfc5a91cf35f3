// Replaces the usual controls of both fighters by the presses that the devices of a lockstep match exchange.
#pragma once

#include "engine/base/Result.h"

class LocalMpLockstepInputController;

class LocalMpLockstepWire
{
public:
    static Result<void> Install();
    static void Uninstall();
    static bool IsInstalled() { return For(1) != nullptr; }
    /// The controller of player 1 or 2; null if no lockstep match runs.
    static LocalMpLockstepInputController* For(int player);
};
