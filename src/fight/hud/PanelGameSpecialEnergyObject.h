// One side's energy, with marks at the costs of its specials.
#pragma once

#include "engine/scene/Component.h"

#include <span>

class ProgressBar;

class PanelGameSpecialEnergyObject : public Component
{
public:
    Ref<ProgressBar> barEnergy;
    Ref<SceneObject> objThresholds; // marks for the costs of the specials; the most expensive one comes first
    Ref<SceneObject> objLock;       // covers the bar while the opponent keeps the fighter from gaining energy
    Ref<SceneObject> objUnlock;     // flashes when the fighter can gain energy again

    void InitEnergy(bool isLeft) { _player = isLeft; }
    void LoadThresholds(std::span<const float> costs, float fullEnergy);
    void UpdateEnergy(float energy, bool isLocked);

    void Describe(Fields& f) override;

private:
    void SetLocked(bool isLocked);

    float maxEnergy = 1.0f;
    bool _player = false; // whether the bar is on the left
};
