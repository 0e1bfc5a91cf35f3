// The lights of a show: a warm key light with shadows, a cool fill, a strong back light on the figures' edges, beams in
// the haze, and a dim hall.
#pragma once

class SceneObject;

namespace StageLights {

/// Adds the lights at the objects "Light_Key", "Light_Fill" and "Light_Back" of the stage. Shadows fall on everything
/// that belongs to the object "Ring"; what belongs to it and is higher than the mat also casts shadows. The lamps of
/// every mesh named "...Lamps" get halos.
void Add(SceneObject& stage);

}
