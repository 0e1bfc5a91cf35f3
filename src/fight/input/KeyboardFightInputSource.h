// The keyboard in a fight: one hand moves and blocks, the other one strikes.
#pragma once

#include "engine/scene/Component.h"
#include "fight/input/IFightInputSource.h"

class Keyboard;

class KeyboardFightInputSource : public Component, public IFightInputSource
{
public:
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
