// The names under which Scenes::Load opens scenes. There is no scene for the time until another one is loaded, since
// the loading screen is a panel.
#pragma once

#include "core/helpers/eScene.h"

#include <string>

namespace SceneIdentifier {

/// Empty if the value stands for no scene.
std::string GetSceneString(eScene a_scene);

}
