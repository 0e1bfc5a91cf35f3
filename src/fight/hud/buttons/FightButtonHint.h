// Shows the key or gamepad buttons for a button of the fight's screen, depending on the player's current device.
// Layouts place it: Component/ButtonHint.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "fight/input/FightDeed.h"

class KeyCap;
enum class eButton : int;

class FightButtonHint : public Component
{
public:
    // The layout sets this and the following members.
    FightDeed deed = FightDeed::Special;
    Ref<KeyCap> first;
    Ref<KeyCap> second;

    /// Shows the hint for one of the three specials.
    void SetSpecial(eButton button);
    void SetDeed(FightDeed shown);
    /// Updates the hint for the current device.
    void Refresh();
    float Width() const { return m_width; }

    void OnActivated() override;
    void OnDeactivated() override { m_device = {}; }
    void Describe(Fields& f) override;

private:
    Connection m_device;
    float m_width = 0.0f;
};
