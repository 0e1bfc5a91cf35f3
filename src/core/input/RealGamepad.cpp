/*
 * Recognizes a real gamepad by its type, a non-empty interface name and its presence in the input
 * system's device list; the other functions build on this test.
 */
#include "core/input/RealGamepad.h"

#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/InputAction.h"

#include <algorithm>

bool RealGamepad::IsReal(const InputDevice* device)
{
    return dynamic_cast<const Gamepad*>(device) && !device->Description().interfaceName.empty() &&
           std::ranges::any_of(Input::Devices(), [&](const auto& present) { return present.get() == device; });
}

Gamepad* RealGamepad::Current()
{
    Gamepad* latest = nullptr;
    // Only a strictly later use replaces the candidate, so among equals the first one listed wins.
    for (Gamepad* gamepad : Input::All<Gamepad>())
        if (IsReal(gamepad) && (!latest || gamepad->LastUsedSeconds() > latest->LastUsedSeconds())) latest = gamepad;
    return latest;
}

bool RealGamepad::AnyConnected() { return Current() != nullptr; }

bool RealGamepad::IsDrivingAction(const InputAction* action)
{
    return action && action->ActiveControl() && IsReal(&action->ActiveControl()->Device());
}
