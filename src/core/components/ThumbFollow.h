// Moves a marker around the circular progress bar above it.
// At rest: a layout that uses this component.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class ThumbFollow : public Component
{
public:
    float radius = 62.5f;
    bool needRotationWithProgress = true;
    bool needOpacityWithProgress = true; // if true, the marker flashes whenever the progress changes

    void Describe(Fields& f) override;
    void OnCreated() override;
    void ChangeValue(float value);

private:
    Connection m_onValueChanged;
};
