/*
 * Turns presses, releases and taps into one mask for each step. Between two samples, Hold and Tap
 * only change the button's state; each Sample call advances the running taps by one step.
 */
#include "localmp/lockstep/LocalMpLockstepLocalInput.h"

#include <utility>

void LocalMpLockstepLocalInput::Hold(int action, bool isHeld)
{
    if (!IsValid(action)) return;
    Action& held = m_actions[static_cast<size_t>(action)];
    if (held.isHeld == isHeld) return;
    if (!isHeld && !held.isSeen) ++held.pendingTaps; // a press that was shorter than a step still counts as a tap
    held.isHeld = isHeld;
    held.isSeen = false;
}

void LocalMpLockstepLocalInput::Tap(int action)
{
    if (IsValid(action)) ++m_actions[static_cast<size_t>(action)].pendingTaps;
}

bool LocalMpLockstepLocalInput::Action::Sample()
{
    if (tapRemaining > 0) {
        owesGap = --tapRemaining == 0;
        return true;
    }
    if (std::exchange(owesGap, false)) return false;
    // A waiting tap starts only while the button is up. Two taps queued together give 1, 1, 0, 1,
    // 1, 0 in successive steps.
    if (pendingTaps == 0 || isHeld) return isSeen = isHeld;
    --pendingTaps;
    tapRemaining = TapFrames - 1;
    return true;
}

uint16_t LocalMpLockstepLocalInput::Sample()
{
    unsigned mask = 0;
    for (size_t i = 0; i < m_actions.size(); ++i) mask |= static_cast<unsigned>(m_actions[i].Sample()) << i;
    return static_cast<uint16_t>(mask);
}
