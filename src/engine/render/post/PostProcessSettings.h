// What a finished picture of a scene goes through before it is shown, as a lens and a film would do it. A camera has it
// where a graphics card does the work.
#pragma once

#include "engine/base/Color.h"
#include "engine/data/DataAsset.h"

class Texture;

// At rest: bright points out of focus that grow into discs, and movement that blurs.
class PostProcessSettings : public DataAsset
{
public:
    // Bright light glows
    bool m_bBloom = false;
    float m_fBloomThreshold = 0.7f; // from what brightness on, 0 to 1
    float m_fBloomIntensity = 0.6f;
    int m_iBloomIterations = 2; // the more, the farther it glows
    // It is mirrored in the lens, in paler and paler pictures of itself
    bool m_bLensFlares = false;
    Color m_cLensFlareColor;
    float m_fLensFlareSize = 1.0f;
    int m_iLensFlareInterations = 3;
    // Dust on the lens shines in it
    bool m_bLensDirt = false;
    std::shared_ptr<Texture> m_LensDirtTexture;
    float m_fLensDirtMultiplier = 1.0f;
    // It falls in shafts, from where the camera has its sun
    bool m_bGodRays = false;
    float m_fGodRaysExposure = 0.5f; // how bright they are
    float m_fDensity = 0.5f;         // how long, as a part of the way from there
    // What is far away is out of focus
    bool m_bDOF = false;
    float m_fFocusDistance = 6.0f; // metres from the camera that are sharp
    float m_fApature = 0.15f;      // how much softer each metre behind them is
    // Colours
    float m_fBrightness = 1.0f;
    float m_fContrast = 1.0f;
    float m_fSaturation = 1.0f;     // 0: no colours
    std::shared_ptr<Texture> m_LUT; // a table of them: 16 squares, one for each blue, with red to the right, green down
    float m_fColorGradingMult = 1.0f;

    void Describe(Fields& f) override;
};
