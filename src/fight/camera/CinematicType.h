// How a move drives the camera.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CinematicType,
           CameraEditor,  // the camera moves to a place beside the fighter
           AnimationFile, // by a clip
           Prefab         // by what a template brings
)
