// Fights with the keyboard: one hand moves and blocks, the other one strikes. The keys are named by their place.
#pragma once

#include "engine/input/Key.h"
#include "engine/scene/Component.h"
#include "fight/input/IFightInputSource.h"

class Keyboard;

class KeyboardFightInputSource : public Component, public IFightInputSource
{
public:
    /// What the keys do, for whoever shows them.
    enum class Deed : int
    {
        Left,
        Right,
        DashForward,
        DashBackward,
        Block, // and the one button of quick-time events
        Tap,
        Swipe,
        Charge,
        Taunt,
        Special, // the cheapest first
        Signature,
        Super,
        Tag,
        Tag2,
        Manager,
        AutoPlay,
        Assist
    };
    static Key KeyFor(Deed deed);

    void Register() override {}
    void Unregister() override;
    void Read() override;

    void Describe(Fields& f) override;

private:
    void ReadPresses(const Keyboard& keyboard) const;
    void ReadHolds(const Keyboard& keyboard);
    void ReadQuickTimeEvents(const Keyboard& keyboard) const;

    int m_walk = 0;
    bool m_isBlockHeld = false;
    bool m_isChargeHeld = false;
};
