// The lights of a show: a warm key light with shadows, a cool fill, a strong back light on the figures' edges, beams in
// the haze, and a dim hall.
#pragma once

class SceneObject;

namespace StageLights {

/// Adds the lights at the objects "Light_Key", "Light_Fill" and "Light_Back" of the stage. Shadows fall on its parts;
/// those that are higher than the mat also cast shadows.
void Add(SceneObject& stage);
/// Prepares what is around the stage, without shadows: the lamps of every mesh named "...Lamps" get halos, and objects
/// named "Beam" light the air on the way to their child "End".
void LightHall(SceneObject& hall);

}
