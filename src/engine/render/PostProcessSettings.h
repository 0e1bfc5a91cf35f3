// What a finished picture of a scene goes through before it is shown: bright light glows, and colours change. A camera
// has it where a graphics card does the work.
#pragma once

#include "engine/data/DataAsset.h"

// At rest: lens flares and dirt, depth of field, shafts of light, tables of colours, outlines.
class PostProcessSettings : public DataAsset
{
public:
    bool m_bBloom = false;
    float m_fBloomThreshold = 0.7f; // from what brightness on, 0 to 1
    float m_fBloomIntensity = 0.6f;
    int m_iBloomIterations = 2; // the more, the farther it glows
    float m_fBrightness = 1.0f;
    float m_fContrast = 1.0f;
    float m_fSaturation = 1.0f; // 0: no colours

    void Describe(Fields& f) override;
};
