// A device with which a player fights. It raises an event for each wish of the player, which the connected panel
// carries out.
#pragma once

#include "engine/base/Event.h"
#include "engine/input/SwipeDirection.h"
#include "fight/kinds/eButton.h"

class Fields;

class IFightInputSource
{
public:
    virtual ~IFightInputSource() = default;

    Event<> OnTap;
    Event<> OnSwipeRight;
    Event<> OnSwipeUp;
    Event<eButton> OnSpecialMove;
    Event<int> OnTagSlot; // calls the first or the second partner outside the ring
    Event<> OnManager;
    Event<> OnAssist; // asks for help from any partner who is ready
    Event<> OnDashForward;
    Event<> OnDashBackward;
    Event<> OnBlockHoldStart;
    Event<> OnBlockHoldEnd;
    Event<> OnChargeStart;
    Event<> OnChargeEnd;
    Event<> OnPauseButton;
    Event<> OnCheat;
    Event<> OnAutoPlay;
    Event<int> OnWalk; // -1: to the left, 1: to the right, 0: stops
    // Inputs for quick-time events.
    Event<> OnPin;
    Event<SwipeDirection> OnQTESwipe;

    /// Starts reading the device. Unregister ends that and releases everything that is held.
    virtual void Register() = 0;
    virtual void Unregister() = 0;
    /// Called once a frame, before the frame's steps, so that no input waits for the next frame.
    virtual void Read() = 0;

protected:
    /// Describes the events of this class; called by the Describe functions of subclasses.
    void DescribeEvents(Fields& f);
    /// Whether the fight runs and no menu covers it.
    static bool IsFightOpen();
};
