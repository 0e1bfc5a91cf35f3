// The names under which Scenes::Load opens scenes. Loading has no scene of its own, since the loading screen is a
// panel.
#pragma once

#include "core/helpers/eScene.h"

#include <string>

namespace SceneIdentifier {

/// Returns the name of a scene; empty for values of eScene that stand for no scene.
std::string GetSceneString(eScene a_scene);

}
