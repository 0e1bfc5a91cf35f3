/*
 * Looks up a pulse for the kind of feedback and plays it on the gamepad used last, or does nothing
 * if there is none that can rumble.
 */
#include "core/input/iOSHapticFeedback.h"

#include "core/input/RealGamepad.h"
#include "engine/input/Gamepad.h"
#include "game/GameManager.h"

#include <algorithm>

namespace {

struct Pulse
{
    float seconds;
    float strength;
};
// In the order of HapticType, whose value is the index. None has no entry, so Trigger() must
// return before the lookup.
constexpr Pulse pulses[] = {{0.025f, 0.55f}, {0.030f, 0.67f}, {0.045f, 0.82f}, {0.070f, 1.0f},
                            {0.050f, 0.86f}, {0.065f, 0.92f}, {0.090f, 1.0f}};
constexpr float leastSeconds = 0.08f; // shortest time that a gamepad vibrates, since its motor needs that long to start

}

void iOSHapticFeedback::Trigger(HapticType kind)
{
    const bool isWanted = !GameManager::m_instance || GameManager::m_instance->m_enableHaptic;
    Gamepad* pad = isWanted && kind != HapticType::None ? RealGamepad::Current() : nullptr;
    if (!pad || !pad->CanRumble()) return;
    const auto& [seconds, strength] = pulses[static_cast<size_t>(kind)];
    const bool isHeavy = kind >= HapticType::ImpactMedium;
    // SelectionChange's 0.025 seconds become 0.08; only Failure, with 0.09, exceeds the minimum.
    pad->Rumble(isHeavy ? strength : 0.0f, strength, std::max(seconds, leastSeconds));
}
