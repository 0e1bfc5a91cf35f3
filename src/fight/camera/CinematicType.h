// How a move drives the camera.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CinematicType,
           CameraEditor,  // the camera moves to a place beside the fighter
           AnimationFile, // a clip moves the camera
           Prefab         // the camera follows an object that is made from a template file
)
