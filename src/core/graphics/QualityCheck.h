// Graphics settings: a quality level, and the resolution of scenes. The device's settings keep the player's choice;
// before that, the device decides.
//
// At rest: the graphics chips of phones, which a table would sort into levels.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace QualityCheck {

constexpr int low = 0, medium = 3, high = 5; // quality levels: medium adds shadows, high adds everything else
inline constexpr int levels[] = {low, medium, high};

[[clang::no_destroy]] inline constinit Event<> OnQualityChanged;

/// Returns the quality level that suits this device.
int DefaultLevel();
/// Sets the quality level and the resolution, which is a factor for the screen's width and height. For values below 0,
/// the device decides.
void Apply(int level, float resolution);
int Level();
/// Whether the player has set the best graphics quality. Only then, finished pictures get effects such as glow, and
/// figures cast shadows on themselves.
inline bool IsBest() { return Level() > medium; }

}

/// Lets the light of its object cast shadows if the graphics quality includes shadows. At the best quality, figures
/// also cast shadows on themselves.
class ShadowSettings : public Component
{
public:
    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override { m_listening = {}; }

private:
    void ApplyQuality();

    Connection m_listening;
};
