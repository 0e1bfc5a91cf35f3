// Moves the hands of one player of a lockstep match: in each step, by the mask of what he holds and taps then. Rewound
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

    /// At the beginning of the step.
    void DoFixedUpdate(const LocalMpLockstepBuffer& buffer, int frame);
    void Describe(Fields& f) override;

    /// The bit of the button in a mask; -1 without one.
    static int ActionIndexOf(eButton button);
    /// The buttons that a player holds rather than taps.
    static uint16_t HeldBits();
    /// What this device's player has decided becomes part of his next mask. Some things don't exist in such a match.
    static void Enter(const Decision& decision, LocalMpLockstepLocalInput& input);

    // Steps since the match began.
    int FramesApplied = 0;
    int MissingFrames = 0;

private:
    uint16_t MaskOf(const LocalMpLockstepBuffer& buffer, int frame);
    void Apply(uint16_t mask);

    int m_player;
    uint16_t m_down = 0; // in the step before
};
