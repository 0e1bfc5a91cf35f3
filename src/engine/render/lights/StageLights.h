// The light of a show: a warm key light with shadows, a cool fill, a strong back light that draws the figures' edges,
// beams in the haze, and dim stands.
#pragma once

class SceneObject;

namespace StageLights {

/// Hangs them at the objects "Light_Key", "Light_Fill" and "Light_Back" of the stage. What lies below its object "Ring"
/// gets shadows, and the lamps of every mesh named "...Lamps" get halos.
void Add(SceneObject& stage);

}
