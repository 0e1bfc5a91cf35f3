// The ambient light, the haze in the air and the exposure of a scene. The one that was activated last counts.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

class Atmosphere : public Component
{
public:
    Color above{0.10f, 0.12f, 0.18f, 1.0f}; // light from above and from below
    Color below{0.05f, 0.04f, 0.05f, 1.0f};
    // light along the edges of figures, so that they stand out from the background
    Color rim{0.35f, 0.45f, 0.70f, 1.0f};
    // soft light on figures from above the camera: whatever the lamps do, the viewer sees their faces
    Color front{0.0f, 0.0f, 0.0f, 1.0f};
    // what the hall's own lamps cast on everything beyond the ring, to the viewer's left and right
    Color left{0.0f, 0.0f, 0.0f, 1.0f};
    Color right{0.0f, 0.0f, 0.0f, 1.0f};
    Color haze{0.02f, 0.03f, 0.06f, 1.0f};
    float hazeStart = 10.0f; // distance from the camera at which the haze begins, in metres
    float hazeEnd = 60.0f;
    float thickestHaze = 0.6f; // largest share that the haze has in the colour of distant things, from 0 to 1
    float exposure = 1.0f;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    /// The atmosphere that counts now; null if no scene has one.
    static const Atmosphere* Current();
    /// How much brighter a flash makes everything for a moment: 0 not at all, 1 twice as bright.
    static inline float flash = 0.0f;
};
