// Poses two fighters as they will be in a moment, if their clips go on. So the camera is in time for what comes.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/DrawnPoses.h"

#include <array>

class ControlsScript;

class ComingPoses
{
public:
    /// Shows both fighters as they will be in so many seconds, until PutBack.
    void Show(const std::array<const ControlsScript*, 2>& fighters, float seconds);
    void PutBack() { m_poses.PutBack(); }

private:
    void Remember(SceneObject& joint);

    std::array<ClipLayer, 2> m_layers;
    DrawnPoses m_poses;
};
