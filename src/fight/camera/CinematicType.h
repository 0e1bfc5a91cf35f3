// How a move drives the camera.
#pragma once

#include "engine/base/Enum.h"

enum class CinematicType : int
{
    CameraEditor,  // to a place beside the fighter
    AnimationFile, // by a clip
    Prefab         // by what a template brings
};
const EnumTable& NamesOf(CinematicType);
