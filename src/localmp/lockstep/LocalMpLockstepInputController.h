// Controls one fighter in a lockstep match by the masks of buttons that the player holds and taps in each step. Rewound
// with the fight.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/eButton.h"

struct Decision;
class LocalMpLockstepBuffer;
class LocalMpLockstepLocalInput;

class LocalMpLockstepInputController : public HeapObject
{
public:
    explicit LocalMpLockstepInputController(int player) : m_player(player) {}

    /// Called at the beginning of each step: applies what the player has pressed in it.
    void DoFixedUpdate(const LocalMpLockstepBuffer& buffer, int frame);
    void Describe(Fields& f) override;

    /// The button's bit in a mask; -1 if it has none.
    static int ActionIndexOf(eButton button);
    /// The buttons that a player holds rather than taps.
    static uint16_t HeldBits();
    /// Adds a decision of this device's player to the buttons that are sent for the player's next step. Decisions that
    /// don't exist in a lockstep match are dropped.
    static void AddDecision(const Decision& decision, LocalMpLockstepLocalInput& input);

    // How many steps have run since the match began.
    int FramesApplied = 0;
    int MissingFrames = 0;

private:
    uint16_t UseMask(const LocalMpLockstepBuffer& buffer, int frame);
    void Apply(uint16_t mask);

    int m_player;
    uint16_t m_down = 0; // the buttons that were down in the step before
};
