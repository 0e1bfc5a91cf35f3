// While a drill runs, the player keeps the health that it gives him, and beginners get a slower pin meter.
#pragma once

#include "engine/scene/Component.h"

class PanelGameQTESwing;

// At rest: all of it.
class DifficultyModifierLayer : public Component
{
public:
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    Ref<PanelGameQTESwing> _lastProcessedQTESwing;
};
