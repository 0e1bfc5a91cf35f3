/*
 * Lets an arm file decide first, whatever its mode; without one, only a local multiplayer match
 * with its switch on is activated, and every path fills in `reason`.
 */
#include "determinism/run/DefaultDeterminismPolicy.h"

#include "determinism/run/DeterminismArmFile.h"

bool DefaultDeterminismPolicy::ShouldActivate(const DeterminismArmFile* arm, bool isLocalMpMatch,
                                              bool localMpDeterministicSwitch, std::string& reason) const
{
    if (arm) {
        reason = "armed:" + arm->mode;
        return true;
    }
    if (!isLocalMpMatch) {
        reason = "not armed, not local MP";
        return false;
    }
    reason = localMpDeterministicSwitch ? "local-mp:switch-on" : "local-mp:switch-off";
    return localMpDeterministicSwitch;
}
