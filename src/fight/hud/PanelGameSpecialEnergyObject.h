// One side's energy, with a mark at what each of its specials costs.
#pragma once

#include "engine/scene/Component.h"

#include <span>

class ProgressBar;

class PanelGameSpecialEnergyObject : public Component
{
public:
    Ref<ProgressBar> barEnergy;
    Ref<SceneObject> objThresholds; // its marks, the dearest special's first
    Ref<SceneObject> objLock;       // lies over the bar while the opponent keeps it from filling
    Ref<SceneObject> objUnlock;     // flashes when that is over

    void InitEnergy(bool isLeft) { _player = isLeft; }
    void LoadThresholds(std::span<const float> costs, float fullEnergy);
    void UpdateEnergy(float energy, bool isLocked);

    void Describe(Fields& f) override;

private:
    void SetLocked(bool isLocked);

    float maxEnergy = 1.0f;
    bool _player = false; // on the left
};
