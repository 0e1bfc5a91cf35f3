// A device that somebody fights with: it says what he wants as soon as he wants it. What that does to his fighter is
// the panel's business, which listens to the source.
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
    Event<int> OnTagSlot; // the first partner outside the ring, or the second
    Event<> OnManager;
    Event<> OnAssist; // of whichever partner is ready
    Event<> OnDashForward;
    Event<> OnDashBackward;
    Event<> OnBlockHoldStart;
    Event<> OnBlockHoldEnd;
    Event<> OnChargeStart;
    Event<> OnChargeEnd;
    Event<> OnPauseButton;
    Event<> OnCheat;
    Event<> OnAutoPlay;
    Event<int> OnWalk; // -1 to the left, 1 to the right, 0 no more
    // In quick-time events.
    Event<> OnPin;
    Event<SwipeDirection> OnQTESwipe;

    /// From here on the device is heard, until Unregister, which lets go of everything.
    virtual void Register() = 0;
    virtual void Unregister() = 0;
    /// Once a frame, ahead of its steps, so that nothing waits for the next one.
    virtual void Read() = 0;

protected:
    /// For whoever implements it.
    void DescribeEvents(Fields& f);
    /// The fight runs, and no menu lies over it.
    static bool IsFightOpen();
};
