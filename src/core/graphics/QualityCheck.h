// How much the graphics may cost: a level, and how fine the scenes are drawn. The device settings keep what the player
// chose; before that, the device decides.
//
// At rest: the graphics chips of phones, which a table would sort into levels.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace QualityCheck {

constexpr int low = 0, medium = 3, high = 5; // medium adds shadows, high everything

[[clang::no_destroy]] inline constinit Event<> OnQualityChanged;

/// What suits this device.
int DefaultLevel();
/// The resolution is a part of the screen's, on each side. Below 0: as the device decides.
void Apply(int level, float resolution);
int Level();
/// Only then are finished pictures worked on, and figures shade themselves.
inline bool IsBest() { return Level() > medium; }

}

/// The light on its object casts shadows where the level has them. At the best one, figures shade themselves, too.
class ShadowSettings : public Component
{
public:
    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_listening = {}; }

private:
    void Follow();

    Connection m_listening;
};
