// What this device's player holds and taps, as one mask for each step of a lockstep match. A tap is down for two steps
// and up for one, so that the next tap counts as another one.
#pragma once

#include <array>
#include <cstdint>

class LocalMpLockstepLocalInput
{
public:
    static constexpr int TapFrames = 2;
    static constexpr int ActionCount = 16; // number of bits in a step's mask of buttons

    // Notes that a button is pressed. `action` is the number of its bit, see LocalMpLockstepActions; other numbers are
    // ignored.
    void Press(int action) { Hold(action, true); }
    void Release(int action) { Hold(action, false); }
    void Tap(int action);
    bool IsHeld(int action) const { return IsValid(action) && m_actions[static_cast<size_t>(action)].isHeld; }

    /// Returns the mask of pressed buttons for the next step. Called once for each step.
    uint16_t Sample();

private:
    struct Action
    {
        bool isHeld = false;
        bool isSeen = false; // whether a step's mask has already contained this press
        int pendingTaps = 0;
        int tapRemaining = 0; // for how many more steps the current tap stays down
        bool owesGap = false;

        bool Sample();
    };
    static bool IsValid(int action) { return action >= 0 && action < ActionCount; }
    void Hold(int action, bool isHeld);

    std::array<Action, ActionCount> m_actions;
};
