// The names under which scenes are opened.
#pragma once

#include "core/helpers/eScene.h"

#include <string>

namespace SceneIdentifier {

/// Empty if the value stands for no scene.
std::string GetSceneString(eScene a_scene);

}
