// The names under which Scenes::Load opens scenes. Loading has no scene of its own, since the loading screen is a
// panel.
#pragma once

#include "core/helpers/eScene.h"

#include <string>

namespace SceneIdentifier {

/// Returns the scene's name; empty if the value stands for no scene.
std::string GetSceneString(eScene a_scene);

}
