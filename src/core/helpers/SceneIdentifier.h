// The names under which scenes are opened.
#pragma once

#include "core/helpers/eScene.h"

#include <string>

namespace SceneIdentifier {

/// Empty for what is no scene.
std::string GetSceneString(eScene a_scene);

}
